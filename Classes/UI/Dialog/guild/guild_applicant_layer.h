// The page on which the guild's officers take in or refuse those who apply.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/LongList.h"
#include "Classes/UI/Dialog/guild/guild_page.h"

namespace Tarnhold {

class GuildSocietyBtnsLayer;
struct ApplicantListNetDefine;

// "guild_applicant_unit"
class GuildApplicantUnit : public CommonClickedNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(GuildApplicantUnit, CallbackNodeProtocol);

    void initData(const ApplicantListNetDefine& applicant);
    const XString& getApplicantName() const { return name_; }

private:
    void btnAgree(engine::Object* sender);
    void btnDeny(engine::Object* sender);

    XString name_;
};

class GuildApplicantLayer : public GuildPage {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_applicant.xml";
    LAYOUT_CALLBACKS(GuildApplicantLayer, GuildPage);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void OnGuildChanged(GuildEvent event, int value, const XString& text) override;

private:
    void askForApplicants();
    void updateList();
    void updateMemberCount();
    void updateForbidCheckBox();
    void onListUnitClicked(engine::Node* row);
    void chkboxForbidCallback(engine::Object* sender);

    LongList rows_;
    GuildSocietyBtnsLayer* buttons_ = nullptr;
};

}  // namespace Tarnhold
