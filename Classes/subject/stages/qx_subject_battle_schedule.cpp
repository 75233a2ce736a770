// The grades and today's counts of stage levels, and the levels that are treasure boxes.
#include "Classes/subject/stages/qx_subject_battle_schedule.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/packed_words.h"

namespace Tarnhold {

namespace {

struct GradePlace {
    explicit GradePlace(unsigned level) : word((level - 1) / 8), shift((level - 1) % 8 * 4) {}

    unsigned word, shift;
};

}  // namespace

bool QXBattleSchedule::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    for (const BattleStageDLevelAttribute& level : theAtt.table<BattleStageDLevelAttribute>())
        completions_.push_back({level.ID});
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

int QXBattleSchedule::SerializeXml(XmlNode& node, int load, int) {
    serializeWords(node, load, grades_);
    XmlFields x(node, load);
    if (!load) {
        x.children("BattleCompleteTimes", completions_);
        return 1;
    }
    // A server may tell only of the levels that he has passed today.
    x.readEach("BattleCompleteTimes", [this](XmlFields& told) {
        BattleCompleteUnit counter;
        counter.fields(told);
        const auto known = std::ranges::find(completions_, counter.BattleId, &BattleCompleteUnit::BattleId);
        if (known != completions_.end()) *known = counter;
    });
    return 1;
}

void QXBattleSchedule::OnNextDayUpdateSubject() {
    for (BattleCompleteUnit& counter : completions_)
        counter.Times = 0;
}

int QXBattleSchedule::GetSchedule(unsigned level) const {
    const GradePlace place(level);
    return level && place.word < grades_.size() ? grades_[place.word] >> place.shift & 0xF : 0;
}

unsigned QXBattleSchedule::GetCompleteTimes(unsigned level) const {
    const auto counter = std::ranges::find(completions_, level, &BattleCompleteUnit::BattleId);
    return counter == completions_.end() ? 0 : counter->Times;
}

void QXBattleSchedule::countCompletions(unsigned level, unsigned times) {
    const auto counter = std::ranges::find(completions_, level, &BattleCompleteUnit::BattleId);
    if (counter != completions_.end()) counter->Times += times;
}

bool QXBattleSchedule::SetSchedule(unsigned level, BattleEvaluation evaluation, bool) {
    if (level == 0 || level > kMaxLevelId || unsigned(evaluation) > Evaluation_FiveStars) return false;
    const GradePlace place(level);
    uint32_t& word = growToWord(grades_, place.word, 10);
    word = (word & ~(0xFu << place.shift)) | unsigned(evaluation) << place.shift;
    countCompletions(level, 1);
    event(this, level, evaluation);
    return true;
}

void QXBattleSchedule::SetSweepSchedule(int level, int count) {
    countCompletions(level, std::max(count, 1));
    event(this, level, Evaluation_FiveStars);
}

void QXBattleSchedule::OnSwept(int times) {
    if (sweptLevel != 0) SetSweepSchedule(sweptLevel, times);
}

bool QXBattleSchedule::TestOpenTreasureBox(unsigned level) const {
    const auto* record = theAtt.table<BattleStageDLevelAttribute>().find(level);
    if (!record) return refuse("宝箱关卡配置错误");
    if (!theAtt.table<ItemAttribute>().find(record->firstPassItem)) return refuse("宝箱关卡奖励配置错误");
    return !IsBattleCompleted(level) || refuse("关卡已通关");
}

bool QXBattleSchedule::OpenTreasureBox(unsigned level) {
    return TestOpenTreasureBox(level) && sendRequest(kOpenTreasureBox(int32_t(level)));
}

}  // namespace Tarnhold
