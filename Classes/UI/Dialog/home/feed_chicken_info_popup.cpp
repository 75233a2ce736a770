#include "Classes/UI/Dialog/home/feed_chicken_info_popup.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<CFeedChickenInfoPopup> CFeedChickenInfoPopup::callbacks = {
    {"btnClose", &CFeedChickenInfoPopup::btnCloseCallback},
};

bool CFeedChickenInfoPopup::initAfterCreate() {
    constexpr int kScrollTag = 14227, kTextTag = 14226;
    scroll_ = find<CommonScrollLayer>(kScrollTag);
    text_ = findControl<CTTFLabel>(scroll_, kTextTag);
    return true;
}

void CFeedChickenInfoPopup::renew() {
    constexpr int kNobodyTag = 14225;
    constexpr unsigned kMost = QXHomeSubject::kCleaningsADay;
    if (!scroll_ || !text_) return;
    const auto home = leadSubject(&HeroParts::homeSubject);
    XString text;
    for (unsigned i = 0; home && i < home->FedMine.size(); ++i) {
        const XString& name = home->FedMine[i];
        text += isHeroHimself(name)
                    ? translateFormat("我清扫了自己的宠舍（%u/%u）\n\n", i + 1, kMost)
                    : translateFormat("%s清扫了我的宠舍（%u/%u）\n\n", name.c_str(), i + 1, kMost);
    }
    text_->setString(text);
    text_->setPosition({});
    scroll_->setContentSize(text_->getContentSize());
    showPart(this, kNobodyTag, text.IsEmpty());
}

}  // namespace Tarnhold
