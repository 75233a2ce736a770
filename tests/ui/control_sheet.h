// A dark sheet over the town on which a test lays out common controls, to touch them and to look at them.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "tests/ui/town_screen_test.h"

class ControlSheetTest : public TownScreenTest {
protected:
    // Counts what the controls report.
    struct Sheet : Tarnhold::CommonLayer {
        void onClick(engine::Node* control) { clicked.push_back(control->getTag()); }
        void onButton(engine::Object* button) { onClick(button->asNode()); }
        std::vector<int> clicked;
    };

    void openSheet(int heroLevel = 20) {
        logInUndisturbed(heroLevel);
        pass(1);  // the guide comes when the last dialog has gone
        Tarnhold::CLeadInfoLayer::Close(nullptr);
        writeContent("sheet.xml", R"(<sheet zorder="50000" csize="0,0,1,1" bg9Img="ui/parts/panel.png"
                                            bg9Inset="28,28,40,40" touch="=child;click"/>)");
        newSheet();
    }
    void newSheet() {
        if (sheet) sheet->removeFromParent();
        sheet = Tarnhold::UIXMLMgr::createLayerWithXmlByPath<Sheet>("sheet.xml", app().mainLayer.get());
        if (!sheet) throw std::runtime_error("no sheet");
    }

    // With its bottom left corner at that point. Tags count from 501, apart from those of the parts.
    template <class T>
    T* put(const char* name, float x = 100, float y = 100) {
        T* control = Tarnhold::UIXMLMgr::createNodeFromCommonCtlName<T>(name, sheet);
        if (!control) throw std::runtime_error(std::string("no common control ") + name);
        control->setPosition(engine::Point{x, y} + control->getAnchorInPoints());
        control->setTag(++lastTag_);
        return control;
    }

    static void pass(float seconds) { frame(0.02f, int(seconds * 50 + 0.5f)); }

    // A real tap at a point of the control; by default in its middle.
    static void tap(const engine::Node* control, engine::Point share = {0.5f, 0.5f}) {
        const engine::Size size = control->getContentSize();
        const engine::Point at = control->toWorld({size.width * share.x, size.height * share.y});
        EXPECT_TRUE(
            play("tap " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + "\nwait 0.1"));
    }

    Sheet* sheet = nullptr;

private:
    int lastTag_ = 500;
};
