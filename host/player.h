// Plays the game as a script says, one action a line. It ends the run with the script, or at the first line
// that does not hold.
#pragma once

#include <chrono>
#include <string>
#include <vector>

class Player {
public:
    bool open(const std::string& file);
    // Once a frame, ahead of its input.
    void step();
    bool hasFailed() const { return failed_; }

private:
    enum class Outcome { done, unfinished, failed };
    Outcome act(const std::string& line);
    Outcome wait(double seconds);

    std::vector<std::string> lines_;
    size_t next_ = 0;
    std::chrono::steady_clock::time_point lineBegan_;
    bool playing_ = false, failed_ = false;
};
