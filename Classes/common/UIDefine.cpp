// How amounts, times and stats are worded for the player.
#include "Classes/common/UIDefine.h"

#include <iterator>

#include "Classes/common/device_clock.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

struct StatTitle {
    const char *plain, *wide;
};

constexpr int kPhysicalAttack = 4, kMagicAttack = 6;
constexpr StatTitle kStatTitles[] = {
    {"无", "无"},         {"生命", "生    命"}, {"法力", "法    力"},     {"初始怒气", "初始怒气"},
    {"物攻", "攻    击"}, {"物防", "物    防"}, {"法攻", "攻    击"},     {"法防", "法    防"},
    {"暴击", "暴    击"}, {"免伤", "免    伤"}, {"移动速度", "移动速度"}, {"硬直", "硬    直"},
    {"力量", "力    量"}, {"体质", "体    质"}, {"智慧", "智    慧"},
};

const StatTitle& titleOf(int index) {
    return kStatTitles[size_t(index) < std::size(kStatTitles) ? index : 0];
}

struct Duration {
    int days, hours, minutes, seconds;

    explicit Duration(unsigned all)
        : days(int(all / kSecondsEachDay)),
          hours(int(all / 3600 % 24)),
          minutes(int(all / 60 % 60)),
          seconds(int(all % 60)) {}
};

}  // namespace

XString numberText(int64_t number) {
    return std::to_string(number).c_str();
}

XString MoneyConvert(int amount) {
    return amount >= 100'000 ? translateFormat("%d万", amount / 10'000) : numberText(amount);
}

XString TimeConvert_Word(unsigned seconds) {
    const Duration time(seconds);
    const int hours = time.days * 24 + time.hours;
    XString text;
    if (hours) text += translateFormat("%d小时", hours);
    if (time.minutes) text += translateFormat("%d分", time.minutes);
    if (!hours && time.seconds) text += translateFormat("%d秒", time.seconds);
    text.TrimRight();  // some languages put blanks between the units
    return text;
}

XString TimeConvert_WordEx(unsigned seconds) {
    const Duration time(seconds);
    XString text;
    if (time.days) text += translateFormat("%d天", time.days);
    if (time.hours) text += translateFormat("%d时", time.hours);
    if (time.minutes) text += translateFormat("%d分", time.minutes);
    if (!time.days && time.seconds) text += translateFormat("%d秒", time.seconds);
    text.TrimRight();
    return text;
}

XString TimeConvert_WordEx2(unsigned seconds) {
    const Duration time(seconds);
    if (time.days) return translateFormat("%d天%d时", time.days, time.hours);
    if (time.hours) return translateFormat("%d时%d分", time.hours, time.minutes);
    return translateFormat("%2d:%2d", time.minutes, time.seconds);
}

const char* BattleDataTitle(int index, bool unifyAttack) {
    if (unifyAttack && (index == kPhysicalAttack || index == kMagicAttack)) return translate("攻击");
    return translate(titleOf(index).plain);
}

const char* BattleDataTitleWide(int index) {
    return translate(titleOf(index).wide);
}

const char* professionName(int profession) {
    constexpr const char* kNames[kProfessionCount] = {"无", "力煞", "武魂", "冥炎"};
    return translate(kNames[size_t(profession) < std::size(kNames) ? profession : 0]);
}

}  // namespace Tarnhold
