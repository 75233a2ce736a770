// The keys of a fight: the hero's skills, his helpers, the stage's own skills and the potion.
#pragma once

#include <array>
#include <functional>

#include "Classes/common/UIDefine.h"
#include "engine/node.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class BattleSceneAttribute;
class HeroBars;
class QXSkillUnit;
class SkillKeyCtl;
class TouchOrder;
enum SkillClassify : int32_t;
enum SkillEventClassify : int;

bool isFightHalted();  // it has not begun, or waits for the server

class BattleKeys : public engine::Node {
public:
    enum Tag { kSkillTag = 1020, kFamousTag = 1025, kSpecialTag = 1027, kPotionTag = 1029 };
    static constexpr int kSkillKeys = 5;

    using Node::init;
    bool init(const HeroBars* bars, TouchOrder* touchOrder);

    // ---- what is on them

    void bindKey(int tag, const stl::shared_ptr<QXSkillUnit>& skill);  // hidden without one
    void updateSkillShortcutKey();
    void updateSkillFamousKey(bool allowed);
    void initSpSkills(const BattleSceneAttribute* scene);
    void updateHpRegain(bool shown);
    void updateHpRegainGold(ValueIconShow kind, int price);
    void showPotionHint();
    void dimKeys();          // that he can't pay for
    void countLostPotion();  // once the line is back
    void OnSkillChanged(SkillEventClassify event, SkillClassify kind, unsigned skillId, int value);

    // ---- who presses them

    void holdKey(size_t finger, engine::Node* key);
    void moveOver(size_t finger, engine::Node* key);
    void pressHeldKeys();  // fingers may wait on them for the fight to begin
    void onPadButton(unsigned slot, bool down);
    void grantWish();

    std::function<void()> onPressed, onReleased;  // a skill's key

private:
    SkillKeyCtl* findKey(int tag) const;
    void onKeyPressed(engine::Node* key);
    void onKeyReleased(engine::Node* key);
    void wishFor(engine::Node& key);
    bool isWishAlive() const;
    void castFamousSkill(SkillKeyCtl& key, unsigned slot);
    void useSpecialSkill(SkillKeyCtl& key, unsigned slot);
    void drinkPotion(SkillKeyCtl& key);

    const HeroBars* bars_ = nullptr;
    TouchOrder* touchOrder_ = nullptr;
    std::array<_GUID, 2> specialSkills_{};
    using Means = std::array<int, 3>;           // tonics, copper and gold
    std::pair<int, Means> lastPotion_{-1, {}};  // how many he had drunk before, and what he could pay with
    static constexpr size_t kPad = 2;           // counts as one more finger
    std::array<engine::Weak<engine::Node>, 3> heldKeys_;  // by finger

    // A key that he couldn't answer in the middle of a blow.
    struct Wish {
        engine::Weak<engine::Node> key = {};
        int64_t since = 0;  // ms
    };
    Wish wish_;
};

}  // namespace Tarnhold
