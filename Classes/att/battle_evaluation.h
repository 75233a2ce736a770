// The grade with which a stage level was passed.
#pragma once

namespace Tarnhold {

enum BattleEvaluation : int {
    Evaluation_None,  // never passed
    Evaluation_OneStar,
    Evaluation_TwoStars,
    Evaluation_ThreeStars,
    Evaluation_FourStars,
    Evaluation_FiveStars,
};

}  // namespace Tarnhold
