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
    static constexpr float kPatience = 0.5f;  // s, before it says anything
    // For a place that has nothing true to say before the server's answer: it is hidden at once or, where the
    // player sees the former page, with the first word of the note. An empty page would only blink.
    static void attachWhile(const std::function<bool()>& loads, engine::Node& screen, engine::Node& place,
                            float hidesAfter = 0);
    // The same until all is answered that has been asked up to now. Without a place the note stands in the
    // middle of the screen.
    static void awaitAnswers(engine::Node& screen, engine::Node* place, float hidesAfter = 0);
    // In town, for a dialog that opens with the answer, or with the last of several: each may bring the next
    // question. It stays closed when the player takes it back, or closes the dialog in which he asked.
    static void awaitDialog();
    static bool takeBackDialog();  // false when none is awaited

    void update(float dt) override;

private:
    static WaitingNote* attach(engine::Node& screen, engine::Node* place);
    static WaitingNote* findAt(const engine::Node& screen, const engine::Node* place);
    static WaitingNote* attachOnce(engine::Node& screen, engine::Node* place);
    void say(const char* text);

    Doing doing_;
    engine::Node* place_ = nullptr;
    const char* shown_ = nullptr;
    float waited_ = 0, hidesAfter_ = kPatience;
    bool hides_ = false;
    uint32_t awaited_ = 0;  // the latest of the requests
};

// What a login is doing.
const char* doingOfLogin();

}  // namespace Tarnhold
