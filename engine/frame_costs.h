// What the frames of a run have cost the game itself: without waiting, and without the work of the display.
#pragma once

#include <array>
#include <cstdint>

namespace engine {

class FrameCosts {
public:
    void add(double milliseconds, int drawCalls);

    int getFrames() const { return frames_; }
    double getMean() const { return frames_ ? sum_ / frames_ : 0; }  // milliseconds
    // The time that this share of the frames (0..1) did not exceed.
    double getPercentile(double share) const;
    double getDrawCalls() const { return frames_ ? double(drawCalls_) / frames_ : 0; }  // a frame

private:
    static constexpr double kStep = 0.01;  // milliseconds a column; the last one takes all that is longer

    int frames_ = 0;
    double sum_ = 0, longest_ = 0;
    int64_t drawCalls_ = 0;
    std::array<int, 10000> columns_{};
};

}  // namespace engine
