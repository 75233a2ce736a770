// Advice after a lost fight: each card names a way to grow stronger and leads there.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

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

    static constexpr char kLayout[] = "ui/config/ui_config_fight_fail.xml";

    bool initAfterCreate() override;
    void SetTip(const XString& text);

    Tovic::Delegate<void()> left;  // the player has chosen: the dialog around it closes

private:
    void onCard(engine::Node* card);
    void btnCallback(engine::Object*);
    void btnPage(engine::Object* button);

    CommonPageScroll* cards_ = nullptr;
};

}  // namespace Tarnhold
