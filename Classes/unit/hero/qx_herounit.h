// The player's hero, and the mirror of all that the server keeps for him: as a unit with his goods, and made
// of parts.
#pragma once

#include <atomic>

#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

class HeroAttribute;

class QXHeroUnit : public QXEquipableUnit, public HeroParts {
public:
    // ---- Life and loading: qx_herounit.cpp

    static stl::shared_ptr<QXHeroUnit> make();
    QXHeroUnit();
    ~QXHeroUnit() override;

    using HeroParts::canPay, HeroParts::testPay;
    using QXEquipableUnit::get_Name, QXEquipableUnit::get_ShowName, QXEquipableUnit::get_Wallet;

    // Loading, in this order: his own copy of the profession's record (false when there is none), the
    // server's profile, and what follows from all that has come.
    bool PrepareLoad(int profession);
    int SerializeXml(XmlNode& profile, int load, int flags);
    void FinishLoad();
    void PrepareSerializeXml(int load, int flags);

    void update(float dt) override;
    void resetAtt() override;
    void OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved) override;

    const HeroAttribute* get_Record() const { return record_; }  // null for a hero who could not be prepared
    void AddExp(unsigned exp, bool) override;                    // a store, too
    unsigned get_Exp() const override { return HeroParts::get_Exp(); }

    void OnNameChanged(const XString& name);  // the server has agreed: hero_name.cpp
    XString GetGuildName() override;
    XString GetGuildPosition(XString& memberName) override;
    int GetAthleticsRank() override { return int(GetSingleValue(SingleValue_Rank)); }
    bool IsOverlooKCity() const { return false; }

    // ---- Steering him: qx_herounit_move.cpp

    // Walks there, tells the server, and runs the action (may be null) on arrival.
    void MoveAndSend(engine::Point target, engine::Action* then);
    void OnStickKeyChange(int state, int keyCode);  // any thread
    void passOnGamePad();                           // to the battle

    // ---- Skills in battle: qx_herounit_skill.cpp

    int TestCastSkill(const SkillAttribute* skill) const override;  // 0, or 10 after a toast
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(const SkillAttribute* skill) const override;
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(unsigned skillId) const override;
    stl::shared_ptr<QXSkillUnit> GetConfigSkill(unsigned key) const override;
    void PreloadSkillEffect() override;

protected:
    void OnFinalDestroy() override;

private:
    const HeroAttribute* record_ = nullptr;
    // The last change of the game pad's stick and of its buttons, or 0.
    std::atomic<int> stickSlot_ = 0, buttonSlot_ = 0;
};

}  // namespace Tarnhold
