// The robbing of souls, in rounds. The server's messages have an operation each; nothing leads here yet.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CommonGrid;
class CommonPageScroll;
class RobSoulUnit;
struct NetPacket_RobSoulAward;
struct NetPacket_RobSoulCircleAward;
struct NetPacket_RobSoulFlushChallenge;
struct NetPacket_RobSoulFlushInfo;
struct NetPacket_RobSoulFlushList;

class RobSoulLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/activity/ui_config_robsoul.xml";
    LAYOUT_CALLBACKS(RobSoulLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    void Flush(const NetPacket_RobSoulFlushList& round);                   // 204
    void SetFight(const NetPacket_RobSoulAward& fight);                    // 205
    void FlushInfo(const NetPacket_RobSoulFlushInfo& info);                // 206
    void AddResult(int level);                                             // 207; 0: it has failed
    void SetFightFail(int soulAndLoss, const XString& attacker);           // 208
    void SetAward(const NetPacket_RobSoulCircleAward& award);              // 210
    void FlushChallenge(const NetPacket_RobSoulFlushChallenge& newcomer);  // 211
    void FlushFight(bool bought, int fightsBought);                        // 212

private:
    RobSoulUnit* addTarget(int slot);
    void showSoul(int soul, int percent);
    void showInspiration();
    void addLine(const XString& text);
    void SetSelect(engine::Node* unit);
    void letGo();
    void inspire(int way);

    void btnMoneyAdd(engine::Object*);
    void btnGoldAdd(engine::Object*);
    void btnInfo(engine::Object*);
    void btnChat(engine::Object*);
    void btnAddFriend(engine::Object*);
    void btnRob(engine::Object*);
    void btnFlushFight(engine::Object*);

    CommonGrid* targets_ = nullptr;
    CommonPageScroll* log_ = nullptr;
    bool isOpen_ = false;  // the server tells of rounds only while the event lasts
    bool hasFought_ = false, hasBoughtFight_ = false;  // in this round
    int fightsBought_ = 0, inspiration_ = 0;
    int copper_ = 0, heavenSoul_ = 0, lifeSoul_ = 0;  // won so far
    int chosen_ = -1;
    XString chosenName_;
};

}  // namespace Tarnhold
