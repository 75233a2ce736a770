// The equipment: the hero's page, or that of another player. The bag or the attributes stand beside it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BuddyEquipUnitLayer;
class QXPlayerUnit;

class CEquipLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }
    void renew() override;

    BuddyEquipUnitLayer* GetBuddyEquipUnitLayer() const { return page_; }  // null when it can't be built
    void setLinkTitleState(bool besideAttributes);

private:
    BuddyEquipUnitLayer* page_ = nullptr;
    Tovic::Subscriptions events_;
};

class CTargetEquipLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }
    void showTargetEquip(const stl::shared_ptr<QXPlayerUnit>& player);

private:
    engine::Node* container_ = nullptr;
};

}  // namespace Tarnhold
