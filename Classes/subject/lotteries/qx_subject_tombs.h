// Tomb raiding. Its talismans are one of the hero's own values.
#pragma once

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXMoJinSubject : public NamedSubject<QXMoJinSubject> {
public:
    static constexpr char kName[] = "MoJin";

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override;
    void OnTalismansChanged(unsigned before, unsigned now);

    void SynchInfo();  // the answer opens the dialog
    bool TestActivity_MoJin(unsigned tombId) const;
    bool Activity_MoJin(unsigned tombId, bool send);

    int32_t raids = 0;
    int64_t cooldown = 0;  // see cooldown.h

private:
    int64_t grantTime_ = 0;  // when he last got as many talismans as a day brings
};

struct MoJinScreens {
    ScreenEvent<> raided;  // CActivityMoJinAwardLayer::RefreshUI
};

}  // namespace Tarnhold
