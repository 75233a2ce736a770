// A tournament of sixteen players: who meets whom, and the records of their fights.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/contests/qx_subject_match.h"

namespace Tarnhold {

class Match1v1Layer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(Match1v1Layer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void btnCloseCallback(engine::Object* sender) override;  // an open panel goes first

private:
    enum Panel : int { kSupport, kLook, kSelfFight, kSelfSupport, kPanelCount };

    void OnMatchEventChanged(QXMatch1V1Subject& match, int event);
    void showBracket(const QXMatch1V1Subject::Bracket& bracket);
    void showWatched(const QXMatch1V1Subject::Bracket& bracket);
    void listRecords(Panel panel, const std::vector<QXMatchSubject::Record>& records);
    void showPanel(Panel panel);
    bool HideOtherLayer();  // false when none was open

    void btnLook(engine::Object* sender);
    void btnSupport(engine::Object* sender);
    void btnSelfFight(engine::Object* sender);
    void btnSelfSupport(engine::Object* sender);
    void btnRecord(engine::Object* sender);

    std::array<engine::Node*, kPanelCount> panels_{};
    Tovic::Subscription changes_;
};

}  // namespace Tarnhold
