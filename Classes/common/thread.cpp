// One job on a thread of its own.
#include "Classes/common/thread.h"

#include <system_error>

namespace Tarnhold {

Thread::~Thread() {
    if (thread_.joinable()) thread_.detach();
}

bool Thread::Start(const Tovic::Delegate<void()>& job) {
    if (!job || thread_.joinable()) return false;
    try {
        thread_ = std::thread(job);
    } catch (const std::system_error&) {
        return false;
    }
    return true;
}

int Thread::Join() {
    if (!thread_.joinable()) return -1;
    thread_.join();
    return 0;
}

}  // namespace Tarnhold
