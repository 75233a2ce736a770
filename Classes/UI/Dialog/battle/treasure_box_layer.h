// The chests after a victory: four that open for nothing and four for money, of which the hero may open some.
// From here he leaves the battle.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_battle.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleChestCtl;
class BattleStageDLevelAttribute;
class BattleUnitsManager;
class ItemAttribute;

class CTreasureBoxLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_result_box.xml";
    LAYOUT_CALLBACKS(CTreasureBoxLayer, CommonLayer);

    bool initAfterCreate() override;
    void backKeyPressed() override { btnCloseCallback(nullptr); }

    void setCost(int gold, int copper);
    void StartAction();  // it comes, and the chests drop in one after the other
    void setResultAward(const NetPacket_ResultAward& message);

    bool firstKill = false;  // whose award is told of on leaving, by whichever way
    void tellOfFirstKill();

private:
    enum Tag {
        kFreeTitleTag = 104,
        kPaidTitleTag,
        kFreeMoreTag,
        kPaidMoreTag,
        kCopperTag,
        kGoldTag,
        kBoardTag = 70997,
        kAgainTag = 11001,
        kLeaveTag,
        kFreeChestTag = 12001,
        kPaidChestTag = 12005,
    };
    static constexpr int kChests = 4;
    using Chests = std::array<BattleChestCtl*, kChests>;

    void findChests(Chests& chests, int firstTag, void (CTreasureBoxLayer::*onClick)(engine::Node*));
    void tellOfMore(const BattleStageDLevelAttribute& level);
    void offerMore();
    float dropChests();  // returns when the last one has begun to fall
    void guideTo(unsigned step);
    void closeGuide();

    void onNormalChestCtlClicked(engine::Node* chest);
    void onGoldChestCtlClicked(engine::Node* chest);
    void openChest(const engine::Node* chest, const Chests& row, int value);
    BattleChestCtl* chestOf(const NetPacket_ResultAward& message) const;  // or null
    void showAward(const NetPacket_ResultAward& message, const ItemAttribute* item);
    void raisePrices(const BattleUnitsManager& battle);

    void btnLeaveCallback(engine::Object* button);
    void btnCloseCallback(engine::Object* button);
    void btnAgainCallback(engine::Object* button);
    void guardWayOut();

    Chests free_{}, paid_{};
    bool hasLooked_ = false;  // or had the time to: the paid ones open
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
