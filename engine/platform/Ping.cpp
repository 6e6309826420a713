/*
 * Starts a TCP connection without waiting for it, and IsDone looks at its state whenever asked.
 * The socket stays open until the Ping is destroyed.
 */
#include "engine/platform/Ping.h"

#include <cerrno>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace keepfront {

Ping::Ping(const std::string& address) {
    size_t colon = address.rfind(':');
    if (colon == std::string::npos) return;
    std::string host = address.substr(0, colon);
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), address.c_str() + colon + 1, &wanted, &found) != 0) return;
    connection = socket(found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // A connection that doesn't block usually reports EINPROGRESS here, which means it is under
    // way. Any other error leaves -1.
    if (connection >= 0 && connect(connection, found->ai_addr, found->ai_addrlen) != 0 &&
        errno != EINPROGRESS) {
        close(connection);
        connection = -1;
    }
    freeaddrinfo(found);
}

Ping::~Ping() {
    if (connection >= 0) close(connection);
}

// A refused connection can be written to as well, but says more than that.
bool Ping::IsDone() const {
    pollfd state{connection, POLLOUT, 0};
    // The 0 makes poll return at once. It passes over a connection of -1, so a Ping that never
    // started stays unanswered.
    return poll(&state, 1, 0) == 1 && state.revents == POLLOUT;
}

}  // namespace keepfront
