// The guild's ceremony: who has taken a seat, and the show when it begins. Nothing in the game opens it yet.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CeremonyIconCtl;
enum class GuildEvent : int;

class GuildCeremonyLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr int kSeats = 6;
    LAYOUT_CALLBACKS(GuildCeremonyLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;

private:
    void cleanCeremonyIcons();
    void updateCeremonyIcons(unsigned seat, const XString& name);
    void playAnimations(bool play);
    void updateCeremonyState(float);  // it is over
    void OnGuildChanged(GuildEvent event, int seat, const XString& name);
    void btnAttendCeremonyCallback(engine::Object*) {}
    void btnMonsterCallback(engine::Object*) {}

    std::array<CeremonyIconCtl*, kSeats> seats_{};
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
