#pragma once

#include <string>

namespace keepfront {

// Asks whether a machine in the network answers: connects to it, says nothing and leaves.
class Ping {
public:
    // A numeric address with a port: "192.0.2.1:443", "[2001:db8::1]:443". Names are not looked up, for that
    // could take long; what is no address never answers.
    explicit Ping(const std::string& address);
    ~Ping();
    Ping(const Ping&) = delete;
    Ping& operator=(const Ping&) = delete;

    bool IsDone() const;

private:
    int connection = -1;
};

}  // namespace keepfront
