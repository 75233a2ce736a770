// The layouts are ui_config_fight_fail.xml and ui_config_fight_fail_unit.xml.
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"

#include <algorithm>
#include <random>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/config_text.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

namespace {

enum CardTag { kPictureTag = 1, kTitleTag = 2, kTextTag = 3 };
enum Tag { kBackTag = 1, kForwardTag = 2, kCardsTag = 3, kNoCardTag = 4 };

struct Advice {
    int kind;
    bool (*isAvailable)(const HeroParts& hero);
    OpenMainBtnClassify function;  // that it leads to
};

constexpr Advice kAdvice[] = {
    {0, [](const HeroParts& hero) { return hero.functions->IsFuncOpened(OpenMainBtn_Forge); },
     OpenMainBtn_Forge},
    {1, [](const HeroParts& hero) { return hero.get_Level() > 20; }, OpenMainBtn_InlayGem},
    {9,
     [](const HeroParts& hero) {
         return hero.homeSubject && hero.functions->IsFuncOpened(OpenMainBtn_Skill);
     },
     OpenMainBtn_Skill},
};

XString configured(const char* format, int kind) {
    return configText(formatWithNumber(format, kind));
}

}  // namespace

void FightFailUnit::setKind(int kind) {
    kind_ = kind;
    changePartPicture(this, kPictureTag, configured("FightFail/img%d", kind));
    setPartText(this, kTitleTag, configured("FightFail/title%d", kind));
    setPartText(this, kTextTag, configured("FightFail/str%d", kind));
}

const CallbackTable<FightFail> FightFail::callbacks = {
    {"btnCallback", &FightFail::btnCallback},
    {"btnPage", &FightFail::btnPage},
};

bool FightFail::initAfterCreate() {
    if (!need(cards_, kCardsTag)) return false;
    std::vector<int> kinds;
    for (const Advice& advice : kAdvice) {
        if (leadHero() && advice.isAvailable(*leadHero())) kinds.push_back(advice.kind);
    }
    std::ranges::shuffle(kinds, std::minstd_rand(unsigned(lrand48())));
    for (const int kind : kinds) {
        auto* card =
            UIXMLMgr::createLayerWithXmlByPath<FightFailUnit>("ui/config/ui_config_fight_fail_unit.xml");
        if (!card) continue;
        card->setKind(kind);
        card->setListener(this, &FightFail::onCard);
        cards_->addPage(card, cards_->getPageCount(), kind, false);
    }
    cards_->placePages(false, false, 0);
    showPart(this, kNoCardTag, kinds.empty());
    for (const int tag : {kBackTag, kForwardTag})
        showPart(this, tag, kinds.size() > 1);
    return true;
}

void FightFail::SetTip(const XString& text) {
    constexpr int kTipTag = 9002;
    setPartText(this, kTipTag, text);
}

void FightFail::onCard(engine::Node* card) {
    const int kind = static_cast<FightFailUnit*>(card)->getKind();
    const auto* advice = std::ranges::find(kAdvice, kind, &Advice::kind);
    btnCallback(nullptr);
    if (advice != std::end(kAdvice)) openFunction(advice->function);
}

void FightFail::btnCallback(engine::Object*) {
    const engine::Held<FightFail> alive = this;
    left();
}

void FightFail::btnPage(engine::Object* button) {
    const auto* node = dynamic_cast<engine::Node*>(button);
    if (!node) return;
    const int page = cards_->getChoosedPageIndex() + (node->getTag() == kBackTag ? -1 : 1);
    if (page >= 0 && page < cards_->getPageCount()) cards_->setChoosedPageIndex(page, true, true);
}

}  // namespace Tarnhold
