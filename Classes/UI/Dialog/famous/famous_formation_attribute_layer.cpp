// The layout is ui_config_famousformationattribute.xml.
#include "Classes/UI/Dialog/famous/famous_formation_attribute_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr int kRowTags = 1000;
enum RowTag { kTitleTag = 1, kValueTag = 2 };

}  // namespace

CFamousFormationAttributeLayer::Totals CFamousFormationAttributeLayer::addUp() const {
    Totals totals{};
    const auto famous = master_ ? master_->famousSubject : nullptr;
    if (!famous) return totals;
    for (const FormationAttribute* formation : famous->formations) {
        for (const unsigned index : formation->getValueIndex()) {
            const auto stat = formation->getValueByIndex(index);
            if (index < totals.size()) totals[index] += stat.y != 0 ? stat.y / 10 : stat.x;
        }
    }
    return totals;
}

bool CFamousFormationAttributeLayer::GetIsShow() const {
    return addUp() != Totals();
}

void CFamousFormationAttributeLayer::renew() {
    const Totals totals = addUp();
    int row = kRowTags;
    for (int index = 0; index < int(totals.size()); ++index) {
        const int total = totals[size_t(index)];
        if (total == 0) continue;
        const engine::Node* line = find(row);
        setPartText(line, kTitleTag, XString(BattleDataTitleWide(index)) + ":");
        setPartText(line, kValueTag, "+" + numberText(total));
        showPart(this, row++, true);
    }
    while (row < kRowTags + int(totals.size()))
        showPart(this, row++, false);
}

}  // namespace Tarnhold
