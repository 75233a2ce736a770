// A real HTTP server on this machine that says exactly what a test tells it to.
#pragma once

#include <chrono>
#include <semaphore>
#include <string>
#include <thread>
#include <vector>

#include "tests/foundation/loopback.h"

// Gives one answer a connection, piece by piece, and closes. An answer without pieces never comes.
class HttpServer {
public:
    using Pieces = std::vector<std::string>;
    static constexpr const char* kPause = "";  // as a piece: nothing more is sent until goOn()

    explicit HttpServer(std::vector<Pieces> answers) : answers_(std::move(answers)) {}
    ~HttpServer() { requests(); }

    void goOn() { pause_.release(); }

    int port() const { return listener_.port(); }
    std::string url(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port()) + path;
    }

    // Ends the server. The first line of each request, and its range; uploads whole.
    std::vector<std::string> requests() {
        listener_.stop();
        pause_.release(100);
        if (thread_.joinable()) thread_.join();
        return requests_;
    }

private:
    void serve() {
        for (const Pieces& answer : answers_) {
            int client = listener_.accept();
            if (client < 0) return;
            std::string request;
            char buffer[2000];
            for (ssize_t got; !request.ends_with("\n\n") && !request.ends_with("\n\r\n");
                 request.append(buffer, size_t(got))) {
                if ((got = recv(client, buffer, sizeof buffer, 0)) <= 0) break;
            }
            size_t range = request.find("Range:");
            requests_.push_back(request.substr(0, request.find(" HTTP/1.1")));
            if (range != request.npos)
                requests_.back() += request.substr(range + 6, request.find('\n', range) - range - 6);
            for (const std::string& piece : answer) {
                if (piece == kPause) pause_.acquire();
                send(client, piece.data(), piece.size(), MSG_NOSIGNAL);
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
            if (answer.empty()) recv(client, buffer, 1, 0);
            if (request.starts_with("PUT")) {
                for (ssize_t got; (got = recv(client, buffer, sizeof buffer, 0)) > 0;)
                    requests_.back().append(buffer, size_t(got));
            }
            close(client);
        }
    }

    std::vector<Pieces> answers_;
    std::vector<std::string> requests_;
    std::counting_semaphore<> pause_{0};
    Listener listener_;
    std::thread thread_{[this] { serve(); }};
};

inline std::string httpAnswer(const std::string& status, size_t length, const std::string& content,
                              const std::string& more = "") {
    return "HTTP/1.1 " + status + "\r\nServer: test\r\n" + more +
           "Content-Length: " + std::to_string(length) + "\r\n\r\n" + content;
}
