// A gift for each of the hero's first seven days. It can be taken only on its own day.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXLoginSevenDay : public NamedSubject<QXLoginSevenDay> {
public:
    static constexpr char kName[] = "LoginSevenSubject";
    static constexpr unsigned kDays = 7;
    enum Gift : int { Waits = 0, Taken = 1, Missed = 2, NotYet = 3 };

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool isStartActivity() const { return today < kDays; }
    Gift isGetFlag(unsigned day) const;
    bool isGetReward() const;  // the red dot
    bool getReward(unsigned day);

    void synGetFlg(uint8_t days) { takenDays = days; }
    void synDay(unsigned day);
    void setGetFlg(unsigned) {}  // only the server does

    uint8_t takenDays = 0;  // a bit each
    int64_t lastTime = 0;
    uint32_t today = 0;  // days count from 0
};

}  // namespace Tarnhold
