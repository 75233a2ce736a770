#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"

#include "Classes/UI/Dialog/guild/donation_row.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kFirstRowTag = 2;
constexpr unsigned kRows = 3, kFirstKind = 3;  // those before it are prayers

}  // namespace

const CallbackTable<GuildContributionLayer> GuildContributionLayer::callbacks = {
    {"btnContribution0", &GuildContributionLayer::btnContribution0},
    {"btnContribution1", &GuildContributionLayer::btnContribution1},
    {"btnContribution2", &GuildContributionLayer::btnContribution2},
};

bool GuildContributionLayer::initAfterCreate() {
    for (unsigned row = 0; row < kRows; ++row)
        showDonation(find(kFirstRowTag + int(row)), kFirstKind + row, "增加%d点仙材获得%d点贡献值");
    return true;
}

void GuildContributionLayer::showFor(unsigned skillIndex) {
    skillIndex_ = skillIndex;
    setVisible(true);
}

void GuildContributionLayer::donate(unsigned row) {
    if (const auto membership = leadSubject<QXGuildSubject>())
        membership->Activity_Material(kFirstKind + row, skillIndex_);
}

}  // namespace Tarnhold
