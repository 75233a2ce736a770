// Activeness: the day's tasks bring points, and these open chests.
#include <numeric>

#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/netpkt/packets_activity.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

// The first row is the points that the chests need, the others begin at the levels that they tell.
const ItemSetAttribute* contentsFor(int level, uint32_t chest) {
    const auto& rows = activityTables().activeChests;
    const ActiveItem* first = rowOrNothing(rows, 1);
    const int above = first ? level - atoi(first->heroLevel) : -1;
    if (above < 0) return nullptr;
    return theAtt.table<ItemSetAttribute>().find(uint32_t(rowOrLast(rows, above / 10 + 1)->chests[chest]));
}

void sendNews(Session& session, NetPacket_Active::Operation operation, unsigned type, int value) {
    NetPacket_Active news;
    news.operation = operation;
    news.type = type;
    news.value = uint32_t(value);
    session.send(news);
}

}  // namespace

// Each task counts once a day.
void Session::count(ActiveKind task) {
    const auto& tasks = activityTables().activeTasks;
    const auto record = std::ranges::find(tasks, int(task), &ActiveTable::kind);
    int32_t& points = hero().progress.today.activeness[task];
    if (record == tasks.end() || points > 0) return;
    points = record->pointsEachTime;
    sendNews(*this, NetPacket_Active::count, task, points);
}

void answerActiveChest(Session& session, const NetPacket_Active& request) {
    Progress::Today& today = session.hero().progress.today;
    const uint32_t chest = request.value;
    const ActiveItem* needed = rowOrNothing(activityTables().activeChests, 0);
    if (request.operation != request.goods || !needed || chest >= needed->chests.size()) return;
    const int points = std::accumulate(today.activeness.begin(), today.activeness.end(), 0);
    if (points < needed->chests[chest] || hasBit(uint32_t(today.activeChests), chest)) return;

    const ItemSetAttribute* contents = contentsFor(session.hero().level, chest);
    const ItemCountDroprate* found = contents ? contents->GetRandomItem() : nullptr;
    if (!found || !giveGoods(session, found->item, int(found->count))) return;
    today.activeChests |= 1 << chest;
    sendNews(session, NetPacket_Active::goods, 0, today.activeChests);
}

void writeActiveness(Hero& hero, XmlFields& x) {
    Progress::Today& today = hero.progress.today;
    std::vector<QXActiteSubject::st_activetable> tasks;
    for (const ActiveTable& task : activityTables().activeTasks) {
        if (size_t(task.kind) < today.activeness.size())
            tasks.push_back({unsigned(task.kind), unsigned(today.activeness[size_t(task.kind)])});
    }
    x("GetGoodsFlg", today.activeChests).children("active", tasks);
}

}  // namespace localserver
