// The activities that the server offers right now: a button for each, and the page of the chosen one.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/att/activity_tables.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

class CActivityListLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CActivityListLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void onEnter() override;

private:
    enum PageKind { kFirstPayment = 1, kLevelGifts = 3 };  // all others only show what their layout says

    void askForList();
    void readList();
    void initBtns();
    void onActivityUnitClicked(engine::Object* face);
    void openDescLayer(size_t row);
    void showPage(const ActivityList& page);

    // The pages' own layouts name these.
    void btnChargeCallBack(engine::Object*);
    void btnLoginCallBack(engine::Object*);
    void ignore(engine::Object*) {}

    std::vector<ActivityList> pages_;  // those that are listed
    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* buttons_ = nullptr;
    engine::Node* content_ = nullptr;
    engine::Weak<CommonLayer> page_;
    unsigned downloads_ = 0;  // whatever an older one brings is of no interest any more
    bool waits_ = false;
};

}  // namespace Tarnhold
