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
    bool isOpen = true;
};

Mailbox& mailbox() {
    static Mailbox& instance = *new Mailbox;
    return instance;
}

}  // namespace

void postToMainThread(std::function<void()> call) {
    std::lock_guard lock(mailbox().mutex);
    if (mailbox().isOpen) mailbox().calls.push_back(std::move(call));
}

// What a call posts itself waits for the next frame.
void runPostedCalls() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(mailbox().mutex);
        calls.swap(mailbox().calls);
    }
    for (auto& call : calls) {
        call();
    }
}

void acceptPostedCalls(bool on) {
    std::vector<std::function<void()>> dropped;  // destroyed without the lock: their ends may post again
    std::lock_guard lock(mailbox().mutex);
    mailbox().isOpen = on;
    if (!on) dropped.swap(mailbox().calls);
}

}  // namespace engine
