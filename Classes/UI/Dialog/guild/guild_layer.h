// The hero's guild. A member has its pages behind tabs; anybody else sees the list of all guilds.
#pragma once

#include <map>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class GuildPage;
enum class GuildEvent : int;

class CGuildLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    enum Tab { kInfoTab = 26100, kListTab = 26200, kActivityTab = 26300, kApplicantTab = 26400 };
    LAYOUT_CALLBACKS(CGuildLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    bool BeforeUnitBtnActive(unsigned index) override;

private:
    void tabChosen(engine::Object* tab);
    void showFace();
    void forgetGuild();
    void switchChildLayer(int tab);
    GuildPage* pageOf(int tab);  // null when it can't be built

    void OnGuildChanged(GuildEvent event, int value, const XString& text);
    void SetTotalCombatValue(int value);
    void SetTabNotifyVisible();

    CTabControlButton* tabs_ = nullptr;
    std::map<int, GuildPage*> pages_;  // those that were built, by their tabs
    bool isMember_ = false;            // by the face that is shown
    Tovic::Subscriptions changes_;
};

}  // namespace Tarnhold
