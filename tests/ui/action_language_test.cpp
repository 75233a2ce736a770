// The `action` of layouts, played on a node.
#include "Classes/UI/Controller/layout/action_language.h"

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "engine/actions.h"
#include "tests/game/game_test.h"

using namespace engine;
using namespace Tarnhold;

namespace {

class ActionLanguage : public GameTest {
protected:
    static CommonSprite* addSprite(Node* parent = director().getRunningScene()) {
        auto* sprite = make<CommonSprite>();
        sprite->setPosition({10, 10});
        sprite->setScale(2);
        sprite->setRotation(10);
        sprite->setColor({100, 100, 100});
        parent->addChild(sprite);
        return sprite;
    }

    // All in which it differs from a new one.
    static std::string changesOf(const Sprite& sprite) {
        std::ostringstream out;
        const Point at = sprite.getPosition();
        const Rgb colour = sprite.getColor();
        if (at != Point{10, 10}) out << " at " << std::lround(at.x) << "," << std::lround(at.y);
        if (sprite.getScaleX() != 2 || sprite.getScaleY() != 2)
            out << " scale " << sprite.getScaleX() << "," << sprite.getScaleY();
        if (sprite.getRotation() != 10) out << " angle " << sprite.getRotation();
        if (sprite.getTurn() != 0) out << " turn " << sprite.getTurn();
        if (colour != Rgb{100, 100, 100})
            out << " colour " << +colour.r << "," << +colour.g << "," << +colour.b;
        if (sprite.getOpacity() != 255) out << " opacity " << +sprite.getOpacity();
        if (!sprite.isVisible()) out << " hidden";
        return out.str();
    }
};

TEST_F(ActionLanguage, EachVerbHasDoneItsWorkAfterASecond) {
    const std::pair<const char*, const char*> cases[] = {
        {"moveby(1, 10,,20,99) and so on", " at 20,30"},
        {"moveto(2,30,50)", " at 20,30"},
        {"jumpby(2,20,0,30,1.9)", " at 20,40"},
        {"jumpto(2,20,10,30,1)", " at 15,40"},
        {"bezierby(2,0,40,80,40,80,0)", " at 50,40"},
        {"bezierto(2,10,50,90,50,90,10)", " at 50,40"},
        {"scaleto(1,1.5)", " scale 1.5,1.5"},
        {"scaleto(1,1,3)", " scale 1,3"},
        {"scaleby(1,1,3)", " scale 2,6"},
        {"rotateto(1,90)", " angle 90"},
        {"rotateby(1,90)", " angle 100"},
        {"tintto(1,1.9,258,-3)", " colour 1,2,0"},
        {"tintby(1,10,-20,0)", " colour 110,80,100"},
        {"color(2,0,20,40,20,40,60)", " colour 10,30,50"},
        {"opa(2,100,200)", " opacity 150"},
        {"fadein(5)", " opacity 51"},
        {"fadeout(1)", " opacity 0"},
        {"orbitcamera(2,1,0,20,100,7,7)", " turn 70"},
        {"sequence(hide(),blink(1,3))", ""},
        {"sequence(hide(1),show())", ""},
        {"sequence(delay(0.5),fadeout(0.3),hide())", " opacity 0 hidden"},
        {"sequence(delay(2),hide())", ""},
        {"sequence(bogus(1),hide(), show())", " hidden"},
        {"spawn(moveby(1,5,0),rotateby(1,5))", " at 15,10 angle 15"},
        {"repeat(moveby(0.25,0,10),3)", " at 10,40"},
        {"repeat(rotateto(0,5),2147483647)", " angle 5"},
        {"repeatforever(sequence(moveby(0.125,1,0),delay(0.125)))", " at 14,10"},
        {"reverse(moveby(1,5,5))", " at 5,5"},
        {"reverse(show())", " hidden"},
        {"easeout(moveby(2,100,0))", " at 119,10"},
        {"easein(moveby(2,100,0))", " at 1,10"},
    };
    for (auto [text, changes] : cases) {
        CommonSprite* sprite = addSprite();
        EXPECT_TRUE(UIXMLMgr::setActionFromString(sprite, text)) << text;
        frame(0.125f, 9);  // the first step counts no time
        EXPECT_EQ(changesOf(*sprite), changes) << text;
    }
}

TEST_F(ActionLanguage, WhatIsMalformedBuildsNothing) {
    for (const char* text : {"",
                             "show",
                             "show(",
                             ")show(",
                             "(show())",
                             " show()",
                             "Show()",
                             "show(,)",
                             "delay()",
                             "moveby(1,10)",
                             "scaleto(0.2)",
                             "scaleby(0.2,1,2,3)",
                             "bezierto(1,2,3,4,5,6)",
                             "orbitcamera(1,2,3,4,5,6)",
                             "sequence()",
                             "spawn(bogus(1))",
                             "repeat(moveby(0.5,0,10))",
                             "repeat(show(),2)",
                             "repeatforever(show())",
                             "easein(hide())",
                             "reverse(repeatforever(delay(1)))",
                             "reverse(moveto(1,2,3))",
                             "tpxml()",
                             "callfunc(nobody)"}) {
        EXPECT_FALSE(UIXMLMgr::setActionFromString(addSprite(), text)) << text;
    }
    EXPECT_FALSE(UIXMLMgr::setActionFromString(nullptr, "show()"));
}

TEST(ActionItems, AreCutAtTheOuterCommas) {
    const std::pair<const char*, std::vector<XString>> cases[] = {
        {"show(),easeout(moveby(0.3,0,20)),5", {"show()", "easeout(moveby(0.3,0,20))", "5"}},
        {"ab,cde,f", {"cde", "f"}},
        {"a(), b()", {"a()", " b()"}},
        {"a(1,b(2", {"a(1,b(2"}},
        {"", {}},
    };
    std::vector<XString> items{"old"};
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(SplitMethodAndParamToVector(text, items), int(expected.size())) << text;
        EXPECT_TRUE(items == expected) << text;
    }
}

struct Listener : CommonLayer, ActionCallbackProtocol {
    ActionSelector getActionCallBackFunc(const char* name) override {
        return known == name ? static_cast<ActionSelector>(&Listener::count) : nullptr;
    }
    void count() { ++calls; }

    std::string known = "done";
    int calls = 0;
};

TEST_F(ActionLanguage, ACallGoesToTheNearestNodeThatKnowsItsName) {
    Listener *outer = make<Listener>(), *middle = make<Listener>(), *inner = make<Listener>();
    director().getRunningScene()->addChild(outer);
    outer->addChild(middle);
    middle->addChild(inner);
    inner->known = "own";
    ASSERT_TRUE(
        UIXMLMgr::setActionFromString(inner, "sequence(callfunc(done),callfunc(own),callfunc(done))"));
    frame();
    EXPECT_EQ(std::tuple(outer->calls, middle->calls, inner->calls), std::tuple(0, 2, 1));
}

TEST_F(ActionLanguage, ASpritePlaysWhatItKeepsAsOftenAsItIsNamed) {
    CommonSprite* sprite = addSprite();
    sprite->storedAction = MoveBy::create(0.25f, {1, 0});
    ASSERT_TRUE(UIXMLMgr::setActionFromString(sprite, "spawn(tpxml(),tpxml())"));
    frame(0.25f, 3);
    EXPECT_EQ(changesOf(*sprite), " at 12,10");
}

}  // namespace
