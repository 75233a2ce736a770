// Buttons, and the menus that hold them.
#pragma once

#include <map>

#include "engine/input.h"
#include "engine/label.h"

namespace engine {

// The base of everything that is clicked: switches, radio buttons and the items below.
class MenuItem : public Node {
public:
    using Click = Callback<Object*>;  // gets the item

    static MenuItem* create(const Click& click = {});
    MenuItem();
    using Node::init;
    bool init(const Click& click);

    bool hasClick() const { return bool(click_); }
    void setClick(const Click& click) { click_ = click; }
    void setClickSound(const XString& path) { clickSound_ = path; }

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    bool isSelected() const { return selected_; }
    // Mark and look only.
    virtual void selected() { selected_ = true; }
    virtual void unselected() { selected_ = false; }
    // Plays the click sound and calls the target; nothing while disabled.
    virtual void activate();

    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override;

private:
    Click click_;
    XString clickSound_;
    bool enabled_ = true, selected_ = false;
};

// Shows one of three pictures. One that is missing is replaced by the normal one.
class ImageItem : public MenuItem, public Tintable {
public:
    static ImageItem* create(const XString& normal, const XString& selected, const XString& disabled,
                             const Click& click = {});
    using MenuItem::init;
    bool init(const XString& normal, const XString& selected, const XString& disabled,
              const Click& click = {});

    // Null when the file is missing.
    Sprite* getNormalPicture() const { return pictures_[kNormal]; }
    Sprite* getSelectedPicture() const { return pictures_[kSelected]; }
    Sprite* getDisabledPicture() const { return pictures_[kDisabled]; }

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;
    void setColor(Rgb colour) override;
    void setOpacity(uint8_t opacity) override;

private:
    enum { kNormal, kSelected, kDisabled, kPictures };

    void showPicture();

    Held<Sprite> pictures_[kPictures];
};

// A text that is clicked. It takes over the size of its label, not the other way round.
class LabelItem : public MenuItem, public Tintable, public Texted {
public:
    // Any node that shows a text and has a colour.
    static LabelItem* create(Node* label, const Click& click = {});
    using MenuItem::init;
    bool init(Node* label, const Click& click = {});

    Node* getLabel() const { return label_; }
    void setString(const XString& text) override;
    const XString& getString() const override { return text_->getString(); }
    Rgb getColor() const override { return tint_->getColor(); }
    void setColor(Rgb colour) override { tint_->setColor(colour); }
    uint8_t getOpacity() const override { return tint_->getOpacity(); }
    void setOpacity(uint8_t opacity) override { tint_->setOpacity(opacity); }

private:
    Held<Node> label_;
    Texted* text_ = nullptr;
    Tintable* tint_ = nullptr;
};

// Holds items and, on the engine's own touch route, clicks them. Game code may hand it touches from outside.
class Menu : public FadingNode, public TouchDelegate {
public:
    static Menu* create() { return make<Menu>(); }
    Menu();

    // Centred on the content box, the first item leftmost or topmost.
    void alignInRow(float spacing = 5) { align(spacing, true); }
    void alignInColumn(float spacing = 5) { align(spacing, false); }

    bool began(Touch* touch) override;
    void moved(Touch* touch) override;
    void ended(Touch* touch) override;
    void cancelled(Touch* touch) override;

    void onEnter() override;
    void onExit() override;

private:
    void align(float spacing, bool row);
    MenuItem* findItem(Touch* touch) const;
    void select(Touch* touch, MenuItem* item);

    std::map<int, Weak<MenuItem>> pressed_;  // by finger
};

}  // namespace engine
