#include "Classes/UI/Dialog/battle/battle_keys.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/hero_bars.h"
#include "Classes/UI/Dialog/battle/touch_order.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr unsigned kPotionMilliseconds = 5000;
constexpr float kPressed = 1.2f;
constexpr unsigned kHelperGuide = 220;
constexpr int kPotionHintTag = 3333;
constexpr int64_t kPatience = 500;  // ms
constexpr int kCopperPriceTag = 101, kGoldPriceTag = 100;

bool isFull(const HeroParts& hero) {
    return hero.unit().life >= hero.unit().GetBattleDataWithBuff(BattleDataExClassify::MaxLife) &&
           hero.unit().mana >= hero.unit().GetBattleDataWithBuff(BattleDataExClassify::MaxMana);
}

int countInBag(const HeroParts& hero, const SkillAttribute& skill) {
    const QXWallet* bag = hero.get_Wallet(WalletClassify::Backpack);
    return bag && skill.useItem != _GUID() ? bag->NumOfItem(skill.useItem) : 0;
}

// Below 0 a price in copper, else one in gold.
ValueIconShow currencyOf(int price) {
    return price < 0 ? ValueIcon_Copper : ValueIcon_Gold;
}

bool canPay(const HeroParts& hero, int price) {
    return hero.TestChgCurrency(price < 0 ? Money_Copper : Money_Gold, -std::abs(price));
}

int tonicsOf(const HeroParts& hero) {
    const QXWallet* bag = hero.get_Wallet(WalletClassify::Backpack);
    return bag ? bag->NumOfItem(tonic()) : 0;
}

std::array<int, 3> meansOf(const HeroParts& hero) {
    return {tonicsOf(hero), hero.GetCurrency(Money_Copper), hero.GetCurrency(Money_Gold)};
}

// Null when all that one fight allows are drunk.
const int* priceOfPotion(const QXHeroUnit& hero) {
    static constexpr int kNothing = 0;
    const int* price = rowOrNothing(battleTables().HpRegainList, hero.regainCount);
    return price && tonicsOf(hero) > 0 ? &kNothing : price;
}

// Its item goes first; without one it costs gold, which the server takes.
bool canPaySpecial(const HeroParts& hero, const SkillAttribute& skill) {
    return countInBag(hero, skill) > 0 || canPay(hero, int(skill.goldCost));
}

}  // namespace

// What he casts before the fight begins would be paid and lost.
bool isFightHalted() {
    const CBattleScene* battle = gameApp().battleScene.get();
    return battle && battle->isHalted();
}

bool BattleKeys::init(const HeroBars* bars, TouchOrder* touchOrder) {
    bars_ = bars;
    touchOrder_ = touchOrder;
    return true;
}

SkillKeyCtl* BattleKeys::findKey(int tag) const {
    return findControl<SkillKeyCtl>(getParent(), tag);
}

// ---- What is on the keys

void BattleKeys::bindKey(int tag, const stl::shared_ptr<QXSkillUnit>& skill) {
    auto* key = findKey(tag);
    if (!key) return;
    key->setVisible(bool(skill));
    if (!skill) return;
    key->setBindUnit(skill);
    key->setListener(this, &BattleKeys::onKeyPressed, &BattleKeys::onKeyReleased);
    touchOrder_->addKey(key);
    dimKeys();
}

void BattleKeys::dimKeys() {
    const auto hero = leadUnit();
    if (!hero) return;
    for (int tag = kSkillTag; tag <= kFamousTag + 1; ++tag) {
        auto* key = findKey(tag);
        const auto bound = key ? key->getBindUnit() : nullptr;
        if (bound && bound->skill)
            key->setPayable(unsigned(hero->mana) >= QXSkillUnit::leastMana(*bound->skill));
    }
    for (size_t slot = 0; slot < specialSkills_.size(); ++slot) {
        const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(specialSkills_[slot]);
        const Node* holder = skill ? findControl(getParent(), kSpecialTag + int(slot)) : nullptr;
        auto* key = holder ? dynamic_cast<SkillKeyCtl*>(holder->getChildByTag(holder->getTag())) : nullptr;
        if (key) key->setPayable(canPaySpecial(*hero, *skill));
    }
    const int* price = priceOfPotion(*hero);
    if (auto* potion = findKey(kPotionTag)) potion->setPayable(price && canPay(*hero, *price));
    showPotionHint();
}

void BattleKeys::updateSkillShortcutKey() {
    const auto skills = leadSubject(&HeroParts::skillSubject);
    for (unsigned slot = 0; slot < unsigned(kSkillKeys); ++slot)
        bindKey(kSkillTag + int(slot), skills ? skills->GetConfigSkill(slot) : nullptr);
}

void BattleKeys::updateSkillFamousKey(bool allowed) {
    const auto hero = leadUnit();
    const auto skills = allowed && hero && hero->functions->IsFuncOpened(OpenMainBtn_FamousSkill)
                            ? hero->skillSubject
                            : nullptr;
    for (unsigned slot : {0, 1})
        bindKey(kFamousTag + int(slot), skills ? skills->GetFamousSkill(slot) : nullptr);
}

void BattleKeys::initSpSkills(const BattleSceneAttribute* scene) {
    const auto hero = leadUnit();
    if (!scene || !hero) return;
    specialSkills_ = scene->specialSkills;
    for (size_t slot = 0; slot < specialSkills_.size(); ++slot) {
        const int tag = kSpecialTag + int(slot);
        const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(specialSkills_[slot]);
        Node* holder = findControl(getParent(), tag);
        auto* key = skill && holder
                        ? UIXMLMgr::createNodeFromCommonCtlName<SkillKeyCtl>("battle_spskill", holder)
                        : nullptr;
        if (!key) continue;
        holder->setVisible(true);
        key->setTag(tag);
        key->setSkillAtt(skill);
        key->setSkillName(skill->Name);
        key->setCost(skill->goldCost);
        const bool usesItem = skill->useItem != _GUID();
        key->setItemCount(usesItem ? unsigned(countInBag(*hero, *skill)) : SkillKeyCtl::kUncounted,
                          !usesItem);
        key->setListener(this, nullptr, &BattleKeys::onKeyReleased);
        touchOrder_->addPriorityControl(key);
    }
    dimKeys();
}

// ---- A finger comes and goes

void BattleKeys::onKeyPressed(Node* node) {
    auto* key = dynamic_cast<SkillKeyCtl*>(node);
    const auto controller = heroController();
    if (!key || !controller || isFightHalted()) return;
    if (key->getTag() == kPotionTag) return drinkPotion(*key);
    const unsigned slot = unsigned(key->getTag() - kSkillTag);
    if (slot >= unsigned(kSkillKeys)) return;
    controller->OpenOrCloseAutoFight(false);
    const int result = controller->CastSkillByConfigIndex(slot);
    if (result == Cast_Started) key->setScale(kPressed);
    if (result == Cast_CannotAct) wishFor(*key);
    onPressed();
}

void BattleKeys::onKeyReleased(Node* node) {
    auto* key = dynamic_cast<SkillKeyCtl*>(node);
    const auto controller = heroController();
    if (!key || !controller) return;
    key->setScale(1);
    const int tag = key->getTag();
    if (tag == kFamousTag || tag == kFamousTag + 1) return castFamousSkill(*key, unsigned(tag - kFamousTag));
    if (tag == kSpecialTag || tag == kSpecialTag + 1)
        return useSpecialSkill(*key, unsigned(tag - kSpecialTag));
    if (tag == kPotionTag) return;
    controller->CastSkillManualStop();
    pressHeldKeys();  // by other fingers
    onReleased();
}

void BattleKeys::holdKey(size_t finger, Node* key) {
    Weak<Node>& held = heldKeys_[finger];
    if (held.get() == key) return;
    const Held<Node> before = std::exchange(held, nullptr).get();
    if (before) onKeyReleased(before);
    held = key;
    if (key) onKeyPressed(key);
}

// A thumb trembles: it pays for no second potion, nor for a blow after the one that it has asked for.
void BattleKeys::moveOver(size_t finger, Node* key) {
    if (heldKeys_[finger].get() != key) return holdKey(finger, key);
    if (!key || key->getTag() == kPotionTag) return;
    const Wish wish = wish_;
    onKeyPressed(key);
    wish_ = wish;
}

void BattleKeys::pressHeldKeys() {
    for (const Weak<Node>& held : heldKeys_) {
        if (held && held->getTag() != kPotionTag) onKeyPressed(held.get());
    }
}

void BattleKeys::onPadButton(unsigned slot, bool down) {
    Node* key = findKey(kSkillTag + int(slot));
    if (down || heldKeys_[kPad].get() == key) holdKey(kPad, down ? key : nullptr);
}

// The thumb may be back on the common blow before he is free. As long as it stays, that goes on by itself.
void BattleKeys::wishFor(Node& key) {
    if (key.getTag() != kSkillTag || !isWishAlive()) wish_ = {&key, ShapeFunction::GetTime()};
}

bool BattleKeys::isWishAlive() const {
    return wish_.key && ShapeFunction::GetTime() - wish_.since <= kPatience;
}

void BattleKeys::grantWish() {
    const Held<Node> key = isWishAlive() ? wish_.key.get() : nullptr;
    wish_ = {};
    if (!key) return;
    onKeyPressed(key);
    if (std::ranges::count(heldKeys_, key.get(), &Weak<Node>::get) == 0) onKeyReleased(key);
}

// One that has come to help stays away for the rest of the fight.
void BattleKeys::castFamousSkill(SkillKeyCtl& key, unsigned slot) {
    const auto hero = leadUnit();
    const auto controller = heroController();
    if (!key.getEnable() || !hero->skillSubject || isFightHalted()) return;
    if (controller->autoFight) {
        controller->DoSkillFamousKeyTouchInAI(slot);
    } else if (const int result = controller->CastSkill(hero->skillSubject->GetFamousSkill(slot))) {
        if (result == Cast_CannotAct) wishFor(key);
        return;
    }
    hero->ShowEffect(1);
    key.setEnable(false);
    CLeadInfoLayer::Close(getParent());
    CLeadInfoLayer::SaveLeadInfo(kHelperGuide);
}

void BattleKeys::useSpecialSkill(SkillKeyCtl& key, unsigned slot) {
    const auto hero = leadUnit();
    const auto controller = heroController();
    const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(specialSkills_[slot]);
    // A thumb that lies on the key as the fight ends would pay for nothing.
    const auto battle = gameApp().get_Battle();
    if (!skill || key.getRemainingSecs() > 0 || isFightHalted() || (battle && battle->isOver)) return;
    if (!canPaySpecial(*hero, *skill)) return toast("元宝不足不能使用道具");
    const int items = countInBag(*hero, *skill);
    if (controller->autoFight) controller->OpenOrCloseAutoFight(false);
    if (controller->UseItemSkill(skill)) {
        key.setCDMSecs(skill->cooldown);
        if (items > 0) key.setItemCount(unsigned(items - 1), true);
    } else if (!controller->IsCanAction() && !hero->IsDead()) {
        wishFor(key);
    }
    CLeadInfoLayer::Close(getParent());
}

void BattleKeys::OnSkillChanged(SkillEventClassify event, SkillClassify kind, unsigned skillId, int ms) {
    if (event != SkillEvent_AfterAttack) return;
    // The normal blow, on the first key, never cools down.
    const bool famous = kind == SkillClassify_Famous;
    if (!famous && kind != SkillClassify_Active) return;
    const int first = famous ? int(kFamousTag) : kSkillTag + 1,
              last = famous ? kFamousTag + 1 : kSkillTag + 4;
    for (int tag = first; tag <= last; ++tag) {
        auto* key = findKey(tag);
        const auto bound = key ? key->getBindUnit() : nullptr;
        if (!bound || !bound->skill || bound->skill->ID != skillId) continue;
        famous ? key->setEnable(!bound->usedOnce) : key->setCDMSecs(unsigned(std::max(ms, 0)));
    }
}

// ---- The potion

// While there is a potion to drink, and somebody to drink it and pay for it.
void BattleKeys::showPotionHint() {
    const auto hero = leadUnit();
    const SkillKeyCtl* potion = findKey(kPotionTag);
    const bool drinkable = hero && !hero->IsDead() && potion && potion->isVisible() && potion->isPayable();
    showPart(getParent(), kPotionHintTag, bars_->areLow() && drinkable);
}

void BattleKeys::updateHpRegain(bool shown) {
    constexpr int kAboveTheOthers = 6;
    auto* key = findKey(kPotionTag);
    if (!key || !leadSubject(&HeroParts::skillSubject)) return;
    key->setVisible(shown);
    showPotionHint();
    if (!shown) return;
    key->setZ(kAboveTheOthers);
    key->setListener(this, &BattleKeys::onKeyPressed, nullptr);
    key->setSkillIcon(key->find(SkillKeyCtl::kHolderTag));
    key->setEnable(true);
    touchOrder_->addPriorityControl(key);
    if (const int* price = rowOrNothing(battleTables().HpRegainList, 0))
        updateHpRegainGold(currencyOf(*price), *price);
}

void BattleKeys::updateHpRegainGold(ValueIconShow kind, int price) {
    const Node* key = findKey(kPotionTag);
    if (leadHero() && tonicsOf(*leadHero()) > 0) price = 0;
    for (int tag : {kGoldPriceTag, kCopperPriceTag}) {
        auto* label = findControl<IconValueCtl>(key, tag);
        if (!label) continue;
        label->initData(tag == kGoldPriceTag ? ValueIcon_Gold : ValueIcon_Copper, 0);
        label->setStringPic(price == 0 ? XString(translate("免费")) : numberText(std::abs(price)),
                            price != 0);
        label->setStringColor({255, 244, 123});
        label->setFontSize(28);
        if (kind <= ValueIcon_Gold) label->setVisible((kind == ValueIcon_Gold) == (tag == kGoldPriceTag));
    }
    dimKeys();
}

void BattleKeys::drinkPotion(SkillKeyCtl& key) {
    const auto hero = leadUnit();
    const int* price = priceOfPotion(*hero);
    if (hero->IsDead() || key.getRemainingSecs() >= 0 || !price) return;
    if (isFull(*hero)) return toast("你的血量和魔法都是满的，不需要使用血瓶！");
    if (!canPay(*hero, *price))
        return toast(*price < 0 ? "铜币不足，不能使用血瓶！" : "元宝不足，不能使用血瓶！");
    if (!sendRequest(kDrinkPotion())) return;
    key.setCDMSecs(kPotionMilliseconds);
    lastPotion_ = {hero->regainCount, meansOf(*hero)};
}

// The server may have taken its price as the line broke. Then the next one costs more.
void BattleKeys::countLostPotion() {
    const auto hero = leadUnit();
    const auto& [drunkBefore, means] = lastPotion_;
    if (!hero || hero->regainCount != drunkBefore || meansOf(*hero) == means) return;
    ++hero->regainCount;
    const int* price = priceOfPotion(*hero);
    price ? updateHpRegainGold(currencyOf(*price), *price) : updateHpRegain(false);
}

}  // namespace Tarnhold
