// The guild's activities: what its members have contributed, and the ways into all that the guild offers.
#pragma once

#include "Classes/UI/Dialog/guild/guild_page.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CGuildHallLayer;
class CGuildLearningLayer;

class GuildActivityLayer : public GuildPage {
public:
    LAYOUT_CALLBACKS(GuildActivityLayer, GuildPage);
    static constexpr char kLayout[] = "ui/config/society/ui_config_guild_activity.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void OnGuildChanged(GuildEvent event, int value, const XString& text) override;

private:
    void SetGongGaoNotifyVisible();
    void updateClearGuildTime();

    void openHall(engine::Object*);
    void openAcademy(engine::Object*);
    void openNotice(engine::Object*);
    void openWorship(engine::Object*);
    void openLater(engine::Object*);

    CGuildHallLayer* hall_ = nullptr;  // both from their first use on
    CGuildLearningLayer* academy_ = nullptr;
    Tovic::Subscription giftTaken_;
};

}  // namespace Tarnhold
