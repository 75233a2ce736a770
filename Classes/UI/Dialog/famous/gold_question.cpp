#include "Classes/UI/Dialog/famous/gold_question.h"

#include <cstdlib>

#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"

namespace Tarnhold {

void askToSpend(unsigned gold, const XString& question, const char* yes, const XString& setting,
                const Agreed& agreed) {
    if (atoi(gameApp().profileDoc.FindAttribValueEx(setting)) != 0) return agreed();
    auto* box = MessageWithValueLayer::create(question, ValueIcon_Gold, gold, nullptr, false);
    if (!box) return;
    box->setSwitchCheckState(true);
    box->setBtnText(MessageLayer::kButton1, yes)->setMessageCallback([setting, agreed](unsigned answer) {
        if (answer & MessageLayer::kDontAskAgain) gameApp().profileDoc.AddAttribEx(setting) = "1";
        if (answer & MessageLayer::kButton1) agreed();
    });
}

}  // namespace Tarnhold
