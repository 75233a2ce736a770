// The pages of skills that no dialog shows yet.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/skills/skill_secondary_layer.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kArmourBreaker = 4001, kCleave = 1101, kHelp = 6001;

class SkillPages : public TownScreenTest {
protected:
    template <class Page>
    Page* build(const std::string& children) {
        writeContent("ui/config/page.xml",
                     R"(<page csize="900,600,0,0" touch="=child;click">)" + children + "</page>");
        logInUndisturbed(30);
        Page* page = UIXMLMgr::createLayerWithXmlByPath<Page>("ui/config/page.xml", &hud());
        page->setVisible(false);
        hud().pushCenterUI(page);
        return page;
    }
    static std::string gridTagged(int tag) {
        return R"(<child common_type="rows" csize="500,300,0,0" grid="1" g_row_count="3" g_col_count="5"
                         g_unit_size="72,104" t=")" +
               std::to_string(tag) + "\"/>";
    }
    static SkillIconCtl* icon(const CommonLayer& page, int grid, int index) {
        return dynamic_cast<SkillIconCtl*>(page.find<CommonPageScroll>(grid)->getUnit(index));
    }
    static void tap(SkillIconCtl* icon) { icon->clickEvent(icon, engine::touch::kClick); }
};

TEST_F(SkillPages, WhoCanCarryASkillIsListedTheLearnedFirst) {
    constexpr int kCarriers = 10040;
    auto* page = build<SecondarySkillsLayer>(gridTagged(kCarriers));
    auto count = [&] { return page->find<CommonPageScroll>(kCarriers)->getUnitCounts(); };
    page->setChoosedSkillId(kCleave);
    EXPECT_EQ(count(), 0);
    const auto cleave = hero().skillSubject->FindSkill(kCleave, false);
    ASSERT_TRUE(cleave->SetAttachSkill(kArmourBreaker));
    page->setChoosedSkillId(kArmourBreaker);
    ASSERT_GT(count(), 0);
    EXPECT_EQ(icon(*page, kCarriers, 0)->getBindUnit(), cleave);
    EXPECT_EQ(text(icon(*page, kCarriers, 0), SkillIconCtl::kKeyTag), "√");
    for (int i = 0; i < count(); ++i) {
        tap(icon(*page, kCarriers, i));
        EXPECT_EQ(takeToast(), i == 0 ? "" : "还未学习该主动技能");
    }
}

TEST_F(SkillPages, ASkillTellsWhatItCouldCarry) {
    constexpr int kOptions = 10010, kDescription = 10020;
    auto* page = build<SecondarySkillsOptionLayer>(
        gridTagged(kOptions) +
        R"(<child common_type="common_skill_unit" t="10002"/><child ctype="label" str="0" t="10003"/>
                                  <child ctype="label" str="0" t="10020"/>)");
    page->BindSkillGrids(nullptr);
    page->BindSkillGrids(hero().skillSubject->FindSkill(kCleave, false));
    EXPECT_EQ(text(page, 10003), "Lv1");
    ASSERT_TRUE(icon(*page, kOptions, 0));
    tap(icon(*page, kOptions, 0));
    EXPECT_EQ(text(page, kDescription), "附在招式上，专找甲缝。");
}

TEST_F(SkillPages, OnlyAHelpersSkillGoesOnAHelpersKey) {
    auto* page = build<FamousSkillsLayer>(
        R"(<child common_type="common_skill_key" t="11001"/><child common_type="common_skill_key" t="11002" position="1,1,200,0,0,0"/>)");
    auto tapSecond = [&] {
        page->find<SkillKeyCtl>(11002)->qmOnNativeTouchEvent({}, engine::touch::kClick, nullptr);
    };
    page->setChoosedSkillId(kCleave);
    tapSecond();
    EXPECT_EQ(takeToast(), "不是援助技能");
    hero().skillSubject->learnedSkills.push_back(QXSkillUnit::make(kHelp, hero().get_Master()));
    page->setChoosedSkillId(kHelp);
    takeRequests();
    tapSecond();
    const auto request = sent(kSetFamousSkill).value();
    EXPECT_TRUE(request.value == int(kHelp) && request.value2 == 1);
}

}  // namespace
