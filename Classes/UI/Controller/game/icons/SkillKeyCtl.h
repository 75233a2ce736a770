// A key that casts a skill or drinks the potion, with its cooldown. Outside battles it shows what is on a
// key.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace engine {
class ProgressTimer;
class Sprite;
}  // namespace engine

namespace Tarnhold {

class CommonSprite;
class QXSkillUnit;
class SkillAttribute;

// "skill_key_unit"; ready-made as the common control "common_skill_key".
class SkillKeyCtl : public Tagged<engine::Node> {
public:
    enum Tag {
        kPlateTag = 2,
        kRecordNameTag = 101,
        kHolderTag = 1000,
        kCooldownTag = 1001,
        kReadyFlashTag = 1003,
        kGivenNameTag = 1010,
        kCountTag = 1011,
        kCostTag = 1012,
    };
    static constexpr unsigned kUncounted = 0xFFFFFFFF;

    SkillKeyCtl();
    bool initAfterCreate();

    // ---- What it shows. False when given nothing.

    bool setBindUnit(const stl::shared_ptr<QXSkillUnit>& unit);  // empty clears it
    const stl::shared_ptr<QXSkillUnit>& getBindUnit() const { return unit_; }
    bool setSkillAtt(const SkillAttribute* skill);
    bool setSkillIcon(engine::Node* holder);  // makes it the potion key
    void setSkillName(const XString& name);
    // Of the items that it uses up. With `showCost` the price of one shows when there are none.
    void setItemCount(unsigned count, bool showCost);
    void setCost(unsigned cost);
    bool isPayable() const { return payable_; }
    void setPayable(bool payable);  // else it is dim

    // ---- The cooldown

    void setCDMSecs(unsigned milliseconds);  // 0 ends it without a flash
    void updateSecs(float dt);
    float getRemainingSecs() const { return cooldown_ - elapsed_; }  // below 0 when none runs

    // ---- Touch

    // Both are called with the key. In battle: a finger comes, and leaves. Outside: a click, and a double
    // click on a skill.
    template <class Target>
    using Handler = void (std::type_identity_t<Target>::*)(engine::Node*);
    template <class Target>
    void setListener(Target* target, Handler<Target> cast, Handler<Target> release) {
        cast_ = {target, cast};
        release_ = {target, release};
    }
    void setUseInBattle(bool inBattle);
    bool getEnable() const { return enabled_; }
    void setEnable(bool enabled);  // disabled, it looks as if its cooldown had just begun

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    void showIcon(engine::Node& holder, const XString& path);
    void showCover(float percentage);
    void tintIcon();
    void flash();
    bool onBattleTouch(engine::Point point, uint32_t event);  // false leaves it to the nodes underneath

    stl::shared_ptr<QXSkillUnit> unit_;
    engine::Callback<engine::Node*> cast_, release_;
    engine::ProgressTimer* cover_ = nullptr;
    CommonSprite* readyFlash_ = nullptr;
    engine::Weak<engine::Sprite> icon_;
    engine::Rect slideArea_;
    float cooldown_ = -1, elapsed_ = 0;  // seconds
    bool enabled_ = true, inBattle_ = true, payable_ = true;
    bool slidOn_ = false;  // this slide has cast already
};

}  // namespace Tarnhold
