// The first screen of every run. It leads to the login screen.
#pragma once

#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create() { return engine::make<CDownloadScene>(); }
    bool init() override;

private:
    void finish();
};

}  // namespace Tarnhold
