// The worship, which gives experience three times a day.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXExpActivitySubject : public NamedSubject<QXExpActivitySubject> {
public:
    static constexpr char kName[] = "ExpActivity";
    static constexpr int kUsesEachDay = 3;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { cooldown = usesToday = 0; }

    bool TestActivity_GuiBaiJiTian() const;
    bool Activity_GuiBaiJiTian(bool send);
    bool TestSynchInfo() const;
    void SynchInfo();  // the answer opens the dialog

    int32_t usesToday = 0;
    int64_t cooldown = 0;  // see cooldown.h
    int32_t harvestedExp = 0;
};

}  // namespace Tarnhold
