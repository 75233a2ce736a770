// The effects that a unit carries: on its figure, above its name and at its feet.
#include <algorithm>

#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/unit/qx_unit.h"
#include "Classes/unit/stock_effects.h"
#include "Classes/world/game.h"
#include "engine/actions.h"
#include "engine/label.h"

namespace Tarnhold {

namespace {

constexpr int kBattleEffectZ = 1001;
constexpr int kIndicatorZ = 100;
constexpr int kPlusBuffer = 0x80;  // in a buffer's id: chooses the icon without the minus

REF<ImageShape> addImage(engine::Node& parent, const XString& file, int z) {
    REF<ImageShape> image(new ImageShape);
    image->set_SpriteFile(file);
    if (image->get_Sprite()) parent.addChild(image->get_Sprite(), z);
    return image;
}

}  // namespace

// ---- by name

ImageShape* QXUnit::AddEffect(const XString& name, const XString& file, EffectPlace place, int z) {
    engine::Node* figure = figureNode();
    if (!figure || file.IsEmpty() || (nameRoot_ && !nameRoot_->isVisible())) return nullptr;

    const REF<ImageShape> image = addImage(*figure, file, z);
    if (place == EffectPlace::Foot) image->set_Location(figure->getAnchorInPoints());
    if (place == EffectPlace::Hit) image->set_Location(shape_->get_HitPoint());
    if (place == EffectPlace::Head && nameRoot_) image->set_Location(nameRoot_->getPosition());
    DelEffect(name);
    effects_[name] = {image, place};
    return image.get();
}

void QXUnit::DelEffect(const XString& name) {
    if (auto entry = effects_.extract(name)) entry.mapped().shape->Detach();
}

void QXUnit::ClearAllEffect() {
    for (const auto& [name, effect] : std::exchange(effects_, {})) {
        effect.shape->Detach();
    }
}

void QXUnit::SetEffectScale(float scale) {
    for (const auto& [name, effect] : effects_) {
        effect.shape->set_ConstantScale(scale);
    }
}

// ---- above the name

ImageShape* QXUnit::AddIndicatorEffect(int slot, const XString& file, int z) {
    if (!nameRoot_ || !nameLabel_) return nullptr;
    const REF<ImageShape> image = addImage(*nameRoot_, file, z);
    image->set_Location({0, nameLabel_->getContentSize().height});
    DelIndicatorEffect(slot);
    indicators_[slot] = image;
    return image.get();
}

void QXUnit::DelIndicatorEffect(int slot) {
    if (auto entry = indicators_.extract(slot)) entry.mapped()->Detach();
}

void QXUnit::ReloadIndicatorEffect() {
    if (!nameRoot_) return;
    for (const auto& [slot, image] : indicators_) {
        const int z = image->get_Sprite() ? image->get_Sprite()->getZ() : kIndicatorZ;
        image->Reload();
        if (image->get_Sprite()) nameRoot_->addChild(image->get_Sprite(), z);
    }
}

// ---- at the feet

void QXUnit::AddBattleEffect(engine::Node* node, bool behind) {
    engine::Node* figure = figureNode();
    if (!figure || !node) return;
    figure->addChild(node, behind ? -kBattleEffectZ : kBattleEffectZ);
    node->setPosition(figure->getAnchorInPoints());
    battleEffects_.emplace_back(node);
}

engine::Node* QXUnit::AddCommonEffect(engine::Node* node, unsigned durationMs, unsigned tag, bool behind) {
    if (!figureNode() || !node) return node;
    if (shape_->textureScale != 0) node->setScale(1 / shape_->textureScale);
    node->setTag(int(tag));
    AddBattleEffect(node, behind);
    node->runAction(
        engine::Sequence::create(engine::Delay::create(float(durationMs) / 1000), engine::Remove::create()));
    return node;
}

void QXUnit::ShowEffect(int kind) {
    const StockEffect& effect = kStockEffects[std::min(size_t(kind), std::size(kStockEffects) - 1)];
    AddCommonEffect(CreateFromTpxml(effect.file), effect.durationMs, effect.tag, false);
}

void QXUnit::RemoveBattleEffect(engine::Node* node) {
    if (figureNode()) figureNode()->removeChild(node);
    forgetEndedBattleEffects();
}

void QXUnit::forgetEndedBattleEffects() {
    std::erase_if(battleEffects_, [](const auto& node) { return !node || !node->getParent(); });
}

void QXUnit::clearBattleEffects() {
    for (const auto& node : std::exchange(battleEffects_, {})) {
        if (node) node->removeFromParent();
    }
}

void QXUnit::pauseBattleEffects() {
    for (const auto& node : battleEffects_) {
        if (node) node->pauseTime();
    }
}

void QXUnit::resumeBattleEffects() {
    for (const auto& node : battleEffects_) {
        if (node) node->resumeTime();
    }
}

// ---- buffer icons

void QXUnit::AddBuffer(int id) {
    if (!nameRoot_ || bufferIcons_.contains(id)) return;
    XString key;
    key.Format("Buffer/b%d%s", id & ~kPlusBuffer, id & kPlusBuffer ? "" : "-");
    const XString file = game().configDoc.FindAttribValueEx(key);
    engine::Sprite* icon = file.IsEmpty() ? nullptr : engine::Sprite::create(file);
    if (!icon) return;
    nameRoot_->addChild(icon);
    bufferIcons_[id] = icon;
}

bool QXUnit::DelBuffer(int id) {
    const auto entry = bufferIcons_.extract(id);
    if (entry) entry.mapped()->removeFromParent();
    return bool(entry);
}

}  // namespace Tarnhold
