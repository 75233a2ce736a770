// Makes, colours and lines up the dots below a paged list.
#include "Classes/UI/Controller/controls/CommonPage.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/list_helpers.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"

namespace Tarnhold {

using namespace engine;

namespace {

Texture* loadDot(const XString& image) {
    Texture* texture = textures().load(image);
    if (!texture) {
        logLine("CommonPage::initWithData failed: cannot create choose img from path[%s]", image.c_str());
    }
    return texture;
}

}  // namespace

CommonPage* CommonPage::createWithData(const XString& chosenImage, const XString& normalImage, Size dotSize,
                                       int dotSpacing) {
    return make<CommonPage>(chosenImage, normalImage, dotSize, dotSpacing);
}

bool CommonPage::init(const XString& chosenImage, const XString& normalImage, Size dotSize, int dotSpacing) {
    chosenTexture_ = loadDot(chosenImage);
    normalTexture_ = loadDot(normalImage);
    dotSize_ = dotSize;
    dotSpacing_ = dotSpacing;
    return chosenTexture_ && normalTexture_;
}

void CommonPage::setPage(int count, int chosen) {
    if (count <= 0) return logLine("CommonPage::setPage failed: invalid nCount[%d]", count);
    if (chosen > count || (count == count_ && chosen == chosen_)) return;
    count_ = count;
    chosen_ = chosen;
    while (getChildCount() < count) {
        addChild(Sprite::create(), 0, getChildCount() + 1);
    }
    updateShow();
}

void CommonPage::updateShow() {
    const float pitch = dotSize_.width + dotSpacing_;
    const int shown = int(std::clamp((room_ + dotSpacing_) / pitch, 1.0f, float(count_)));
    const int first = std::clamp(chosen_ - shown / 2, 1, count_ - shown + 1), last = first + shown - 1;
    setContentSize({shown * pitch - dotSpacing_, dotSize_.height});
    auto dots = getChildren();
    for (Node* dot : *dots) {
        const int number = dot->getTag();
        const bool hidesMore = (number == first && first > 1) || (number == last && last < count_);
        static_cast<Sprite*>(dot)->setTexture(number == chosen_ ? chosenTexture_ : normalTexture_);
        dot->setScale(1);  // the two pictures may differ in size
        stretchTo(*dot, dotSize_ * (hidesMore ? 0.5f : 1));
        dot->setPosition({dotSize_.width / 2 + (number - first) * pitch, dotSize_.height / 2});
        dot->setVisible(number >= first && number <= last);
    }
}

void CommonPage::reset() {
    count_ = chosen_ = 0;
    removeAllChildren();
}

}  // namespace Tarnhold
