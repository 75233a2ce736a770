// Texts, panels and buttons.
#include "host/showcase/widgets.h"

#include "engine/actions.h"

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

XString withCommas(int number) {
    XString digits;
    digits.Format("%d", number);
    for (int place = digits.GetLength() - 3; place > 0; place -= 3) {
        digits.Insert(place, ',');
    }
    return digits;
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

void setTextWithin(TextLabel* label, const XString& text, float width) {
    label->setString(text);
    label->setScale(std::min(1.0f, width / std::max(label->getContentSize().width, 1.0f)));
}

void addIcon(Node* parent, const char* icon, Point middle, float scale) {
    if (Sprite* picture = addPicture(parent, XString("ui/icon/") + icon + ".png", middle))
        picture->setScale(scale);
}

constexpr char kClickSound[] = "sound/click.wav";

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

// ---- buttons

bool Button::init(const char* name, Size size, const XString& caption, const Click& click) {
    setContentSize(size);
    normal_ = addPart(this, name, {{}, size});
    pressed_ = addPart(this, name, {{}, size});
    if (!normal_ || !pressed_) return false;
    caption_ =
        addText(this, "", {size.width / 2, size.height / 2}, Horizontal::centre, {20, colour::paper, true});
    setTextWithin(caption_, caption, size.width - 16);
    setClickSound(kClickSound);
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

// The caption belongs to the button: a thumb may hit either.
void addRoundButton(Node* parent, const char* icon, Point middle, const XString& caption,
                    const MenuItem::Click& click) {
    constexpr float kCaption = 24;
    auto item = ImageItem::create("ui/parts/round.png", "ui/parts/round_pressed.png", "", click);
    for (Sprite* picture : {item->getNormalPicture(), item->getSelectedPicture()}) {
        if (picture) picture->setPosition({0, kCaption});
    }
    item->setContentSize({72, 72 + kCaption});
    item->setPosition(middle);
    item->setClickSound(kClickSound);
    addIcon(item, icon, {36, 36 + kCaption}, 0.625f);
    addText(item, caption, {36, kCaption / 2}, Horizontal::centre, {18, colour::paper, true, true});
    parent->addChild(item);
}

// ---- whole things

TextLabel* addPurse(Node* parent, const char* icon, Point corner) {
    addPart(parent, "pill", {corner, {144, 36}});
    addIcon(parent, icon, corner + Point{22, 18}, 0.4f);
    return addText(parent, "", corner + Point{130, 18}, Horizontal::right, {20});
}

Node* addPlate(Node* parent, const XString& portrait) {
    Node* plate = Node::create();
    plate->setPosition({seenArea().x + kEdge, seenArea().top() - kEdge - 88});
    parent->addChild(plate);
    addPart(plate, "plate", {40, 12, 292, 68});
    if (Sprite* head = addPicture(plate, portrait, {44, 44}))
        head->setScale(80 / head->getContentSize().width);
    addPicture(plate, "ui/parts/ring.png", {44, 44});
    return plate;
}

Layer* addMask(Node* parent) {
    Layer* mask = Layer::create();
    mask->setColor({13, 10, 18});
    mask->setOpacity(0);
    mask->runAction(FadeTo::create(kPopTime, 110));
    parent->addChild(mask);
    return mask;
}

Layer* addPanel(Node* parent, const XString& title, Size size, const MenuItem::Click& close) {
    Layer* panel = Layer::create();
    panel->setContentSize(size);
    panel->setPosition({(kDesignSize.width - size.width) / 2, (kDesignSize.height - size.height) / 2});
    addPart(panel, "panel", {{}, size});
    addPicture(panel, "ui/parts/ribbon.png", {size.width / 2, size.height - 24});
    addText(panel, title, {size.width / 2, size.height - 22}, Horizontal::centre,
            {26, {255, 240, 207}, true});
    auto cross = ImageItem::create("ui/parts/close.png", "ui/parts/close_pressed.png", "", close);
    cross->setPosition({size.width - 36, size.height - 36});
    cross->setClickSound(kClickSound);
    panel->addChild(cross);
    parent->addChild(panel);

    panel->setScale(0.7f);
    panel->runAction(Ease::backOut(ScaleTo::create(kPopTime, 1)));
    panel->runAction(FadeIn::create(kPopTime / 2));
    return panel;
}

}  // namespace showcase
