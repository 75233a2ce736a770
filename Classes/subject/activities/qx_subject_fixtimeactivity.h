// Stamina is handed out three times a day: in the periods 1, 4 and 7, as the server counts them.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class HeroParts;

class QXFixTimeActivitySubject : public NamedSubject<QXFixTimeActivitySubject> {
public:
    static constexpr char kName[] = "FixTime";

    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { ClearStaminaData(); }

    bool isHandingOut() const { return period == 1 || period == 4 || period == 7; }
    bool GetStaminaValue();     // claims it
    bool GetRewardFlg() const;  // this period's is taken

    void StartFixTimeActivity(int runs, int newPeriod);
    void SetRewardFlg(int bits) { takenPeriods = bits; }
    void ClearStaminaData() { takenPeriods = 0; }
    void ActivityStart() {}

    int32_t running = 0;  // 0 while it can't be claimed; some servers tell the stamina that it gives
    int32_t period = 0;
    int32_t takenPeriods = 0;  // a bit for each of the three
    int32_t stamina = 0;       // that a handout gives
};

}  // namespace Tarnhold
