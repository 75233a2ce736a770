#include "Classes/unit/purchase_interface.h"

#include "foundation/translate.h"

namespace Tarnhold {

XString InAppPurchaseInterface::getTitle() const {
    return translate("付费商店");
}

}  // namespace Tarnhold
