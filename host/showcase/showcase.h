// The program without a game: a street, its people and a bag, which use every part of the engine.
#pragma once

#include "engine/application.h"
#include "host/showcase/belongings.h"

namespace showcase {

class Showcase : public engine::Application {
public:
    bool onLaunch() override;
    int PlaySound(const XString& file, bool loop) override;

private:
    Belongings hero_;
};

}  // namespace showcase
