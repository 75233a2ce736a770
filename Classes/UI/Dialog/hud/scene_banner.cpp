#include "Classes/UI/Dialog/hud/scene_banner.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

void SceneBanner::findLabel(const CommonLayer& hud) {
    constexpr int kLabelTag = 4750;
    label_ = hud.find<CTTFLabel>(kLabelTag);
    if (label_) home_ = label_->getPosition();
}

// It drops in, stays for a second and sinks away.
void SceneBanner::showSceneName(const XString& name) {
    const MainGameScene* town = gameApp().mainScene.get();
    if (!label_ || (name.IsEmpty() && !(town && town->mapScene))) return;
    const XString& text = name.IsEmpty() ? town->mapScene->SceneName : name;
    if (text.IsEmpty() || text == shownName_) return label_->setVisible(false);

    shownName_ = text;
    label_->stopAllActions();
    label_->setString(text);
    label_->setOpacity(0);
    label_->setVisible(true);
    const Point height{0, label_->getContentSize().height};
    label_->setPosition(home_ + height);
    label_->runAction(Sequence::create(
        Group::create(FadeIn::create(1), MoveTo::create(1, home_)), Delay::create(1),
        Group::create(FadeOut::create(0.8f), MoveTo::create(0.8f, home_ - height * 0.5f)), Hide::create()));
}

}  // namespace Tarnhold
