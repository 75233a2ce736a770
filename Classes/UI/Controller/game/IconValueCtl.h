// An amount beside the icon of its kind or of an item, and the same with a counter that runs up to a change.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/common/UIDefine.h"
#include "foundation/delegate.h"

namespace engine {
enum class Horizontal;
class GlyphLabel;
}  // namespace engine

namespace Tarnhold {

class CTTFLabel;
class ItemAttribute;
class QXEquipableUnit;
enum MoneyClassify : int;

// "value_icon_ctl". Where its layout lets it take touches, a press explains the kind and a click describes
// the item.
class IconValueCtl : public CommonNode {
public:
    enum Tag { kLabelTag = 1, kKindIconTag = 2, kItemIconTag = 3 };

    virtual bool onAfterChildPrepared();

    // An amount of 0 leaves the text as it is.
    bool initData(ValueIconShow kind, int value);
    bool initData(const ItemAttribute* item, int count, engine::Node* descParent);

    int getValue() const { return value_; }
    void setValue(int value);  // in full, however large
    XString getString() const;
    void setString(const XString& text);
    void setStringPic(const XString& text, bool showIcon);
    void showPurse(int value, int change);  // in short; it blinks when something was spent
    // What can't be paid is red.
    void setPayable(bool payable);
    // Red when the payer hasn't got it. A price of 0 hides the control.
    void showPrice(const QXEquipableUnit& payer, MoneyClassify kind, int64_t price);
    void fitToText();  // it ends where its text does
    void setHorizontalAlignment(engine::Horizontal alignment);
    void setFontSize(float size);

    void setStringColor(engine::Rgb colour);
    void setStringColorOnce(engine::Rgb colour);  // until the next blink
    void ReSetColor();                            // as in the layout
    void blink();

    // The colour is that of the background.
    void setColor(engine::Rgb colour) override;

    void openItemDesc();
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    CTTFLabel* labelOrComplain() const;
    void showAmount(int value, const XString& text);
    void openValueDesc();

    CTTFLabel* label_ = nullptr;
    engine::Rgb textColour_, layoutColour_;
    int value_ = 0;
    ValueIconShow kind_ = ValueIcon_Copper;
    const ItemAttribute* item_ = nullptr;
    engine::Weak<engine::Node> descParent_;
};

void setAmount(const engine::Node* parent, int tag, int amount);  // of such a control, if it is there
// What the next of something costs, for who isn't asked any more; none for 0.
void showNextPrice(const engine::Node* parent, int tag, int price);

struct Purse {
    MoneyClassify money;
    int tag;  // of such a control
};
// They tell how much the hero has, and go on telling it as long as `events` live.
void showPurses(const engine::Node& dialog, const std::vector<Purse>& purses, Tovic::Subscriptions& events);

// The common control "value_icon_nobg": the old amount, and beside it the change as it counts up. The two
// stand on a ground of their own, so that they can be read over a dialog.
class IconValueCtl_Anime : public IconValueCtl {
public:
    enum Tag { kGroundTag = 10, kPlusTag = 11, kMinusTag = 12 };

    bool onAfterChildPrepared() override;

    bool initData(ValueIconShow kind, int value);  // also takes the last change away
    void addValue(int newValue, int change);
    void setOldValueLabel(int value) { setValue(value); }
    void setAddValueLabel(int change);
    // How long a notice should stand for the counter to be read; 0 until there was a change.
    float getDisplayTime() const { return displayTime_; }

private:
    void updateValue(float);

    engine::GlyphLabel *plus_ = nullptr, *minus_ = nullptr;
    int change_ = 0, step_ = 0, shownChange_ = 0;
    float displayTime_ = 0;
};

}  // namespace Tarnhold
