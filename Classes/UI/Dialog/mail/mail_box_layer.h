// The mailbox: on the left the hero's mails, on the right the chosen one with what it brings.
#pragma once

#include <cstdint>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class CTTFLabel;
class MailUnitCtl;
struct QXTipinfoEntry;

class CMailBoxLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CMailBoxLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void visit() override;

    void updateLists();
    void updateMailDescLayer();
    void SetChoosedId(int64_t mailId);

private:
    void listen();
    MailUnitCtl* rowAt(int index);  // a new one behind the last; null when its layout fails
    void onMailListUnitClicked(engine::Node* row);
    void askForText(const QXTipinfoEntry& mail);
    void showText(const XString& text);
    void showAttachments(const XString& params);
    void btnAwardCallback(engine::Object* button);

    bool listIsStale_ = false;
    int64_t chosenId_ = 0;  // 0 without one
    int64_t askedId_ = 0;   // whose text has been asked for since it was chosen
    bool waits_ = false;    // for that text, with which the attachments come
    uint32_t question_ = 0;
    CommonScrollLayer *rowsScroll_ = nullptr, *textScroll_ = nullptr, *attachmentsScroll_ = nullptr;
    CommonGrid *rows_ = nullptr, *attachments_ = nullptr;
    CTTFLabel* text_ = nullptr;
    Tovic::Subscriptions changes_;
};

}  // namespace Tarnhold
