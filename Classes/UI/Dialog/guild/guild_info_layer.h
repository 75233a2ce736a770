// The first page of the guild dialog: what the hero's guild is, and who belongs to it.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/LongList.h"
#include "Classes/UI/Dialog/guild/guild_page.h"
#include "Classes/unit/qx_guild.h"

namespace Tarnhold {

class EditAnnouncementLayer;
class GuildMemberEdit;
class GuildSocietyBtnsLayer;

class GuildInfoLayer : public GuildPage {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_info.xml";
    LAYOUT_CALLBACKS(GuildInfoLayer, GuildPage);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void visit() override;
    void OnGuildChanged(GuildEvent event, int value, const XString& text) override;

private:
    void askForMembers();  // unless all are known
    void updateInfo();
    void updateExp(const QXGuild& guild);
    void updateList();
    void updateEditor();

    void onListUnitClicked(engine::Node* row);
    void onOpenEditMemeber(engine::Node* buttons);
    void btnAnnouncement(engine::Object* sender);
    void btnLeave(engine::Object* sender);
    void btnDismiss(engine::Object* sender);

    std::vector<QXGuildMemberInfo> members_;  // as they are listed: the highest ranks first
    LongList rows_;
    bool infoIsStale_ = true, listIsStale_ = true;
    GuildSocietyBtnsLayer* buttons_ = nullptr;
    EditAnnouncementLayer* announcement_ = nullptr;  // like the next, from its first use on
    GuildMemberEdit* editor_ = nullptr;
};

}  // namespace Tarnhold
