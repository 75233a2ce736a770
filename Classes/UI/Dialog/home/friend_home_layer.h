// A friend's home: the hero steals crops, cleans the pet house, and his goddess may gather in the throne. No
// model keeps what it shows: the server tells it, and again after each change.
#pragma once

#include <array>

#include "Classes/UI/Dialog/home/home_layer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXSocietySubject;
enum class SocietyEvent : int;

class CFriendHomeLayer : public HomeLayer {
public:
    // The layout has more buttons: those of the hero's own home, which are hidden here.
    MenuSelector getMenuSelectorFunc(const char* name) override;

    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    void reset(const XString& owner = {});  // nothing else is known of the home yet
    void setOwner(const NetPacket_FriendFarmData& home);
    void updateChickenState(unsigned cleanings);
    void QueryNewDataIfIAmPrayer();
    void onPrayTimerPerMinCallback() override;
    void onFarmfieldClicked(engine::Node* field) override;
    void onSocietyChanged(QXSocietySubject*, SocietyEvent event, const XString& name);

private:
    XString ownerName() const override { return owner_; }
    void listen();
    void askAgain() override;
    void showFields(const NetPacket_FriendFarmData& home);
    void showPetHouse(int state);
    void showThroneOf(const NetPacket_FriendFarmData& home);
    void hideThrone();
    void ignore(engine::Object*) {}

    XString visited_;  // is `owner_`, too, once the server has told of his home
    XString owner_, gatherer_;
    std::array<uint8_t, 3> entry_ = {};  // of the friend list, when the home was last asked for
    int expPerMinute_ = 0;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
