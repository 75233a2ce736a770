// The first screen of every run. It brings the game's files up to date, and leads to the login screen.
#pragma once

#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create() { return engine::make<CDownloadScene>(); }  // null without its layout
    bool init() override;
};

}  // namespace Tarnhold
