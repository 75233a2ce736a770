// The document and the requests of a match.
#include "Classes/subject/qx_subject_match.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

namespace {

constexpr uint16_t kEnter = 245, kAskUnits = 247, kAskRecord = 248, kBet = 249;

}  // namespace

int QXMatchSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    x("CG", state.goldSpent)("E", state.entered)("A", state.text)("AU", state.antes);
    if (load) {
        x("STE", state.step)("STA", state.stepValue);
        state.records.clear();
    }
    x.children("R", state.records);
    return 1;
}

bool QXMatch1V1Subject::Entered() {
    return !state.entered && sendRequest(NetPacket_Null(kEnter));
}

bool QXMatch1V1Subject::AnteUp(int bet) {
    return sendRequest(NetPacket_Int(kBet, bet));
}

void QXMatch1V1Subject::UpdateMatchUnit(unsigned index, const stl::shared_ptr<QXMatchUnit>& unit) {
    if (index >= state.units.size()) return event(this, UnitsChanged);
    state.units[index] = unit;
}

void QXMatch1V1Subject::QueryAllMatchUnit() {
    sendUntilAnswered(NetPacket_Null(kAskUnits));
}

void QXMatch1V1Subject::QueryMatchRecord(unsigned first, unsigned second) {
    sendUntilAnswered(NetPacket_Int(kAskRecord, uint16_t(first << 8 | (second & 0xFF))));
}

void QXMatch1V1Subject::ChangeStep(unsigned step, int value) {
    state.step = step;
    state.stepValue = value;
    event(this, StepChanged);
}

void QXMatch1V1Subject::OnOwnerCostGold(int gold, const char* reason) {
    if (reason || gold < 1 || gold == state.goldSpent) return;
    state.goldSpent = gold;
    event(this, GoldChanged);
}

}  // namespace Tarnhold
