// Buttons, and the menus that hold them.
#include "engine/menu.h"

#include "engine/application.h"
#include "engine/director.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace engine {

// ---- any item

MenuItem* MenuItem::create(const Click& click) {
    return make<MenuItem>(click);
}

MenuItem::MenuItem() {
    setAnchorPoint({0.5f, 0.5f});
    setTouchFlags(touch::kItemWord);
}

bool MenuItem::init(const Click& click) {
    click_ = click;
    return Node::init();
}

// A button that is disabled by its own click gets no report of the finger that leaves it.
void MenuItem::setEnabled(bool enabled) {
    if (!enabled && selected_) unselected();
    enabled_ = enabled;
}

void MenuItem::activate() {
    if (!enabled_) return;
    Held<MenuItem> self = this;
    Application* application = Application::get();
    if (application && !clickSound_.IsEmpty()) application->PlaySound(clickSound_, false);
    click_(this);
}

uint32_t MenuItem::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    uint32_t answer = Node::qmOnNativeTouchEvent(point, event, touch);
    if (!enabled_) return answer;
    if (event & touch::kPress) selected();
    if (event & touch::kLeave) unselected();
    if (event & touch::kClick) activate();
    return answer;
}

// ---- pictures

ImageItem* ImageItem::create(const XString& normal, const XString& selected, const XString& disabled,
                             const Click& click) {
    return make<ImageItem>(normal, selected, disabled, click);
}

bool ImageItem::init(const XString& normal, const XString& selected, const XString& disabled,
                     const Click& click) {
    if (!MenuItem::init(click)) return false;
    const XString* files[] = {&normal, &selected, &disabled};
    for (int i = 0; i < kPictures; ++i) {
        if (files[i]->IsEmpty()) continue;
        pictures_[i] = Sprite::create(*files[i]);
        if (!pictures_[i]) continue;
        pictures_[i]->setAnchorPoint({});
        addChild(pictures_[i]);
    }
    if (pictures_[kNormal]) setContentSize(pictures_[kNormal]->getContentSize());
    showPicture();
    return true;
}

void ImageItem::showPicture() {
    Sprite* wanted = pictures_[!isEnabled() ? kDisabled : isSelected() ? kSelected : kNormal];
    Sprite* shown = wanted ? wanted : pictures_[kNormal].get();
    for (Sprite* picture : pictures_) {
        if (picture) picture->setVisible(picture == shown);
    }
}

void ImageItem::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    showPicture();
}

void ImageItem::selected() {
    MenuItem::selected();
    showPicture();
}

void ImageItem::unselected() {
    MenuItem::unselected();
    showPicture();
}

void ImageItem::setColor(Rgb colour) {
    Tintable::setColor(colour);
    for (Sprite* picture : pictures_) {
        if (picture) picture->setColor(colour);
    }
}

void ImageItem::setOpacity(uint8_t opacity) {
    Tintable::setOpacity(opacity);
    for (Sprite* picture : pictures_) {
        if (picture) picture->setOpacity(opacity);
    }
}

// ---- texts

LabelItem* LabelItem::create(Node* label, const Click& click) {
    return make<LabelItem>(label, click);
}

bool LabelItem::init(Node* label, const Click& click) {
    text_ = dynamic_cast<Texted*>(label);
    tint_ = dynamic_cast<Tintable*>(label);
    if (!text_ || !tint_ || label->getParent()) {
        logLine("a label item needs a label of its own");
        return false;
    }
    label_ = label;
    label->setAnchorPoint({});
    label->setPosition({});
    addChild(label);
    setContentSize(label->getContentSize());
    return MenuItem::init(click);
}

void LabelItem::setString(const XString& text) {
    text_->setString(text);
    setContentSize(label_->getContentSize());
}

// ---- the menu

namespace {

constexpr int kMenuPriority = -128;

}  // namespace

Menu::Menu() {
    setAnchorPoint({0.5f, 0.5f});
    ignoreAnchor(true);
    setContentSize(kDesignSize);
}

void Menu::align(float spacing, bool row) {
    sortChildren();
    std::vector<Node*> items;
    float length = -spacing;
    for (Node* child : *getChildren()) {
        if (!dynamic_cast<MenuItem*>(child)) continue;
        items.push_back(child);
        Rect box = child->getBoundingBox();
        length += (row ? box.width : box.height) + spacing;
    }

    auto [width, height] = getContentSize();
    Point next = row ? Point{(width - length) / 2, height / 2} : Point{width / 2, (height + length) / 2};
    for (Node* item : items) {
        Rect box = item->getBoundingBox();
        Point corner =
            row ? Point{next.x, next.y - box.height / 2} : Point{next.x - box.width / 2, next.y - box.height};
        item->setPosition(item->getPosition() + corner - box.origin());
        if (row) {
            next.x += box.width + spacing;
        } else {
            next.y -= box.height + spacing;
        }
    }
}

void Menu::onEnter() {
    input().addDelegate(this, kMenuPriority, true);
    FadingNode::onEnter();
}

void Menu::onExit() {
    input().removeDelegate(this);
    for (auto& [finger, item] : std::exchange(pressed_, {})) {
        if (item) item->unselected();
    }
    FadingNode::onExit();
}

// What a click at this place would reach, if that is an item of this menu: so a dialog that accepts clicks
// covers the menus below it.
MenuItem* Menu::findItem(Touch* touch) const {
    Node* scene = director().getRunningScene();
    if (!scene) return nullptr;
    Point point = scene->toNode(touch->getLocation());
    auto item = dynamic_cast<MenuItem*>(
        scene->qmGetChildNodeFromPoint(point, touch::kClick | touch::kSearchChildren));
    if (!item || !item->isEnabled()) return nullptr;
    Node* above = item->getParent();
    while (above && !dynamic_cast<Menu*>(above))
        above = above->getParent();
    return above == this ? item : nullptr;
}

void Menu::select(Touch* touch, MenuItem* item) {
    Held<MenuItem> before = pressed_[touch->getId()].get();
    if (before == item) return;
    pressed_[touch->getId()] = item;
    if (before) before->unselected();
    if (item) item->selected();
}

bool Menu::began(Touch* touch) {
    MenuItem* item = findItem(touch);
    select(touch, item);
    return item != nullptr;
}

void Menu::moved(Touch* touch) {
    select(touch, findItem(touch));
}

void Menu::ended(Touch* touch) {
    Held<MenuItem> item = findItem(touch);
    select(touch, nullptr);
    if (item) item->activate();
}

void Menu::cancelled(Touch* touch) {
    select(touch, nullptr);
}

}  // namespace engine
