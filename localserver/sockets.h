// What the server's thread waits for: newcomers, sockets, a point in time, or another thread's bell.
#pragma once

#include <poll.h>

#include <chrono>
#include <cstdint>
#include <vector>

namespace localserver {

using Clock = std::chrono::steady_clock;

// Closes its descriptor. No operation on it blocks.
class Descriptor {
public:
    explicit Descriptor(int descriptor) : descriptor_(descriptor) {}
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    ~Descriptor();

    int descriptor() const { return descriptor_; }

private:
    int descriptor_;
};

// A port of the loopback address.
class Listener : public Descriptor {
public:
    explicit Listener(uint16_t port);  // 0: a free one

    uint16_t port() const { return port_; }  // 0 when it was taken
    int accept() const;                      // -1 when nobody waits

private:
    uint16_t port_ = 0;
};

// Readable from ring() to hush().
class Bell : public Descriptor {
public:
    Bell();

    void ring();
    void hush();
};

class Waiting {
public:
    void add(int descriptor, short events) { wanted_.push_back({descriptor, events, 0}); }
    void add(Clock::time_point time) { until_ = std::min(until_, time); }
    void wait();  // for the first of them

private:
    std::vector<pollfd> wanted_;
    Clock::time_point until_ = Clock::now() + std::chrono::hours(1);
};

}  // namespace localserver
