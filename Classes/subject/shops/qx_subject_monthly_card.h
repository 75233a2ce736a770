// The monthly card: gold to be taken once a day, for as many days as it has left.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct NetPacket_Int;
struct NetPacket_IntInt;

class QXMonthlyCardSubject : public NamedSubject<QXMonthlyCardSubject> {
public:
    static constexpr char kName[] = "MonthlyCard";
    enum Change : int { Refreshed = 0, CardAdded = 1, GoldTaken = 2 };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool CanAddCard() const;
    bool AddCard() const { return owner_ && CanAddCard(); }  // a card is bought with real money
    bool TestGetDayGold(bool showTips) const;
    bool GetDayGold();
    void GetAll();

    // The server's news.
    void RefreshGetDayGold(const NetPacket_IntInt& packet);
    void RefreshAddCard(const NetPacket_Int& packet);
    void RefreshAll(const NetPacket_IntInt& packet);

    int32_t daysLeft = 0, takenToday = 0;
    Tovic::MultDelegate<void(QXMonthlyCardSubject*, int /*Change*/)> event;

private:
    void store(int days, int taken, Change change);
};

}  // namespace Tarnhold
