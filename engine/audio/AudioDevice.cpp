#include "engine/audio/AudioDevice.h"

#include "engine/Application.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"

#include <SDL.h>

namespace keepfront {

constexpr float FirstWait = 2, LongestWait = 60, Proof = 5;  // in seconds

// Sound fails when its device is pulled out or its server ends. It is looked for again, ever less often. Some
// open and fail at once: one that hasn't lasted isn't back, and the log says nothing of it.
struct OpenDevice {
    SDL_AudioDeviceID id = 0;
    bool isWanted = false, isPaused = true;
    bool isMissed = false;  // the log says so
    float lasted = 0, wait = FirstWait, untilNext = 0;

    ~OpenDevice() { Close(); }
    void Close() {
        if (!id) return;
        SDL_CloseAudioDevice(id);  // waits until its thread is done with the mixer
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        id = 0;
    }
    void Wait() {
        untilNext = wait;
        wait = std::min(2 * wait, LongestWait);
    }
};
static ProcessState<OpenDevice> device;

static void TryToOpen() {
    AudioMixer& mixer = AudioMixer::Instance();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    SDL_AudioSpec wanted{};
    wanted.freq = AudioMixer::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = &mixer;
    wanted.callback = [](void* to, Uint8* bytes, int count) {
        static_cast<AudioMixer*>(to)->Render({reinterpret_cast<float*>(bytes), count / sizeof(float)});
    };
    device->id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    device->isPaused = true;
    device->lasted = 0;
    if (!device->id) return SDL_QuitSubSystem(SDL_INIT_AUDIO);
    mixer.SetDevice(true);
}

static void LookAgain() {
    OpenDevice& sound = *device;
    if (sound.id && SDL_GetAudioDeviceStatus(sound.id) == SDL_AUDIO_STOPPED) {
        if (!std::exchange(sound.isMissed, true)) Log::Info("The sound is gone");
        sound.Close();
        AudioMixer::Instance().SetDevice(false);
        sound.Wait();
    }
    if (sound.id) {
        if (sound.isPaused || (sound.lasted += Time::RealDelta()) < Proof) return;
        sound.wait = FirstWait;
        if (std::exchange(sound.isMissed, false)) Log::Info("The sound is back");
    } else if ((sound.untilNext -= Time::RealDelta()) <= 0) {
        TryToOpen();
        if (!sound.id) sound.Wait();
    }
}

void AudioDevice::Open() {
    AudioMixer::Instance();  // first: it must outlive the device
    if (device->id) return;
    TryToOpen();
    device->isWanted = true;
    if (device->id) return;
    device->isMissed = true;
    device->Wait();
    Log::Info("There is no sound: {}", SDL_GetError());
}

void AudioDevice::Update() {
    if (device->isWanted) LookAgain();
    if (!device->id) return AudioMixer::Instance().Advance(Time::RealDelta());
    if (const bool paused = Application::IsPaused(); paused != device->isPaused)
        SDL_PauseAudioDevice(device->id, device->isPaused = paused);
}

}  // namespace keepfront
