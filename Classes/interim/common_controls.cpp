// The two common controls that stand above a unit's head, made in code.
#include "Classes/UI/Controller/common_controls.h"

#include <string_view>

#include "engine/label.h"
#include "engine/progress_timer.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

engine::Node* makeUnitName() {
    return engine::TextLabel::create("", {.size = 18,
                                          .horizontal = engine::Horizontal::centre,
                                          .vertical = engine::Vertical::centre,
                                          .outline = true});
}

engine::Node* makeMonsterBlood() {
    auto* bar = engine::ProgressTimer::create(engine::Sprite::create("ui/parts/bar_blood.png"));
    if (!bar) return nullptr;
    bar->setType(engine::ProgressTimer::kBar);
    bar->setPercentage(100);
    bar->setPosition({0, -bar->getContentSize().height});
    return bar;
}

}  // namespace

engine::Node* createNodeFromCommonCtlName(const char* name) {
    if (name == std::string_view("UnitName")) return makeUnitName();
    if (name == std::string_view("MonsterBlood")) return makeMonsterBlood();
    logLine("createNodeFromCommonCtlName faild: getXmlLoaderByCommonCtlName faild by name[%s]", name);
    return nullptr;
}

}  // namespace Tarnhold
