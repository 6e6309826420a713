#include "engine/audio/AudioDevice.h"

#include "engine/Application.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"

#include <SDL.h>

namespace keepfront {

struct OpenDevice {
    SDL_AudioDeviceID id = 0;
    bool isPaused = true;
    ~OpenDevice() {
        if (!id) return;
        SDL_CloseAudioDevice(id);  // waits until its thread is done with the mixer
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};
static ProcessState<OpenDevice> device;

void AudioDevice::Open() {
    AudioMixer& mixer = AudioMixer::Instance();  // first: it must outlive the device
    if (device->id) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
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
        if (!device->id) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    if (!device->id) return Log::Info("There is no sound: {}", SDL_GetError());
    mixer.SetDevice(true);
}

void AudioDevice::Update() {
    if (!device->id) return AudioMixer::Instance().Advance(Time::RealDelta());
    if (const bool paused = Application::IsPaused(); paused != device->isPaused)
        SDL_PauseAudioDevice(device->id, device->isPaused = paused);
}

}  // namespace keepfront
