// The two strips of a HUD in which the server's notices pass, one after the other.
#pragma once

#include <deque>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CRollLabel;
class CTTFLabel;

// Every line of the system channel rolls through it.
class SystemMsgLayer : public CommonLayer {
public:
    bool initAfterCreate() override;
    void addMsg(const XString& text);
    void update(float) override { CheckShowNextMsg(); }

private:
    void CheckShowNextMsg();

    CRollLabel* marquee_ = nullptr;
    engine::Node* background_ = nullptr;
    std::deque<XString> waiting_;
    Tovic::Subscription subscription_;
};

// A feature's notice stands in it for five seconds. The town's other strip makes way meanwhile.
class SystemModuleMsgLayer : public CommonLayer {
public:
    bool initAfterCreate() override;
    void addMsg(const XString& text);

    engine::Weak<engine::Node> systemStrip;

private:
    void CheckShowNextMsg();
    void ShowMsg(const XString& text);

    CTTFLabel* notice_ = nullptr;
    std::deque<XString> waiting_;
    Tovic::Subscription subscription_;
};

}  // namespace Tarnhold
