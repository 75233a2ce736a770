// The hero's friends, and on a second page the players on his blacklist. From the home it also serves to
// choose whose pet house to clean.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/society/qx_subject_society.h"

namespace Tarnhold {

class CommonPageScroll;
class CTabControlButton;
class CTextField;
class SocietyUnitBtnsLayer;

// What the button on a friend's row is for.
enum class SocietyInteractiveClassify : int {
    None = 0,      // there is none
    PetHouse = 1,  // it cleans his pet house
    Throne = 2,    // it seats the hero's goddess in his throne
};

class SocietyLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr int kFriends = 0, kBlacklist = 1;  // the pages
    LAYOUT_CALLBACKS(SocietyLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    void setInteractive(SocietyInteractiveClassify mode);
    void setState(int page);
    void setFriendName(const XString& name);  // of whom he may want to add

    SocietyInteractiveClassify getMode() const { return mode_; }
    int getListPage() const { return page_; }
    SocietyUnitBtnsLayer* getBtnsLayer() const { return buttons_; }

    void onTalkWith(const XString& name);
    void onLookoverTarget(const XString& name);
    void onDelFriend(const XString& name);
    void onGotoFarm(const XString& name);

private:
    void callback(engine::Object* sender);
    void FriendListCallBack(engine::Object* /*sender*/) { turnTo(kFriends); }
    void BlackListCallBack(engine::Object* /*sender*/) { turnTo(kBlacklist); }
    void turnTo(int page);

    void listAnew(size_t players);
    void refreshRowOf(const XString& name);
    void handleAddFriend();
    void onSocietyChanged(SocietyEvent event, const XString& name);

    CommonPageScroll* list_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    CTextField* nameField_ = nullptr;
    SocietyUnitBtnsLayer* buttons_ = nullptr;
    int page_ = kFriends;
    std::vector<XString> listed_;
    SocietyInteractiveClassify mode_ = SocietyInteractiveClassify::None;
    Tovic::Subscription pageTurned_, societyChanged_, homeChanged_;
};

}  // namespace Tarnhold
