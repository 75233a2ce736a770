// Counting activeness, and claiming its boxes.
#include "Classes/subject/activities/qx_subject_active.h"

#include "Classes/att/activity_tables.h"
#include "Classes/common/bits.h"
#include "Classes/common/screen_events.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/open_main_btn_classify.h"

namespace Tarnhold {

namespace {

using Task = QXActiteSubject::st_activetable;

bool hasReachedTarget(const Task& task) {
    const ActiveTable* row = rowOrLast(activityTables().activeTasks, task.kind);
    return row && task.points >= unsigned(row->targetPoints);
}

}  // namespace

void QXActiteSubject::st_activetable::fields(XmlFields& x) {
    x("curnum", points)("ntype", kind);
    if (x.reads) completed = hasReachedTarget(*this);
}

bool QXActiteSubject::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    listTasks();
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

// A server may tell only of those that have earned points. The hero wants to know the others, too.
int QXActiteSubject::SerializeXml(XmlNode& node, int load, int) {
    if (load) tasks_.clear();
    XmlFields(node, load)("GetGoodsFlg", boxesTaken).children("active", tasks_);
    if (load && owner_) listTasks();
    if (load) sortTasks();
    return 1;
}

// ---- The boxes

unsigned QXActiteSubject::GetCurActiveNum() const {
    unsigned total = 0;
    for (const Task& task : tasks_)
        total += task.points;
    return total;
}

bool QXActiteSubject::IsComplete(unsigned box) const {
    return hasBit(boxesTaken, box);
}

bool QXActiteSubject::isBoxWaiting() const {
    const ActiveItem* needed = rowOrNothing(activityTables().activeChests, 0);
    for (unsigned box = 0; needed && box < needed->chests.size(); ++box)
        if (GetCurActiveNum() >= unsigned(needed->chests[box]) && !IsComplete(box)) return true;
    return false;
}

void QXActiteSubject::OnBoxesTaken(uint8_t bits) {
    boxesTaken = bits;
    if (!isBoxWaiting()) screens<MainButtonScreens>().glow(OpenMainBtn_Activeness, false);
}

void QXActiteSubject::GetGoods(unsigned box) {
    NetPacket_Active request;
    request.operation = request.goods;
    request.value = box;
    sendRequest(request);
}

// ---- The tasks

void QXActiteSubject::Clear() {
    boxesTaken = 0;
    tasks_.clear();
    listTasks();
    screens<MainButtonScreens>().glow(OpenMainBtn_Activeness, false);
}

void QXActiteSubject::listTasks() {
    for (const ActiveTable& row : activityTables().activeTasks)
        if (!findTask(unsigned(row.kind))) tasks_.push_back({unsigned(row.kind)});
}

bool QXActiteSubject::SynActiveTypeNum(unsigned kind, unsigned points) {
    if (!owner_) return false;
    if (Task* task = findTask(kind)) {
        task->points = points;
        task->completed |= hasReachedTarget(*task);
    }
    sortTasks();
    if (isBoxWaiting()) screens<MainButtonScreens>().glow(OpenMainBtn_Activeness, true);
    return true;
}

void QXActiteSubject::AddActiveNum(unsigned kind, unsigned) {
    if (!owner_ || kind >= Active_Count) return;
    if (kind == Active_SpiritForGold) kind = Active_Spirit;
    const ActiveTable* row = firstRow(activityTables().activeTasks,
                                      [&](const ActiveTable& one) { return unsigned(one.kind) == kind; });
    Task* task = findTask(kind);
    if (row && task && task->points < unsigned(row->targetPoints))
        task->points += unsigned(row->pointsEachTime);
}

unsigned QXActiteSubject::Transformation(unsigned kind) {
    constexpr uint8_t kOfKind[] = {0, 6, 0, 0, 0, 0, 0, 0, 1, 2, 3, 0, 8, 0, 0, 4, 0, 9, 1, 0, 0, 0, 1, 4};
    return kind < std::size(kOfKind) ? kOfKind[kind] : 0;
}

Task* QXActiteSubject::findTask(unsigned kind) {
    const auto found = std::ranges::find(tasks_, kind, &Task::kind);
    return found == tasks_.end() ? nullptr : &*found;
}

void QXActiteSubject::sortTasks() {
    std::ranges::stable_sort(tasks_, {}, &Task::completed);
}

}  // namespace Tarnhold
