// Whoever stands on a map or a battlefield: its record, its figure, and all that is shown with the figure.
#pragma once

#include <map>

#include "Classes/map/unit_move.h"
#include "Classes/unit/qx_object.h"
#include "engine/object.h"
#include "engine/values.h"
#include "foundation/refobject.h"
#include "foundation/xstring.h"

namespace engine {
class TextLabel;
class ProgressTimer;
class Sprite;
}  // namespace engine

namespace Tarnhold {

class ActionShape;
class ImageShape;
class PetAttribute;
class QXPetUnit;
class RoleAttribute;
class Scene;
class SceneWithRole;

enum class UnitType {
    None = 0,
    Populace = 1,
    Battle = 2,
    Monster = 3,
    Buddy = 4,
    Hero = 5,
    Player = 6,
    Robot = 7,  // a hero who is not the player's
};

// The point of a figure that an effect stays on.
enum class EffectPlace : int { Foot = 0, Hit = 1, Head = 2 };

class QXUnit : public QXNode {
public:
    QXUnit();
    ~QXUnit() override;

    void update(float dt) override;
    virtual void OnSelect(const stl::shared_ptr<QXUnit>& /*self*/) {}  // the player has tapped it

    // Empty or 0 without a record.
    const XString& get_Name() const;
    const XString& get_ShowName() const;  // the name where there is no other to show
    unsigned GetVipLevel() const;
    virtual XString GetGuildName() { return {}; }
    virtual XString GetGuildPosition(XString& /*memberName*/) { return {}; }
    virtual int GetAthleticsRank() { return 0; }

    UnitType unitType = UnitType::None;  // set by each class's constructor
    uint32_t flags = 0;
    REF<RoleAttribute> role;         // its own copy
    uint32_t unitId = 0;             // by which the server and the map know it
    SceneWithRole* scene = nullptr;  // that it stands in
    UnitMove unitMove;

    // ---- The figure: qx_unit.cpp

    ActionShape* GetActionShape() const { return shape_.get(); }  // null while it is on no map
    void SetActionShape(ActionShape* shape);                      // also tells the figure whose it is
    int GetShapeZOrder() const;
    void ClearShow();       // takes the figure, the pet and all the rest off the map
    void ClearOtherShow();  // only the effects and what is shown overhead

    // For the figure, with each frame of its animation, in the space of its sprite.
    void FollowFrame(engine::Point foot, engine::Point hit, engine::Point head);

    // A sprite that plays the file for ever; null when that can't be done.
    static engine::Sprite* CreateFromTpxml(const XString& path);

    // ---- The pet that follows it: qx_unit_pet.cpp

    ActionShape* GetPetActionShape() const { return petShape_.get(); }
    // No pet, or id 0, only takes the present one away.
    void SetPetActionShape(const stl::shared_ptr<QXPetUnit>& pet);
    void SetPetActionShape(unsigned petId, unsigned stars, SceneWithRole* shadowScene);
    void ClearPetActionShape();
    void ShowPetNameLabel(unsigned stars);
    engine::Node* get_PetNameRoot() const { return petNameRoot_; }  // the pet's figure moves and turns it

    // ---- Name, badges and blood bar: qx_unit_overhead.cpp

    void ShowNameLabel();  // builds or refreshes all but the blood bar
    void ClearNameLabel();
    void SetNameColor(unsigned rgb);  // 0 keeps the layout's
    void RefreshGuildColor();
    void ShowBlood();
    void RefreshBlood(int current, int maximum);
    // A child of the figure's sprite that carries all of it. The figure scales, turns and hides it.
    engine::Node* get_NameRoot() const { return nameRoot_; }

    void GetNamePos(engine::Point& out) const;  // in the space of the figure's sprite
    void GetNameWorldPos(engine::Point& out) const;
    bool GetDamageShowBeginPos(engine::Point& out) const;  // on the map; false without a figure

    static int GetVipTitleIndex(unsigned vipLevel);  // -1 for a level without a title
    static XString GetVipSpritePath(unsigned vipLevel);

    // ---- Effects: qx_unit_effects.cpp

    // On the figure, by name. Null when nothing was added.
    ImageShape* AddEffect(const XString& name, const XString& file, EffectPlace place, int z);
    void DelEffect(const XString& name);
    bool HasEffect(const XString& name) const { return effects_.contains(name); }
    void ClearAllEffect();
    void SetEffectScale(float scale);  // for the figure: the constant scale of each of them
    void RemoveEffectByTarget(unsigned) {}

    // Above the name, by slot. Null while no name is shown.
    ImageShape* AddIndicatorEffect(int slot, const XString& file, int z);
    void DelIndicatorEffect(int slot);
    void ReloadIndicatorEffect();

    // Nodes at the figure's feet. A common effect goes by itself after its time.
    void AddBattleEffect(engine::Node* node, bool behind);
    engine::Node* AddCommonEffect(engine::Node* node, unsigned durationMs, unsigned tag, bool behind);
    void RemoveBattleEffect(engine::Node* node);
    void pauseBattleEffects();
    void resumeBattleEffects();
    void ShowEffect(int kind);  // 0 a shield, 1 a bonus, any other a friend's help

    void AddBuffer(int id);
    bool DelBuffer(int id);
    void SortBuffer() {}

protected:
    engine::Node* figureNode() const;  // null without a figure or its sprite

private:
    struct NamedEffect {
        REF<ImageShape> shape;
        EffectPlace place = EffectPlace::Foot;
    };

    static void takeOffMap(REF<ActionShape>& figure);

    void buildPet(const PetAttribute& record, unsigned stars, Scene* shadowScene);
    engine::Point placeForPet() const;
    void updatePet(float dt);
    void letPetFollow();
    void actionCallback();

    bool makeNameRoot();
    bool makeNameLabel();
    float showVipIcon(unsigned vipLevel);
    float showGuildLine(float height);
    void showBadges(unsigned vipLevel, float height);

    void forgetEndedBattleEffects();
    void clearBattleEffects();

    REF<ActionShape> shape_, petShape_;
    float petScale_ = 1, petFollowTime_ = 0;

    engine::Point headPoint_;
    engine::Held<engine::Node> nameRoot_, petNameRoot_;
    engine::Held<engine::TextLabel> nameLabel_, guildLabel_;
    engine::Held<engine::ProgressTimer> bloodBar_;
    unsigned nameColour_ = 0;

    std::map<XString, NamedEffect> effects_;
    std::map<int, REF<ImageShape>> indicators_;
    std::vector<engine::Weak<engine::Node>> battleEffects_;
    std::map<int, engine::Held<engine::Node>> bufferIcons_;
};

}  // namespace Tarnhold
