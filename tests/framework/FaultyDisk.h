#pragma once

#include <atomic>
#include <limits>

namespace keepfront {

// Lets the disk refuse all that would change it, after as many changes as a test likes. For what comes later,
// a program that is refused everything is one that was killed there.
class FaultyDisk {
public:
    explicit FaultyDisk(int changes) { left = changes; }
    ~FaultyDisk() { left = std::numeric_limits<int>::max(); }
    static bool HasRefused() { return left < 0; }
    static void Stop() { left = 0; }  // from now on

    static bool Takes() { return --left >= 0; }

private:
    static inline std::atomic<int> left = std::numeric_limits<int>::max();
};

}  // namespace keepfront
