// One job on a thread of its own.
#pragma once

#include <thread>

#include "foundation/delegate.h"

namespace Tarnhold {

class Thread {
public:
    Thread() = default;
    ~Thread();  // lets a job that was not joined run on

    // False without a job, and while an earlier one has not been joined, even if it has ended.
    bool Start(const Tovic::Delegate<void()>& job);
    int Join();  // 0 when there was a thread to wait for

private:
    std::thread thread_;
};

}  // namespace Tarnhold
