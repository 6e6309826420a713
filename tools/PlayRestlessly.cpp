// Plays as one who presses anything at any frame, and tells what shouldn't have happened: play-restlessly
// [FIRST] [COUNT] [PRESSES]. Each number is another player; the same one always does the same. Who asks for a
// single one reads all that he does.

#include "tools/RestlessPlayer.h"

#include <csignal>
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace keepfront;

static void Play(int32_t number, int presses, bool isTelling) {
    RestlessPlayer player(number);
    player.isTelling = isTelling;
    player.Play(presses);
    for (auto& fault : player.Faults())
        fmt::print("\n{} in frame {}: {}\n    {}\n    {}\n", number, fault.frame, fault.rule, fault.what,
                   fault.presses);
    fmt::print("{}: {} frames, {} faults\n", number, player.Frames(), player.Faults().size());
}

int main(int count, char** arguments) {
    auto argument = [&](int index, int otherwise) {
        return count > index ? std::atoi(arguments[index]) : otherwise;
    };
    const int first = argument(1, 1), players = argument(2, 1), presses = argument(3, 1000);
    if (first < 1 || players < 1 || presses < 1) {
        fmt::print(stderr, "usage: play-restlessly [FIRST] [COUNT] [PRESSES]\n");
        return 2;
    }
    for (int number = first; number < first + players; number++) {
        if (pid_t child = fork(); child > 0) {  // a crash ends only one of them
            int status = 0;
            waitpid(child, &status, 0);
            if (WIFSIGNALED(status)) fmt::print("{}: ended by {}\n", number, strsignal(WTERMSIG(status)));
            std::filesystem::remove_all(RestlessPlayer::FolderOf(child));
            std::fflush(stdout);
            continue;
        }
        Play(number, presses, players == 1);
        std::fflush(stdout);
        _exit(0);
    }
}
