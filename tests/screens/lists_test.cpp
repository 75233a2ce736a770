// What a row of a list shows is what a tap on it does.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/att/achievement_attribute.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/mission_daily_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/unit/qx_guild.h"
#include "host/target.h"
#include "localserver/arena.h"
#include "tests/ui/finger.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class ATapMeansWhatItsRowShows : public TownScreenTest {
protected:
    void enterTown(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 5000;
            hero.stored(Money_Copper) = 5'000'000;
            hero.stored(Money_Skill) = 5000;
            hero.stored(SingleValue_TotalGold) = 1000;
            hero.offers.newcomersEnd = secondsFromNow(kSecondsEachDay);
            hero.progress.completed = {1, 2, 3};
            hero.progress.achievements[2] = 300;
            hero.progress.today.counters.fill(9);
            hero.wallets = {};
            for (const unsigned slot : {1, 2})
                hero.wallets.goods[{WalletClassify::Equipment, slot}] = {.itemId = slot == 1 ? 101u : 111u};
            for (const unsigned slot : {0, 1, 2})
                hero.wallets.goods[{WalletClassify::BuyBack, slot}] = {.itemId = 501 + slot};
            hero.companions.pets.resize(2);
            for (int32_t i : {0, 1})
                hero.companions.pets[size_t(i)].petId = i + 1;
            hero.society.acquaintances = {{"铁牛"}, {"柳如烟"}, {"沈星河"}};
            hero.society.mails.clear();
            for (const char* title : {"first", "second", "third"})
                hero.society.keep(
                    {.type = "SystemGift", .title = title, .text = "text", .attachments = "c=5"});
            prepare(hero);
        });
    }

    // In the order in which they are drawn.
    static std::vector<engine::Node*> shown(const Target& target, engine::Node* node) {
        std::vector<engine::Node*> found;
        if (!node->isVisible()) return found;
        if (target.fits(node)) found.push_back(node);
        for (engine::Node* child : *node->getChildren()) {
            for (engine::Node* more : shown(target, child))
                found.push_back(more);
        }
        return found;
    }
    static engine::Node* part(engine::Node* row, const std::string& button) {
        if (button.empty()) return row;
        for (engine::Node* label : shown(*Target::read('"' + button + '"'), row)) {
            if (dynamic_cast<engine::Texted*>(label)->getString() == button.c_str()) return label;
        }
        return nullptr;
    }
    static void tap(const engine::Node& node) {
        const engine::Size size = node.getContentSize();
        const engine::Point middle = node.toWorld({size.width / 2, size.height / 2});
        finger::down(middle);
        frame();
        finger::up(middle);
        frame();
    }

    // Of the rows that are of this class the second is tapped, where that text stands or in its middle;
    // `then` are further lines of a play. What that has bought, asked for and so on is the text that the row
    // has shown. Where pictures are chosen, that text stands in `details` afterwards.
    void check(const char* list, const std::function<void()>& open, const char* row,
               const std::string& button, const std::string& then, const std::function<std::string()>& meant,
               const char* details = nullptr) {
        SCOPED_TRACE(list);
        hud().closeAllUI();
        frame(0.1f, 10);
        open();
        quieten();
        ASSERT_TRUE(play("wait 1"));
        const auto all = [](const char* name) {
            return shown(*Target::read(name), engine::director().getRunningScene());
        };
        const auto rows = all(row);
        ASSERT_GE(rows.size(), 2u) << textsIn();
        const engine::Node* target = part(rows[1], button);
        ASSERT_TRUE(target) << textsIn(rows[1]);
        const auto told = [&] {
            const auto shown = all(details);
            return shown.empty() ? "" : textsIn(shown[0]);
        };
        const std::string other = details ? told() : textsIn(rows[0]);
        std::string text = textsIn(rows[1]);
        before = serverHero();
        takeRequests();
        takeJavaCalls();
        tap(*target);
        frame(0.1f, 5);
        if (details) text = told();
        ASSERT_TRUE(play("wait 0.1\n" + then));
        quieten();
        const std::string meaning = meant();
        ASSERT_NE(meaning, "") << takeToast() << takeBox() << textsIn();
        EXPECT_NE(text.find(meaning), std::string::npos) << meaning << " instead of\n" << text;
        EXPECT_EQ(other.find(meaning), std::string::npos) << "nobody could tell the rows apart";
    }

    // ---- What has gone out

    std::string gained() {
        std::map<uint32_t, int> counts;
        const auto count = [&](const ServerHero& hero, int sign) {
            for (const auto& [place, goods] : hero.wallets.goods) {
                if (place.wallet != WalletClassify::TreasureShop && place.wallet != WalletClassify::BuyBack)
                    counts[goods.itemId] += sign * goods.count;
            }
        };
        count(serverHero(), 1);
        count(before, -1);
        for (const auto& [item, more] : counts) {
            if (more > 0) return ItemRef(item).record->Name.c_str();
        }
        return "";
    }
    std::string used() {
        const auto request = sent(kUseGoods).value_or(NetPacket_WalletUseGoods());
        const auto* goods = before.wallets.at({WalletClassify(request.wallet), request.slot});
        return goods ? nameOf(&goods->item()) : "";
    }
    std::string named(const Request<NetPacket_String>& request) {
        return sent(request).value_or(NetPacket_String()).text.c_str();
    }
    int number(const Request<NetPacket_Int>& request) {
        return sent(request).value_or(NetPacket_Int(0, -1)).value;
    }
    static std::string nameOf(const Attributes* record) { return record ? record->Name.c_str() : ""; }
    template <class Record>
    std::string named(const Request<NetPacket_Int>& request) {
        return nameOf(theAtt.table<Record>().find(uint32_t(number(request))));
    }

    const BattleStageDLevelAttribute* enteredLevel() {
        const auto request = sent(kEnterStage);
        if (request) winBattle();
        return request ? theAtt.table<BattleStageDLevelAttribute>().find(uint32_t(request->value)) : nullptr;
    }

    ServerHero before;
};

void openSmithy() {
    constexpr unsigned kSmith = 3, kPlacedByMap = 0x80000000;
    const auto* smith = theAtt.table<PopulaceAttribute>().find(kSmith);
    openShopKitbagDialog(dynamic_cast<const PopulaceFunction_Shop_Effector*>(smith->functions[0].get()),
                         kPlacedByMap | kSmith);
}

TEST_F(ATapMeansWhatItsRowShows, Shops) {
    enterTown([](ServerHero& hero) {
        hero.lotteries.points = 5000;
        for (const unsigned item : {101, 111})
            hero.wallets.add(item);
    });
    const auto gain = [this] { return gained(); };
    check("a townsman's shop", openSmithy, "ItemIconCtlForSell", "购买", "", gain);
    check(
        "what he sells", openSmithy, "CKitbagLayer#10210ItemIconCtl", "", "tap \"贩卖\"",
        [this] { return used(); }, "ItemDescCtl");
    const auto openSold = [] {
        openSmithy();
        ASSERT_TRUE(play("wait 0.6\ntap 274,580"));
    };
    check("what was sold", openSold, "ItemIconCtlForSell", "回购", "", gain);
    check(
        "the ghost market", [] { openTreasureShopKitbagDialog(0u); }, "ItemIconCtlForSell", "购买", "", gain);
    const auto openDuelShop = [] {
        openPKActivityDialog();
        ASSERT_TRUE(play("wait 0.6\ntap \"兑换商店\""));
    };
    check("the duels' shop", openDuelShop, "ItemIconCtlForSell", "购买", "", gain);
    check("the store", requestStoreDialog, "StoreGoodsInfoCtl", "", "tap StoreComfirmLayer#21000", gain);
    check("the newcomers' shop", openNewbicActivityShopDialog, "NewbicActivityShopGoodsCtl", "",
          "tap \"确认\"", gain);
    check("gold for money", openChargeInputDialog, "StoreGoodsInfoCtl", "", "", [this] {
        const std::string call = takeJavaCalls();
        const size_t last = call.rfind(", ");
        return last == call.npos ? "" : call.substr(last + 2, call.rfind(')') - last - 2);
    });
    const auto vipBag = [this] {
        const auto bags = serverHero().offers.vipBags;
        return bags.empty() ? "" : "成为VIP" + std::to_string(bags.back());
    };
    check("VIP levels' bags", openVIPDialog, "VipBtnUnitCtl", "", "tap \"购 买\"", vipBag, "CVIPLayer");
    const auto openRewards = [] {
        openActivityLotteryDrawLayer();
        ASSERT_TRUE(play("wait 0.6\ntap \"豪华转盘\"\nwait 0.6\ntap \"兑换\""));
    };
    check("rewards for points", openRewards, "RedeemItemUnitCtl", "兑换", "", [this] {
        const int paid = before.lotteries.points - serverHero().lotteries.points;
        return paid ? std::to_string(paid) + "积分" : "";
    });
}

TEST_F(ATapMeansWhatItsRowShows, AwardsAndMissions) {
    enterTown([](ServerHero& hero) {
        hero.progress.missions = {{4, 0}, {5, 0}, {6, 0}};
        hero.arena.bestRank = 1;
        hero.stored(SingleValue_LoginDays) = 30;
    });
    check("gifts for levels", openLevelUpgradeGiftDialog, "LevelUpgradeGiftUnit", "可领取", "", [this] {
        const auto* gift = rowOrNothing(activityTables().levelGifts, number(kTakeLevelGift));
        return gift ? std::to_string(gift->heroLevel) + "级" : "";
    });
    check("gifts for coming", openTotalLoginAwardDialog, "TotalLoginAwardUnit", "", "", [this] {
        const auto* gift = rowOrNothing(activityTables().totalLoginGifts, number(kTakeTotalLoginGift));
        return gift ? "\n" + std::to_string(gift->days) + "\n" : "";
    });
    check("achievements", openAchievementsDialog, "AchievementPreviewUnit", "领取", "", [this] {
        const auto gift = sent(kTakeAchievementGift).value_or(NetPacket_AchievementAwardGift());
        const auto& all = theAtt.table<AchievementAttribute>();
        const auto achievement = std::ranges::find(all, int(gift.type), &AchievementAttribute::type);
        return achievement == all.end() ? "" : nameOf(&achievement->steps.at(gift.step));
    });
    check("daily missions", openDailyMissionDialog, "DailyMissionTypeLable", "", "tap \"领取\"", [this] {
        const auto* mission = theAtt.table<MissionDailyAttribute>().find(uint32_t(number(kTakeDailyAward)));
        return std::string(mission ? mission->description.c_str() : "");
    });
    check("awards of the arena", openTopListDialog, "TopAwardListUnit", "领取", "",
          [this] { return gained(); });
    check("missions", openMissionDialog, "MissionListUnit", "", "tap \"放弃\"",
          [this] { return named<MissionAttribute>(kAbandonMission); });
    check("mails", openMailBoxDialog, "MailUnitCtl", "", "tap \"领取\"", [this] {
        const auto& mails = before.society.mails;
        const auto taken = sent(kAcceptNotice).value_or(NetPacket_Int64()).value;
        const auto mail = std::ranges::find(mails, taken, &localserver::Mail::id);
        return std::string(mail == mails.end() ? "" : mail->title.c_str());
    });
}

TEST_F(ATapMeansWhatItsRowShows, WhatTheHeroHas) {
    enterTown([](ServerHero& hero) {
        hero.skills.learn(*theAtt.table<SkillAttribute>().find(1201));
        for (const unsigned item : {402, 404})
            hero.wallets.add(item);
    });
    check(
        "skills", [] { openSkillDialog(0, 0); }, "SkillIconCtl", "", "tap \"升级\"",
        [this] { return named<SkillAttribute>(kRaiseSkill); });
    check("outfits", openFashionDialog, "FashionUnitCtl", "", "tap \"穿 上\"",
          [this] { return nameOf(FashionAttribute::find(before.profession, number(kChangeFashion))); });
    const auto use = [this] { return used(); };
    check("the bag", openEquipKitbagDialog, "CKitbagLayer#10210ItemIconCtl", "", "tap \"使用\"", use,
          "ItemDescCtl");
    check(
        "pieces in the forge", [] { openEquipForgeDialg(0); }, "EquipmentForgeLevCtl", "", "tap \"强化一次\"",
        use);
    const auto carried = [this] {
        const auto* pet = rowOrNothing(before.companions.pets, number(kCarryPet) - 1);
        return pet ? nameOf(theAtt.table<PetAttribute>().find(uint32_t(pet->petId))) : "";
    };
    check(
        "pets", [] { openPetDialog(0); }, "PetIconCtl", "", "tap \"出战\"", carried, "CPetLayer");
}

TEST_F(ATapMeansWhatItsRowShows, Fights) {
    enterTown([](ServerHero& hero) { hero.progress.grades = {{11, 5}}; });
    check("rivals in the arena", openAthleticsDialog, "AthleticsUnit", "", "tap \"挑战\"", [this] {
        const unsigned rank = serverHero().arena.stake;
        if (rank) winBattle();
        return rank ? "第" + std::to_string(rank) + "名" : "";
    });
    check("stages", openBattleStageChooseDialog, "StageUnitCtl", "", "tap #44000", [this] {
        const auto* level = enteredLevel();
        return level ? nameOf(theAtt.table<BattleStageAttribute>().find(level->stage)) : "";
    });
    const auto openLevels = [] {
        openBattleStageChooseDialog();
        frame(0.1f, 10);
        find<CBattleStageChooseLayer>()->openDLevChoose(1);
    };
    const auto experience = [this] {
        const auto* level = enteredLevel();
        return level ? std::to_string(level->awardExp) : "";
    };
    check("a stage's levels", openLevels, "BattleDlevChooseCtl", "", "tap #44000", experience,
          "CBattleDLevelChooseLayer");
}

TEST_F(ATapMeansWhatItsRowShows, AMonsterWithTheHerosName) {
    constexpr unsigned kRank = 499;
    enterTown([](ServerHero& hero) { hero.name = localserver::rivalAt(hero, kRank).monster->Name; });
    openAthleticsDialog();
    ASSERT_TRUE(play("wait 1\ntap AthleticsUnit\"第499名\" 2\nwait 0.5\ntap \"挑战\" 2"));
    EXPECT_EQ(serverHero().arena.stake, kRank);
}

TEST_F(ATapMeansWhatItsRowShows, OtherPlayers) {
    enterTown([](ServerHero&) {});
    const auto openFriends = [] { openSocietyDialog(0, "", 0); };
    check("friends", openFriends, "SocietyUnitLayer", "", "tap \"查看\"",
          [this] { return named(kViewPlayer); });
    check("their homes", openFriends, "SocietyUnitLayer", "", "tap \"拜访家园\"",
          [this] { return named(kAskForFriendHome); });
    check("guilds", openGuildDialog, "GuildListUnit", "申 请", "", [this] { return named(kApplyToGuild); });
}

TEST_F(ATapMeansWhatItsRowShows, TheGuild) {
    enterTown([](ServerHero& hero) {
        hero.society.guild = {.name = "Cranes", .level = 3};
        hero.society.guild.members = {{"Lin", GuildPosition_Master, 50}, {"铁牛", 3, 20}, {"柳如烟", 3, 10}};
        hero.society.guild.applicants = {"沈星河", "过路的侠客"};
        hero.society.guild.skills = {{7001, 150}, {7101, 0}};
    });
    check("members", openGuildDialog, "GuildMemberUnit", "", "tap \"查看\"",
          [this] { return named(kViewPlayer); });
    const auto openApplicants = [] {
        openGuildDialog();
        ASSERT_TRUE(play("wait 1\ntap \"申请列表\""));
    };
    check("applicants", openApplicants, "GuildApplicantUnit", "同意", "",
          [this] { return named(kAgreeApplicant); });
    const auto openLibrary = [] {
        openGuildDialog();
        ASSERT_TRUE(play("wait 1\ntap \"宗门活动\"\nwait 0.6\ntap 503,320"));
    };
    const auto openHelpers = [] {
        openBattleStageChooseDialog();
        frame(0.1f, 10);
        find<CBattleStageChooseLayer>()->openDLevChoose(1);
        ASSERT_TRUE(play("wait 0.5\ntap \"宗门援助\""));
    };
    check("helpers", openHelpers, "GuildHelpUnit", "查看", "",
          [this] { return named(kAskForHelpersFigures); });
    check("skills", openLibrary, "SkillIconCtl", "", "tap \"捐献仙材\"\nwait 0.6\ntap \"捐献\"", [this] {
        const auto gift = sent(kDonateToGuild).value_or(NetPacket_IntInt(0, 0, -1));
        const auto* skill = rowOrNothing(before.society.guild.skills, gift.value2);
        return skill ? nameOf(theAtt.table<SkillAttribute>().find(skill->id)) : "";
    });
}

}  // namespace
