// Actions that start and end effects and sounds.
#pragma once

#include "Classes/map/action_shape.h"
#include "Classes/map/game_action.h"

namespace engine {
class TextLabel;
}

namespace Tarnhold {

class QXBattleUnit;

// The sound loops for as long as the action runs.
class PlaySoundAction : public TimedGameAction<PlaySoundAction> {
public:
    static PlaySoundAction* create(float seconds, const XString& sound);
    ~PlaySoundAction() override { silence(); }
    void startWithTarget(engine::Node* target) override;
    void update(float t) override;
    void stop() override;

private:
    void silence();

    XString sound_;
    int playing_ = 0;
};

// Keeps a shape that is on no layer alive until it runs, and then takes what it shows away.
class RemoveShapeAction : public GameAction<RemoveShapeAction> {
public:
    static RemoveShapeAction* create(Shape* shape);
    void update(float) override;

private:
    REF<Shape> shape_;
};
using RemoveParticleShapeAction = RemoveShapeAction;

// Takes one of its battle effects from a unit.
class RemoveSkillEffectAction : public GameAction<RemoveSkillEffectAction> {
public:
    static RemoveSkillEffectAction* create(engine::Node* effect, const stl::shared_ptr<QXUnit>& unit);
    void update(float) override;

private:
    engine::Weak<engine::Node> effect_;
    stl::weak_ptr<QXUnit> unit_;
};

// The figure vanishes in a burst.
class ActionShapeFadeOutAction : public GameAction<ActionShapeFadeOutAction> {
public:
    static ActionShapeFadeOutAction* create(ActionShape* shape);
    void update(float) override;

private:
    REF<ActionShape> shape_;
};

// Shows an effect at a figure's scale when it has run and the picture is there, whichever comes last. Loading
// begins at once.
class CreateEffectAction : public GameAction<CreateEffectAction> {
public:
    // Null without a figure or a layer.
    static CreateEffectAction* create(ActionShape* shape, const XString& file, Layer* layer,
                                      engine::Point point, bool mirror);
    void update(float) override;

private:
    void OnLoadFinished(engine::Texture* texture);
    void showWhenReady();

    REF<ActionShape> shape_;
    XString file_;
    engine::Weak<engine::Node> parent_;
    engine::Point point_;
    bool mirror_ = false, loaded_ = false, ran_ = false;
};

// Shows where a unit has blocked a blow. The key names the effect in the configuration.
class BlockAction : public GameAction<BlockAction> {
public:
    static BlockAction* create(stl::weak_ptr<QXBattleUnit> unit, bool mirror, const XString& key);
    void update(float) override;

private:
    stl::weak_ptr<QXBattleUnit> unit_;
    bool mirror_ = true;
    XString key_;
};

struct DamageAction {
    static void SetColor(engine::TextLabel* label, unsigned rgb, float fontSize);
};

}  // namespace Tarnhold
