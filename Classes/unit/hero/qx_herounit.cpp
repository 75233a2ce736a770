// The hero's life: how he is made, loaded, updated and taken down.
#include "Classes/unit/hero/qx_herounit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/vip_level.h"
#include "Classes/common/player_name.h"
#include "Classes/common/servers_clock.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/world/game.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// The backpack's size is in the profile.
constexpr std::pair<WalletClassify, unsigned> kWalletSlots[] = {
    {WalletClassify::Equipment, EquipSlot_Count},
    {WalletClassify::BuyBack, 8},
    {WalletClassify::TreasureShop, 8},
    {WalletClassify::Gems, 60},
    {WalletClassify::MagicEquipment, 50},
};

}  // namespace

stl::shared_ptr<QXHeroUnit> leadHero() {
    return game().get_LeadPlayer();
}

stl::shared_ptr<BattleManager> heroController() {
    const auto hero = leadHero();
    return hero ? hero->battleManager : nullptr;
}

bool isHeroHimself(const XString& name) {
    const auto hero = leadHero();
    return hero && !name.IsEmpty() && isSameName(name, hero->get_Name());
}

stl::shared_ptr<QXHeroUnit> QXHeroUnit::make() {
    auto hero = stl::shared_ptr<QXHeroUnit>::make();
    hero->__set_Master(hero);
    return hero;
}

QXHeroUnit::QXHeroUnit() {
    unitType = UnitType::Hero;
    for (unsigned kind = 0; kind < kWalletCount; ++kind) {
        makeWallet(WalletClassify(kind), 0);
    }
    makeChatsAndMail();
    petEvent += {this, &QXHeroUnit::OnPetChanged};
}

// His subjects go first, while all that they may have subscribed to is still there.
QXHeroUnit::~QXHeroUnit() {
    releaseSubjects();
}

void QXHeroUnit::OnFinalDestroy() {
    QXEquipableUnit::OnFinalDestroy();
    moneyEvent.clear();
    singleValueEvent.clear();
    buddyEvent.clear();
    releaseSubjects();
    buddies.clear();
    firedBuddies.clear();
    orderedBuddies.clear();
    pets.clear();
    tipinfo = nullptr;
    chats_ = {};
    record_ = nullptr;
}

void QXHeroUnit::releaseSubjects() {
    static_cast<TypedSubjects&>(*this) = {};
    subjects_.clear();
}

void QXHeroUnit::update(float dt) {
    QXEquipableUnit::update(dt);
    if (get_LifeState() == LifeState::dead) return;
    if (subjectDirtyMask_ != 0) {
        FlushSubject();
        subjectDirtyMask_ = 0;
    }
    if (const int64_t today = serverDay(serversTime()); today > knownDay) {
        knownDay = today;
        OnNextDayUpdateSubject();
    }
    passOnGamePad();
}

// ---- Loading

const HeroAttribute* QXHeroUnit::FindProfession(int profession) {
    for (const HeroAttribute& record : theAtt.table<HeroAttribute>()) {
        if (record.profession == profession) return &record;
    }
    return nullptr;
}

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
    subjects_.forEach([&](QXSubject& subject) { subject.PrepareSerializeXml(load, flags); });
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
    QXSubjectFactory::fillTypedSubjects(*this, subjects_);
    subjects_.forEach([](QXSubject& subject) { subject.FinishSerializeXml(1, 1); });
    if (fashionSubject) fashionSubject->UpdateBDByFashion();
    FlushSubject();
    subjectDirtyMask_ = 0;
    knownDay = serverDay(serversTime());

    for (const auto& chat : chats_) {
        chat->Initialize(get_Master());
    }
}

// ---- Who he is

int QXHeroUnit::get_Level() const {
    return role ? std::max(role->level, 0) : 0;
}

int QXHeroUnit::get_Profession() const {
    return role ? role->profession : 0;
}

XString QXHeroUnit::GetGuildName() {
    return guildSubject ? guildSubject->GetGuildName() : XString();
}

XString QXHeroUnit::GetGuildPosition(XString& memberName) {
    return guildSubject ? guildSubject->GetGuildPosition(memberName) : XString();
}

}  // namespace Tarnhold
