// TCP connections that can be given up at any moment, also while a name is looked up.
#pragma once

#include <atomic>
#include <string>

struct addrinfo;

// Blocks until the host answers, 15 seconds have passed or `stop` becomes true. The socket doesn't block; the
// caller closes it. -1 without a connection.
int connectTcp(const char* host, int port, const std::atomic<bool>& stop);
// To whichever of these addresses answers first. One that is silent holds nobody up.
int connectTcp(const addrinfo* addresses, const std::atomic<bool>& stop);

// The first IPv4 address of a host as text; empty when it has none.
std::string resolveHost(const char* host, const std::atomic<bool>& stop);

// Waits for one of the poll events, POLLIN or POLLOUT. False when it doesn't come in time or `stop` becomes
// true.
bool waitForSocket(int socket, short events, int milliseconds, const std::atomic<bool>& stop);

// Sends everything and returns size. When the peer is gone or takes nothing for 5 seconds: what was sent,
// with the top bit set.
int sendAll(int socket, const void* from, int size, const std::atomic<bool>& stop);

// Takes what is there, or comes in time. 0 when the peer has closed, -1 when the connection is broken or
// silent.
int receiveSome(int socket, void* to, int size, int milliseconds, const std::atomic<bool>& stop);
