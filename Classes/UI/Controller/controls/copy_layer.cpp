// Hosts a map inside a dialog.
#include "Classes/UI/Controller/controls/copy_layer.h"

#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/app/GameApp.h"

namespace Tarnhold {

bool CopyLayer::init() {
    setTouchFlags(engine::touch::kItemWord & ~engine::touch::kSearchChildren);
    if (const auto& visible = gameApp().uiRoots[0]) setContentSize(visible->getContentSize());
    return true;
}

bool CopyLayer::LoadScene(const XString& path) {
    if (scene_) scene_->DetachScene();
    scene_ = REF(new SceneWithRole);
    scene_->AttachScene(this);
    if (!scene_->LoadScene(path)) scene_.reset();
    return bool(scene_);
}

uint32_t CopyLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch*) {
    if (const auto scene = scene_; scene && event == engine::touch::kClick)
        scene->set_SelectedUnit(scene->HitTest(point).shape.get());
    return event & getTouchFlags();
}

}  // namespace Tarnhold
