// The pop-up that lists what the player has just received, and lets him wear or open it at once. The town's
// overlay keeps it; closing hides it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/GrowingPanel.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ActivityAwardResultLayer;
class CommonGrid;
class CommonScrollLayer;
class CTTFLabel;
class ItemAttribute;
struct ItemCount;

// The common control "common_award_result_unit".
class AwardResultUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag { kIconTag = 1, kNameTag, kCountTag, kButtonTag };
    enum class Offer { Nothing, Equip, Collect };
    LAYOUT_CALLBACKS(AwardResultUnitCtl, CallbackNodeProtocol);

    void SetUnit(const ItemAttribute& item, unsigned count, ActivityAwardResultLayer& popup);
    Offer getOffer() const { return offer_; }

private:
    void showOffer(Offer offer);
    void showCount();
    void btnCallback(engine::Object* sender);
    bool useOne() const;

    const ItemAttribute* item_ = nullptr;
    unsigned count_ = 0;  // that the row still offers
    Offer offer_ = Offer::Nothing;
    ActivityAwardResultLayer* popup_ = nullptr;
};

class ActivityAwardResultLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/activity/ui_config_activity_award_result_layer.xml";

    bool initAfterCreate() override;
    void onEnter() override;
    void tell(const XString& text, const std::vector<ItemCount>& items);
    void setContentData(const XString& text);            // an empty one leaves the line as it is
    void setDatas(const std::vector<ItemCount>& items);  // a row for each that is known
    // Told once, of the next closing; setDatas forgets it.
    void setCloseListener(const engine::Callback<engine::Node*>& listener) { closeListener_ = listener; }
    void RemoveUsedData(const AwardResultUnitCtl& row);  // with the last one it closes

    void btnCloseCallback(engine::Object* sender) override;
    void callbackVisibleFalse() override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    void fitToRows();
    void RefreshGoodsLead();

    GrowingPanel panel_;
    engine::Node* frame_ = nullptr;
    CTTFLabel* text_ = nullptr;
    CommonScrollLayer* scroll_ = nullptr;
    engine::Size oneRowView_;
    CommonGrid* grid_ = nullptr;
    engine::Callback<engine::Node*> closeListener_;
};

}  // namespace Tarnhold
