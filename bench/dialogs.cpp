// What a dialog costs when it opens, and a long list while it scrolls.
#include <fstream>

#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/app/GameApp.h"
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/files.h"
#include "engine/texture_cache.h"

using namespace Tarnhold;

namespace {

void useSampleContent() {
    engine::files().setAssetsFolder(BUILD_FOLDER "/content");
    engine::files().setWritableFolder(BUILD_FOLDER "/home/bench");
}

void awaitPictures() {
    do {
        Stage::frame();
    } while (engine::textures().getProgress().pending > 0);
}

void writeLayout(const char* name, const std::string& children) {
    std::ofstream((engine::files().getDownloadPath() + name).c_str())
        << "<dialog csize='0,0,1,1'>" << children << "</dialog>";
}

// Forty cards of five controls each: a ground, a picture, two texts and a button.
std::string cards() {
    std::string all;
    for (int i = 0; i < 40; ++i) {
        XString card;
        card.Format(R"(<child common_type="well" t="%d" csize="248,84,0,0" position="1,1,%d,%d,0,0">
              <child ctype="sprite" tfile="ui/icon/sword.png" position="4,4,4,0,0,0"/>
              <child common_type="text_body" position="7,7,80,-8,0,0" str="流云剑 +%d"/>
              <child common_type="text_hint" position="1,1,80,8,0,0" str="需要等级 %d"/>
              <child common_type="button_second" csize="64,48,0,0" position="6,6,-4,0,0,0" str="装备" callback="btnClose"/>
            </child>)",
                    i + 1, i % 5 * 256, i / 5 * 88, i, i + 10);
        all += card.c_str();
    }
    return all;
}

CommonPageScroll* makeList(engine::Node* parent, int rows) {
    auto* dialog = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>("list.xml", parent);
    auto* list = dialog ? dialog->find<CommonPageScroll>(1) : nullptr;
    if (!list) abort();
    for (int i = 0; i < rows; ++i) {
        engine::Node* row = UIXMLMgr::createCommonCtrlByName("row");
        row->setContentSize(list->gridAtt.unitSize);
        UIXMLMgr::createCommonCtrlByName("slot", row);
        for (const char* look : {"text_heading", "text_body", "text_hint"}) {
            auto* label = UIXMLMgr::createNodeFromCommonCtlName<CTTFLabel>(look, row);
            label->setString(("青石镇的侠客 " + std::to_string(i)).c_str());
        }
        if (!list->addUnit(row, i, false, false)) abort();
    }
    list->placePages(true, true, 0);
    return list;
}

}  // namespace

// Up to the end of the first frame that shows it.
void measureDialog() {
    useSampleContent();
    writeLayout("cards.xml", cards());
    Stage stage;
    // The first screen of the game has read the common controls, opened the fonts and, with its first
    // letter, made the texture that all letters share. The dialog's own letters are still to be drawn.
    for (const char* look : {"text_body", "text_heading"})
        UIXMLMgr::createNodeFromCommonCtlName<CTTFLabel>(look, stage.scene)->setString("登录");
    Stage::frame();
    auto open = [&] {
        CommonLayer* dialog = nullptr;
        double time = timeOf([&] {
            dialog = UIXMLMgr::createLayerWithXmlByPath<CommonFullScreenFuncLayer>("cards.xml", stage.scene);
            Stage::frame();
        });
        if (!dialog || dialog->getChildCount() != 40) abort();
        dialog->removeFromParent();
        awaitPictures();
        return time;
    };
    const double first = open();
    report("opening a dialog of 200 controls (aim: 33 ms)", compare(3, open)[0],
           "the first time: new file and letters", first);
    UIXMLMgr::purgeData();
}

// With all keys, and with the buffs, the boss and the signs that come and go.
void measureBattleHud() {
    useSampleContent();
    GameApp app;
    app.uiRoots[0] = engine::make<CMenuFrame>();
    app.uiRoots[0]->setContentSize(engine::kDesignSize);
    Stage stage;
    auto* hud = UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, stage.scene);
    if (!hud) abort();
    for (engine::Node* part : *hud->getChildren())
        part->setVisible(true);
    awaitPictures();
    auto frame = [&](bool shown) {
        hud->setVisible(shown);
        return timeOf(Stage::frame);
    };
    auto [with, without] = compare(
        100, [&] { return frame(true); }, [&] { return frame(false); });
    report("a frame with all of the battle's HUD (aim: 0.3 ms more)", with, "without it", without);
    UIXMLMgr::purgeData();
}

void measureList() {
    useSampleContent();
    writeLayout("list.xml", R"(<child common_type="rows" t="1" csize="600,632,0,0" grid="1" g_row_count="8"
                                      g_row_space="8" g_unit_size="600,72"/>)");
    Stage stage;
    CommonPageScroll *longList = makeList(stage.scene, 500), *shortList = makeList(stage.scene, 16);
    awaitPictures();
    auto scroll = [&](CommonPageScroll* list) {
        longList->setVisible(list == longList);
        shortList->setVisible(list == shortList);
        return timeOf([&] {
            float next = list->getContentOffset().y + 12;
            list->setContentOffset({0, next > 0 ? list->getLowestOffset().y : next});
            Stage::frame();
        });
    };
    auto [many, few] = compare(
        100, [&] { return scroll(longList); }, [&] { return scroll(shortList); });
    report("a scrolling list of 500 rows: a frame", many, "of 16 rows", few);
    UIXMLMgr::purgeData();
}
