// 200 labels of Chinese text, some of which change in every frame.
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/files.h"
#include "engine/label.h"

using namespace engine;

namespace {

constexpr int kLabels = 200;

// Numbers rise, names and lines of talk come and go.
XString textOf(int number) {
    const char* const lines[] = {"城门外的桃花开了，客官要不要进来喝杯茶？",
                                 "前方山路有狼群出没，请结伴而行。", "恭喜少侠获得玄铁重剑一把！",
                                 "今日的任务已经完成，明天再来吧。"};
    XString text;
    text.Format("%s 生命 %d/9999", lines[number % 4], number % 10000);
    return text;
}

class Labels {
public:
    Labels() {
        for (int i = 0; i < kLabels; ++i) {
            labels_.push_back(TextLabel::create(textOf(i), {.box = {300, 0}}));
            labels_.back()->setPosition({float(i % 8 * 160), float(i / 8 * 28)});
            stage_.scene->addChild(labels_.back());
        }
    }
    void frame(int changing) {
        for (int i = 0; i < changing; ++i)
            labels_[size_t(i) * kLabels / size_t(changing)]->setString(textOf(++next_));
        Stage::frame();
    }

private:
    Stage stage_;
    std::vector<TextLabel*> labels_;
    int next_ = kLabels;
};

}  // namespace

void measureLabels() {
    files().setAssetsFolder(BUILD_FOLDER "/content");
    Labels labels;
    auto [changing, still] = compare(
        50, [&] { return timeOf([&] { labels.frame(20); }); },
        [&] { return timeOf([&] { labels.frame(0); }); });
    report("200 labels of 30 Chinese letters, 20 of them new: a frame", changing, "none of them new", still);
}
