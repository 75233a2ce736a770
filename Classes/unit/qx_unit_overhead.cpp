// What stands above a unit's head: its name, its guild, its badges and its blood bar.
#include <algorithm>

#include "Classes/att/vip_tables.h"
#include "Classes/common/layout_parts.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_unit.h"
#include "Classes/world/game.h"
#include "engine/changes.h"
#include "engine/label.h"
#include "engine/progress_timer.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int32_t kNothingOverhead = 0x04;  // among a figure's flags
constexpr int kNameMargin = 4;
constexpr int kBadgeZ = 1;
constexpr int kBloodTrailTag = 100;  // a child of the bar that drops at once
constexpr float kBloodSeconds = 0.5f;

enum BadgeTag { kVipIcon = 1001, kTopList = 1002, kVipTitle = 10001, kTitle = 10002, kSupremeTitle = 10003 };

engine::Rgb colourOf(unsigned rgb) {
    return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)};
}

template <class Control>
Control* addControl(engine::Node& root, const char* name) {
    auto* control = dynamic_cast<Control*>(createCommonControl(name));
    if (!control) return nullptr;
    control->setAnchorPoint({0.5f, 0});
    root.addChild(control);
    return control;
}

void fitToText(engine::TextLabel& label) {
    engine::TextStyle style = label.getStyle();
    int width = 0, height = 0;
    engine::measureText(label.getString(), style.font, style.size, 0, width, height);
    style.box = {float(width + kNameMargin), float(height + kNameMargin)};
    label.setStyle(style);
}

}  // namespace

int QXUnit::GetVipTitleIndex(unsigned vipLevel) {
    const std::vector<int>& starts = vipTables().VIPTitle;
    const auto unreached = std::ranges::find_if(starts, [&](int start) { return int64_t(vipLevel) < start; });
    return int(unreached - starts.begin()) - 1;
}

XString QXUnit::GetVipSpritePath(unsigned vipLevel) {
    XString path;
    path.Format("icon/vip/v%u.png", vipLevel);
    return path;
}

bool QXUnit::makeNameRoot() {
    engine::Node* figure = figureNode();
    if (!figure || shape_->Flags & kNothingOverhead) return false;
    if (nameRoot_ && nameRoot_->getParent() == figure) return true;

    // A figure that changes its looks gets a new sprite, and the root moves over.
    if (!nameRoot_) nameRoot_ = engine::Node::create();
    nameRoot_->removeFromParent(false);
    nameRoot_->setPosition(headPoint_);
    figure->addChild(nameRoot_);
    shape_->set_Scale(shape_->get_Scale());  // gives the root the inverse
    ReloadIndicatorEffect();
    return true;
}

bool QXUnit::makeNameLabel() {
    if (nameLabel_) return true;
    nameLabel_ = addControl<engine::TextLabel>(*nameRoot_, "UnitName");
    SetNameColor(nameColour_);
    return nameLabel_;
}

void QXUnit::ShowNameLabel() {
    if (!makeNameRoot() || !makeNameLabel()) return;
    nameLabel_->setString(get_ShowName());
    nameLabel_->setPosition({});
    fitToText(*nameLabel_);

    const auto& hero = game().leadHero;
    if (!hero) return;
    // The hero's VIP level is among his values, not in his record.
    const bool isHero = hero->get_ShowName() == get_ShowName();
    const unsigned vipLevel = isHero ? unsigned(hero->get_VipLevel()) : GetVipLevel();
    showBadges(vipLevel, showGuildLine(showVipIcon(vipLevel)));
}

// This and the next answer the height that the display has reached. Icon and name are centred as a pair.
float QXUnit::showVipIcon(unsigned vipLevel) {
    const engine::Size name = nameLabel_->getContentSize();
    nameRoot_->removeChildByTag(kVipIcon);
    engine::Sprite* icon = engine::Sprite::create(GetVipSpritePath(vipLevel));
    if (!icon) return name.height;

    icon->setAnchorPoint({0.5f, 0});
    icon->setPosition({-name.width / 2, 0});
    nameRoot_->addChild(icon, kBadgeZ, kVipIcon);
    nameLabel_->setPosition({icon->getContentSize().width / 2, 0});
    return icon->getContentSize().height;
}

// Only the members of the first guild wear its name.
float QXUnit::showGuildLine(float height) {
    if (guildLabel_) guildLabel_->removeFromParent();
    XString guild = GetGuildName(), rank;
    guildLabel_ = guild.IsEmpty() ? nullptr : addControl<engine::TextLabel>(*nameRoot_, "UnitName");
    if (!guildLabel_) return height;
    guildLabel_->setPosition({0, height});
    RefreshGuildColor();
    if (!game().IsFirstGuildMember(get_ShowName(), guild, rank)) return height;

    XString line;
    if (!guild.IsEmpty()) line = "<" + guild + ">";
    if (!rank.IsEmpty()) line += translate("【") + rank + translate("】");
    guildLabel_->setString(line);
    return height + guildLabel_->getContentSize().height;
}

void QXUnit::showBadges(unsigned vipLevel, float height) {
    const Game& app = game();
    const XString& name = get_ShowName();
    const struct {
        BadgeTag tag;
        const char* family;
        int number;  // 0: it has none
    } badges[] = {
        {kVipTitle, "vip", GetVipTitleIndex(vipLevel) + 1},
        {kTopList, "pvp", name.IsEmpty() ? 0 : app.GetToplistIndexByName(name)},
        {kTitle, "pai", name.IsEmpty() ? 0 : app.GetSortTitleNameIndex(name) + 1},
        {kSupremeTitle, "pai", !name.IsEmpty() && app.IsDouShenFirst(name) ? 5 : 0},
    };
    for (const auto& [tag, family, number] : badges) {
        nameRoot_->removeChildByTag(tag);
        if (number == 0) continue;
        XString file;
        file.Format("fx/vip/%s%d.tpxml", family, number);
        engine::Sprite* badge = CreateFromTpxml(file);
        if (!badge) continue;
        const float own = badge->getContentSize().height;
        badge->setPosition({0, height + own * (tag == kVipTitle ? badge->getAnchorPoint().y : 0.5f)});
        nameRoot_->addChild(badge, kBadgeZ, tag);
        height += own;
    }
}

void QXUnit::SetNameColor(unsigned rgb) {
    nameColour_ = rgb;
    if (nameLabel_ && rgb) nameLabel_->setColor(colourOf(rgb));
}

void QXUnit::RefreshGuildColor() {
    const auto& hero = game().leadHero;
    const XString guild = GetGuildName();
    if (!guildLabel_ || !hero || guild.IsEmpty()) return;
    const bool own = hero->GetGuildName() == guild;
    const XString colour =
        game().configDoc.FindAttribValueEx(own ? "SceneName/SelfGuildColor" : "SceneName/OtherGuildColor");
    if (!colour.IsEmpty()) guildLabel_->setColor(colourOf(unsigned(strtoul(colour, nullptr, 16))));
}

void QXUnit::ShowBlood() {
    if (!makeNameRoot()) return;
    if (bloodBar_) bloodBar_->removeFromParent();
    bloodBar_ = addControl<engine::ProgressTimer>(*nameRoot_, "MonsterBlood");
}

void QXUnit::RefreshBlood(int current, int maximum) {
    if (!bloodBar_ || maximum == 0) return;
    const float share = float(current) / float(maximum);
    bloodBar_->runAction(
        engine::ProgressFromTo::create(kBloodSeconds, bloodBar_->getPercentage(), share * 100));
    if (auto* trail = dynamic_cast<engine::Sprite*>(bloodBar_->getChildByTag(kBloodTrailTag))) {
        const engine::Size full = bloodBar_->getContentSize();
        trail->setTextureRect({0, 0, share * full.width, full.height});
    }
}

void QXUnit::ClearNameLabel() {
    if (nameRoot_) nameRoot_->removeFromParent();
    nameRoot_ = nullptr;
    nameLabel_ = guildLabel_ = nullptr;
    bloodBar_ = nullptr;
    bufferIcons_.clear();
}

void QXUnit::GetNamePos(engine::Point& out) const {
    out = nameLabel_ ? headPoint_ + nameLabel_->getPosition() : headPoint_;
}

void QXUnit::GetNameWorldPos(engine::Point& out) const {
    GetNamePos(out);
    if (shape_) out = shape_->get_Location() + engine::Point{0, out.y};
    if (scene) out = scene->get_Layer(Layer_Ground)->LayerToWorld(out);
}

bool QXUnit::GetDamageShowBeginPos(engine::Point& out) const {
    if (!figureNode()) return false;
    GetNamePos(out);
    const float top = out.y + (nameLabel_ ? nameLabel_->getContentSize().height : 0);
    out = shape_->get_Location() +
          engine::Point{0, shape_->get_Scale() * (top - figureNode()->getAnchorInPoints().y)};
    return true;
}

}  // namespace Tarnhold
