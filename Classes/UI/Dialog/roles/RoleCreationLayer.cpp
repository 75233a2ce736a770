// The new hero's name, and the request for him.
#include "Classes/UI/Dialog/roles/RoleCreationLayer.h"

#include <sys/time.h>

#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/roles/role_name.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/entry_screens.h"
#include "Classes/common/login_progress.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_connection.h"
#include "engine/menu.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kNameFieldTag = 3018, kRandomNameTag = 3020, kCreateTag = 3021 };

constexpr int kClosedProfession = 1, kFemaleProfession = 3;
enum CreationAction { kAskedForHero, kDrewName };

}  // namespace

const CallbackTable<RoleCreationLayer> RoleCreationLayer::callbacks = {
    {"btnCallback", &RoleCreationLayer::btnCallback},
    {"scrollLeft", &RoleCreationLayer::scrollLeftCallback},
    {"scrollRight", &RoleCreationLayer::scrollRightCallback},
};

// Without a seed every new player would be offered the same name.
RoleCreationLayer::RoleCreationLayer() {
    reportKeys(true);
    refused_ = screens<EntryScreens>().heroRefused.subscribe([this] { OnCreateFailReturn(); });
    timeval now;
    gettimeofday(&now, nullptr);
    srand48(now.tv_usec);
}

bool RoleCreationLayer::initialize() {
    gameApp().PlayMusic(gameApp().configDoc.FindAttribValueEx("CreateRoleScene/Music"), true);
    if (!buildCarousel() || !LoadXmlFromFile(names_, "db/name.xml", true, false)) return false;

    // The first turn leads to one of the two professions that are open.
    profession_ = int(lrand48() % 2) + 1;
    chgProfScroll(true);

    createButton_ = find<engine::MenuItem>(kCreateTag);
    if (createButton_) WaitingNote::attach(*this, *createButton_, doingOfLogin);
    nameField_ = find<CTextField>(kNameFieldTag);
    if (nameField_) nameField_->setDelegate(this);
    randNewName();
    return true;
}

// Once he is made, the page that covers this one while his town loads lets the key through.
void RoleCreationLayer::backKeyPressed() {
    if (!LoadingLayer::isShown()) gameApp().SwitchTo_LoginScene(false);
}

void RoleCreationLayer::onTextTooLong() {
    toast("可输入最多6个字符");
}

void RoleCreationLayer::btnCallback(engine::Object* sender) {
    const int tag = sender->asNode()->getTag();
    if (tag == kCreateTag) return createRole();
    if (tag != kRandomNameTag) return;
    randNewName();
    gameApp().WriteOperateLog(Log_NewHero, kDrewName, 0);
}

void RoleCreationLayer::randNewName() {
    if (!nameField_) return logLine("RoleCreationLayer : cannot find pTextField by tag[%d]", kNameFieldTag);
    nameField_->setString(getNewName());
}

XString RoleCreationLayer::getNewName() const {
    const char* givenNames = profession_ == kFemaleProfession ? "last_name_female" : "last_name_male";
    return getNewNameFromFile(names_, "first_name") + getNewNameFromFile(names_, givenNames);
}

void RoleCreationLayer::createRole() {
    GameApp& app = gameApp();
    if (profession_ == kClosedProfession) {
        MessageLayer::create(translate("该职业尚未开放，敬请期待~"));
    } else if (!app.gameClient.isConnected()) {
        app.connectToServer(nullptr);  // the player presses again
    } else if (loginProgress().isGivenUp()) {
        app.gameClient.Close();  // the scene leads him back to the login
    } else if (checkRoleName(nameField_)) {
        NetPacket_NewHero request;
        request.name = nameField_->getString();
        request.profession = uint8_t(profession_);
        app.netSend(request);
        app.WriteOperateLog(Log_NewHero, kAskedForHero, 0);
        loginProgress().reach(LoginProgress::Step::makingHero);
        if (createButton_) pauseButton(*createButton_, [] { return loginProgress().isUnderWay(); });
    }
}

void RoleCreationLayer::OnCreateFailReturn() {
    if (createButton_) resumeButton(*createButton_);
}

}  // namespace Tarnhold
