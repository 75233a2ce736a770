// The pages of the skill dialog, where the chosen skill goes on a key, into a slot or into the burst. They
// ask the hero's skills, and change when the server has answered.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;
class QXSkillSubject;
class SkillKeyCtl;

class SkillPage : public CommonFullScreenFuncLayer {
public:
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }  // without a sound

    void setDialog(engine::Node* dialog) { dialog_ = dialog; }
    virtual void setChoosedSkillId(unsigned id) { chosenId_ = id; }
    void SetMaster(const stl::shared_ptr<HeroParts>& hero);

protected:
    static constexpr int kKeys = 5;

    void findKeys(int firstTag, int count = kKeys);
    unsigned indexOf(const engine::Node* key) const;
    QXSkillSubject* ownSkills() const;  // null while the dialog shows another player

    virtual void onSkillKeyClicked(engine::Node*) {}
    virtual void onSkillKeyDoubleClicked(engine::Node*) {}

    engine::Node* dialog_ = nullptr;  // holds this page
    std::array<SkillKeyCtl*, kKeys> keys_{};
    stl::shared_ptr<HeroParts> hero_;
    unsigned chosenId_ = 0;
};

// The keys of a battle; the first is the normal attack.
class ActiveSkillsLayer : public SkillPage {
public:
    static constexpr char kLayout[] = "ui/config/skill/ui_config_skill_active.xml";

    bool initAfterCreate() override;
    void renew() override;
    void updateeffectsetkey(unsigned skillId);

private:
    void onSkillKeyClicked(engine::Node* key) override;
    void onSkillKeyDoubleClicked(engine::Node* key) override;
    void guideOn(unsigned key);
};

class PassiveSkillsLayer : public SkillPage {
public:
    static constexpr char kLayout[] = "ui/config/skill/ui_config_skill_passive.xml";
    static constexpr unsigned kGuideStep = 330;

    bool initAfterCreate() override;
    void renew() override;

private:
    void onSkillKeyClicked(engine::Node* key) override;
    void onSkillKeyDoubleClicked(engine::Node* key) override;
};

class XPSkillsLayer : public SkillPage {
public:
    LAYOUT_CALLBACKS(XPSkillsLayer, SkillPage);
    static constexpr char kLayout[] = "ui/config/skill/ui_config_skill_xp.xml";

private:
    void btnSetXPCallBack(engine::Object*);
};

void playLearnEffect(engine::Node& target);

}  // namespace Tarnhold
