#include "Classes/UI/Dialog/stages/fight_result_layer.h"

#include <vector>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

// A way to grow stronger, from that level of the hero on.
struct FightFailedPrompt {
    const char* text;
    int minLevel;
    void (*open)() = nullptr;

    static const FightFailedPrompt& choose();
};

namespace {

enum Tag {
    kTitleTag = 6003,
    kPromptTag = 6002,
    kMoneyTag = 6601,
    kHintTag = 6602,
    kSecondAwardTag = 6603,
    kItemsTag = 6604,
    kVictoryTag = 6605,
    kDefeatTag = 6607,
    // There is a row for the hero and three more.
    kFirstRowTag = 6050,
    kRowStep = 10,
    kRows = 4,
    // From the row's own tag
    kName = 1,
    kLevel,
    kLevelUp,
    kExperience,
    kPortrait,
};

constexpr FightFailedPrompt kPrompts[] = {
    {"强 化", 2, openFunction<OpenMainBtn_Forge>},
    {"宝 石", 19, openFunction<OpenMainBtn_InlayGem>},
    {"菜 肴", 20},
    {"鬼 器", 28, openMagicEquipDialg},
    {"阵 型", 4},
    {"天 魂", 10},
    {"地 魂", 40},
    {"命 魂", 30},
    {"收天灯", 45},
    {"技 能", 30, openFunction<OpenMainBtn_Skill>},
    {"招 募", 4},
    {"鬼 品", 14},
};

}  // namespace

const FightFailedPrompt& FightFailedPrompt::choose() {
    const auto hero = leadHero();
    std::vector<const FightFailedPrompt*> fitting;
    for (const FightFailedPrompt& prompt : kPrompts) {
        if (hero && hero->get_Level() >= prompt.minLevel) fitting.push_back(&prompt);
    }
    return fitting.empty() ? kPrompts[0] : *fitting[size_t(lrand48()) % fitting.size()];
}

const CallbackTable<FightResultLayer> FightResultLayer::callbacks = {
    {"btnCallback", &FightResultLayer::btnCallback},
};

bool FightResultLayer::initAfterCreate() {
    auto* grid = find<CommonGrid>(kItemsTag);
    for (int i = 0; grid && i < int(items_.size()); ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        items_[size_t(i)] = icon;
        if (!icon) continue;
        icon->setDescLayerParent(this);
        grid->addUnit(icon, i, i, false);
    }
    if (grid) grid->placeUnits(false);
    return true;
}

void FightResultLayer::setResult(const NetPacket_BattleAward& award, bool chest) {
    constexpr int kLost = -1;
    for (int row = 1; row < kRows; ++row)
        showPart(this, kFirstRowTag + row * kRowStep, false);
    showPart(this, kHintTag, false);
    showPart(this, kMoneyTag, false);
    showPart(this, kSecondAwardTag, false);
    const bool won = award.money != kLost;
    showPart(this, kVictoryTag, won && !chest);
    showPart(this, kDefeatTag, !won);
    showPart(this, kPromptTag, !won);
    showPart(this, kItemsTag, won);
    won ? win(award, chest) : lose();
}

void FightResultLayer::SetWinAnimate() {
    constexpr int kEffectZ = 1000;
    const XString effect = gameApp().configDoc.FindAttribValueEx("FightResult/WinAnimate");
    const engine::Node* place = find(kVictoryTag);
    if (!place || effect.IsEmpty()) return;
    const engine::Size size = place->getContentSize();
    ShapeFunction::AddDelayRemoveShape(
        this, effect, toNode(place->toWorld({size.width / 2, size.height / 2})), kEffectZ, 1, false);
}

void FightResultLayer::showHero(int experience, bool levelUp) {
    const auto hero = leadHero();
    if (!hero || !hero->unit().role) return;
    setPartText(this, kFirstRowTag + kName, hero->unit().role->Name);
    setPartText(this, kFirstRowTag + kLevel, "Lv" + numberText(hero->get_Level()));
    setPartText(this, kFirstRowTag + kExperience, translate("经验+") + numberText(experience));
    showPart(this, kFirstRowTag + kLevelUp, levelUp);
    if (auto* portrait = find<CommonSprite>(kFirstRowTag + kPortrait))
        portrait->init(hero->unit().role->headIcon);
}

void FightResultLayer::win(const NetPacket_BattleAward& award, bool chest) {
    setPartText(this, kTitleTag, translate(chest ? "宝箱奖励" : "胜利"));
    prompt_ = nullptr;
    // What he has more than was left over from before has lifted him to a new level.
    const auto hero = leadHero();
    showHero(award.experience, hero && unsigned(award.experience) > hero->get_Exp());
    setRewards(award);
}

void FightResultLayer::lose() {
    setPartText(this, kTitleTag, translate("失败"));
    prompt_ = &FightFailedPrompt::choose();
    setPartText(this, kPromptTag, translate(prompt_->text));
    showHero(0, false);
}

void FightResultLayer::setRewards(const NetPacket_BattleAward& award) {
    auto showValue = [this](int tag, int amount, bool shown) {
        if (auto* value = find<IconValueCtl>(tag)) value->setString(numberText(amount));
        showPart(this, tag, shown);
    };
    showValue(kMoneyTag, award.money, award.money > 0);
    showValue(kSecondAwardTag, award.secondAward, award.secondAward != 0);
    for (size_t i = 0; i < items_.size(); ++i) {
        if (!items_[i]) continue;
        const bool given = i < award.items.size();
        const ItemAttribute* item = given ? ItemRef(award.items[i].itemId).record : nullptr;
        if (item || !given) items_[i]->setItemAtt(item, given ? int(award.items[i].count) : 0);
    }
}

void FightResultLayer::btnCallback(engine::Object* sender) {
    const auto* button = dynamic_cast<const engine::Node*>(sender);
    const FightFailedPrompt* prompt = button && button->getTag() == kPromptTag ? prompt_ : nullptr;
    gameApp().popTopmostUI(this);  // with all that would lie on it
    if (prompt && prompt->open) prompt->open();
}

}  // namespace Tarnhold
