// Calls that other threads hand to the main thread.
#include <mutex>
#include <vector>

#include "engine/platform.h"

namespace engine {

namespace {

// Never destroyed: loader threads post until the process ends.
struct Mailbox {
    std::mutex mutex;
    std::vector<std::function<void()>> calls;
};

Mailbox& mailbox() {
    static Mailbox& instance = *new Mailbox;
    return instance;
}

std::vector<std::function<void()>> takeCalls() {
    std::lock_guard lock(mailbox().mutex);
    return std::exchange(mailbox().calls, {});
}

}  // namespace

void postToMainThread(std::function<void()> call) {
    std::lock_guard lock(mailbox().mutex);
    mailbox().calls.push_back(std::move(call));
}

// What a call posts itself waits for the next frame.
void runPostedCalls() {
    for (auto& call : takeCalls()) {
        call();
    }
}

void dropPostedCalls() {
    takeCalls();
}

}  // namespace engine
