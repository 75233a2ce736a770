// The guide that points a new player to the next thing to tap.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"

namespace Tarnhold {

enum OpenMainBtnClassify : int;

class CLeadInfoLayer : public CommonLayer {
public:
    // The guide of that parent; null stands for the running scene.
    static CLeadInfoLayer* Ref(engine::Node* parent, bool create);
    static void Close(engine::Node* parent);
    static void Hide(engine::Node* parent);
    static bool ShowLead(unsigned step, engine::Node* owner, engine::Node* parent);
    static bool ShowNewFuncLead(OpenMainBtnClassify function, unsigned step, engine::Node* owner,
                                engine::Node* parent);

    static int CheckShow(unsigned step, engine::Node* owner);  // its row when it is due, else -1
    static bool CheckMissionState(unsigned missionId, unsigned kind);
    static void SaveLeadInfo(unsigned step);  // this hero is not shown it again

    bool OpenDialog(int row, engine::Node* owner, bool markShown);
    void CloseDialog(bool markShown);
};

}  // namespace Tarnhold
