// TCP connections that can be given up at any moment, also while a name is looked up.
#pragma once

#include <atomic>

// Blocks until the host answers, 15 seconds have passed or `stop` becomes true. The socket doesn't block; the
// caller closes it. -1 without a connection.
int connectTcp(const char* host, int port, const std::atomic<bool>& stop);

// Waits for one of the poll events, POLLIN or POLLOUT. False when it doesn't come in time or `stop` becomes
// true.
bool waitForSocket(int socket, short events, int milliseconds, const std::atomic<bool>& stop);
