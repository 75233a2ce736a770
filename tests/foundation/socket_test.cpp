// A host with several addresses, of which some are dead.
#include "foundation/socket.h"

#include <netdb.h>

#include <chrono>
#include <filesystem>

#include "tests/foundation/loopback.h"

using namespace std::chrono_literals;

namespace {

// Whether one of these ports of this machine answers.
bool connects(std::initializer_list<int> ports) {
    addrinfo wanted = {}, *addresses = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    for (addrinfo** end = &addresses; int port : ports) {
        EXPECT_EQ(getaddrinfo("127.0.0.1", std::to_string(port).c_str(), &wanted, end), 0);
        end = &(*end)->ai_next;
    }
    const int socket = connectTcp(addresses, false);
    freeaddrinfo(addresses);
    const bool isUp = send(socket, "!", 1, MSG_NOSIGNAL) == 1;
    if (socket >= 0) close(socket);
    return isUp;
}

TEST(ConnectTcp, ADeadAddressHoldsNobodyUp) {
    constexpr int kRefused = 0;
    Listener living, silent;
    silent.fallSilent();
    const auto descriptors = [] {
        return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
    };
    const auto before = descriptors();
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(connects({silent.port(), silent.port(), living.port()}));
    EXPECT_TRUE(connects({kRefused, living.port(), silent.port()}));
    EXPECT_TRUE(connects({living.port(), kRefused}));
    EXPECT_FALSE(connects({kRefused, kRefused}));
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s) << "each silent one has 15 s";
    EXPECT_EQ(descriptors(), before);
}

}  // namespace
