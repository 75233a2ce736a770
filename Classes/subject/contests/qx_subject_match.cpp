// The document and the requests of a match.
#include "Classes/subject/contests/qx_subject_match.h"

#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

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
    return !state.entered && sendRequest(kEnterMatch());
}

bool QXMatch1V1Subject::AnteUp(int bet) {
    return sendRequest(kBetOnMatch(bet));
}

void QXMatch1V1Subject::UpdateMatchUnit(unsigned index, const stl::shared_ptr<QXMatchUnit>& unit) {
    if (index >= state.units.size()) return event(this, UnitsChanged);
    state.units[index] = unit;
}

void QXMatch1V1Subject::QueryAllMatchUnit() {
    sendUntilAnswered(kAskForMatchUnits());
}

void QXMatch1V1Subject::QueryMatchRecord(unsigned first, unsigned second) {
    sendUntilAnswered(kAskForMatchRecord(uint16_t(first << 8 | (second & 0xFF))));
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
