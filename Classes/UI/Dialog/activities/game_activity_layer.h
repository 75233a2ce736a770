// The activities that are there all day: what each is about, from which level on, and the way in.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/qx_subject_gameactivity.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

class CGameActivityLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    using Entry = QXGameActivity::Entry;

    void InitLayer();
    void addRow(Entry& entry);
    void UpdateUI(const Entry& entry);
    void enableEntry(unsigned id, bool enabled);
    void ActivityStart(unsigned id);
    void redraw(unsigned id);
    void setSign(const XString& name);  // marks the activity of that name, and scrolls to it

    void btnEnterActivity(int id, unsigned choice);
    void OnActivity(const Entry& entry);
    void EnterActivity(unsigned id);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* rows_ = nullptr;  // the tag of a row is its activity's id
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
