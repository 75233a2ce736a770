// A dungeon that the hero fights together with a friend.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CommonPageScroll;
class QXFriendBattle;

class DungeonFriend : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(DungeonFriend, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void SetDungeonInfo(const XString& sceneFile, unsigned sceneId, const XString& picture);

private:
    void FreshFriends(const QXFriendBattle* battles);
    void InviteCallback(engine::Object* sender);
    void StartCallback(engine::Object* sender);

    XString sceneFile_;
    unsigned sceneId_ = 0;
    CommonPageScroll* friends_ = nullptr;  // a page for each
    Tovic::Subscription changes_;
};

}  // namespace Tarnhold
