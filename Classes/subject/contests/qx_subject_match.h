// A match between players on which others bet. It is not in the registry, so no hero holds one.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXMatchUnit;

class QXMatchSubject : public QXSubject {
public:
    enum Event { GoldChanged = 1, UnitsChanged = 2, RecordsChanged = 3, StepChanged = 5 };

    struct Record {
        _GUID guid;
        XString text;

        void fields(XmlFields& x) { x("g", guid)("d", text); }
    };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void OnMatchStart() { state = {}; }
    virtual bool Entered() = 0;  // asks to take part
    virtual bool AnteUp(int bet) = 0;
    virtual void UpdateMatchUnit(unsigned index, const stl::shared_ptr<QXMatchUnit>& unit) = 0;
    virtual void QueryAllMatchUnit() = 0;
    virtual void UpdateMatchRecord() = 0;
    virtual void QueryMatchRecord(unsigned first, unsigned second) = 0;

    struct State {
        int32_t goldSpent = 0;
        bool entered = false;
        XString text;
        std::array<int32_t, 4> antes{};
        uint32_t step = 0;
        int32_t stepValue = 0;
        std::vector<Record> records;
        std::array<stl::shared_ptr<QXMatchUnit>, 16> units;
    } state;
    Tovic::MultDelegate<void(QXMatchSubject*, int event)> event;
};

class QXMatch1V1Subject : public NamedSubject<QXMatch1V1Subject, QXMatchSubject> {
public:
    static constexpr char kName[] = "Match1V1";

    bool Entered() override;
    bool AnteUp(int bet) override;
    // An index beyond the last says that all have come.
    void UpdateMatchUnit(unsigned index, const stl::shared_ptr<QXMatchUnit>& unit) override;
    void QueryAllMatchUnit() override;
    void UpdateMatchRecord() override { event(this, RecordsChanged); }
    void QueryMatchRecord(unsigned first, unsigned second) override;
    void ChangeStep(unsigned step, int value);
    void OnOwnerCostGold(int gold, const char* reason) override;

    // The sixteen players and the fights between them.
    struct Bracket {
        int32_t running = -1;  // below 0: no match is
        int32_t watched = -1;  // below 0: he bets on players in place of watching them
        std::array<XString, 16> names;
        std::array<uint32_t, 3> winners{};  // of each round; a bit for each of its places
        std::vector<Record> records;        // of the fight that is watched
        int32_t support = 0;                // what the hero has bet
    } bracket;
};

}  // namespace Tarnhold
