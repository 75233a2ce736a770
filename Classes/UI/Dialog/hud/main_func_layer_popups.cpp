// The overlay's pop-ups: each is built when it is first needed, and hidden between its uses.
#include <algorithm>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/netpkt/packets_common.h"
#include "engine/actions.h"

namespace Tarnhold {

// An award that comes while another is shown gets a pop-up of its own.
ActivityAwardResultLayer* CMainGameFuncLayer::awardItem(const XString& text,
                                                        const std::vector<ItemCount>& items) {
    using Popup = ActivityAwardResultLayer;
    auto free = std::ranges::find(awardPopups_, false, &Node::isVisible);
    if (free == awardPopups_.end()) {
        Popup* built = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this);
        if (!built) return nullptr;
        free = awardPopups_.insert(free, built);
    }
    (*free)->tell(text, items);
    return *free;
}

ActivityAwardResultLayer* CMainGameFuncLayer::awardItem(const XString& text, unsigned itemId,
                                                        unsigned count) {
    return awardItem(text, {{itemId, count}});
}

bool CMainGameFuncLayer::isAwardItemLayerShow() const {
    return std::ranges::any_of(awardPopups_, &Node::isVisible);
}

bool CMainGameFuncLayer::hasOpenAwards() const {
    return std::ranges::any_of(
        awardPopups_, [](const CommonLayer* popup) { return popup->isVisible() && !popup->isHiding(); });
}

MaterialRequestLayer* CMainGameFuncLayer::showMaterialLayer(const ItemAttribute* item) {
    using Popup = MaterialRequestLayer;
    if (!materialPopup_) materialPopup_ = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this);
    if (!materialPopup_) return nullptr;
    materialPopup_->updateData(item);
    materialPopup_->setScale(0.1f);
    materialPopup_->setVisible(true);
    materialPopup_->runAction(engine::Ease::sineOut(engine::ScaleTo::create(0.2f, 1)));
    return materialPopup_;
}

void CMainGameFuncLayer::setMaterialVisible(bool visible) {
    if (materialPopup_) materialPopup_->setVisible(visible);
}

}  // namespace Tarnhold
