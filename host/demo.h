// A plain stage, to see that the engine runs.
#pragma once

#include "engine/application.h"

class Demo : public engine::Application {
public:
    bool onLaunch() override;
};
