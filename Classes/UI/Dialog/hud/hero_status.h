// The hero on the town's HUD: his plate, purses, stamina and buffs. A layout may leave out any control.
#pragma once

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class AnchoredPopup;
class BuffUnitCtl;
class CMenuTTFLabel;
class CommonGrid;
class CommonLayer;
class CProgressTimer;
class CTTFLabel;
class IconValueCtl;
class TimeCountCtl;
enum MoneyClassify : int;

class HeroStatus : public engine::Node {
public:
    void findControls(const CommonLayer& hud);
    void listenToHero();
    void show(bool shown);

    void setHead(const XString& path);
    void setName(const XString& name);
    void setLevel(int level);
    void setCombat(int power);
    bool setVip(int level);  // false when nothing shows it
    void setExp(unsigned exp, unsigned maxExp);
    void setMoney(int copper);
    void setGold(int gold);
    void setStamina(unsigned stamina, unsigned maxStamina);
    void initStaminaTipsLayer();
    void showStaminaTips(bool show);
    void closeStaminaTips();
    void refreshStamina(int secs);  // until the next point comes
    void flushBuffGrid();

    engine::Node* area = nullptr;

private:
    void OnMoneyChanged(MoneyClassify kind, int value, int change);
    void showStaminaPurchases();
    void OneMinuteRefresh();
    void onStaminnaCDOut();
    BuffUnitCtl* buffCellAt(int index);

    struct {
        engine::Node* head;
        CTTFLabel *vip, *level, *name, *combat, *expText;
        CProgressTimer* expBar;
    } plate_{};
    struct Purse {
        CTTFLabel* amount;  // which shortens copper; the control writes both in full
        IconValueCtl* control;
    } copper_{}, gold_{};
    struct {
        CProgressTimer* bar;
        CTTFLabel* text;
        CMenuTTFLabel* tipsButton;
        AnchoredPopup* tips;
        TimeCountCtl *nextPoint, *full;
        CTTFLabel* purchases;
        IconValueCtl* price;  // of the next hundred
    } stamina_{};
    bool staminaRequested_ = false;
    CommonGrid* buffGrid_ = nullptr;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
