/*
 * Spreads numbered plays over forked child processes that draw their numbers from one shared
 * counter, or runs a single play in a child and waits for it.
 */
#include "bench/balance/Workers.h"

#include <atomic>
#include <fmt/format.h>
#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace keepfront {

std::filesystem::path Workers::Saves() {
    return std::filesystem::temp_directory_path() / fmt::format("keepfront-balance-{}", getpid());
}

const std::filesystem::path& Workers::Results() {
    static const std::filesystem::path folder = Saves();  // the worker's parent has made it
    return folder;
}

static int Processors() {
    cpu_set_t allowed;
    return sched_getaffinity(0, sizeof allowed, &allowed) == 0 ? CPU_COUNT(&allowed) : 1;
}

void Workers::Share(size_t count, const std::function<void(size_t)>& play) {
    std::filesystem::create_directories(Results());
    // Forked children get copies of ordinary memory, so the counter needs a shared mapping. With a
    // count of 3 they draw 0, 1 and 2 once each.
    void* shared =
        mmap(nullptr, sizeof(std::atomic<size_t>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto& next = *new (shared) std::atomic<size_t>(0);
    for (int worker = 0; worker < Processors(); worker++) {
        if (fork() != 0) continue;
        for (size_t i; (i = next++) < count;) play(i);
        // Ends the child here, or it would go on with the parent's loop and fork children of its
        // own.
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }
}

void Workers::Try(const std::function<void()>& play) {
    if (fork() == 0) {
        play();
        _exit(0);
    }
    wait(nullptr);
}

}  // namespace keepfront
