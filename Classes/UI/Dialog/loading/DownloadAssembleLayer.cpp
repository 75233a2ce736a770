// The dialog of a resource pack's download.
#include "Classes/UI/Dialog/loading/DownloadAssembleLayer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/text_forms.h"
#include "Classes/files/qx_assemble.h"
#include "foundation/content.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<DownloadAssembleLayer> DownloadAssembleLayer::callbacks = {
    {"DownloadLayerClose", &DownloadAssembleLayer::askToCancel},
};

DownloadAssembleLayer* DownloadAssembleLayer::create(engine::Node* parent) {
    auto* dialog = UIXMLMgr::createLayerWithXmlByPath<DownloadAssembleLayer>(
        "ui/config/ui_config_download_assemble.xml", parent);
    if (!dialog) return nullptr;
    dialog->setVisible(true);
    CLeadInfoLayer::Close(nullptr);  // the guide would lie over the close button
    return dialog;
}

bool DownloadAssembleLayer::initAfterCreate() {
    gauge_ = {this, kBarTag, kMarkerTag};
    text_ = find<CTTFLabel>(kTextTag);
    tip_ = find<engine::Texted>(kTipTag);

    XmlParse tips;
    if (!LoadXmlFromFile(tips, "db/tips.xml", true, true)) return false;
    for (const REF<XmlNode>& tip : tips.children()) {
        if (!tip->isComment()) tips_.push_back(ConvertLanguageString(tip->FindAttribValue("txt")));
    }
    showTips(0);
    schedule(&DownloadAssembleLayer::showTips, 5);
    return true;
}

void DownloadAssembleLayer::showTips(float) {
    if (tip_ && !tips_.empty()) tip_->setString(tips_[size_t(std::rand()) % tips_.size()]);
}

void DownloadAssembleLayer::onDownloadAssembleProgress(int cur, int total, const XString& text) {
    if (failed_) return;
    if (total == AssembleManager::kFailed) return tellFailure(text);
    if (text_ && (total < 0 || !text.IsEmpty())) text_->setString(text);
    if (cur > 0) gauge_.show(cur, total);
    if (total > 0 && cur == total) close(text, true);
}

void DownloadAssembleLayer::tellFailure(const XString& text) {
    failed_ = true;
    MessageLayer* box = MessageLayer::create(text);
    if (!box) return close(text, false);
    box->setBtnText(MessageLayer::kButton1, translate("确定"));
    box->setMessageCallback([self = engine::Held(this), text](unsigned) { self->close(text, false); });
}

// The dialog stays until the download has told of its end.
void DownloadAssembleLayer::askToCancel(engine::Object*) {
    MessageLayer* box =
        MessageLayer::create(translate("您现在就要取消下载更新包吗？\n取消下载后游戏将不能继续进行！"),
                             MessageLayer::kBothButtons);
    if (!box) return;
    cancelQuestion_ = box;
    box->setBtnText(MessageLayer::kButton1, translate("确定"));
    box->setBtnText(MessageLayer::kButton2, translate("取消"));
    box->setMainButton(0);
    box->setMessageCallback([](unsigned answer) {
        if (answer & MessageLayer::kButton1) gameApp().assembleManager->CancelDownloadAssemble(false);
    });
}

// Leaving its parent may be the dialog's end.
void DownloadAssembleLayer::close(const XString& text, bool ok) {
    if (cancelQuestion_) cancelQuestion_->removeFromParent();  // there is nothing to cancel any more
    const auto told = std::exchange(done, nullptr);
    removeFromParent();
    if (told) told(text, ok);
}

}  // namespace Tarnhold
