// Plays a cut-scene: figures on a map of its own, and their words, step by step.
#pragma once

#include <optional>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/text.h"

namespace Tarnhold {

class ActionShape;
class CopyLayer;
class SceneWithRole;
struct MissionAnimate_Role;
struct MissionAnimateAttribute_SingleTalk;

class MissionAnimateLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(MissionAnimateLayer, CommonFullScreenFuncLayer);
    using Step = MissionAnimateAttribute_SingleTalk;

    MissionAnimateLayer();
    ~MissionAnimateLayer() override;

    // The cut-scene that leads to the making of a hero. A configuration without one is told in a toast.
    static std::optional<_GUID> firstFight();

    // Sets an empty stage. False for an unknown cut-scene, and when its map cannot be loaded.
    bool SetId(const _GUID& guid, bool play);
    // A copy of the record's: whoever starts the cut-scene may put other words and figures into it.
    std::vector<Step>& get_Steps() { return steps_; }
    SceneWithRole* get_Scene() const;
    void PlayStep(int step);  // the one after the last closes
    void close();

    // Shows how the relation to a famous person grows.
    void ShowFamousStep(const XString& name, float fromPercent, float toPercent, const XString& text);

    void update(float dt) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void backKeyPressed() override { close(); }  // a mission may be waiting for the end

    Tovic::Delegate<void()> onFinished;  // set by whoever starts the cut-scene

private:
    void btnIgnoreCallback(engine::Object* /*sender*/) { close(); }

    void direct(const MissionAnimate_Role& actor);
    ActionShape* enter(const MissionAnimate_Role& actor);
    void showWords(const Step& step);
    void showBlackPage(const XString& words);
    void shake(const XString& effect);
    void setDelay(int milliseconds);

    CopyLayer* stage_ = nullptr;
    engine::Node* blackPage_ = nullptr;
    std::optional<_GUID> loaded_;
    std::vector<Step> steps_;
    int step_ = 0;
    std::optional<float> secondsLeft_;  // of a step that ends by itself
};

}  // namespace Tarnhold
