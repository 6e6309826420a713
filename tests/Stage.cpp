/*
 * Runs the whole program for a test, frame by frame on a held clock, with a temporary data folder.
 * The folder and the gathered errors outlive a Restart, while the program itself is ended and
 * begun anew.
 */
#include "tests/Stage.h"

#include "engine/core/Files.h"
#include "engine/core/Time.h"

#include <unistd.h>

namespace keepfront {

// In memory where there is such a place: tests have no reason to wait for a disk.
static std::filesystem::path ShortLived() {
    return access("/dev/shm", W_OK) == 0 ? "/dev/shm" : std::filesystem::temp_directory_path();
}

Stage::Stage() {
    std::string name = (ShortLived() / "keepfront-XXXXXX").string();
    // mkdtemp writes the chosen name over the X's, so it needs a buffer of its own to change.
    folder = mkdtemp(name.data());
    Begin();
}

Stage::~Stage() {
    Program::End();
    std::filesystem::remove_all(folder);
}

void Stage::Begin() {
    Program::Begin();
    Time::Hold();
    Folders::SetData(folder);
    Log::ShowFrom(static_cast<LogKind>(3));
    Log::OnLine().Add([this](LogKind kind, const std::string& line, const Object*) {
        if (kind != LogKind::Info) errors.push_back(line);
    });
}

void Stage::Run(float seconds) { Frames(static_cast<int>(std::ceil(seconds / FrameTime - 0.001f))); }

void Stage::Frames(int count) {
    for (int i = 0; i < count; i++) Program::Frame(FrameTime);
}

void Stage::Restart() {
    Program::End();
    Begin();
}

}  // namespace keepfront
