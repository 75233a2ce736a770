// A thread that serves requests, one after the other. It begins with the first of them.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

template <class Request>
class Worker {
public:
    using Lock = std::unique_lock<std::mutex>;
    // Runs on the thread with the mutex locked, and unlocks it for what takes long.
    using Serve = std::function<void(Request, Lock&)>;

    explicit Worker(Serve serve) : serve_(std::move(serve)) {}
    ~Worker() { end(); }

    mutable std::mutex mutex;  // guards the rest, and whatever else its owner shares with the thread
    std::deque<Request> waiting;

    // With the mutex locked.
    void add(Request request) {
        waiting.push_back(std::move(request));
        if (!thread_.joinable()) thread_ = std::thread([this] { run(); });
        wake_.notify_one();
    }
    // Returns when the request in hand has been served. Those that wait are forgotten.
    void end() {
        std::deque<Request> forgotten;  // goes last: it may hold what locks the mutex on its way out
        Lock lock(mutex);
        forgotten.swap(waiting);
        if (!thread_.joinable()) return;
        ending_ = true;
        wake_.notify_one();
        lock.unlock();
        thread_.join();
        lock.lock();
        ending_ = false;
    }

private:
    void run() {
        Lock lock(mutex);
        while (true) {
            wake_.wait(lock, [this] { return ending_ || !waiting.empty(); });
            if (ending_) return;
            Request request = std::move(waiting.front());
            waiting.pop_front();
            serve_(std::move(request), lock);
        }
    }

    const Serve serve_;
    std::condition_variable wake_;
    std::thread thread_;
    bool ending_ = false;
};
