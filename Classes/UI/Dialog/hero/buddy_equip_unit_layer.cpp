// Somebody with all that he wears; the layout is ui_config_equip_grid_unit.xml.
#include "Classes/UI/Dialog/hero/buddy_equip_unit_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"
#include "Classes/UI/Dialog/hero/role_att_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNameTag = 101001,
    kProfessionTag = 101002,
    kGuildTag = 101003,
    kDismissTag = 101004,
    kStandTag = 101005,
    kToAttributesTag = 101006,
    kToBagTag = 101007,
    kHeroOnlyTag = 101008,
    kOwnUnitTag = 101009,
    kOwnUnitTooTag = 101010,
    kEquipmentTag = 101010,  // plus the slot, from 1
    kKindTag = 20,           // in an empty cell: what belongs there
    kExperienceTag = 101020,
    kPercentTag = 101021,
    kUnusedTag = 101028,
    kOthersTag = 102001,  // and the next three
    kVipTag = 102005,
};

struct Figure {
    int tag;
    BattleDataExClassify stat;
};
constexpr Figure kFigures[] = {
    {101022, BattleDataExClassify::PhysicDamage},  {101023, BattleDataExClassify::MagicDamage},
    {101024, BattleDataExClassify::PhysicDefence}, {101025, BattleDataExClassify::MagicDefence},
    {101026, BattleDataExClassify::MaxLife},       {101027, BattleDataExClassify::MaxMana},
};

XString outfitOf(const QXEquipableUnit& unit, const QXHeroUnit* hero) {
    const int fashion = int(hero ? uint32_t(hero->fashionClassify) : unit.shownFashion);
    if (const auto* outfit = FashionAttribute::find(unit.role->profession, fashion)) return outfit->actFile;
    FashionAttribute::logMissing(unit.role->profession, fashion);
    return unit.role->action;
}

}  // namespace

const CallbackTable<BuddyEquipUnitLayer> BuddyEquipUnitLayer::callbacks = {
    {"Link2Att", &BuddyEquipUnitLayer::btnLink2AttCallback},
    {"Link2Bag", &BuddyEquipUnitLayer::btnLink2BagCallback},
    {"Link2Skill", &BuddyEquipUnitLayer::btLink2SkillCallback},
    {"Forge", &BuddyEquipUnitLayer::btnLink2ForgeCallback},
    {"Fashion", &BuddyEquipUnitLayer::btnLink2FashionCallback},
    {"FireBuddy", &BuddyEquipUnitLayer::btnFireBuddyCallback},
    {"Link2OtherPet", &BuddyEquipUnitLayer::Link2OtherPet},
    {"Link2OtherSkill", &BuddyEquipUnitLayer::Link2OtherSkill},
    {"Link2OtherFamous", &BuddyEquipUnitLayer::Link2OtherFamous},
    {"Link2OtherOriginal", &BuddyEquipUnitLayer::Link2OtherOriginal},
};

BuddyEquipUnitLayer::BuddyEquipUnitLayer() = default;

BuddyEquipUnitLayer::~BuddyEquipUnitLayer() {
    if (figure_) figure_->Detach();
}

void BuddyEquipUnitLayer::renew() {
    updateEquipUnits(QXWallet::kAllSlots);
}

void BuddyEquipUnitLayer::setItemDescParent(engine::Node* parent) {
    for (int slot = EquipSlot_First; slot <= EquipSlot_LastOrdinary; ++slot) {
        if (ItemIconCtl* icon = iconOf(slot)) icon->setDescLayerParent(parent);
    }
}

ItemIconCtl* BuddyEquipUnitLayer::iconOf(int slot) const {
    return find<ItemIconCtl>(kEquipmentTag + slot);
}

// ---- Whose page it is

const QXHeroUnit* BuddyEquipUnitLayer::boundHero() const {
    return unit_ && unit_->unitType == UnitType::Hero ? dynamic_cast<const QXHeroUnit*>(unit_.get())
                                                      : nullptr;
}

void BuddyEquipUnitLayer::BindUnit(const stl::shared_ptr<QXEquipableUnit>& unit) {
    if (unit == unit_) return updateDatas();
    events_.clear();
    unit_ = unit;
    if (!unit) return;
    const bool isHero = boundHero();
    if (isHero) listenTo(static_cast<QXHeroUnit&>(*unit));
    showButtons(isHero, !isHero && unit->get_Master());
    updateGuildName(unit->GetGuildName());
    if (QXWallet* worn = unit->get_Wallet(WalletClassify::Equipment)) {
        events_.listen(worn->event, [this](QXWallet*, WalletEvent event, int slot) {
            if (event == WalletEvent::Slot) OnWalletChanged(slot);
        });
    }
    updateEquipUnits(QXWallet::kAllSlots);
    updateDatas();
}

void BuddyEquipUnitLayer::listenTo(QXHeroUnit& hero) {
    events_.listen(hero.singleValueEvent, [this](SingleValueClassify kind, int, int) {
        if (kind == SingleValue_Exp) showExperience();  // an item of the bag beside it may bring some
    });
    events_.listen(hero.figures->fashionEvent, [this](FashionClassify, int) { showFigures(); });
    events_.listen(hero.playerEvent, [this](PlayerEvent, int) { updateDatas(); });
}

void BuddyEquipUnitLayer::showButtons(bool isHero, bool isBuddy) {
    showPart(this, kHeroOnlyTag, isHero);
    showPart(this, kOwnUnitTag, isHero || isBuddy);
    showPart(this, kDismissTag, isBuddy);
    if (isHero) return;
    showPart(this, kToAttributesTag, isBuddy);
    showPart(this, kToBagTag, false);
    if (isBuddy) return;
    showPart(this, kOwnUnitTooTag, false);
    for (int i = 0; i < 4; ++i)
        showPart(this, kOthersTag + i, true);
}

void BuddyEquipUnitLayer::setLinkBtnState(bool toBag) {
    showPart(this, kToAttributesTag, !toBag);
    showPart(this, kToBagTag, toBag);
}

// ---- What he wears

void BuddyEquipUnitLayer::OnWalletChanged(int slot) {
    updateEquipUnits(slot);
    showFigures();
}

void BuddyEquipUnitLayer::showFigures() {
    updateDatas();
    const auto master = unit_->get_Master();
    auto* attributes = dynamic_cast<RoleAttLayer*>(findDialog("RoleAttLayer"));
    if (master && attributes && attributes->isVisible())
        attributes->refresh(unit_->role.get(), master->figures->get_CombatValues());
}

void BuddyEquipUnitLayer::updateEquipUnits(int changed) {
    if (!unit_) return;
    for (int slot = EquipSlot_First; slot <= EquipSlot_LastOrdinary; ++slot) {
        ItemIconCtl* icon = changed < 0 || changed == slot ? iconOf(slot) : nullptr;
        if (!icon) continue;
        icon->setItem(unit_->get_Equipment(unsigned(slot)));
        showPart(icon, kKindTag, !icon->getItem());
    }
}

// ---- Who he is

void BuddyEquipUnitLayer::updateDatas() {
    if (!unit_ || !unit_->role || !unit_->battleData) return;
    setPartText(this, kNameTag, unit_->get_ShowName());
    setPartText(this, kProfessionTag, translateFormat("职业:%s", professionName(unit_->role->profession)));
    for (const auto& [tag, stat] : kFigures)
        setPartText(this, tag, numberText((*unit_->battleData)[stat].x));
    showPart(this, kUnusedTag, false);
    showExperience();
    showFigure();
    SetVip();
}

void BuddyEquipUnitLayer::updateGuildName(const XString& name) {
    showPart(this, kGuildTag, !name.IsEmpty());
    if (!name.IsEmpty()) setPartText(this, kGuildTag, translateFormat("< %s >", name.c_str()));
}

void BuddyEquipUnitLayer::showExperience() {
    auto* bar = find<CProgressTimer>(kExperienceTag);
    if (!bar) return;
    bar->setVisible(bool(unit_->get_Master()));
    const HeroLevelTable* level = rowOrLast(heroTables().heroLevels, unsigned(unit_->role->level));
    const float percent = level && level->exp > 0 ? float(unit_->get_Exp()) * 100 / float(level->exp) : 0;
    runLevelBar(*bar, percent);
    XString text;
    text.Format("%.2f%%", percent);
    setPartText(this, kPercentTag, text);
}

// He stands there in his present outfit.
void BuddyEquipUnitLayer::showFigure() {
    constexpr float kScale = 1.3f;
    engine::Node* stand = find(kStandTag);
    if (!stand) return;
    const XString file = outfitOf(*unit_, boundHero());
    if (figure_ && figure_->get_SpriteFile() == file) return;
    if (figure_) figure_->Detach();
    figure_ = REF(new ActionShape);
    figure_->Location = {stand->getContentSize().width / 2, 30};
    figure_->set_SpriteFile(file, false);
    figure_->set_ActName(Act::Idle, true, true, 0);
    figure_->set_Scale(kScale);
    if (engine::Sprite* sprite = figure_->get_Sprite()) stand->addChild(sprite);
}

void BuddyEquipUnitLayer::SetVip() {
    auto* badge = find<engine::Sprite>(kVipTag);
    if (!badge) return;
    const QXHeroUnit* hero = boundHero();
    const unsigned level = hero ? unsigned(hero->get_VipLevel()) : unit_->GetVipLevel();
    badge->setVisible(level > 0);
    if (level > 0) badge->setTexture(engine::textures().load(QXUnit::GetVipSpritePath(level)));
}

// ---- The way to other dialogs

namespace {

template <class Dialog>
void showOfViewedPlayer(std::string_view className) {
    const auto player = leadUnit() ? leadUnit()->viewedPlayer.hero : nullptr;
    if (!player) return;
    if (auto* dialog = getDialog<Dialog>()) dialog->SetMaster(player);
    openFullscreen(className);
}

}  // namespace

void BuddyEquipUnitLayer::btnLink2AttCallback(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    openRoleAttDialog();
}

void BuddyEquipUnitLayer::btnLink2BagCallback(engine::Object*) {
    if (unit_ && unit_->get_Master()) openEquipKitbagDialog();
}

void BuddyEquipUnitLayer::btLink2SkillCallback(engine::Object*) {
    openSkillDialog(-1, -1);
}

void BuddyEquipUnitLayer::btnLink2ForgeCallback(engine::Object*) {
    openEquipForgeDialg(0);
}

void BuddyEquipUnitLayer::btnLink2FashionCallback(engine::Object*) {
    openFashionDialog();
}

void BuddyEquipUnitLayer::btnFireBuddyCallback(engine::Object*) {
    if (!unit_ || !leadUnit() || !leadUnit()->buddies->Buddy_TestFire(unit_->teamIndex)) return;
    const XString question =
        translateFormat("确定要解雇 %s 吗？\n解雇后，你还可以重新召回他(她)", unit_->role->Name.c_str());
    auto* box = MessageLayer::create(question, MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("解  雇"))->setMainButton(0);
    box->setMessageCallback([buddy = unit_->GetBuddyIdentify()](unsigned answer) {
        if (answer & MessageLayer::kButton1) sendRequest(kDismissBuddy(buddy));
    });
}

void BuddyEquipUnitLayer::Link2OtherPet(engine::Object*) {
    if (leadUnit()) CPetLayer::open(leadUnit()->viewedPlayer.hero, 0);
}

void BuddyEquipUnitLayer::Link2OtherSkill(engine::Object*) {
    showOfViewedPlayer<CSkillLayer>("CSkillLayer");
}

void BuddyEquipUnitLayer::Link2OtherFamous(engine::Object*) {
    showOfViewedPlayer<CFamousLayer>("CFamousLayer");
}

void BuddyEquipUnitLayer::Link2OtherOriginal(engine::Object*) {
    showOfViewedPlayer<OriginalspiritLayer>("OriginalspiritLayer");
}

}  // namespace Tarnhold
