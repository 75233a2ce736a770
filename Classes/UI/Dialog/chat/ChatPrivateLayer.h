// The talk with one player at a time, as the profile keeps it, and the way back to those talked to before
// him.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/hero/qx_chat.h"

namespace Tarnhold {

class CommonGrid;
class CommonPageScroll;
class CTextField;

// A name in the list of recent partners, the common control "chat_list_unit".
class ChatPrivateListUnit : public Clickable<CTTFLabel> {};

class ChatPrivateLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(ChatPrivateLayer, CommonLayer);

    bool initAfterCreate() override;
    void backKeyPressed() override;

    void setTargetName(XString name);
    const XString& getTargetName() const { return partner_; }

private:
    void showTalkedNames();
    void onListNameClicked(engine::Node* row);
    void btnTalkedName(engine::Object* button);
    void talkAgainWith(int index);

    void onChatChanged(const QXBaseChat::PrivateMsgUnit& line);
    void updateContent();

    void btnSent(engine::Object* sender);
    void btnFriend(engine::Object* sender);
    void btnDetail(engine::Object* sender);
    void btnBlackList(engine::Object* sender);
    void btnClose(engine::Object* /*sender*/) { backKeyPressed(); }

    XString partner_;
    uint8_t partnersVip_ = 0;           // as of his newest line
    std::vector<XString> talkedNames_;  // the newest first
    CommonGrid* talkedList_ = nullptr;
    CommonPageScroll* list_ = nullptr;
    CTextField* field_ = nullptr;
    Tovic::Subscription chatChanged_;
};

}  // namespace Tarnhold
