// Advice after a lost fight: each card names a way to grow stronger and leads there. Nothing opens it.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CommonPageScroll;

class FightFailUnit : public Clickable<CommonLayer> {
public:
    void setKind(int kind);  // its picture and its texts stand in the configuration
    int getKind() const { return kind_; }

private:
    int kind_ = 0;
};

class FightFail : public CommonLayer {
public:
    LAYOUT_CALLBACKS(FightFail, CommonLayer);

    bool initAfterCreate() override;
    void SetTip(const XString& text);

private:
    void onCard(engine::Node* card);
    void btnCallback(engine::Object*);
    void btnPage(engine::Object* button);

    CommonPageScroll* cards_ = nullptr;
};

}  // namespace Tarnhold
