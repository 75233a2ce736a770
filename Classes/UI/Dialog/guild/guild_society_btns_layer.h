// What can be done with a member or an applicant: the buttons that come over his row.
#pragma once

#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class GuildSocietyBtnsLayer : public AnchoredPopup {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_society_btns.xml";
    LAYOUT_CALLBACKS(GuildSocietyBtnsLayer, AnchoredPopup);

    bool initAfterCreate() override;

    // For that player, whose row it is. It tells him when the hero taps himself.
    void openOver(const engine::Node& row, const XString& name);
    void setVisible(bool visible) override;

    // Hears of the button that manages a member.
    template <class T>
    void setListener(T* target, void (T::*handler)(engine::Node*)) {
        listener_ = {target, static_cast<engine::Method<engine::Node*>>(handler)};
    }
    void setExpelBtnVisible(bool visible);
    const XString& getTargetName() const { return player_; }

private:
    void btnDetail(engine::Object* sender);
    void btnChat(engine::Object* sender);
    void btnFriend(engine::Object* sender);
    void btnExpel(engine::Object* sender);

    float fullWidth_ = 0;  // with all buttons
    XString player_;       // not his row, which may go at any time
    engine::Callback<engine::Node*> listener_;
};

}  // namespace Tarnhold
