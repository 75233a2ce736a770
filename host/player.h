// Plays the game as a person would: looks at the screen, taps, drags and types what a script says.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "host/screen.h"
#include "host/script.h"
#include "host/wanderer.h"

class Player {
public:
    // False when the script can't be played; then the log says why.
    bool open(const std::string& script);
    void take(const std::string& name, std::vector<Step> steps);
    // Plays all of it, up to the first line that does not hold: that one is told, with what is on the screen,
    // and a picture is left. `nextFrame` lets one frame pass; pictures go to a folder.
    bool play(const std::function<void()>& nextFrame, const std::string& pictures);
    // The `nextFrame` of a game that is drawn into memory: time flies.
    static constexpr double kFrame = 1 / 60.0;  // s
    void passUnwatchedFrame() const;
    // For each scene that came, the real time since his last tap or the start: a line each.
    const std::string& getWaits() const { return waits_; }

private:
    using Clock = std::chrono::steady_clock;

    void noteScene();

    // Each gives what is wrong, or nothing.
    std::string carryOut(const Step& step);
    std::string repeat(const Step& until, size_t& next);
    std::string tap(const Step& step);
    std::string drag(const Step& step);
    std::string type(const Step& step);
    std::string roam(const Step& step);
    std::string takePicture(const std::string& name) const;

    std::string find(const Spot& place, double patience, engine::Point& pixel);
    std::string findSeen(const Spot& place, double patience, engine::Point& pixel);  // for long enough
    using Look = std::function<std::string(const Screen&)>;
    std::string await(double seconds, const Target& thing, const Look& look);
    void passUntilNextLook();
    void pass(double seconds);
    void passUntil(int64_t time);
    void report(const Step& step, const std::string& trouble) const;

    std::string script_, pictures_;
    std::vector<Step> steps_;
    std::function<void()> nextFrame_;
    engine::Weak<engine::Node> scene_;
    Clock::time_point waitsSince_ = Clock::now();
    const char* waitsAfter_ = "the start";
    std::string waits_;
    int64_t nextTap_ = 0;               // ms
    std::optional<Wanderer> wanderer_;  // from his first roaming on
    bool roams_ = false;
    std::map<size_t, int64_t> loopsSince_;  // ms, by their again
    bool waiting_ = false;                  // he is looking out for something that has not come yet
    bool clockMatters_ = false;             // he has set it, and waits for an hour
};
