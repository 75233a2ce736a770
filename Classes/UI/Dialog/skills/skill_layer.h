// The skills of the hero, or of a player whose details he looks at: learning and raising them, and the pages
// that put them to use.
#pragma once

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class CommonPageScroll;
class HeroParts;
class QXSkillUnit;
class SkillAttribute;
class SkillIconCtl;
class SkillPage;
enum SkillClassify : int32_t;
enum SkillEventClassify : int;

class CSkillLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(CSkillLayer, CommonFullScreenFuncLayer);

    enum Tab { kActiveTab, kPassiveTab, kXPTab, kTabs };

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void callbackVisibleTrue() override;
    bool BeforeUnitBtnActive(unsigned index) override;

    void SetMaster(const stl::shared_ptr<HeroParts>& hero);
    void switchChildLayer(int tab, int skillId);  // and choose that skill's line, if there is one
    void updateSkillGrid();

private:
    void tabActiveSkillsCallback(engine::Object*) { switchChildLayer(kActiveTab, 0); }
    void tabPassiveSkillsCallback(engine::Object*) { switchChildLayer(kPassiveTab, 0); }
    void tabXPSkillsCallback(engine::Object*) { switchChildLayer(kXPTab, 0); }
    void btnUpgradeSkillCallBack(engine::Object*);
    void btnStudySkillCallBack(engine::Object*);

    bool showsLeadHero() const;
    SkillPage* buildPage(int tab);
    void setChoosedSkillId(unsigned id);  // and turn to its page
    void showChosen();
    void updateChoosedSkillDesc();
    void SetTabNotifyVisible();
    void OnSkillChanged(SkillEventClassify event, unsigned skillId);
    void OnSkillIconClicked(SkillIconCtl* icon);

    // ---- The icons: skill_layer_grid.cpp

    void sortLines();
    SkillIconCtl* iconAt(int index);  // made when it is missing
    SkillIconCtl* iconOf(unsigned skillId) const;
    void showLearned(SkillIconCtl& icon, const stl::shared_ptr<QXSkillUnit>& unit);
    void showUnknown(SkillIconCtl& icon, const SkillAttribute* record);
    int keyOf(const stl::shared_ptr<QXSkillUnit>& unit) const;
    SkillClassify kind() const;

    // ---- The guide

    void showGuide();
    void guideOn(const SkillIconCtl& icon);

    stl::shared_ptr<HeroParts> hero_;
    CommonPageScroll* grid_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    engine::Node* panel_ = nullptr;
    SkillPage* pages_[kTabs] = {};  // each is built when it is first shown
    int tab_ = kActiveTab;
    std::vector<_GUID> lines_;  // of the skills, in their order; none yet on a new page
    unsigned chosenId_ = 0;
    unsigned guideStep_ = 0, guidedSkill_ = 0;  // what follows a tap on that skill
    Tovic::Subscriptions icons_, skillEvents_, moneyEvents_;
};

}  // namespace Tarnhold
