// The gifts of the first recharge; the layout is ui_config_firstpay.xml.
#include "Classes/UI/Dialog/shops/first_pay_layer.h"

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/unit/goods/qx_goods.h"

namespace Tarnhold {

namespace {

constexpr int kFirstIconTag = 43001, kIcons = 4;  // the names follow the icons

}  // namespace

const CallbackTable<CFirstPayLayer> CFirstPayLayer::callbacks = {
    {"btnClose", &CFirstPayLayer::btnCloseCallback},
    {"btnCharge", &CFirstPayLayer::btnCharge},
};

bool CFirstPayLayer::initAfterCreate() {
    int tag = kFirstIconTag;
    for (const FirstPayAttribute& gift : vipTables().firstPayGifts) {
        auto* icon = find<ItemIconCtl>(tag);
        const ItemAttribute* item = ItemRef(gift.item).record;
        if (icon && item) {
            icon->setItemAtt(item);
            setPartText(this, tag + kIcons, item->Name);
        }
        ++tag;
    }
    return true;
}

void CFirstPayLayer::btnCloseCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

void CFirstPayLayer::btnCharge(engine::Object*) {
    gameApp().popTopmostUI(this);
    openChargeInputDialog();
}

}  // namespace Tarnhold
