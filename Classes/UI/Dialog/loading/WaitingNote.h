// Stands in the place of a control while the game waits for something: a wheel turns beside words that say
// for what. A wait of less than half a second shows nothing.
#pragma once

#include <functional>

#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class WaitingNote : public CommonNode {
public:
    // A literal, asked for in every frame; null when nothing is awaited.
    using Doing = std::function<const char*()>;

    // For as long as the screen lives.
    static void attach(engine::Node& screen, engine::Node& place, const Doing& doing);
    // For what the server sends once the screen is open.
    static void attachWhile(const std::function<bool()>& loads, engine::Node& screen, engine::Node& place);

    void update(float dt) override;

private:
    void say(const char* text);

    Doing doing_;
    engine::Node* place_ = nullptr;
    const char* shown_ = nullptr;
    float waited_ = 0;
};

// What a login is doing.
const char* doingOfLogin();

}  // namespace Tarnhold
