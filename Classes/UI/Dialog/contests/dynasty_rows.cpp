#include "Classes/UI/Dialog/contests/dynasty_rows.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/sort_unit.h"

namespace Tarnhold {

void SortDynastyUnitCtl::SetIndex(unsigned place, const XString& name, unsigned points) {
    fill(place, name, numberText(points));
}

void SortDynastyUnitCtl::SetDefaultIndex(unsigned place) {
    fill(place, "--", "--");
}

void SortDynastyUnitCtl::fill(unsigned place, const XString& name, const XString& points) {
    showRankBadge(*this, place, "level");
    setPartText(this, SortUnitCtl::kNameTag, name);
    setPartText(this, SortUnitCtl::kValueTag, points);
}

void MessageDynastyUnitCtl::show(int kind, const XString& text) {
    constexpr int kTextTag = 100, kCommonKind = 0;
    constexpr engine::Rgb kGreenInk{49, 148, 29};
    auto* label = find<CTTFLabel>(kTextTag);
    if (!label) return;
    label->setColor(kind == kCommonKind ? kRankingInk : kGreenInk);
    label->setString(text);
    setContentSize({getContentSize().width, label->getContentSize().height});
}

}  // namespace Tarnhold
