// The HUD of a battle.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_battle.h"
#include "engine/label.h"

namespace Tarnhold {

class CBattleMainLayer : public CommonLayer {
public:
    static CBattleMainLayer* create() { return engine::make<CBattleMainLayer>(); }
    bool init() override;
    void backKeyPressed() override;

    // From its pools; free again once the caller has taken them off the map. Null for an unknown kind.
    // An effect plays once it is on the map, and takes itself off.
    virtual engine::Node* getValidDamageLabel(int kind);
    virtual engine::Node* getValidBeAttackEffect(int kind);

    void setRivalInfo(const NetPacket_EnterJJC_NpcRival& message);
    void setRivalInfo(const NetPacket_EnterJJC_HeroRival& message);
    void setRivalInfo(const NetPacket_EnterPK_HeroRival& message);

private:
    void showRival(const XString& name);

    engine::TextLabel* rivalLabel_ = nullptr;
};

}  // namespace Tarnhold
