// The chain of messages that fetches another player's details.
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_playerunit.h"
#include "localserver/society.h"
#include "tests/game/lead_hero_test.h"

namespace Tarnhold {
namespace {

class ViewedPlayerTest : public LeadHeroTest {
protected:
    void SetUp() override {
        LeadHeroTest::SetUp();
        logIn();
        opens_ = screens<HudScreens>().openTargetDialog.subscribe([this] { ++opened; });
    }
    Ids lookAt(const char* name) {
        app().netSend(kViewPlayer(name));
        return takeRequests();
    }

    int opened = 0;

private:
    Tovic::Subscription opens_;
};

TEST_F(ViewedPlayerTest, HisDialogOpensWhenAllOfHimHasCome) {
    EXPECT_EQ(lookAt("Wu"), (Ids{kViewPlayer.id, kViewBuddy.id, kViewBuddy.id, kViewPets.id, kViewSubject.id,
                                 kViewSubject.id, kViewSubject.id, kViewEquipment.id, kViewEquipment.id,
                                 kViewEquipment.id}));
    EXPECT_EQ(opened, 1);

    const auto& [player, copy, combatValues] = hero().viewedPlayer;
    EXPECT_EQ(player->get_Name(), "Wu");
    EXPECT_GT(player->GetBattleDataWithBuff(BattleDataExClassify::MaxLife), 0);
    EXPECT_EQ(player->get_Equipment(1)->record->ID, 103u);
    ASSERT_EQ(player->buddies.size(), 1u);
    EXPECT_EQ(player->buddies[0]->role->level, 8);
    EXPECT_EQ(player->buddies[0]->GetBattleDataWithBuff(BattleDataExClassify::PhysicDamage), 90);
    EXPECT_EQ(player->buddies[0]->get_Equipment(1)->record->ID, 101u);
    EXPECT_EQ(std::pair(copy->get_Name(), copy->unit().role->level), std::pair(XString("Wu"), 12));
    EXPECT_GT(combatValues[0], 0u);
    EXPECT_EQ(hero().get_Name(), "Lin");

    const std::weak_ptr<void> former[] = {player, copy, player->buddies[0]};
    lookAt(localserver::nameOfStroller(4));
    frame(CommonLayer::kPopSeconds, 2);  // the former dialog shrinks away
    for (const auto& unit : former) {
        EXPECT_TRUE(unit.expired());
    }
    const QXPlayerUnit& next = *hero().viewedPlayer.unit;
    EXPECT_EQ(std::tuple(next.GetVipLevel(), next.shownPetId, next.shownFashion), std::tuple(1u, 0u, 3u))
        << "as he walks in the street";
}

TEST_F(ViewedPlayerTest, WhatDoesNotFitHimIsLeftOut) {
    NetPacket_SynchPlayer stranger;
    stranger.profession = 9;
    NetPacket_SynchBuddyOfPlayer buddy;
    buddy.buddyId = 4711;
    NetPacket_SynchPlayersItems page;
    receive(stranger);
    receive(buddy);
    receive(page);
    EXPECT_EQ(takeRequests(), Ids{}) << "nobody is viewed";

    lookAt("Wu");
    server.misbehave({.ignore = {kViewBuddy.id, kViewBuddy.id, kViewEquipment.id}});
    receive(buddy);
    receive(buddy);
    const QXPlayerUnit& player = *hero().viewedPlayer.unit;
    ASSERT_EQ(player.buddies.size(), 2u);
    EXPECT_EQ(player.buddies[1]->get_Name(), "未知伙伴");

    page.items = {{4711, 3, 1, {}}, {101, 1, 1, {}}, {111, 99, 1, {}}, {111, 2, 1, {}}};
    receive(page);
    EXPECT_EQ(player.get_Equipment(1)->record->ID, 103u);
    EXPECT_EQ(player.get_Equipment(2)->record->ID, 111u);
    EXPECT_FALSE(player.get_Equipment(3));
    page.unitIndex = 3;
    receive(page);
    EXPECT_EQ(takeRequests(), (Ids{kViewBuddy.id, kViewBuddy.id, kViewEquipment.id}));
}

}  // namespace
}  // namespace Tarnhold
