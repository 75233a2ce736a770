// Whatever a player does, the game shows him what the server keeps for him.
#include <regex>

#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/qx_buddyunit.h"
#include "host/home_account.h"
#include "host/java_stand_in.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/play.h"

using namespace Tarnhold;

namespace {

using GoodsByPlace = std::map<localserver::Place, localserver::Goods>;

// Writes what the game holds into the server's own form, so that describe can turn both sides into
// comparable text. index is 0 for the hero and counts from 1 for his buddies; empty slots leave no
// entry.
void addGoods(GoodsByPlace& all, const QXEquipableUnit& unit, unsigned index) {
    for (int kind = 0; kind < int(kWalletCount); ++kind) {
        const QXWallet* wallet = unit.get_Wallet(WalletClassify(kind));
        if (!wallet || wallet->get_Owner() != &unit) continue;  // buddies share his bags
        for (unsigned slot = 0; slot < wallet->get_NumSlot(); ++slot) {
            const GoodsPtr goods = (*wallet)[slot];
            if (!goods) continue;
            localserver::Goods& copy = all[{WalletClassify(kind), slot, index}];
            copy = {goods->record->ID, goods->get_Stack(), goods->get_ForgeLev()};
            // An empty hole is written as 0 and not left out, so a gem in the second hole differs
            // from one in the first.
            for (const ItemAttribute* gem : goods->get_Holes())
                copy.holes.push_back(gem ? gem->ID : 0);
        }
    }
}

// The map keeps its places sorted, so equal goods give equal text, and a failed comparison shows
// them as lines that can be read.
std::string describe(const GoodsByPlace& all) {
    std::ostringstream lines;
    for (const auto& [place, goods] : all) {
        lines << "unit " << place.unit << " wallet " << int(place.wallet) << " slot " << place.slot << ": "
              << goods.count << " of item " << goods.itemId << " at level " << goods.forgeLevel;
        for (const uint32_t gem : goods.holes)
            lines << " gem " << gem;
        lines << "\n";
    }
    return lines.str();
}

// Among many a very long mail, one without a gift and an empty one.
void fillMailbox(localserver::Society& society) {
    constexpr int kMails = 60;
    // A copy, since keep adds to society.mails while the gift is still being read from.
    const localserver::Mail gift = society.mails.at(0);
    XString longText, manyGoods = gift.attachments;
    for (int i = 0; i < 12; ++i) {
        longText += gift.text;
        manyGoods += "&c=2000000000";
    }
    society.keep(
        {.type = gift.type, .title = gift.title + gift.text, .text = longText, .attachments = manyGoods});
    society.keep({.type = gift.type, .title = gift.title, .text = gift.text, .attachments = {}});
    society.keep({.type = gift.type, .title = gift.title, .text = {}, .attachments = {}});
    // The three special mails and those that were already there count towards the 60.
    while (society.mails.size() < kMails)
        society.keep(gift);
}

class RandomPlay : public LeadHeroTest {
protected:
    static std::string shownGoods() {
        GoodsByPlace all;
        addGoods(all, hero(), 0);
        for (unsigned i = 0; i < hero().buddies->hired.size(); ++i)
            addGoods(all, *hero().buddies->hired[i], i + 1);
        return describe(all);
    }

    // As a player reads it who opens one dialog after the other. Clocks tick meanwhile.
    std::string readDialogs() {
        using Hud = CMainGameLayer;
        constexpr void (*kOpeners[])() = {
            openRoleAttDialog,     openEquipKitbagDialog,  openFashionDialog,
            openMagicEquipDialg,   openAthleticsDialog,    openTopListDialog,
            openCombatSortDialg,   openExchangeCoinDialog, openBattleStageChooseDialog,
            openTimePrisionDialog, openDynastyFightDialog,
        };
        // Fetched anew on each call, because the town and its HUD are built again after a logout
        // and login.
        Hud* hud = app().mainLayer.get();
        std::string texts;
        for (const auto open : kOpeners) {
            // Closing first lets a dialog be read without the one before it. The ten steps of 0.1
            // seconds on either side give closing and opening the time to finish.
            hud->closeAllUI();
            frame(0.1f, 10);
            open();
            quieten();
            frame(0.1f, 10);
            // Goes through the whole table and not just the dialog asked for, because an opener
            // may bring up more than one.
            for (const DialogKind& kind : dialogTable())
                texts += textsIn(hud->findDialog(kind.className));
        }
        hud->closeAllUI();
        // Texts such as 1:59 or 01:02:03 become (time), so a clock that moved on between two
        // readings makes no difference.
        return std::regex_replace(texts, std::regex("[0-9]+:[0-9:]+"), "(time)");
    }
};

TEST_F(RandomPlay, LeavesTheGameWithWhatTheServerKeeps) {
    logIn([](ServerHero& hero) {
        hero.level = 60;
        enrich(hero);
        fillMailbox(hero.society);
    });
    // So that he may log out, and in again.
    server.change([&](localserver::World& world) {
        const auto [name, password] = accountOf(home.c_str());
        world.player.setAccount(name, password);
    });
    engine::setJavaSide(std::make_unique<JavaStandIn>());

    // A failed round ends the loop, as the next one would start from a game already known to
    // differ.
    for (int seed = 1; seed <= 2 && !HasFailure(); ++seed) {
        // What he has bought is shown after five seconds.
        ASSERT_TRUE(play("roam 30 " + std::to_string(seed) +
                         "\nuntil CMainGameLayer#4600 300\nroam 2\nagain\nwait 6"));
        // Both sides are compared while he is still in the game. The dialogs are then read before
        // the logout and after the login: what the game showed but the server did not keep would
        // make the two readings differ.
        ASSERT_EQ(shownGoods(), describe(serverHero().wallets.goods));
        expectSameNumbers();

        const std::string read = readDialogs();
        logOut();
        ASSERT_TRUE(
            play("wait CLoginLayer\"local\" 60\ntap \"进入游戏\" 20\nwait CMainGameLayer 60\nwait 2"));
        EXPECT_EQ(readDialogs(), read);
    }
}

}  // namespace
