// The thief hunt: an NPC turns up somewhere in the world. The server runs it; the client only asks to be
// carried there.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXRandSceneNpcActivitySubject : public NamedSubject<QXRandSceneNpcActivitySubject> {
public:
    static constexpr char kName[] = "RandSceneNpc";

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode&, int, int) override { return 1; }
    void OnNextDayUpdateSubject() override { ClearAllData(); }

    void Transmit();
    void AddSceneNpc() { npcIds.push_back(currentNpcId); }
    void ClearAllData();

    // These are the server's business.
    bool RefreshNpc(bool, unsigned /*npcId*/) const { return owner_; }
    bool IsUseNpc() const { return false; }
    bool GetRandSceneActivityStart() const { return true; }
    bool IsTransmit() const { return true; }
    bool ActivityStart(bool starts) { return starts; }
    void ActivityEnd() {}
    void SendSelfSceneNpc() {}
    void ClearSelfNpc() {}
    void ClearOneNpc() {}
    void SetSysMsg(const XString&) {}

    int32_t state = 0;  // see isRunningState()
    uint32_t currentNpcId = 0;
    std::vector<uint32_t> npcIds;
};

}  // namespace Tarnhold
