// What a prize or a gift may hold.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/text.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class ItemDropSumListAttribute;

class CItemSetlistLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;

    void setDatas(const _GUID& itemSet);
    void setDatas(const ItemDropSumListAttribute* list);  // by chance, so it may look different the next time

private:
    void showItems(const XString& title, const auto& items);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* cells_ = nullptr;
};

}  // namespace Tarnhold
