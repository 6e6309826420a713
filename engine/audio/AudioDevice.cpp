#include "engine/audio/AudioDevice.h"

#include "engine/Application.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"

#include <SDL.h>
#include <future>
#include <thread>

namespace keepfront {

using namespace std::chrono_literals;

constexpr float FirstWait = 2, LongestWait = 60, Proof = 5;  // in seconds

// A device, from its opening until it is closed. A sound server may let either wait, even for ever, so both
// happen on a thread of their own. That one may outlive the game: it owns all that it touches but the mixer,
// and that only until the game leaves.
class Playback {
public:
    std::atomic<bool> isOpen = false, isPaused = false;
    std::string failure;  // why it has ended

    void Run() {
        static std::mutex one;  // after the other, also those of two programs in a process
        std::scoped_lock lock(one);
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
            failure = SDL_GetError();
            return;
        }
        if (const SDL_AudioDeviceID id = Open()) {
            SDL_PauseAudioDevice(id, false);
            isOpen = true;
            while (left.wait_for(200ms) == std::future_status::timeout &&
                   SDL_GetAudioDeviceStatus(id) != SDL_AUDIO_STOPPED) {
            }
            failure = "its device is gone";
            LetGo();
            isOpen = false;
            SDL_CloseAudioDevice(id);
        } else {
            failure = SDL_GetError();
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    void Leave() {
        LetGo();
        leave.set_value();
    }

private:
    std::mutex mutex;
    AudioMixer* mixer = &AudioMixer::Instance();
    std::promise<void> leave;
    std::future<void> left = leave.get_future();

    SDL_AudioDeviceID Open() {
        SDL_AudioSpec wanted{};
        wanted.freq = AudioMixer::Rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        wanted.callback = [](void* to, Uint8* bytes, int count) {
            static_cast<Playback*>(to)->Render({reinterpret_cast<float*>(bytes), count / sizeof(float)});
        };
        return SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    }

    void Render(std::span<float> out) {
        std::scoped_lock lock(mutex);
        if (mixer && !isPaused) return mixer->Render(out);
        std::ranges::fill(out, 0.0f);
    }

    void LetGo() {
        std::scoped_lock lock(mutex);
        mixer = nullptr;
    }
};

// Sound fails when its device is pulled out or its server ends. It is looked for again, ever less often. Some
// open and fail at once: one that hasn't lasted isn't back, and the log says nothing of it.
struct OpenDevice {
    std::shared_ptr<Playback> playback;  // the next one begins when this one is over
    std::future<void> end;               // of its thread
    bool isWanted = false;
    bool isMissed = false;  // the log says so
    float lasted = 0, unanswered = 0, wait = FirstWait, untilNext = 0;

    // One that works is closed by then. Nobody who quits waits for any other.
    ~OpenDevice() {
        if (!playback) return;
        playback->Leave();
        end.wait_for(500ms);
    }

    void Begin() {
        playback = std::make_shared<Playback>();
        lasted = unanswered = 0;
        std::packaged_task<void()> run([playback = playback] {
            playback->Run();
            SDL_TLSCleanup();  // what it has noted for this thread
        });
        end = run.get_future();
        std::thread(std::move(run)).detach();
    }
    void Miss(const std::string& why) {
        if (!std::exchange(isMissed, true)) Log::Info("There is no sound: {}", why);
    }
};
static ProcessState<OpenDevice> device;

static void LookAgain() {
    OpenDevice& sound = *device;
    if (!sound.playback) {
        if ((sound.untilNext -= Time::RealDelta()) <= 0) sound.Begin();
    } else if (sound.end.wait_for(0s) == std::future_status::ready) {
        sound.Miss(sound.playback->failure);
        AudioMixer::Instance().SetDevice(false);
        sound.playback.reset();
        sound.untilNext = sound.wait;
        sound.wait = std::min(2 * sound.wait, LongestWait);
    } else if (sound.playback->isOpen) {
        if (sound.lasted == 0) AudioMixer::Instance().SetDevice(true);
        if ((sound.lasted += Time::RealDelta()) < Proof) return;
        sound.wait = FirstWait;
        if (std::exchange(sound.isMissed, false)) Log::Info("The sound is back");
    } else if ((sound.unanswered += Time::RealDelta()) >= Proof) {
        sound.Miss("its server doesn't answer");
    }
}

void AudioDevice::Open() {
    // Sounds are made for it until it is known that there is none. The mixer comes first, to outlive it.
    AudioMixer::Instance().SetDevice(true);
    device->isWanted = true;
}

void AudioDevice::Update() {
    if (device->isWanted) LookAgain();
    const std::shared_ptr<Playback>& playback = device->playback;
    if (!playback || !playback->isOpen) return AudioMixer::Instance().Advance(Time::RealDelta());
    playback->isPaused = Application::IsPaused();
}

}  // namespace keepfront
