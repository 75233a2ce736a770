// Activeness: the day's tasks with their points, and the four chests that the points open.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class CProgressTimer;

class CActiveLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void renew() override { Refreshlayer(false); }

private:
    void Refreshlayer(bool chestsOnly);
    void InitBox(const QXActiteSubject& activeness);
    void UpdateProgress(const QXActiteSubject& activeness);
    void UpdateActive(const QXActiteSubject& activeness);
    static void InitActive(const engine::Node* row, const QXActiteSubject::st_activetable& task);
    void OnBtnOpen(engine::Object* button);
    void OnBtnGoTo(engine::Object* button);

    float placeOnBar(unsigned points) const;

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* tasks_ = nullptr;
    CProgressTimer* bar_ = nullptr;
    Tovic::Subscription changed_;
};

}  // namespace Tarnhold
