// Everybody whom the hero has met can go on visits for him, and find him new friends or goods.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/famous/qx_subject_famous.h"

namespace Tarnhold {

class CFamousLayer;
class CommonGrid;
class CommonScrollLayer;
class CVistSceneLayer;
class FamousAttribute;
class VistFamousInfoCtl;

class CFamousVisitLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_famous_visit.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void askAgain() override;
    void setDialog(CFamousLayer* dialog) { dialog_ = dialog; }

    void InitVisitInfoList();
    void btnClickVisit(int id, int choice);  // a VistFamousInfoCtl::Choice

    // ---- What the server tells

    void VisitStart(const NetPacket_FamousVisit& news);
    void VisitEnd(unsigned id);
    void UpdateVisitTime(unsigned id, unsigned seconds);
    void UpdateVisitData(unsigned kind, unsigned value);

    void VisitSceneClose();  // and its story begins

private:
    using Person = CFamousPersonSubject::Person;

    // ---- The rows
    VistFamousInfoCtl* rowOf(unsigned id) const;
    void addRow(const QXFamousUnit& person, unsigned secondsLeft);
    void InitVisitEventList();
    void InitVisitEvent(const engine::Node& entry, const VisitEventInfo& visit);
    unsigned hurryPrice(const FamousAttribute& record) const;
    void VisitSpeed(const FamousAttribute& record);

    // ---- Its story: famous_visit_story.cpp
    void showScene(const FamousAttribute& visitor);
    void SetId(const Person& visitor);

    CFamousLayer* dialog_ = nullptr;  // holds this page
    CommonGrid *rows_ = nullptr, *log_ = nullptr;
    CommonScrollLayer *rowsScroll_ = nullptr, *logScroll_ = nullptr;
    CVistSceneLayer* scene_ = nullptr;  // from the first meeting on
    unsigned visitor_ = 0;              // of the story that is still to be told; 0: none
};

}  // namespace Tarnhold
