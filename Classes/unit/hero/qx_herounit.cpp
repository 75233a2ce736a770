// The hero's life: how he is made, loaded, updated and taken down.
#include "Classes/unit/hero/qx_herounit.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/vip_level.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/qx_buddyunit.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// What he has bought for the backpack is in his profile, which a server may leave empty.
constexpr std::pair<WalletClassify, unsigned> kWalletSlots[] = {
    {WalletClassify::Equipment, EquipSlot_Count},
    {WalletClassify::Backpack, QXWallet::kBackpackBaseSlots},
    {WalletClassify::BuyBack, 8},
    {WalletClassify::TreasureShop, 8},
    {WalletClassify::Gems, 60},
    {WalletClassify::MagicEquipment, 50},
};

}  // namespace

stl::shared_ptr<QXHeroUnit> QXHeroUnit::make() {
    auto hero = stl::shared_ptr<QXHeroUnit>::make();
    hero->__set_Master(hero);
    return hero;
}

QXHeroUnit::QXHeroUnit() : HeroParts(*this) {
    unitType = UnitType::Hero;
    for (unsigned kind = 0; kind < kWalletCount; ++kind) {
        makeWallet(WalletClassify(kind), 0);
    }
}

// His subjects go first, while all that they may have subscribed to is still there.
QXHeroUnit::~QXHeroUnit() {
    releaseSubjects();
}

void QXHeroUnit::OnFinalDestroy() {
    QXEquipableUnit::OnFinalDestroy();
    moneyEvent.clear();
    singleValueEvent.clear();
    releaseSubjects();
    buddies->clear();
    pets->all.clear();
    record_ = nullptr;
}

void QXHeroUnit::update(float dt) {
    QXEquipableUnit::update(dt);
    if (get_LifeState() == LifeState::dead) return;
    updateSubjects();
    passOnGamePad();
}

// ---- Loading

bool QXHeroUnit::PrepareLoad(int profession) {
    const HeroAttribute* record = FindProfession(profession);
    if (!record) {
        logLine("%s", translate("新建角色失败，请检查英雄的职业配置是否正确"));
        return false;
    }
    record_ = record;
    auto* own = new BattleAttribute(*record);
    role = REF<RoleAttribute>(own);
    battleData = &own->stats;
    for (auto [kind, slots] : kWalletSlots) {
        get_Wallet(kind)->ResizeSlot(slots);
    }
    return true;
}

int QXHeroUnit::SerializeXml(XmlNode& profile, int load, int flags) {
    XmlFields x(profile, load);
    profileFields(x, flags);
    // What he looks like whenever no armour has a look of its own.
    const auto* outfit =
        load && role ? FashionAttribute::findOrFirst(get_Profession(), int(fashionClassify)) : nullptr;
    if (outfit) role->action = outfit->actFile;
    if (QXWallet* backpack = load ? get_Wallet(WalletClassify::Backpack) : nullptr) {
        constexpr unsigned kMostAdded = QXWallet::kBackpackMostSlots - QXWallet::kBackpackBaseSlots;
        backpack->ResizeSlot(QXWallet::kBackpackBaseSlots + std::min(backpackAdd, kMostAdded));
    }
    return 1;
}

void QXHeroUnit::PrepareSerializeXml(int load, int flags) {
    get_Subjects().forEach([&](QXSubject& subject) { subject.PrepareSerializeXml(load, flags); });
    for (const auto& wallet : wallets) {
        if (!wallet) continue;
        const WalletClassify kind = wallet->get_Classify();
        if (load) {
            wallet->DelAllItem();
        } else if (kind != WalletClassify::BuyBack && kind != WalletClassify::TreasureShop) {
            wallet->ResetGoodsPacket();
        }
    }
}

void QXHeroUnit::FinishLoad() {
    if (!record_) return;
    stored(SingleValue_VipLevel) = unsigned(vipLevelFor(GetSingleValue(SingleValue_TotalGold)));

    enableSubjectsOfLevel(false);
    QXSubjectFactory::fillTypedSubjects(*this, get_Subjects());
    get_Subjects().forEach([](QXSubject& subject) { subject.FinishSerializeXml(1, 1); });
    if (fashionSubject) fashionSubject->UpdateBDByFashion();
    FlushSubject();

    chat->Initialize(get_Master());
}

void QXHeroUnit::resetAtt() {
    QXEquipableUnit::resetAtt();
    life = std::max(GetBattleDataWithBuff(BattleDataExClassify::MaxLife), 1);  // no curse has him rise dead
    mana = GetBattleDataWithBuff(BattleDataExClassify::MaxMana);
    event(this, BattleUnitEvent::Life, 0);
    event(this, BattleUnitEvent::Mana, 0);
}

void QXHeroUnit::OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved) {
    QXEquipableUnit::OnWalletChanged(unitIndex, kind, slot, reserved);
    if (kind == WalletClassify::Equipment) {
        if (unitIndex == 0) figures->FlushBD();
        if (unitIndex == 0 && slot == EquipSlot_Exterior)
            get_Subjects().forEach(
                [this](QXSubject& one) { one.OnOwnerExteriorChanged(get_ExteriorEquipID()); });
        screens<HeroScreens>().equipmentChanged();
    }
    screens<RedDotScreens>().refreshAll();
}

void QXHeroUnit::AddExp(unsigned exp, bool) {
    if (exp != 0) ModifySingleValue(SingleValue_Exp, exp);
}

// ---- Who he is, and who is with him

XString QXHeroUnit::GetGuildName() {
    return guildSubject ? guildSubject->GetGuildName() : XString();
}

XString QXHeroUnit::GetGuildPosition(XString& memberName) {
    return guildSubject ? guildSubject->GetGuildPosition(memberName) : XString();
}

}  // namespace Tarnhold
