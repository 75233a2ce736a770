#include "Classes/UI/Dialog/hud/chat_corner.h"

#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
#include "Classes/UI/Dialog/chat/MainScreenChatLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/common/player_name.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "engine/actions.h"
#include "engine/menu.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kButtonTag = 4500, kFlashAction = 1;

void slideChat(Node* node, Point home, bool shown) {
    if (!node) return;
    auto way = [](Point place) { return MoveTo::create(0.25f, place); };
    slide(*node, shown ? Sequence::create(Delay::create(0.5f), Show::create(), Ease::backOut(way(home)))
                       : Sequence::create(Ease::backIn(way({home.x, 0})), Hide::create()));
}

}  // namespace

void ChatCorner::findButton(const CommonLayer& hud) {
    button = hud.find<MenuItem>(kButtonTag);
    if (button) buttonHome_ = button->getPosition();
}

void ChatCorner::buildStrips(CommonLayer& hud) {
    strip = UIXMLMgr::createLayerWithXmlByPath<MainScreenChatLayer>("ui/config/ui_config_chat_mainscreen.xml",
                                                                    &hud);
    if (strip) stripHome_ = strip->getPosition();
    auto* lines =
        UIXMLMgr::createLayerWithXmlByPath<SystemMsgLayer>("ui/config/ui_config_chat_system.xml", &hud);
    auto* notices = UIXMLMgr::createLayerWithXmlByPath<SystemModuleMsgLayer>(
        "ui/config/ui_config_chat_system_module.xml", &hud);
    if (notices) notices->systemStrip = lines;
}

bool ChatCorner::buildDialog(CommonLayer& hud) {
    dialog_ = UIXMLMgr::createLayerWithXmlByPath<ChatLayer>("ui/config/ui_config_chat.xml", &hud);
    if (dialog_) dialog_->setVisible(false);
    return dialog_;
}

void ChatCorner::show(bool shown) {
    slideChat(button, buttonHome_, shown);
    slideChat(strip, stripHome_, shown);
}

ChatLayer* ChatCorner::prepareDialog() {
    if (flashes_) {
        dialog_->setChannel(Chat_Private);
        stopChatAnimate({});
    }
    return dialog_;
}

// ---- A private message

void ChatCorner::listenToHero() {
    const auto chat = leadHero() ? leadHero()->chat->get_Chat(Chat_Private) : nullptr;
    if (!chat) return;
    const auto hear = [this, &lines = chat->lines] {
        if (!lines.empty() && !lines.back().isSelf) onPrivateMessage(lines.back().name);
    };
    subscriptions_.listen(chat->event, [hear](ChatEvent event, const auto&...) {
        if (event == ChatEvent::LineAdded) hear();
    });
    hear();  // a friend may have written while the town was loading
}

void ChatCorner::onPrivateMessage(const XString& sender) {
    if (!button) return;
    if (dialog_ && dialog_->isVisible() && dialog_->getChannel() == Chat_Private) return;
    const auto* talk = dynamic_cast<ChatPrivateLayer*>(findDialog("ChatPrivateLayer"));
    if (talk && talk->isVisible() && isSameName(sender, talk->getTargetName())) return;
    sender_ = sender;
    runChatAnimate();
}

void ChatCorner::runChatAnimate() {
    if (!button) return;
    auto turn = [](float degrees) { return RotateTo::create(0.05f, degrees); };
    swing<property::Rotation>(*button, kFlashAction, [&](float home) {
        Action* shake =
            Repeat::create(Sequence::create(turn(home - 20), turn(home), turn(home + 20), turn(home)), 2);
        return RepeatForever::create(Sequence::create(shake, Delay::create(1)));
    });
    flashes_ = true;
}

void ChatCorner::stopChatAnimate(const XString& name) {
    if (!name.IsEmpty() && !isSameName(name, sender_)) return;
    flashes_ = false;
    if (button) button->stopActionByTag(kFlashAction);
}

}  // namespace Tarnhold
