// A connected game with a hero, two bare maps, and a HUD that notes which dialogs open. The player has not
// logged in, so the server says nothing but what a test pushes.
#pragma once

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "tests/game/game_test.h"
#include "tests/screens/dialog_table_keeper.h"

namespace Tarnhold {

// In place of each dialog but the store opens a plain layer.
class NotingHud : public CMainGameLayer {
public:
    NotingHud() {
        for (DialogKind& kind : dialogTable()) {
            if (kind.className != "StoreLayer") kind.factory = {&typeid(CommonLayer), &buildStandIn};
        }
    }

    // Each ends with a semicolon: "guide;CKitbagLayer;". The guide comes first: it points at nothing below a
    // dialog.
    std::string takeNotes() {
        const std::string guide = takeGuide() ? "guide;" : "";
        return guide + std::exchange(notes_, {});
    }
    void note(std::string_view what) { notes_ += std::string(what) + ";"; }

private:
    struct StandIn : CommonLayer {
        void setVisible(bool visible) override {
            if (visible) static_cast<NotingHud*>(getParent())->note(className);
            CommonLayer::setVisible(visible);
        }
        std::string_view className;
    };

    static CommonLayer* buildStandIn(const char* path, Node* parent) {
        auto* dialog = engine::make<StandIn>();
        dialog->setVisible(false);
        parent->addChild(dialog);
        dialog->className = std::ranges::find_if(dialogTable(), [path](const DialogKind& kind) {
                                return std::string_view(path).ends_with(kind.layout);
                            })->className;
        return dialog;
    }
    bool takeGuide() const {
        const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(getParent(), false);
        const bool shown = guide && (guide->isVisible() || CLeadInfoLayer::Show(getParent()));
        CLeadInfoLayer::Close(getParent());
        return shown;
    }

    DialogTableKeeper keeper_;
    std::string notes_;
};

class BeforeTownTest : public GameTest {
protected:
    using Ids = std::vector<int>;
    static constexpr uint32_t kHeroUnit = 77;

    void SetUp() override {
        GameTest::SetUp();
        for (const char* map : {"scene/east.xml", "scene/far/west.xml"}) {
            writeContent(map, R"(<Scene Size="2000; 720">
                <Layer Index="4" Flags="1"><walktile Width="62" Height="22"/></Layer></Scene>)");
        }
        ASSERT_TRUE(connect());
        ASSERT_TRUE(app().CreateLeadRole(heroMessage()));
        takeRequests();
        takeJavaCalls();
    }

    static NetPacket_LoadHero heroMessage() {
        NetPacket_LoadHero message;
        message.name = "Lin";
        message.flags = 1;
        message.level = 35;
        message.keptText = "role-text";
        message.keptValue = 4711;
        return message;
    }
    static NetPacket_EnterScene townMessage(const char* map = "east.xml", int x = 900, int y = 120) {
        NetPacket_EnterScene message;
        message.scene = map;
        message.x = x;
        message.y = y;
        message.heroUnit = kHeroUnit;
        return message;
    }
    static QXHeroUnit& hero() { return *app().leadHero; }
    static engine::Point heroPlace() {
        return hero().GetActionShape() ? hero().GetActionShape()->get_Location() : engine::Point{-1, -1};
    }

    // Returns when the game has handled it.
    void receive(const NetPacket& packet) {
        server.push(packet);
        ASSERT_TRUE(settle());
    }
    // What the game has sent since the last time, without pings.
    Ids takeRequests() {
        EXPECT_TRUE(settle());
        Ids ids = server.receivedIds();
        std::erase(ids, kPing.id);
        server.forgetReceived();
        return ids;
    }

    // The server doesn't know the player, and never says that it has named everybody in his town.
    static void finishLoading() {
        ASSERT_TRUE(runUntil([] {
            if (auto& town = app().mainScene) town->OnAllUnitsAnnounced();
            return !find<LoadingLayer>() && !engine::director().isSwitchWaiting();
        }));
    }
    static bool shows(const char* text) { return textsIn().find(text) != std::string::npos; }
    static void answerBox(unsigned answer) {
        ASSERT_TRUE(find<MessageLayer>());
        find<MessageLayer>()->onCloseMessageBox(answer);
    }
};

class TownTest : public BeforeTownTest {
protected:
    void SetUp() override {
        writeContent("db/csv/leadinfo.csv", "head\n,1,0,0,,5,0,0,0,0,0,0,0,0,,,,0\n");  // always due
        BeforeTownTest::SetUp();
        app().SwitchTo_GameMainScene(townMessage("far/west.xml"), false);
        ASSERT_TRUE(app().mainScene);
        finishLoading();
        hud = engine::make<NotingHud>();
        app().mainLayer->removeFromParent();
        app().mainScene->addChild(hud);
        app().mainLayer = app().mainScene->m_pMainGameLayer = hud;
        takeRequests();
        hud->takeNotes();  // the town has asked for the guide as it entered
    }

    NotingHud* hud = nullptr;
};

}  // namespace Tarnhold
