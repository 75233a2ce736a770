// Every handler, in one table: the server's frame goes in, a model's state or an event comes out.
#include <iomanip>
#include <sstream>

#include "Classes/UI/Dialog/entry/NewbieScenes.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/dynasty_screens.h"
#include "Classes/common/hud_screens.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/shops/qx_subject_exchangecoin.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_guild.h"
#include "Classes/unit/qx_petunit.h"
#include "Classes/unit/qx_playerunit.h"
#include "localserver/frame_maker.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

// A message's id and its values in the order in which they travel; those that are left out are 0 or empty.
// A GUID is spelt as the id of a skill.
class Speller : public FrameMaker {
public:
    explicit Speller(const char* line) : words_(line) {}

    uint16_t id() { return uint16_t(nextNumber()); }
    bool isAtEnd() { return nextText().empty(); }

private:
    int64_t nextNumber() override { return atoll(nextText().c_str()); }
    std::string nextText() override {
        std::string word;
        words_ >> std::quoted(word, '\'');
        return word;
    }
    _GUID nextGuid() override {
        const auto* skill = theAtt.table<SkillAttribute>().find(unsigned(nextNumber()));
        return skill ? skill->Guid : _GUID();
    }

    std::istringstream words_;
};

// Texts and numbers as they are; of anything else, only that it was there.
template <class T>
std::string spell(const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return value;
    else if constexpr (std::is_same_v<T, XString>)
        return value.c_str();
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
        return std::to_string(int64_t(value));
    else
        return "_";
}
std::string spellAll(const auto&... values) {
    std::string words;
    ((words += " " + spell(values)), ...);
    return words.empty() ? words : words.substr(1);
}

using Look = std::function<std::string()>;
#define SEE(...) [this] { return spellAll(__VA_ARGS__); }

// The calls of an event since the last look: "(1 300)(0 5)".
template <class... Arguments>
Look told(Tovic::MultDelegate<void(Arguments...)>& event) {
    auto calls = std::make_shared<std::string>();
    auto subscription = std::make_shared<Tovic::Subscription>(
        event.subscribe([calls](Arguments... arguments) { *calls += "(" + spellAll(arguments...) + ")"; }));
    return [calls, subscription] { return std::exchange(*calls, {}); };
}

struct Row {
    const char* message;
    Look look;
    const char* expected;  // and something else before the message
    float seconds = 0;     // that it takes
};

// Messages that a server may send and that this client has no use for. 239 opens a dialog that it lacks.
const std::set<int> kWithoutEffect = {33,  35,  37,  43,  50,  87,  117, 130, 132, 133, 134,
                                      145, 157, 191, 192, 193, 204, 205, 206, 207, 208, 209,
                                      210, 211, 212, 219, 239, 253, 326, 340, 344, 350};
// Downloads, the version check, pings and all that happens in battles have tests of their own.
const std::set<int> kTestedApart = {2,   6,   10,  51,  225, 229, 231, 232, 233, 234, 260, 261, 262, 263, 264,
                                    265, 266, 267, 273, 274, 275, 278, 279, 280, 281, 282, 283, 284, 285, 286,
                                    287, 288, 289, 290, 291, 292, 293, 297, 382, 397, 398, 399, 416};

class HandlersTest : public LeadHeroTest {
protected:
    std::vector<Row> story();

    template <class Subject>
    static Subject& his() {
        return *hero().QuerySubject<Subject>();
    }
    static QXGuildSubject& membership() { return his<QXGuildSubject>(); }
    static QXGuild& guild() { return *membership().guild; }
    static QXGuildMemberInfo member(const char* name) {
        QXGuildMemberInfo info;
        guild().FindMemberData(name, info);
        return info;
    }
    static QXHomeSubject& home() { return his<QXHomeSubject>(); }
    static FarmFieldUnit& field() { return *home().fields.at(0); }
    static QXSkillSubject& skills() { return his<QXSkillSubject>(); }
    static bool isSet(const QXSkillSubject::Slot& slot) { return !slot.expired(); }
    static QXGlobalBossSubject& boss() { return his<QXGlobalBossSubject>(); }
    static CFamousPersonSubject& famous() { return his<CFamousPersonSubject>(); }
    static QXPetUnit& pet() { return *hero().pets->all.at(0); }
    static QXWallet& bag() { return *hero().get_Wallet(WalletClassify::Backpack); }
    static auto unit(unsigned id) { return hero().scene->FindUnit(id); }
    static auto player(unsigned id) { return std::dynamic_pointer_cast<QXPlayerUnit>(unit(id)); }
    static auto& viewed() { return app().leadHero->viewedPlayer; }
    static XString lastLine(int channel) {
        const auto& lines = hero().chat->get_Chat(channel)->lines;
        return lines.empty() ? "" : lines.back().text;
    }
    bool asked(int id) { return std::ranges::count(takeRequests(), id) > 0; }
    bool calledJava(const char* method) { return takeJavaCalls().find(method) != std::string::npos; }
    static std::string takeNewestToast() {
        const std::string toasts = takeToast();
        return toasts.substr(0, toasts.find('\n'));
    }

    // The first look opens one.
    static Look dialogIsOpen() {
        return [dialog = engine::Held<engine::Node>()]() mutable {
            if (!dialog) app().mainLayer->pushCenterUI((dialog = engine::make<CommonLayer>()).get());
            return spell(dialog->getParent() && dialog->isVisible());
        };
    }

    // Gives the message's id.
    int send(const char* message) {
        Speller speller(message);
        const uint16_t id = speller.id();
        server.pushBytes(speller.makeFrame(id));
        EXPECT_TRUE(speller.isAtEnd()) << "more values than fields";
        return id;
    }
};

// clang-format off
std::vector<Row> HandlersTest::story() {
    const Look toast = takeNewestToast;
    return {
    // ---- Account and platform
    {"9 2 Welcome",                toast, "Welcome"},
    {"5 who token",                SEE(app().authAnswerKey), "token"},
    {"12 fresh more",              SEE(app().authToken), "fresh"},
    {"13 600 a b c",               SEE(calledJava("PaymentAuth")), "1"},
    {"14 0 '' Paid",               SEE(takeBox().find("Paid") != std::string::npos), "1"},
    {"339 3 shop",                 SEE(hero().chargeRecords["shop"].contains(3)), "1"},
    {"394 https://example.org",    SEE(calledJava("ShowAppBBS")), "1"},

    // ---- The hero and his buddies
    {"113 0 777",                  SEE(hero().currencies[0]), "777"},
    {"113 20 33",                  told(hero().singleValueEvent), "(20 33 0)"},
    {"114 1 5000000000",           SEE(hero().uint64Values[0]), "5000000000"},
    {"392 Lan",                    SEE(hero().get_Name()), "Lan"},
    {"369 2 0",                    SEE(hero().fashionClassify), "2"},
    {"41 3 0 None",                SEE(asked(kAskForSubject.id)), "1"},
    {R"(42 0 0 ExchangeCoin '<a ExchangeCoinTime="7"/>')", SEE(his<QXExchangeCoinSubject>().exchangesToday), "7"},
    {R"(42 1 0 ExchangeCoin '<a ExchangeCoinTime="8"/>')", SEE(his<QXExchangeCoinSubject>().exchangesToday), "8"},
    {"103 0 90",                   SEE(his<QXTimePoolSubject>().HasTimer(TimePool_Fixed)), "1"},
    {"153 9 1 3 600",              SEE(his<QXHeroStateSubject>().get_States().size()), "1"},
    {"154 9 2",                    SEE(his<QXHeroStateSubject>().get_States().at(0).count), "2"},
    {"155 0",                      SEE(his<QXHeroStateSubject>().get_States().size()), "0"},
    {"58 1 1 0 1 5",               SEE(hero().buddies->hired.size()), "1"},
    {"115 1 6",                    SEE(hero().buddies->hired.at(0)->role->level), "6"},
    {"116 1 40",                   SEE(hero().buddies->hired.at(0)->get_Exp()), "40"},
    {"63 1 134 0 2 401 2 1",       SEE(hero().buddies->hired.at(0)->get_Wallet(WalletClassify::Equipment)->get_NumItemSlot()), "1"},
    {"60 1",                       SEE(hero().buddies->hired.size(), hero().buddies->firedBuddies.size()), "0 1"},
    {"428 60",                     told(screens<ClockScreens>().serverTime), "(60)"},
    {"429 300",                    told(screens<ClockScreens>().nextStamina), "(300)"},

    // ---- Goods
    {"64 0 1 0 -1",                SEE(bag().get_NumItemSlot()), "0"},
    {"62 0 1 30",                  SEE(bag().get_NumSlot()), "30"},
    {"63 0 129 0 4 401 4 2",       SEE(bag().NumOfItem(401u)), "2"},
    {"67 0 1 1 401 7 3",           SEE(bag().NumOfItem(401u)), "5"},
    {"67 0 1 1 401 7 3",           told(bag().event), "(_ 1 -1)"},
    {"65 1",                       SEE(bag().get_NumItemSlot(), bool(bag()[0])), "1 1"},
    {"66 0 1 0",                   SEE(bag().get_NumItemSlot()), "0"},
    {"70 45",                      SEE(hero().purchases->treasureShopSeconds), "45"},
    {"76 0 3",                     told(screens<GoodsScreens>().holeDug), "(0 3)"},
    {"78 1",                       told(screens<GoodsScreens>().forged), "(1)"},
    {"79 5 1 401 2",               told(screens<GoodsScreens>().chestOpened), "(_)"},

    // ---- The others in the town
    {"46 0",                       SEE(asked(kAskForUnits.id)), "1"},
    {"49 9001 1 600 120 1",        SEE(bool(unit(9001))), "1"},
    {"48 9002 8 500 120 Wu '' '' 2", SEE(bool(player(9002))), "1"},
    {"108 9002 640 130",           SEE(player(9002)->GetActionShape()->get_Location().x), "640"},
    {"107 9002 700 130",           SEE(player(9002)->GetActionShape()->get_Location().x > 680), "1", 2},
    {"236 9002 Pines",             SEE(player(9002)->guildName), "Pines"},
    {"311 9002 2 1",               SEE(hero().shownPetId), "2"},
    {"370 9002 2",                 SEE(player(9002)->role->action == FashionAttribute::findOrFirst(2, 2)->actFile), "1"},
    {"47 9002",                    SEE(bool(unit(9002))), "0"},
    {"52 Zhou '' 3 Pines 9003 12", SEE(viewed().unit ? viewed().unit->get_Name() : XString()), "Zhou"},
    {"54 2 0 0 4",                 SEE(viewed().unit->buddies.size()), "1"},
    {"53 0 0",                     SEE(sent(kViewEquipment).value_or(NetPacket_IntString()).value), "1"},
    {"148 Ann Bo Cai",             SEE(app().GetToplistIndexByName("Bo")), "2"},
    {"391 1 Bo",                   SEE(app().GetSortTitleNameIndex("Bo")), "1"},
    {"203 0 Pines Ann",            SEE(app().firstGuildLeader), "Ann"},

    // ---- Missions, achievements and stages
    {"84 1 0",                     SEE(bool(his<QXMissionSubject>().LookforMission(1))), "1"},
    {"85 1",                       SEE(bool(his<QXMissionSubject>().LookforMission(1))), "0"},
    {"84 1 1",                     SEE(bool(his<QXMissionSubject>().LookforMission(1))), "1"},
    {"86 1",                       SEE(his<QXMissionSubject>().IsCompleted(1)), "1"},
    {"241 2 4 5",                  SEE(his<QXMissionDailySubject>().dailyCounters[1]), "5"},
    {"242 1 6",                    SEE(his<QXMissionDailySubject>().dailyCounters[1]), "6"},
    {"243 1 3",                    SEE(his<QXMissionDailySubject>().claimedAwards.contains(3)), "1"},
    {"342 1 3 3 0 8",              SEE(his<QXAchievementSubject>().GetAchievementProgress(3).nParameter), "8"},
    {"341 0 0 0 '' 3 0 9",         SEE(his<QXAchievementSubject>().GetAchievementProgress(3).nParameter), "9"},
    {"343 3 0 0 1",                SEE(his<QXAchievementSubject>().GetAchievementProgress(3).giftFlags), "1"},
    {"112 11 2",                   SEE(his<QXBattleSchedule>().GetSchedule(11)), "2"},
    {"404",                        told(screens<SweepScreens>().sweptTenTimes), "(_ 0)"},
    {"405",                        told(screens<SweepScreens>().sweptOnce), "(_ 0)"},
    {"118 0 0 0 0 129",            told(screens<HudScreens>().openFightResultDialog), "(_ 1)"},

    // ---- Skills
    {"299 1701",                   SEE(bool(skills().FindSkill(1701u, false))), "1"},
    {"298 1701 4",                 SEE(isSet(skills().configSkills[4])), "1"},
    {"298 2 1701",                 SEE(isSet(skills().configSkills[2])), "1"},
    {"299 1901",                   SEE(bool(skills().FindSkill(1901u, false))), "1"},
    {"302 1901 1",                 SEE(isSet(skills().passiveSkills[1])), "1"},
    {"302 0 1901",                 SEE(isSet(skills().passiveSkills[0])), "1"},
    {"299 1401",                   SEE(bool(skills().FindSkill(1401u, false))), "1"},
    {"303 1401",                   SEE(isSet(skills().xpSkill)), "1"},
    {"304 1701 1",                 SEE(isSet(skills().famousSkills[1])), "1"},
    {"304 0 1701",                 SEE(isSet(skills().famousSkills[0])), "1"},

    // ---- The home
    {"94 1",                       SEE(home().fields.size() > 1 && home().fields[1]->State == FarmFieldUnit::kEmpty), "1"},
    {"95 0 2",                     SEE(field().Level), "2"},
    {"91 0 1 2",                   SEE(field().Classify, field().Quality, field().State), "1 2 2"},
    {"92 0",                       SEE(field().State), "3"},
    {"93 0",                       SEE(field().State), "1"},
    {"96 2 1 Wu",                  SEE(home().StealTimes), "2"},
    {"89 5 3",                     SEE(home().ChickenState), "3"},
    {"90 1 Wu",                    SEE(home().FedMine.size()), "1"},
    {"105 14 Wu",                  SEE(home().GuestName), "Wu"},
    {"106 17 0",                   SEE(home().GuestName), ""},
    {"98",                         told(screens<HomeScreens>().friendHomeArrived), "(_)"},
    {"99 3 Wu",                    told(screens<HomeScreens>().friendPetHouseChanged), "(3)"},

    // ---- Pets
    {"306 1 0 1 1 0 500 500 500 0 0 1 -1 -1 -1 -1", SEE(hero().pets->all.size()), "1"},
    {"307 0 1 0 1 1 0 500 500 500 0 0 1", SEE(hero().pets->all.size()), "2"},
    {"319 1 2",                    SEE(pet().stars, hero().pets->all.size()), "1 1"},
    {"306 2 0 1 1 0 500 500 500 0 0 2", SEE(hero().pets->all.size()), "2"},
    {"308 1 1 2 0",                SEE(hero().pets->all.size()), "1"},
    {"309 1",                      SEE(pet().carried), "1"},
    {"310 1",                      SEE(pet().carried), "0"},
    {"320 2 1",                    SEE(hero().pets->IsFollower(hero().pets->all.at(0))), "1"},
    {"313 100 200 300",            told(screens<PetScreens>().aptitudesRolled), "(100 200 300)"},
    {"312 1 100 200 300",          SEE(pet().strength, pet().intelligence, pet().physique), "100 200 300"},
    {"63 0 129 0 4 505 4 1",       SEE(bag().NumOfItem(505u)), "1"},
    {"315 1 0",                    SEE(pet().internalDans[0]), "0"},
    {"316 7",                      told(screens<PetScreens>().danGathered), "(7)"},
    {"317 1 1 611",              SEE(pet().HasInternalDan(1)), "1"},
    {"318 1 1",                    SEE(pet().HasInternalDan(1)), "0"},

    // ---- Chat, mail and friends
    {"57 0 Hello Wu",              SEE(lastLine(Chat_World).Find("Hello") >= 0), "1"},
    {"406 1",                      SEE(app().dynastyFightState), "1"},
    {"151 Storm",                  SEE(lastLine(Chat_System)), "【系统】:Storm"},
    {"152 Rain",                   told(hero().chat->get_Chat(Chat_System)->event), "(3 3 0 Rain   0 0 0 0)"},
    {"374 0 Wu 0 31 4",            SEE(hero().chat->get_Chat(Chat_World)->lines.back().clipId), "31"},
    {"375 31 0 3 abc 4",           SEE(app().voiceChatCache->IsHasChatData(31)), "1"},
    {"393 Lan",                    toast, "不能与自己私聊"},
    {"393 LAN",                    told(screens<HudScreens>().openPrivateChatDialog), "(LAN)"},
    {"135 70 0 Mail Title",        SEE(bool(hero().mail->tipinfo->FindTipinfo(70))), "1"},
    {"137 1 71 Title Mail 1",      SEE(bool(hero().mail->tipinfo->FindTipinfo(71))), "1"},
    {"136 70",                     SEE(bool(hero().mail->tipinfo->FindTipinfo(70))), "0"},
    {"125 Wu 8 2 1",               SEE(bool(his<QXSocietySubject>().FindSociety("Wu"))), "1"},
    {"126 Wu 9 2 1",               SEE(his<QXSocietySubject>().players.at("Wu").level), "9"},
    {"122 Wu",                     SEE(bool(his<QXSocietySubject>().FindSociety("Wu"))), "0"},
    {"125 Wu 8 2 0",               SEE(bool(his<QXSocietySubject>().FindSociety("Wu"))), "1"},
    {"124 Wu",                     SEE(bool(his<QXSocietySubject>().FindSociety("Wu"))), "0"},

    // ---- Guilds
    {"160 0 1 5 1 Pines Ann",      SEE(membership().guildList.size()), "1"},
    {"167 Pines",                  SEE(membership().HasApplyGuild("Pines")), "1"},
    {"169 Pines",                  SEE(membership().HasApplyGuild("Pines")), "0"},
    {"167 Pines",                  SEE(membership().HasApplyGuild("Pines")), "1"},
    {"173 Pines",                  SEE(membership().HasApplyGuild("Pines")), "0"},
    {"159 2 0 1 9 0 0 0 0 Pines Lan '' 3 0 1301 0 7001 0 7101", SEE(membership().GetGuildName()), "Pines"},
    {"162 2 Lan 60 1 3 0 0 Wu 8 2 6", SEE(guild().HasMember("Wu")), "1"},
    {"175 3",                      SEE(guild().level), "3"},
    {"176 40",                     SEE(guild().exp), "40"},
    {"177 5",                      SEE(guild().rank), "5"},
    {"189 Tea",                    SEE(guild().announcement), "Tea"},
    {"190 1",                      SEE(guild().forbidsApplications()), "1"},
    {"196 80",                     SEE(guild().saving), "80"},
    {"197 5000000000",             SEE(guild().clearTime), "5000000000"},
    {"161 2 Ann 5 1 Bo 6 1",       SEE(guild().applicants.size()), "2"},
    {"168 Cai 7 1",                SEE(guild().applicants.size()), "3"},
    {"170 Ann",                    SEE(guild().applicants.size()), "2"},
    {"172 Bo",                     SEE(guild().applicants.size()), "1"},
    {"174 Cai 7 1 6",              SEE(guild().HasMember("Cai")), "1"},
    {"178 9 Wu",                   SEE(member("Wu").level), "9"},
    {"179 1 Wu",                   SEE(member("Wu").isOnline()), "1"},
    {"180 30 160 50 Wu",           SEE(member("Wu").contribution), "30"},
    {"181 2 Wu",                   SEE(member("Wu").position()), "2"},
    {"182 900 Wu",                 SEE(member("Wu").combat), "900"},
    {"183 Wu Wei",                 SEE(guild().HasMember("Wu"), guild().HasMember("Wei")), "0 1"},
    {"163 Wei",                    SEE(guild().HasMember("Wei")), "0"},
    {"165 Cai",                    SEE(guild().HasMember("Cai")), "0"},
    {"184 25",                     SEE(membership().spendableContribution), "25"},
    {"185 4",                      SEE(membership().bits), "4"},
    {"188 2",                      SEE(membership().prayerCount), "2"},
    {"194 65538 3",                told(membership().event), "(30 2 )(31 49 )"},
    {"195",                        told(screens<GuildScreens>().hallChanged), "()"},
    {"199 0 1302",                 SEE(guild().skills.at(0).record->ID), "1302"},
    {"199 3 1301",                 SEE(guild().skills.at(0).record->ID), "1303"},
    {"199 2 7101",                 SEE(guild().skills.at(2).record->ID), "7102"},
    {"159 2 0 1 9 0 0 0 0 Pines Lan '' 3 0 1301 0 7001 0 7101", SEE(guild().skills.at(2).record->ID), "7101"},
    {"199 2 7103",                 SEE(guild().skills.at(2).record->ID), "7103"},
    {"200 15 0",                   SEE(guild().skills.at(0).exp), "15"},
    {"200 0 25",                   SEE(guild().skills.at(0).exp), "25"},
    {"420 2",                      SEE(membership().guildHelpCount), "2"},
    {"421 Wu",                     told(screens<GuildHelpScreens>().helperCame), "(_)"},
    {"422",                        told(screens<GuildHelpScreens>().confirmed), "(_)"},
    {"166",                        SEE(membership().HasGuild()), "0"},

    // ---- Famous persons and the spirit
    {"252 15 3",                   SEE(bool(famous().GetNotFamousUnit(3u))), "0"},
    {"255 3 19",                   told(screens<FamousScreens>().visitStarted), "(_)"},
    {"256 3 60",                   told(screens<FamousScreens>().visitTime), "(3 60)"},
    {"257 25 2",                   SEE(famous().boughtVisits), "2"},
    {"258 11",                     SEE(famous().IsHaveFormationList(11)), "1"},
    {"327 1 2 5",                  SEE(his<QXCultureGodSubject>().GetChangeAttriValue(2)), "5"},
    {"328 12",                     SEE(his<QXCultureGodSubject>().lastUseProficiency), "12"},
    {"329 4",                      SEE(his<QXCultureGodSubject>().trainingsToday), "4"},

    // ---- Contests
    {"139 37 1",                   SEE(his<QXAthleticsSubject>().rank), "37"},
    {"140 1 5 36 8 900 Wu 2",      SEE(his<QXAthleticsSubject>().rivals[0].name), "Wu"},
    {"144 1 Won",                  SEE(his<QXAthleticsSubject>().history.size()), "1"},
    {"146",                        told(screens<ArenaScreens>().topList), "(_)"},
    {"147 1 2",                    SEE(his<QXAthleticsSubject>().awardsTaken), "2"},
    {"214 1",                      SEE(boss().status), "1"},
    {"216 2 0 50 9000",            SEE(boss().circle, boss().bossMaxLife), "2 9000"},
    {"228",                        SEE(boss().reviveReady), "1"},
    {"230 0 3",                    SEE(boss().circle), "3"},
    {"227 2 1 90 Ann 2 80 Bo",     SEE(boss().ranking.size()), "2"},
    {"221 2 95",                   SEE(boss().ranking.at(2).damage), "95"},
    {"222 2 Cai",                  SEE(boss().ranking.at(2).name), "Cai"},
    {"224 2 1",                    SEE(boss().ranking.at(1).name), "Cai"},
    {"223 14 10 Lan",              SEE(boss().GetMyRank()), "14"},
    {"226 1 13 11 Wu",             SEE(boss().ranking.contains(13)), "1"},
    {"360 12",                     SEE(his<QXTimePrisionSubject>().historyFloor), "12"},
    {"361 3",                      SEE(his<QXTimePrisionSubject>().todayFloor), "3"},
    {"362 4",                      SEE(his<QXTimePrisionSubject>().HasFloorComplete(4)), "1"},
    {"364 2 5",                    told(his<QXTimePrisionSubject>().event), "(4 5)"},
    {"359 1",                      SEE(his<QXTimePrisionSubject>().resetUsed), "1"},
    {"363 0 21",                   SEE(his<QXTimePrisionSubject>().topListFloor), "21"},
    {"389",                        told(screens<RankingScreens>().pets), "(_)"},
    {"390",                        told(screens<RankingScreens>().common), "(_)"},
    {"407 0 1",                    told(screens<DynastyScreens>().best), "(_)"},
    {"409 20 30",                  told(screens<DynastyScreens>().totals), "(20 30)"},
    {"410 1 Won",                  told(screens<DynastyScreens>().report), "(1 Won)"},
    {"411 3 5",                    told(screens<DynastyScreens>().ownRecord), "(_)"},
    {"414 7",                      told(screens<DynastyScreens>().untilFight), "(7)"},
    {"415 60",                     told(screens<DynastyScreens>().untilEnd), "(60)"},
    {"417 20",                     told(screens<DynastyScreens>().untilStart), "(20)"},
    {"412",                        told(screens<HudScreens>().openDynastyFightDialog), "()"},
    {"408",                        told(screens<DynastyScreens>().left), "()"},
    {"395 10 Wu",                  told(screens<HudScreens>().openPKAnswerDialog), "(Wu 10)"},
    {"401 2 1",                    SEE(his<QXPKActivitySubject>().duelsToday), "2"},
    {"383 21 2",                   SEE(his<QXBattleActivitySubject>().getBattleActivityUnit(21)->count), "2"},
    {"384 5",                      SEE(his<QXBattleActivitySubject>().practiceRoomCount), "5"},
    {"423 60",                     SEE(cooldownLeft(his<QXMoJinSubject>().cooldown) > 0), "1"},
    {"424 0",                      SEE(cooldownLeft(his<QXMoJinSubject>().cooldown) > 0), "0"},

    // ---- Activities and gifts
    {"330 1 0",                    SEE(his<QXGameActivity>().GetGameActivity(1)->isRunning), "1"},
    {"368 1",                      dialogIsOpen(), "0", 1},
    {"324 50 1",                   SEE(his<QXFixTimeActivitySubject>().GetStaminaValue()), "1"},
    {"324 1 3",                    SEE(his<QXFixTimeActivitySubject>().period), "3"},
    {"325 2",                      SEE(his<QXFixTimeActivitySubject>().takenPeriods), "2"},
    {"425 1 60",                   SEE(his<QXExpActivitySubject>().usesToday), "1"},
    {"426 2 60 500",               SEE(his<QXExpActivitySubject>().harvestedExp), "500"},
    {"321 3",                      SEE(his<QXLoginReward>().picksLeft), "3"},
    {"322 0",                      SEE(his<QXLoginReward>().GetShowAwardFlg()), "0"},
    {"386 2 5",                    SEE(his<QXLoginSevenDay>().takenDays), "5"},
    {"388 0 3 1",                  SEE(his<QXActiteSubject>().boxesTaken), "3"},
    {"371 60 2 77",                SEE(his<QXOnlineAwardSubject>().onlineMark), "77"},
    {"372 50 3",                   SEE(his<QXOnlineAwardSubject>().nextAward), "3"},
    {"373 40",                     SEE(his<QXOnlineAwardSubject>().countdown), "40"},
    {"331 100 20",                 SEE(hero().newbieCharge), "100"},
    {"332 5",                      SEE(hero().newbieGoods), "5"},
    {"333 900",                    SEE(hero().newbieSecondsLeft), "900"},
    {"334 Wu",                     told(screens<NewbieScreens>().records), "(Wu)"},
    {"335 60 Wu",                  told(screens<NewbieScreens>().recordAdded), "(Wu 60)"},

    // ---- Lotteries
    {"345 4 10",                   SEE(his<QXShootSunSubject>().points), "10"},
    {"346 3",                      SEE(his<QXShootSunSubject>().giftsTaken), "3"},
    {"347 4 600 20",               SEE(his<QXShootSunSubject>().secondsLeft), "600"},
    {"348",                        told(screens<LotteryScreens>().luxury.records), "(_)"},
    {"349 401 Wu",                 told(screens<LotteryScreens>().luxury.recordAdded), "(Wu 401)"},
    {"351 1 5",                    SEE(his<QXShootSunSubject>().itemsRedeemed), "1"},
    {"352 4 1 60",                 SEE(his<QXLotteryDrawSubject>().spinsToday), "1"},
    {"353 2 0 3",                  SEE(his<QXLotteryDrawSubject>().freeSpins), "2"},
    {"354",                        told(screens<LotteryScreens>().normal.records), "(_)"},
    {"355 401 Wu",                 told(screens<LotteryScreens>().normal.recordAdded), "(Wu 401)"},
    {"356 0",                      SEE(his<QXLotteryDrawSubject>().isOpen), "0"},

    // ---- What gold buys
    {"380 7 1 2 3",                told(app().store->buyCompleteEvent), "(7 2 3 1)"},
    {"376 8 9",                    SEE(app().store->GetStorePageVersion()), "8"},
    {"379 99 99 1 0 1 Pills",      SEE(app().store->get_Data().pages.size()), "1"},
    {"381 2 1",                    told(app().vipStore->event), "(2 1)"},
    {"419 2",                      SEE(his<QXExchangeCoinSubject>().exchangesToday), "2"},
    {"337 20 0",                   SEE(his<QXMonthlyCardSubject>().daysLeft), "20"},
    {"336 19 1",                   SEE(his<QXMonthlyCardSubject>().takenToday), "1"},
    {"338 49",                     SEE(his<QXMonthlyCardSubject>().daysLeft), "49"},

    // ---- Away from the town
    {"44 yunzhou.xml '' '' 600 120 1", SEE(app().mainScene->getMapName()), "yunzhou.xml", 3},
    {"365",                        SEE(bool(running<NewbieComicScene>())), "1", 3},
    {"39",                         SEE(bool(running<RoleCreationScene>())), "1", 3},
    {"40 Mei '' 130 0 0 3",        SEE(app().leadHero ? hero().get_Name() : XString()), "Mei"},
    };
}
// clang-format on

TEST_F(HandlersTest, EachMessageLeavesItsTrace) {
    logIn([](ServerHero& hero) {
        hero.level = 60;
        hero.companions = {};
    });
    server.misbehave(
        {.ignore = {kAskForSubject.id, kAskForUnits.id, kViewEquipment.id, kViewBuddy.id, kViewBuddy.id,
                    kViewPets.id}});  // the table goes on with these streams, not the server
    std::set<int> seen;
    for (const Row& row : story()) {
        SCOPED_TRACE(row.message);
        ASSERT_TRUE(settle());  // the row above may have set off a request
        takeToast();
        row.look();  // forgets what the rows above have fired
        EXPECT_NE(row.look(), row.expected) << "it was so before";
        seen.insert(send(row.message));
        ASSERT_TRUE(settle());
        for (float time = 0; time < row.seconds; time += 0.1f) {
            frame(0.1f);
            loadPictures();
        }
        EXPECT_EQ(row.look(), row.expected);
    }

#define HANDLED(id, name, Message) \
    EXPECT_EQ(seen.count(id) + kWithoutEffect.count(id) + kTestedApart.count(id), 1u) << id << " " #name;
    GAME_MESSAGES(HANDLED)
}

TEST_F(HandlersTest, TheOthersPassInSilence) {
    logIn([](ServerHero& hero) { hero.level = 60; });
    for (int id : kWithoutEffect) {
        send(std::to_string(id).c_str());
        EXPECT_EQ(takeRequests(), Ids{}) << id;
        EXPECT_EQ(takeToast() + takeBox(), "") << id;
    }
    expectSameNumbers();
}

}  // namespace
