#include "Classes/UI/Controller/game/news_ticker.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"

namespace Tarnhold {

void NewsTicker::findLines(const engine::Node& page, int firstTag, int count) {
    for (int tag = firstTag; tag < firstTag + count; ++tag) {
        if (auto* line = findControl<CTTFLabel>(&page, tag))
            lines_.push_back(line);
        else
            NodeUtil::logMissingControl(page, tag);
    }
}

void NewsTicker::add(const XString& text) {
    if (!text.IsEmpty()) texts_.push_back(text);
}

void NewsTicker::addLatest(const XString& text, bool isNext) {
    constexpr size_t kMost = 20;
    add(text);
    if (texts_.size() > kMost) texts_.erase(texts_.begin());
    if (isNext) next_ = texts_.size() - 1;
}

void NewsTicker::tick() {
    if (lines_.empty()) return;
    for (size_t i = 1; i < lines_.size(); ++i)
        lines_[i - 1]->setString(lines_[i]->getString());
    if (next_ < texts_.size()) lines_.back()->setString(texts_[next_]);
    if (++next_ >= texts_.size()) next_ = 0;
}

}  // namespace Tarnhold
