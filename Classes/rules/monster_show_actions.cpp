// How the steps of an entrance are played, and the numbers by which the data knows them.
#include "Classes/rules/monster_show_actions.h"

#include "Classes/att/rule_families.h"
#include "Classes/common/split_string.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/unit/qx_battleunit.h"

using engine::Point;

namespace Tarnhold {

// Plays the steps of a monster's entrance and ties each step class to its number. OnShow is the
// way in: it checks the unit and its figure, then passes both as references to the step's own
// play, so a play body needs no null check for them. The moving steps take the monster's location
// as the post it arrives at and let a FigureFlight carry the figure there.
void FigureShowAction::OnShow(QXBattleUnit* monster) const {
    if (monster && monster->GetActionShape()) play(*monster, *monster->GetActionShape());
}

void MonsterShowActionAtt_HideOrShow::play(QXBattleUnit& monster, ActionShape&) const {
    monster.setVisible(!hide);
}

void MonsterShowActionAtt_ChangeFace::play(QXBattleUnit&, ActionShape& figure) const {
    figure.SetFaceLeftOrRight(left);
}

void MonsterShowActionAtt_ShowEffect::play(QXBattleUnit& monster, ActionShape&) const {
    effect.show(monster, effect.placingAt(monster));
}

// The texture is listed only if the animation file can be read; otherwise the effect file stands
// alone in the list.
void MonsterShowActionAtt_ShowEffect::CollectRefs(std::vector<XString>& files) const {
    files.push_back(effect.file);
    if (const TpxmlFile animation = TpxmlFile::read(effect.file); animation.document)
        files.push_back(animation.texture);
}

void MonsterShowActionAtt_Move::play(QXBattleUnit& monster, ActionShape& figure) const {
    // Without a duration the step ends before the turn and the jump, so the figure stays where it
    // is.
    if (duration == 0) return;
    FigureFlight flight(&monster);
    if (!flight) return;
    // True means left, so a monster that starts to the right of its post looks left towards it.
    // With the post at 500 and an offset of 200, it jumps to 700 and walks back to 500.
    figure.SetFaceLeftOrRight(offset.x > 0);
    flight.jumpTo(figure.get_Location() + Point{float(offset.x), float(offset.y)});
    flight.addLeg(secondsOf(duration), monster.get_Location());
    flight.start();
}

void MonsterShowActionAtt_MovePath::play(QXBattleUnit& monster, ActionShape& figure) const {
    FigureFlight flight(&monster);
    std::vector<int> numbers;
    if (!flight || SplitStringToIntVector(path, ',', numbers) < 4) return;
    // The last number is the time of the final leg and belongs to no point.
    // "300,0,0,100,0,500,400" has seven numbers, so (7 - 1) / 3 gives two points.
    const size_t points = (numbers.size() - 1) / 3;
    const Point post = monster.get_Location();
    const auto point = [&](size_t i) {
        return post + Point{float(numbers[3 * i]), float(numbers[3 * i + 1])};
    };

    figure.SetFaceLeftOrRight(numbers[0] > 0);
    flight.jumpTo(point(0));
    if (points == 1) return;
    // Starts at 1 because the figure has already jumped to point 0, whose time is therefore not
    // read.
    for (size_t i = 1; i < points; ++i)
        flight.addLegFacingAhead(secondsOf(numbers[3 * i + 2]), point(i));
    flight.addLegFacingAhead(secondsOf(numbers.back()), post);
    flight.start();
}

void registerMonsterShowActions() {
    auto& factory = MonsterShowActionAtt::Factory::GetInstance();
    factory.Register<MonsterShowActionAtt_ChgAct>(0x835CA782539FB85E, "动作");
    factory.Register<MonsterShowActionAtt_HideOrShow>(0x69E145EC53AB87A0, "隐藏或显示");
    factory.Register<MonsterShowActionAtt_ShowEffect>(0xB38158FB539FB92A, "特效");
    factory.Register<MonsterShowActionAtt_Move>(0x6D3B1E37539FB94E, "位移");
    factory.Register<MonsterShowActionAtt_MovePath>(0x9BA84C7753A01C93, "路径位移");
    factory.Register<MonsterShowActionAtt_ChangeFace>(0x1558D18553A12ED6, "面向");
    factory.Register<MonsterShowActionAtt_Shake>(0xB704658F539FB958, "震屏");
    factory.Register<MonsterShowActionAtt_Sound>(0xB010608E539FB965, "音效");
}

}  // namespace Tarnhold
