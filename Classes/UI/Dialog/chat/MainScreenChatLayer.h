// The last few chat lines of all channels, on the town's HUD. When nobody talks they leave one by one.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/chat/chat_look.h"

namespace Tarnhold {

class CommonGrid;
class CTTFLabel;

class MainScreenChatLayer : public CommonLayer {
public:
    bool initAfterCreate() override;

private:
    struct Row {
        CTTFLabel* label;
        engine::Sprite* badge;

        void show(const ChatLook& look) const;
        ChatLook look() const;
    };

    void addMsg(ChatType channel, const QXBaseChat::PrivateMsgUnit& line);
    void onMsgDisappeared();
    void dropOldest();
    void restartWait();

    CommonGrid* grid_ = nullptr;
    std::vector<Row> rows_;  // from the top
    size_t rowsInUse_ = 0;
    std::vector<Tovic::Subscription> subscriptions_;
};

}  // namespace Tarnhold
