// The details of a thing: picture, story, price, a name of one's own, and two buttons.
#include "host/showcase/card.h"

#include "engine/actions.h"
#include "foundation/translate.h"

namespace showcase {

namespace {

constexpr float kMargin = 20, kMiddle = Card::kSize.width / 2;
constexpr int kLongestName = 6;  // characters
constexpr float kCooldown = 4;   // s until the next use

struct Quality {
    Rgb colour;
    const char* name;
};
constexpr Quality kQualities[] = {
    {{216, 204, 184}, "寻常"},
    {{112, 208, 128}, "精良"},
    {{104, 180, 246}, "珍稀"},
    {{201, 139, 245}, "传世"},
};

constexpr std::pair<const char*, int Thing::*> kTraits[] = {
    {"攻击", &Thing::attack}, {"防御", &Thing::guard}, {"生命", &Thing::life}, {"精神", &Thing::spirit}};

const Quality& qualityOf(const Thing& thing) {
    return kQualities[std::clamp(thing.quality, 0, 3)];
}

}  // namespace

Rgb colourOf(const Thing& thing) {
    return qualityOf(thing).colour;
}

XString iconOf(const Thing& thing) {
    return "ui/icon/" + thing.icon + ".png";
}

bool Card::init(Belongings& hero) {
    hero_ = &hero;
    setContentSize(kSize);
    addPart(this, "well", {{}, kSize});

    const Point cell{kMargin + 36, kSize.height - kMargin - 36};
    addPicture(this, "ui/parts/slot.png", cell);
    icon_ = addPicture(this, iconOf(hero.things[0]), cell);
    edge_ = addPicture(this, "ui/parts/edge.png", cell);
    cooldown_ = ProgressTimer::create(Sprite::create("ui/parts/cooldown.png"));
    cooldown_->setPosition(cell);
    cooldown_->setScaleX(-1);  // the light comes back clockwise
    addChild(cooldown_);

    name_ = addText(this, "", {108, cell.y + 16}, Horizontal::left, {21, {}, true});
    quality_ = addText(this, "", {108, cell.y - 16}, Horizontal::left, {17, colour::dust});
    note_ = addText(this, "", {kMargin, 332}, Horizontal::left);
    note_->setAnchorPoint({0, 1});
    TextStyle style = note_->getStyle();
    style.box = {kSize.width - 2 * kMargin, 0};
    note_->setStyle(style);
    for (int i = 0; i < 2; ++i) {
        float height = 188 + 28 * float(i);
        traitNames_[i] = addText(this, "", {kMargin, height}, Horizontal::left, {17, colour::dust});
        traits_[i] =
            addText(this, "", {kSize.width - kMargin, height}, Horizontal::right, {20, colour::jade});
    }
    addText(this, "售价", {kMargin, 160}, Horizontal::left, {17, colour::dust});
    price_ = addText(this, "", {kSize.width - kMargin, 160}, Horizontal::right, {20, colour::gold});

    addField();
    addButtons();
    scheduleUpdate();
    return Node::init();
}

void Card::addButtons() {
    const Size size{116, 48};
    use_ = Button::create("button_main", size, "使用", {this, &Card::use});
    use_->setPosition({kMargin + 58, kMargin + 24});
    sell_ = Button::create("button_second", size, "卖出", {this, &Card::sell});
    sell_->setPosition({kSize.width - kMargin - 58, kMargin + 24});
    addChild(use_);
    addChild(sell_);
}

void Card::show(size_t thing) {
    field_->detach();
    field_->setString("");
    thing_ = thing;
    cooldown_->stopAllActions();
    cooldown_->setPercentage(0);
    refresh();
}

void Card::refresh() {
    const Thing& thing = hero_->things[thing_];
    icon_->init(iconOf(thing));
    edge_->setColor(colourOf(thing));
    name_->setString(thing.name);
    name_->setColor(colourOf(thing));
    quality_->setString(translateFormat("%s · %d 件", qualityOf(thing).name, thing.count));
    note_->setString(thing.note);
    showTraits();
    price_->setString(translateFormat("%d 铜币", thing.price));
    use_->setEnabled(thing.count > 0 && cooldown_->getPercentage() == 0);
    sell_->setEnabled(thing.count > 0);
}

// The first two that it has, above the price.
void Card::showTraits() {
    const Thing& thing = hero_->things[thing_];
    int shown = 0;
    for (const auto& [name, trait] : kTraits) {
        if (thing.*trait == 0 || shown == 2) continue;
        traitNames_[shown]->setString(name);
        traits_[shown++]->setString(translateFormat("+%d", thing.*trait));
    }
    for (; shown < 2; ++shown) {
        traitNames_[shown]->setString("");
        traits_[shown]->setString("");
    }
}

// ---- the buttons

void Card::use(Object*) {
    cooldown_->runAction(
        Sequence::create(ProgressFromTo::create(kCooldown, 100, 0), Call::create(this, &Card::refresh)));
    cooldown_->setPercentage(100);
    icon_->runAction(Sequence::create(ScaleTo::create(0.08f, 1.2f), ScaleTo::create(0.12f, 1)));
    hero_->use(thing_);
}

void Card::sell(Object*) {
    hero_->sell(thing_);
}

// ---- a name of one's own

void Card::addField() {
    const Rect box{kMargin, 88, kSize.width - 2 * kMargin, 44};
    MenuItem* well = MenuItem::create({this, &Card::beginNaming});
    well->setPosition({kMiddle, box.y + box.height / 2});
    well->setContentSize(box.size());
    addPart(well, "button_quiet", {{}, box.size()});
    field_ = TextField::create("给它起个名字", {"font/default.ttf", 18});
    field_->setAnchorPoint({0, 0.5f});
    field_->setPosition({16, box.height / 2});
    field_->setPlaceholderColour(colour::dust);
    field_->setColor(colour::paper);
    field_->setDelegate(this);
    well->addChild(field_);
    caret_ = Layer::create(Rgba(colour::gold, 255));
    caret_->setContentSize({2, 24});
    well->addChild(caret_);
    addChild(well);
}

void Card::beginNaming(Object*) {
    field_->attach();
}

// The caret follows the text.
void Card::update(float) {
    caret_->setVisible(field_->isAttached());
    float width = field_->getString().IsEmpty() ? 0 : field_->getContentSize().width;
    caret_->setPosition({field_->getPosition().x + width + 1, 10});
}

bool Card::onTextFieldInsertText(TextField* field, const XString& text) {
    return field->countCharacters() + countLetters(text.view()) > kLongestName;
}

bool Card::onTextFieldDetach(TextField* field) {
    hero_->rename(thing_, field->getString());
    return false;
}

}  // namespace showcase
