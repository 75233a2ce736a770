// How far a login has come. Its answers come one after the other, each to a request of its own, and a second
// login meanwhile would enter the town twice.
#pragma once

#include <cstdint>

namespace Tarnhold {

class LoginProgress {
public:
    enum class Step { none, connecting, loggingIn, makingHero, loadingHero };

    void reach(Step step);
    void heard();  // an answer has come, so that the next one may
    void end() { step_ = Step::none; }
    // After ten silent seconds nothing will come any more.
    Step step() const;
    bool isUnderWay() const { return step() != Step::none; }
    // The line may be dead without a word, as after a long call on a phone: the next try wants a new one.
    bool isGivenUp() const { return step_ != Step::none && !isUnderWay(); }

    bool lacksHero = false;  // the account that logged in last

private:
    Step step_ = Step::none;
    int64_t lastNews_ = 0;
};

LoginProgress& loginProgress();

}  // namespace Tarnhold
