#include "engine/audio/AudioDevice.h"
#include "engine/platform/SdlInput.h"
#include "tests/Stage.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace keepfront {
namespace {

// The device is a pipe: it opens when somebody listens, and stands still as soon as he takes no more.
TEST(AudioDevice, KeepsNobodyWaitingWhileItHangs) {
    alarm(60);  // ends whoever waits all the same
    Stage stage;
    const std::string pipe = stage.folder / "pipe";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    SDL_LogSetPriority(SDL_LOG_CATEGORY_AUDIO, SDL_NUM_LOG_PRIORITIES);  // it warns of files
    for (auto& [name, value] : {std::pair("SDL_AUDIODRIVER", std::string("disk")),
                                {"SDL_DISKAUDIOFILE", pipe},
                                {"SDL_AUDIO_DISK_OUTPUT_FILE", pipe}}) {
        setenv(name, value.c_str(), 1);
        SDL_SetHintWithPriority(name, value.c_str(), SDL_HINT_OVERRIDE);
    }

    AudioDevice::Open();
    stage.Frames(3);
    stage.Restart();  // while it still opens

    const int listener = open(pipe.c_str(), O_RDONLY);
    char sound[4096];
    auto listenToTheEnd = [&] {
        while (read(listener, sound, sizeof sound) > 0) {
        }
    };
    listenToTheEnd();
    AudioDevice::Open();
    while (read(listener, sound, sizeof sound) == 0) stage.Frames(1);
    stage.Restart();  // while it plays
    listenToTheEnd();
    close(listener);
    alarm(0);
}

}  // namespace
}  // namespace keepfront
