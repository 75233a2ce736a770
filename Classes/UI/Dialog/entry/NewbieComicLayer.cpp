// The steps of a comic's panel. A tap completes the caption or goes on; without one the reader gets a while.
#include "Classes/UI/Dialog/entry/NewbieComicLayer.h"

#include <cmath>

#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/entry/NewbieScenes.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "engine/actions.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kFirstPictureTag = 1000, kCaptionTag = 2000;
constexpr float kSecondsToRead = 3;

XString elementOf(int panel) {
    return "NewbieCommicLayer" + numberText(panel);
}

}  // namespace

bool NewbieComicLayer::initialize(int panel) {
    panel_ = panel;
    const XmlNode* script = gameApp().configDoc.FindFirstNode(elementOf(panel));
    if (!script) return false;
    for (int step = 0; step < script->attribCount() / 2; ++step) {
        steps_.push_back({script->FindAttribValue("Action" + numberText(step)),
                          script->FindAttribValue("Sound" + numberText(step)),
                          find(kFirstPictureTag + step)});
    }
    caption_ = find<CTalkLabel>(kCaptionTag);
    if (caption_) caption_->setListener(this, &NewbieComicLayer::stopTalkcallback);
    PlayStep(0);
    return true;
}

void NewbieComicLayer::PlayStep(int step) {
    step_ = step;
    unschedule(&NewbieComicLayer::updateLabel);
    gameApp().StopAllSounds();
    if (step < std::ssize(steps_)) {
        if (!animate(steps_[size_t(step)])) awaitsFirstAnimation_ = false;
    } else if (auto* comic = dynamic_cast<NewbieComicScene*>(getParent())) {
        comic->ShowLayer(panel_ + 1);
    }
}

bool NewbieComicLayer::animate(const Step& step) {
    if (!step.picture || step.action.IsEmpty()) return false;
    engine::Action* action = UIXMLMgr::createActionFromString(step.action, step.picture);
    if (!action) {
        logLine("UIXMLMgr::createActionFromString: cannot create action for node=[%s -- %d]",
                elementOf(panel_).c_str(), step_);
        return false;
    }
    const bool ends = std::isfinite(action->getDuration());
    auto* end = engine::Call::create(this, &NewbieComicLayer::callbackAnimationEnd);
    step.picture->runAction(engine::Sequence::create(action, end))->setTag(step_);
    if (!ends) callbackAnimationEnd();  // a picture that moves for ever has its caption at once
    if (!step.sound.IsEmpty()) gameApp().PlaySound(step.sound, false);
    return true;
}

void NewbieComicLayer::callbackAnimationEnd() {
    awaitsFirstAnimation_ = false;
    const ComicDes* row = rowOrLast(screenTables().comicTexts, panel_ + 1);  // row 0 is the header
    if (!caption_ || !row) return;
    caption_->setTalkMode(true);
    caption_->setString(row->text);
}

void NewbieComicLayer::stopTalkcallback(engine::Node*) {
    schedule(&NewbieComicLayer::updateLabel, 0, 1, kSecondsToRead);
}

void NewbieComicLayer::updateLabel(float) {
    if (caption_->isFinished()) PlayStep(step_ + 1);
}

uint32_t NewbieComicLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (event == engine::touch::kClick && !awaitsFirstAnimation_)
        caption_ && !caption_->isFinished() ? caption_->stopTalk() : PlayStep(step_ + 1);
    return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
}

void NewbieComicLayer::backKeyPressed() {
    gameApp().StopAllSounds();
    gameApp().SwitchTo_LoginScene(false);
}

}  // namespace Tarnhold
