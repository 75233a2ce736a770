// What a damaged line or a server gone mad can say: frames of all messages, whose values the game may well
// believe, and some that are broken. The same seed tells the same.
#pragma once

#include <random>
#include <set>

#include "localserver/frame_maker.h"

namespace localserver {

using namespace Tarnhold;

class Storm : public FrameMaker {
public:
    explicit Storm(unsigned seed) : chance_(seed) {}

    // Nonsense goes along with what the server really says, and takes its names and numbers from there.
    void joinIn(std::vector<Bytes>& answers);

    Bytes lie(uint16_t id);
    uint16_t anyId();
    // From now on so many of eight numbers are this one.
    void insist(int64_t number, size_t ofEight) { favourite_ = number, insistence_ = ofEight; }
    size_t below(size_t bound) { return chance_() % bound; }

    static const std::vector<uint16_t> kAllIds;
    // Messages with which a server may rightly send the hero away, or cut the line.
    static const std::set<uint16_t> kSendingAway;

private:
    struct Notes;

    template <class T>
    const T& oneOf(const std::vector<T>& values) {
        return values[below(values.size())];
    }
    static size_t rarityOf(uint16_t id);
    void damage(Bytes& frame);
    int64_t nextNumber() override;
    std::string nextText() override;
    _GUID nextGuid() override;

    std::mt19937 chance_;
    bool isWild_ = false;  // this message's numbers are beyond all bounds
    int64_t favourite_ = 0;
    size_t insistence_ = 0;
    std::vector<int64_t> numbers_ = {0};
    std::vector<std::string> texts_ = {"",      "Lin",     "Wu",   "\xE6\x9E\x97", "Skill",
                                       "Guild", "Mission", "Home", "LossItem"};
    std::vector<_GUID> guids_ = {{}};
};

}  // namespace localserver
