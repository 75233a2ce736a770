#include "localserver/hours.h"

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/contest_tables.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr int kMinute = 60, kHour = 60 * kMinute, kNear = 5 * kMinute;

// The activities whose record tells the time of each turn.
constexpr struct {
    uint32_t type;
    int turns, length;
    int Hours::*state;
    const char* notice;
} kEvents[] = {
    {1, 3, 2 * kHour, &Hours::tea, "茶馆的水快开了，一会儿就上茶。"},
    {3, 2, 20 * kMinute, &Hours::thief, "有飞贼往云州城去了，一会儿就到。"},
    {2, 1, 30 * kMinute, &Hours::boss, nullptr},
};

int secondOfDay() {
    return int(kSecondsEachDay - secondsToNextDay());
}

}  // namespace

Hours Hours::at(int second) {
    Hours hours;
    for (const auto& event : kEvents) {
        for (const CounterpartData& record : theAtt.table<CounterpartData>()) {
            const XString* const times[] = {&record.startTime, &record.endTime, &record.secondStartTime};
            for (int turn = 0; turn < event.turns; ++turn) {
                int hour = 0, minute = 0;
                if (record.type != event.type || sscanf(*times[turn], "%d:%d", &hour, &minute) != 2) continue;
                const int since = second - hour * kHour - minute * kMinute;
                if (since < -kNear || since >= event.length) continue;
                hours.*event.state = since >= 0 ? 1 + 3 * turn : 0;
                if (since < 0) hours.notice = event.notice;
            }
        }
    }
    if (const auto& war = contestTables().DynastyTime; war.size() == 3) {
        const int begin = war[0] * kHour + war[1] * kMinute, end = begin + war[2] * kMinute;
        if (second >= begin - kNear && second < end) hours.war = begin;
    }
    return hours;
}

void keepHours(Session& session) {
    constexpr uint16_t kNotice = messageId("ModuleNotice");
    World& world = session.world;
    passMidnight(session);
    const int second = secondOfDay();
    Hours now = Hours::at(second);
    now.day = dayNow();
    const Hours before = std::exchange(world.hours, now);
    const bool isNewDay = before.day != 0 && before.day != now.day;
    const auto hasTurned = [&](int Hours::*state) { return isNewDay || now.*state != before.*state; };

    if (now.notice && now.notice != before.notice)
        session.send(NetPacket_String(kNotice, translate(now.notice)));
    if (hasTurned(&Hours::tea)) serveTea(session, now.tea);
    if (hasTurned(&Hours::thief)) huntThief(session, now.thief);
    if (hasTurned(&Hours::boss)) callBoss(session, now.boss);
    if (hasTurned(&Hours::war) && now.war) callToWar(session, secondsFromNow(now.war - second));
}

}  // namespace localserver
