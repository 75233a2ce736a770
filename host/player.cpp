// Reads the script and carries out its lines.
#include "host/player.h"

#include <cstdlib>
#include <fstream>

#include "engine/director.h"
#include "engine/image.h"
#include "engine/view.h"
#include "foundation/log.h"

using Clock = std::chrono::steady_clock;

bool Player::open(const std::string& file) {
    std::ifstream script(file);
    if (!script) {
        logLine("can't read the script %s", file.c_str());
        return false;
    }
    for (std::string line; std::getline(script, line);) {
        lines_.push_back(line.substr(0, line.find('#')));
    }
    lineBegan_ = Clock::now();
    return playing_ = true;
}

void Player::step() {
    if (!playing_ || engine::director().isEndRequested()) return;
    Outcome outcome = next_ < lines_.size() ? act(lines_[next_]) : Outcome::done;
    if (outcome == Outcome::unfinished) return;
    lineBegan_ = Clock::now();
    failed_ = outcome == Outcome::failed;
    if (failed_) logLine("line %zu of the script does not hold: %s", next_ + 1, lines_[next_].c_str());
    if (++next_ >= lines_.size() || failed_) engine::director().requestEnd();
}

Player::Outcome Player::act(const std::string& line) {
    size_t start = line.find_first_not_of(' ');
    if (start == std::string::npos) return Outcome::done;
    size_t space = line.find(' ', start);
    std::string verb = line.substr(start, space - start);
    std::string object = space == std::string::npos ? "" : line.substr(line.find_first_not_of(' ', space));
    if (verb == "wait") return wait(atof(object.c_str()));
    if (verb == "shot") {
        auto picture = engine::view().takePicture();
        return picture && picture->savePng(object.c_str()) ? Outcome::done : Outcome::failed;
    }
    return Outcome::failed;
}

Player::Outcome Player::wait(double seconds) {
    bool over = Clock::now() - lineBegan_ >= std::chrono::duration<double>(seconds);
    return over ? Outcome::done : Outcome::unfinished;
}
