// What can be done with a player of a ranking: the buttons that come over his place.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class TopListBtn : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/activity/ui_config_toplist_btn.xml";
    LAYOUT_CALLBACKS(TopListBtn, CommonLayer);

    static TopListBtn* createHidden(engine::Node* dialog);
    void show(const XString& player, const engine::Node& place);

    // A finger beside the buttons closes it.
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void backKeyPressed() override { setVisible(false); }

private:
    void btnInfo(engine::Object* sender);
    void btnChat(engine::Object* sender);
    void btnAddFriend(engine::Object* sender);

    XString player_;
};

}  // namespace Tarnhold
