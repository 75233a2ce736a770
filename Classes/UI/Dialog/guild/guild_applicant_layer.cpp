#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_society_btns_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/row_lookup.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kListTag = 26401,
    kMembersTag = 26402,
    kOpenTag = 26403,
    kApplicantsTag = 26404,
    kNobodyTag = 26405,
    kListingTag = 26406,  // with that nobody has applied
};

}  // namespace

// ---- An applicant

const CallbackTable<GuildApplicantUnit> GuildApplicantUnit::callbacks = {
    {"btnAgree", &GuildApplicantUnit::btnAgree},
    {"btnDeny", &GuildApplicantUnit::btnDeny},
};

void GuildApplicantUnit::initData(const ApplicantListNetDefine& applicant) {
    constexpr int kNameTag = 100, kLevelTag = 101, kProfessionTag = 102;
    name_ = applicant.name;
    setPartText(this, kNameTag, applicant.name);
    setPartText(this, kLevelTag, translateFormat("%d级", applicant.level));
    setPartText(this, kProfessionTag, professionName(applicant.profession));
}

void GuildApplicantUnit::btnAgree(engine::Object*) {
    if (const auto membership = leadSubject(&HeroParts::guildSubject)) membership->AgreeApplicant(name_);
}

void GuildApplicantUnit::btnDeny(engine::Object*) {
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        membership->DenyApplicant(name_, false);
}

// ---- The page

const CallbackTable<GuildApplicantLayer> GuildApplicantLayer::callbacks = {
    {"chkboxForbid", &GuildApplicantLayer::chkboxForbidCallback},
};

bool GuildApplicantLayer::initAfterCreate() {
    buttons_ =
        UIXMLMgr::createLayerWithXmlByPath<GuildSocietyBtnsLayer>(GuildSocietyBtnsLayer::kLayout, this);
    if (!buttons_) return false;
    buttons_->setExpelBtnVisible(false);
    updateMemberCount();
    updateForbidCheckBox();

    CommonPageScroll* list = nullptr;
    if (!need(list, kListTag)) return true;
    rows_.init<GuildApplicantUnit>(*list, "guild_applicant_unit", [this](GuildApplicantUnit& row, int index) {
        const auto guild = ownGuild();
        if (const auto* applicant = guild ? rowOrNothing(guild->applicants, index) : nullptr)
            row.initData(*applicant);
        row.setListener(this, &GuildApplicantLayer::onListUnitClicked);
    });
    askForApplicants();
    WaitingNote::awaitAnswers(*this, find(kListingTag));
    return true;
}

void GuildApplicantLayer::askForApplicants() {
    if (const auto membership = leadSubject(&HeroParts::guildSubject)) membership->AskApplicantList();
}

void GuildApplicantLayer::setVisible(bool visible) {
    GuildPage::setVisible(visible);
    buttons_->setVisible(false);
}

void GuildApplicantLayer::OnGuildChanged(GuildEvent event, int, const XString&) {
    constexpr GuildEvent kListNews[] = {GuildEvent::ApplicantList,   GuildEvent::ApplicantAdded,
                                        GuildEvent::ApplicantDenied, GuildEvent::ApplicantWithdrew,
                                        GuildEvent::MemberJoined,    GuildEvent::MemberChanged};
    if (event == GuildEvent::Info) askForApplicants();  // the connection may have been lost
    if (event == GuildEvent::Info || event == GuildEvent::ApplyState) updateForbidCheckBox();
    if (std::ranges::find(kListNews, event) != std::end(kListNews)) updateList();
    updateMemberCount();
}

void GuildApplicantLayer::updateList() {
    buttons_->setVisible(false);  // the rows change places
    const auto membership = leadSubject(&HeroParts::guildSubject);
    const size_t applicants =
        membership && membership->isOfficer() ? membership->guild->applicants.size() : 0;
    constexpr int kMostApplicants = 50;
    setPartText(this, kApplicantsTag, numberText(int64_t(applicants)) + "/" + numberText(kMostApplicants));
    showPart(this, kNobodyTag, applicants == 0);
    rows_.update(int(applicants));
}

void GuildApplicantLayer::updateMemberCount() {
    const auto guild = ownGuild();
    setPartText(this, kMembersTag,
                numberText(guild ? guild->GetMemberCount() : 0) + "/" +
                    numberText(guild ? guild->GetMaxMemberCount() : 0));
}

void GuildApplicantLayer::updateForbidCheckBox() {
    const auto guild = ownGuild();
    if (auto* box = find<CheckBoxButton>(kOpenTag)) box->setChecked(!guild || !guild->forbidsApplications());
}

void GuildApplicantLayer::onListUnitClicked(engine::Node* row) {
    buttons_->openOver(*row, static_cast<GuildApplicantUnit*>(row)->getApplicantName());
}

// It shows the player's wish until the server answers, but not one that he may not have.
void GuildApplicantLayer::chkboxForbidCallback(engine::Object*) {
    const auto* box = find<CheckBoxButton>(kOpenTag);
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!box || !membership) return;
    if (!membership->ChangeApplyState(!box->getChecked(), false)) updateForbidCheckBox();
}

}  // namespace Tarnhold
