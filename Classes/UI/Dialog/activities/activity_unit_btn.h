// A button in the left column of a dialog with many pages: a picture, a title, and whether its page is open.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "engine/menu.h"

namespace Tarnhold {

// "activity_btn", and "activity_btn1" for the achievements.
class ActivityUnitBtn : public CommonNode {
public:
    enum Tag { kTitleTag = 1, kFaceTag = 10, kIconTag = 11, kNewsTag = 20, kDotTag = 99 };

    // An empty icon hides the picture. The page's layout is for the owner to read.
    void setData(int kind, const XString& title, const XString& icon, const XString& layoutPath);
    // The listener gets the face, whose parent is this button.
    void setListener(const engine::MenuItem::Click& listener);
    void onSelect(bool selected);

    int getKind() const { return kind_; }
    const XString& getLayoutPath() const { return layoutPath_; }
    bool isSelected() const { return selected_; }

    int number = 0;  // the owner's

private:
    int kind_ = 0;
    XString layoutPath_;
    bool selected_ = false;
    AsyncPicture icon_;
};

}  // namespace Tarnhold
