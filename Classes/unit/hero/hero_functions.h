// Which functions of the game are open to the hero, and what he is told of the others.
#pragma once

#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class QXHeroUnit;

class HeroFunctions {
public:
    explicit HeroFunctions(QXHeroUnit& hero) : hero_(hero) {}

    bool IsFuncOpened(OpenMainBtnClassify function) const;
    static XString GetFuncOpenRuleDescription(OpenMainBtnClassify function);
    static XString GetFuncOpenRuleTip(OpenMainBtnClassify function);

private:
    QXHeroUnit& hero_;
};

}  // namespace Tarnhold
