// The page with all guilds of the server, of which it asks for those that the player turns to. Here he
// applies to one, or founds his own.
#pragma once

#include "Classes/UI/Controller/controls/LongList.h"
#include "Classes/UI/Dialog/guild/guild_page.h"

namespace Tarnhold {

class CreateGuildLayer;

class GuildListLayer : public GuildPage {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_list.xml";
    LAYOUT_CALLBACKS(GuildListLayer, GuildPage);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void askAgain() override { askForPage(page_); }
    void OnGuildChanged(GuildEvent event, int value, const XString& text) override;

private:
    void onListPageChanged(int page);
    void askForPage(int page);
    void btnCreate(engine::Object* sender);

    CommonPageScroll* list_ = nullptr;
    LongList rows_;
    int page_ = 0;
    CreateGuildLayer* founding_ = nullptr;  // from its first use on
    Tovic::Subscription pageTurned_;
};

}  // namespace Tarnhold
