// Texts, panels and buttons.
#include "host/showcase/widgets.h"

namespace showcase {

TextLabel* addText(Node* parent, const XString& text, Point place, Horizontal alignment,
                   const TextLook& look) {
    TextStyle style{look.bold ? "font/bold.ttf" : "font/default.ttf", look.size};
    style.outline = look.outline;
    TextLabel* label = TextLabel::create(text, style);
    label->setAnchorPoint({float(alignment) / 2, 0.5f});
    label->setPosition(place);
    label->setColor(look.colour);
    parent->addChild(label);
    return label;
}

Sprite* addPicture(Node* parent, const XString& file, Point middle) {
    Sprite* picture = Sprite::create(file);
    if (!picture) return nullptr;
    picture->setPosition(middle);
    parent->addChild(picture);
    return picture;
}

namespace {

XString partFile(const char* name, const char* state = "") {
    return XString("ui/parts/") + name + state + ".png";
}

template <class T>
T* place(T* node, Node* parent, const Rect& box) {
    if (!node) return nullptr;
    node->setAnchorPoint({});
    node->setPosition(box.origin());
    node->setContentSize(box.size());
    parent->addChild(node);
    return node;
}

}  // namespace

NinePatch* addPart(Node* parent, const char* name, const Rect& box) {
    return place(NinePatch::create(partFile(name)), parent, box);
}

ProgressTimer* addBar(Node* parent, const char* name, const Rect& box) {
    Sprite* picture = Sprite::create(partFile(name));
    if (!picture) return nullptr;
    picture->setScale(box.width / picture->getContentSize().width,
                      box.height / picture->getContentSize().height);
    ProgressTimer* bar = ProgressTimer::create(picture);
    bar->setType(ProgressTimer::kBar);
    return place(bar, parent, box);
}

bool Button::init(const char* name, Size size, const XString& caption, const Click& click) {
    setContentSize(size);
    normal_ = addPart(this, name, {{}, size});
    pressed_ = addPart(this, name, {{}, size});
    Point middle{size.width / 2, size.height / 2};
    caption_ = addText(this, caption, middle, Horizontal::centre, {20, colour::paper, true});
    caption_->setScale(std::min(1.0f, (size.width - 16) / std::max(caption_->getContentSize().width, 1.0f)));
    setLook(name, colour::paper);
    unselected();
    return MenuItem::init(click);
}

void Button::setLook(const char* name, Rgb captionColour) {
    normal_->init(partFile(name), {}, {});
    pressed_->init(partFile(name, "_pressed"), {}, {});
    normal_->setContentSize(getContentSize());
    pressed_->setContentSize(getContentSize());
    caption_->setColor(captionColour);
}

void Button::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    normal_->setOpacity(enabled ? 255 : 110);
    caption_->setOpacity(enabled ? 255 : 110);
}

void Button::selected() {
    MenuItem::selected();
    normal_->setVisible(false);
    pressed_->setVisible(true);
}

void Button::unselected() {
    MenuItem::unselected();
    normal_->setVisible(true);
    pressed_->setVisible(false);
}

}  // namespace showcase
