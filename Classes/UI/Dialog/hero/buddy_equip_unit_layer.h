// A page that shows somebody with all that he wears: the hero, a buddy, or another player.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/refobject.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ActionShape;
class ItemIconCtl;
class QXEquipableUnit;
class QXHeroUnit;

class BuddyEquipUnitLayer : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/equip/ui_config_equip_grid_unit.xml";
    LAYOUT_CALLBACKS(BuddyEquipUnitLayer, CommonLayer);

    BuddyEquipUnitLayer();
    ~BuddyEquipUnitLayer() override;
    void renew() override;

    void BindUnit(const stl::shared_ptr<QXEquipableUnit>& unit);  // the same one again is only redrawn
    void updateDatas();                                           // all but what he wears
    void updateGuildName(const XString& name);
    void setLinkBtnState(bool toBag);              // which of the two dialogs beside this one can be called
    void setItemDescParent(engine::Node* parent);  // where his goods are described

private:
    void btnLink2AttCallback(engine::Object*);
    void btnLink2BagCallback(engine::Object*);
    void btLink2SkillCallback(engine::Object*);
    void btnLink2ForgeCallback(engine::Object*);
    void btnLink2FashionCallback(engine::Object*);
    void btnFireBuddyCallback(engine::Object*);
    void Link2OtherPet(engine::Object*);
    void Link2OtherSkill(engine::Object*);
    void Link2OtherFamous(engine::Object*);
    void Link2OtherOriginal(engine::Object*);

    void listenTo(QXHeroUnit& hero);
    void showButtons(bool isHero, bool isBuddy);
    void OnWalletChanged(int slot);
    void showFigures();               // also in the panel beside it
    void updateEquipUnits(int slot);  // all, when it is negative
    void showExperience();
    void showFigure();
    void SetVip();
    ItemIconCtl* iconOf(int slot) const;
    const QXHeroUnit* boundHero() const;  // null when it is anybody else

    stl::shared_ptr<QXEquipableUnit> unit_;
    Tovic::Subscriptions events_;
    REF<ActionShape> figure_;
};

}  // namespace Tarnhold
