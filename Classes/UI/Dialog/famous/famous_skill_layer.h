// The skills that famous persons have taught a hero. Two of them go into a battle, once each.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonPageScroll;
class HeroParts;
class QXSkillSubject;
class SkillAttribute;
class SkillIconCtl;
class SkillKeyCtl;

class CFamousSkillLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_famous_skill.xml";
    static constexpr unsigned kKeyStep = 406;  // of the guide: a skill is put on a key

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void setDialog(engine::Node* dialog) { dialog_ = dialog; }
    void SetMaster(const stl::shared_ptr<HeroParts>& hero);

private:
    QXSkillSubject* skills() const;  // null without a master
    void updateSkillGrid();
    SkillIconCtl* iconAt(int index);  // made when it is missing
    void choose(const SkillAttribute* skill);
    void updateKeys();
    void guideToSkill();

    void OnclickSkillCtrl(const SkillIconCtl& icon);
    void onSkillKeyClicked(engine::Node* key);
    void onSkillKeyDoubleClicked(engine::Node* key);
    void setKey(unsigned skillId, const engine::Node* key);
    void OnSkillChanged(bool famous);

    engine::Node* dialog_ = nullptr;  // holds this page
    stl::shared_ptr<HeroParts> master_;
    CommonPageScroll* list_ = nullptr;
    std::array<SkillKeyCtl*, 2> keys_{};
    unsigned chosenId_ = 0;
    Tovic::Subscriptions icons_, skillEvents_;
};

}  // namespace Tarnhold
