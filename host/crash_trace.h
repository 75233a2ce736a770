// What the log keeps of a crash: the calls that led to it. The README tells how to find their lines.
#pragma once

#include <execinfo.h>
#include <signal.h>
#include <unistd.h>

#include <initializer_list>
#include <utility>

#include "foundation/log.h"

// It may crash itself, or wait for what another thread never gives back. The program still ends by the signal
// of its first crash.
inline void tellOfCrash(int number) {
    static volatile int first = 0;
    thread_local bool isTelling = false;
    if (first == 0) first = number;
    if (number != SIGALRM && !std::exchange(isTelling, true)) {
        alarm(5);
        logLine("Crashed by signal %d in the first of these calls:", number);
        void* calls[64];
        const int count = backtrace(calls, 64);
        // This function and the kernel's come first, then the fault. For the others it tells where they go
        // on, which may be another line.
        constexpr int kFault = 2;
        for (int i = kFault + 1; i < count; ++i)
            calls[i] = static_cast<char*>(calls[i]) - 1;
        backtrace_symbols_fd(calls + kFault, count - kFault, STDERR_FILENO);
    }
    signal(first, SIG_DFL);
    raise(first);
}

inline void traceCrashes() {
    struct sigaction action {};
    sigaction(SIGSEGV, nullptr, &action);
    if (action.sa_handler != SIG_DFL) return;  // a sanitizer tells more

    void* call;
    backtrace(&call, 1);  // loads what it needs, while it still can
    // The main thread's own may be full. Other threads end silently then.
    static char stack[64 << 10];
    const stack_t spare = {stack, 0, sizeof stack};
    sigaltstack(&spare, nullptr);
    action.sa_handler = tellOfCrash;
    action.sa_flags = SA_ONSTACK | SA_NODEFER;
    for (int number : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGALRM})
        sigaction(number, &action, nullptr);
}
