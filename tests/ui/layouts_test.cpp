// Every layout and common control of the sample content is sound; and the check that says so finds each
// fault.
#include <map>

#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/PetDescCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Dialog/activities/activity_buddy_pages.h"
#include "Classes/UI/Dialog/activities/activity_list_layer.h"
#include "Classes/UI/Dialog/activities/daily_mission_layer.h"
#include "Classes/UI/Dialog/activities/helper_unit.h"
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "Classes/UI/Dialog/activities/total_login_award_layer.h"
#include "Classes/UI/Dialog/arena/top_award_list_unit.h"
#include "Classes/UI/Dialog/arena/top_list_btn.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"
#include "Classes/UI/Dialog/battle/fight_layer.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/battle/world_boss_layer.h"
#include "Classes/UI/Dialog/chat/ChatBtnsLayer.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/contests/robsoul_layer.h"
#include "Classes/UI/Dialog/contests/robsoul_unit.h"
#include "Classes/UI/Dialog/entry/ActivityOperationLayer.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/UI/Dialog/famous/famous_formation_attribute_layer.h"
#include "Classes/UI/Dialog/famous/famous_formation_layer.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_lev_ctl.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/guild/create_guild_layer.h"
#include "Classes/UI/Dialog/guild/edit_announcement_layer.h"
#include "Classes/UI/Dialog/guild/guild_activity_layer.h"
#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"
#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"
#include "Classes/UI/Dialog/guild/guild_hall_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_unit.h"
#include "Classes/UI/Dialog/guild/guild_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_learning_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_unit.h"
#include "Classes/UI/Dialog/guild/guild_member_edit.h"
#include "Classes/UI/Dialog/guild/guild_society_btns_layer.h"
#include "Classes/UI/Dialog/hero/buddy_equip_unit_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_ways.h"
#include "Classes/UI/Dialog/home/feed_chicken_info_popup.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/loading/DownloadAssembleLayer.h"
#include "Classes/UI/Dialog/lotteries/luxury_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/normal_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/redeem_item_layer.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_armory_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/missions/achievement_unit_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/pets/gather_internal_dan_layer.h"
#include "Classes/UI/Dialog/pets/pet_attribute_layer.h"
#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"
#include "Classes/UI/Dialog/pets/pet_reset_layer.h"
#include "Classes/UI/Dialog/pets/pet_upgrade_layer.h"
#include "Classes/UI/Dialog/pets/pet_upstar_layer.h"
#include "Classes/UI/Dialog/roles/RoleCreationLayer.h"
#include "Classes/UI/Dialog/shops/coin_exchange_layer.h"
#include "Classes/UI/Dialog/skills/skill_pages.h"
#include "Classes/UI/Dialog/society/society_unit_btns_layer.h"
#include "Classes/UI/Dialog/society/society_unit_layer.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/sweep_layer.h"
#include "Classes/UI/Dialog/tower/tower_floor_unit.h"
#include "Classes/UI/Dialog/tower/tower_top_list_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "tests/ui/layout_check.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
namespace fs = std::filesystem;

namespace {

using Classes = std::multimap<std::string, LayoutCheck::Build>;

// The classes that answer the callbacks of layouts below ui/config/. A layout without callbacks needs no
// class, nor does a dialog of the HUD's table.
template <class... Dialogs>
void addOwners(Classes& classes) {
    // Keys are paths below this folder, as in kOthers and in the walk over the files, so
    // ui/config/x.xml becomes x.xml. Each kLayout therefore has to begin with this prefix, as it
    // is cut by length and not compared. The fold then adds one entry per class.
    const size_t folder = strlen("ui/config/");
    (classes.emplace(std::string(Dialogs::kLayout).substr(folder), LayoutCheck::as<Dialogs>), ...);
}

// The list of classes that name their layout in a kLayout constant; one added here needs that
// constant. A call without template arguments picks this plain function over the template above.
// As the map takes equal keys, two classes may share a layout, and it is then checked with both.
void addOwners(Classes& classes) {
    addOwners<CBattleMainLayer, FightFail, GlobalBossLayer, CSweepLayer, TopListBtn, GuildInfoLayer,
              GuildListLayer, GuildApplicantLayer, GuildSocietyBtnsLayer, GuildMemberEdit,
              EditAnnouncementLayer, CreateGuildLayer, CFeedChickenInfoPopup, SocietyUnitLayer,
              SocietyUnitBtnsLayer, GuildActivityLayer, CGuildHallLayer, CGuildLearningLayer,
              GuildContributionLayer, GuildHelpLayer, GuildHelpInfoLayer, CNormalLotteryDrawLayer,
              CLuxuryLotteryDrawLayer, CRedeemItemLayer, ShootDayArmoryLayer, RobSoulLayer, RobSoulUnit,
              ItemDescCtl, PetDescCtl, ActivityAwardResultLayer, FamousInfoLayer, CFamousFormationLayer,
              CFamousFormationAttributeLayer, BuddyEquipUnitLayer, CEquipmentAdvancedLayer,
              CEquipmentGemLayer, ActiveSkillsLayer, PassiveSkillsLayer, XPSkillsLayer, PetAttributeLayer,
              PetResetLayer, PetChooseLayer, PetUpStarLayer, PetUpgradeLayer, PetInternalDanLayer,
              InternalDanInlayLayer, OpenPetAcupointLayer, InternalDanListLayer, GatherInternalDanLayer,
              MaterialRequestLayer, CTreasureBoxLayer>(classes);
}

// Those whose layouts are named where they are opened.
const Classes kOthers = {
    {"ui_config_fight.xml", LayoutCheck::as<FightLayer>},
    {"ui_config_coinexchange.xml", LayoutCheck::as<CoinExchangeLayer>},
    {"battle/ui_config_battle_dlev_choose.xml", LayoutCheck::as<CBattleDLevelChooseLayer>},
    {"activity/ui_config_rule.xml", LayoutCheck::as<CRuleLayer>},
    {"activity/ui_config_time_prision_rule.xml", LayoutCheck::as<CRuleLayer>},
    {"activity/ui_config_time_prision_toplist.xml", LayoutCheck::as<CTimePrisionTopListLayer>},
    {"ui_config_chat.xml", LayoutCheck::as<ChatLayer>},
    {"ui_config_chat_btns.xml", LayoutCheck::as<ChatBtnsLayer>},
    {"ui_config_interactive.xml", LayoutCheck::as<InteractiveLayer>},
    {"ui_config_mission_track.xml", LayoutCheck::as<CMissionTrackLayer>},
    {"pet/ui_config_getoriginalsprit.xml", LayoutCheck::as<COriginalspiritGetResourceLayer>},
    {"pet/ui_config_originalsprit_rule.xml", LayoutCheck::as<CRuleLayer>},
    {"ui_config_download_assemble.xml", LayoutCheck::as<DownloadAssembleLayer>},
    {"ui_config_main.xml", LayoutCheck::started<CMainGameLayer>},
    {"activity/ui_config_activity_firstpay.xml", LayoutCheck::as<CActivityListLayer>},
    {"activity/ui_config_activity_vipbag_page.xml", LayoutCheck::as<CActivityVipBagPageScrollUnit>},
    {"activity/ui_config_activity_taskbag_page.xml", LayoutCheck::as<CActivityTaskBagPageScrollUnit>},
    {"activity/ui_config_activity_operation.xml", LayoutCheck::as<CActivityOperationLayer>},
    {"ui_config_login.xml", LayoutCheck::as<CLoginLayer>},
    {"ui_config_server_connection.xml", LayoutCheck::as<ServerConnectionLayer>},
    {"ui_config_role_creation.xml", LayoutCheck::as<RoleCreationLayer>},
    {"ui_config_message_with_gold.xml", LayoutCheck::as<MessageWithValueLayer>},
};

// The classes that answer the callbacks of a common control which no layout uses.
void addControlClasses(LayoutCheck& check) {
    // Must run before checkCommonControls, which reports a callback that no known class answers. A
    // new control class whose callbacks appear in no layout has to be added here, or the check
    // names its buttons.
    check.addAnswerer<VistFamousInfoCtl>();
    check.addAnswerer<VoiceChatInfoCtl>();
    check.addAnswerer<GameActivityCtl>();
    check.addAnswerer<ObtainWayInfoCtl>();
    check.addAnswerer<StoreGoodsInfoCtl>();
    check.addAnswerer<AwardResultUnitCtl>();
    check.addAnswerer<TopAwardListUnit>();
    check.addAnswerer<TimePrisionFloorUnit>();
    check.addAnswerer<EquipmentForgeLevCtl>();
    check.addAnswerer<LevelUpgradeGiftUnit>();
    check.addAnswerer<GuildHelpUnit>();
    check.addAnswerer<DailyMissionTypeLable>();
    check.addAnswerer<DailyMissionGotoLable>();
    check.addAnswerer<GuildListUnit>();
    check.addAnswerer<GuildApplicantUnit>();
    check.addAnswerer<AchievementPreviewUnit>();
    check.addAnswerer<TotalLoginAwardUnit>();
    check.addAnswerer<HelperUnit>();
}

// The classes of the gallery are no part of the game; its journeys tap their buttons.
struct GalleryPage : CommonLayer {
    // Answers to any name, so that no callback in the gallery is reported as unanswered. The other
    // checks, such as those for files, room and covering, still apply to its pages.
    MenuSelector getMenuSelectorFunc(const char*) override {
        // The cast turns a pointer to a member of this class into one of the base's type. Calling
        // it is defined because the object it is called on is a GalleryPage.
        return static_cast<MenuSelector>(&GalleryPage::ignore);
    }
    void ignore(engine::Object*) {}
};

// From the narrowest to the widest that the game fills.
struct Screen {
    // The size of the window in which the layouts are built and measured.
    int width, height;
    // Null stands for the language the game starts with when none is asked for.
    const char* language;
};

// The town fixture, run once for each screen and language. Its SetUp takes the place of the
// inherited one, because the size and the language have to be known when the game starts.
struct SampleLayouts : TownScreenTest, testing::WithParamInterface<Screen> {
    void SetUp() override { startOn(GetParam().width, GetParam().height, GetParam().language); }
};
INSTANTIATE_TEST_SUITE_P(Screens, SampleLayouts,
                         testing::Values(Screen{960, 640, nullptr}, Screen{960, 640, "en"},
                                         Screen{1280, 720, nullptr}, Screen{1280, 720, "en"},
                                         Screen{1440, 720, nullptr}, Screen{1440, 720, "en"},
                                         Screen{800, 480, nullptr}, Screen{800, 480, "en"}),
                         [](const auto& test) {
                             // The name has to be unique and made of letters, digits and
                             // underscores, or the test framework refuses it. The language tells
                             // the two runs of a size apart: 960x640 and 960x640en.
                             const Screen& screen = test.param;
                             return std::to_string(screen.width) + "x" + std::to_string(screen.height) +
                                    (screen.language ? screen.language : "");
                         });

// Gathers a class for each layout from three sources, gives the remaining files a plain
// CommonLayer, and runs them all through one LayoutCheck. A new layout with callbacks of its own
// thus fails here until its class is registered in one of the lists.
TEST_P(SampleLayouts, AreSound) {
    logIn();
    // A copy, since the shared list is const and serves every run of this test.
    Classes classes = kOthers;
    addOwners(classes);
    for (const DialogKind& kind : dialogTable()) {
        // Entries of the table without a build function give the check nothing to build; their
        // layouts fall to the walk below.
        if (kind.factory.build) classes.emplace(kind.layout, kind.factory.build);
    }
    const fs::path folder = contentFolder / "ui/config";
    // Goes into the subfolders too, which gives names such as pet/x.xml.
    for (const fs::path& file : fs::recursive_directory_iterator(folder)) {
        const std::string name = file.lexically_relative(folder);
        // The file of common controls is no layout; its definitions are checked on their own
        // further down.
        const bool isLayout = file.extension() == ".xml" && name != "ui_config_common.xml";
        // A file that already has a class must not get the plain one as well, as that would report
        // its callbacks as unanswered.
        if (isLayout && !classes.contains(name)) classes.emplace(name, LayoutCheck::as<CommonLayer>);
    }

    // One check for everything: the findings add up, and a failure shows all of them at once
    // instead of stopping at the first.
    LayoutCheck check;
    for (const auto& [name, build] : classes)
        check.checkLayout("ui/config/" + name, build);
    // The gallery shows the common controls that the game does not use yet.
    for (const fs::path& file : fs::directory_iterator(contentFolder / "gallery")) {
        // The gallery is read without its subfolders, and files of other kinds are passed over.
        if (file.extension() == ".xml")
            check.checkLayout("gallery" / file.filename(), LayoutCheck::as<GalleryPage>);
    }
    addControlClasses(check);
    check.checkCommonControls();
    check.checkDataLists();
    EXPECT_TRUE(check.findings.empty()) << check.findings;
}

// Brings up the town, opens its rows of buttons and asks which of them a finger couldn't reach.
// Comparing with an empty list rather than a count makes a failure print the controls concerned.
TEST_P(SampleLayouts, LeaveRoomForEachOfTheTownsButtons) {
    logInUndisturbed(60);
    // The wait lets the rows finish moving before they are looked at.
    ASSERT_TRUE(play("tap #4600\nwait 0.7\nshot rows.png"));
    // That for a talk stands wherever the resident does.
    findControl(&hud(), 4360)->setVisible(false);
    EXPECT_EQ(findUnreachableControls(hud()), std::vector<std::string>{});
}

// ---- The check itself

class FaultyLayouts : public GameTest {
protected:
    // Here the definitions aren't remembered, as findingsOf writes them anew together with each
    // layout.
    void setCommonControls(const std::string& controls) {
        writeContent("ui/config/ui_config_common.xml", "<common>" + controls + "</common>");
        uiXml().loadCommonXmlData();
    }

    // Builds a dialog from these children and gives back what a fresh check has to say, one
    // finding a line, or an empty string when there is nothing to name.
    std::string findingsOf(const std::string& children) {
        // The button covers 200 to 300 across and 200 to 250 up, well inside the 400 x 400 box;
        // the cases move, shrink or cover one of the two. Reloading the definitions also forgets
        // the layout of the previous case, which had the same path.
        setCommonControls(
            R"(<child name="ok" ctype="lbbtn" t="9" csize="100,50,0,0" position="1,1,200,200,0,0"/>
                             <child name="box" ctype="node" t="1" csize="400,400,0,0"/>)");
        writeContent("ui/config/a.xml", "<dialog>" + children + "</dialog>");
        LayoutCheck check;
        // CRuleLayer answers btnClose, so the cases have one callback that is known.
        check.checkLayout("ui/config/a.xml", LayoutCheck::as<CRuleLayer>);
        return check.findings;
    }
};

TEST_F(FaultyLayouts, EachFaultIsNamed) {
    // Many cases differ from a sound layout in one number. A box 150 wide ends before the button's
    // 200; a second button at 270 overlaps the last 30 units of the first; two tabs of 100 need
    // 200, but the bar has 150; a scrolled row 100 high doesn't reach the button at 200. A later
    // sibling lies above an earlier one, so a box that takes touches covers the button. With
    // touch="click" the box loses the flag that passes touches to its children, which + would have
    // kept.
    const std::pair<const char*, const char*> cases[] = {
        {R"(<child common_type="box"><child ctype="lable"/></child>)", "xmlloader for this type [lable]"},
        {R"(<child common_type="boks"/>)", "common type [boks]"},
        {R"(<child common_type="ok" callback="btnclose"/>)", "no class answers the callback [btnclose]"},
        {R"(<child common_type="box" bg9Img="ui/none.png"/>)", "missing file ui/none.png"},
        {R"(<child common_type="ok" ClickSound="none.wav"/>)", "missing file none.wav"},
        {R"(<child common_type="ok" position="1,1,0,0"/>)", "error format for position"},
        {R"(<child common_type="box" csize="150,400,0,0"><child common_type="ok"/></child>)",
         "#1/9, which lies outside the box of #1"},
        {R"(<child ctype="node" t="1" visible="0"><child common_type="ok"/></child>)",
         "#1/9, which lies outside the box of #1"},
        {R"(<child common_type="ok" position="3,1,5,0,0,0"/>)", "#9, which lies outside the box of the root"},
        {R"(<child common_type="ok"/><child common_type="box" touch="click"/>)",
         "#9, which is covered by #1"},
        {R"(<child common_type="ok"/><child common_type="box" touch="child"/>)",
         "#9, which is covered by #1"},
        {R"(<child common_type="ok"/><child common_type="ok" position="1,1,270,200,0,0"/>)",
         "#9, which in part is covered by #9"},
        {R"(<child ctype="node" t="70997" csize="10,0,1,1"/>)", "the panel is larger than the screen"},
        {R"(<child ctype="label" t="3" csize="60,24,0,0" str="two lines"/>)",
         "no room for \"two lines\" in #3"},
        {R"(<child common_type="box" touch="click"><child common_type="ok"/></child>)",
         "#1/9, which is cut off by the touch flags of #1"},
        {R"(<child common_type="box" touch="+sliding"><child ctype="page_scroll" t="2" csize="0,0,1,1"/></child>)",
         "#1/2, which loses its slides to #1"},
        {R"(<child ctype="tabbtn" t="1" csize="150,50,0,0" unit_size="100,50"><child ctype="tabbtn_unit" csize="100,50,0,0"/>
              <child ctype="tabbtn_unit" t="2" csize="100,50,0,0"/></child>)",
         "all of #1/2: its bar is too small"},
        {R"(<child ctype="scrolllayer" t="1" csize="300,300,0,0">
              <child ctype="node" t="2" csize="300,100,0,0"><child common_type="ok"/></child></child>)",
         "#1/2/9, which lies outside the box of #1/2"},
    };
    for (const auto& [children, finding] : cases) {
        const std::string found = findingsOf(children);
        // Looks for a part of the text, since one fault can bring further findings with it.
        EXPECT_NE(found.find(finding), std::string::npos) << children << '\n' << found;
    }
}

// The counterparts to the faults above. With + the box takes clicks and still passes touches to
// its children; a hidden box covers nothing; and content 900 high in a window of 100 is no fault,
// as it can be scrolled into view. An unwarranted finding would make the sample test fail for a
// sound layout.
TEST_F(FaultyLayouts, WhatAPlayerCanUseIsNotNamed) {
    for (
        const char* children : {
            R"(<child common_type="box" touch="+click"><child common_type="ok" callback="btnClose"/></child>)",
            R"(<child common_type="ok"/><child common_type="box"/>)",             // lets touches through
            R"(<child common_type="ok" visible="0"/><child common_type="ok"/>)",  // they take turns
            R"(<child common_type="ok"/><child common_type="box" touch="click" visible="0"/>)",
            R"(<child ctype="scrolllayer" csize="300,100,0,0">
                  <child ctype="node" csize="300,900,0,0"><child common_type="ok"/></child></child>)",
        }) {
        // The whole string has to be empty, not just free of one finding.
        EXPECT_EQ(findingsOf(children), "") << children;
    }
}

// A control that no layout uses would otherwise go unchecked, so the definitions and the picture
// lists are gone through by themselves. No answerer is registered here, yet btnClose passes and
// nobody is reported.
TEST_F(FaultyLayouts, CommonControlsAndListsAreCheckedToo) {
    setCommonControls(R"(<child name="a" ctype="lbbtn" callback="btnClose"/>
                         <child name="b" ctype="lbbtn" callback="nobody"/>
                         <child name="c" ctype="node"/> <child name="c" ctype="node" bgImg="none.png"/>)");
    // An entry with %d is a pattern for several names and must not be reported as a file of that
    // name.
    writeContent("ui/config/ui_data.xml", "<data><ImgPath>gone.png ui/frame%d.png</ImgPath></data>");
    LayoutCheck check;
    // The order of these two calls is also that of the findings compared below.
    check.checkCommonControls();
    check.checkDataLists();
    // The comparison is exact, so it also fixes the order: the double definition and the absent
    // picture come before the fault found in building b, although b is defined earlier. Of the two
    // definitions named c the second is looked at as well, since the picture belongs to that one.
    EXPECT_EQ(check.findings,
              "c: is defined twice\nc: missing file none.png\n"
              "b: read xml faild: no class answers the callback [nobody]\nImgPath: missing file gone.png\n");
}

}  // namespace
