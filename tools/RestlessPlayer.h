#pragma once

#include "engine/core/Random.h"
#include "tools/AlwaysTrue.h"

#include <deque>
#include <filesystem>

namespace keepfront {

class Selectable;

// Somebody who presses whatever he sees, and at any frame: twice, while something glides, with Escape in the
// same moment. He leaves the window, and closes the game. The same number always does the same.
class RestlessPlayer {
public:
    explicit RestlessPlayer(int32_t number);
    ~RestlessPlayer();
    static std::filesystem::path FolderOf(int process);  // for what a crash leaves behind

    // So many things, one after the other, and then what leads on. Ends early when the game can't go on.
    void Play(int presses);

    struct Fault {
        int frame;
        std::string rule, what, presses;  // the last ones before it
    };
    const std::vector<Fault>& Faults() const { return faults; }  // of each rule the first
    int Frames() const { return frames; }
    bool isTelling = false;  // of all that he does

private:
    std::filesystem::path folder;
    Random chance;
    AlwaysTrue rules;
    bool isShort;     // two waves to victory, and more after it
    bool hasFingers;  // and no mouse
    float pace;       // seconds in a frame: some machines are slow
    int button = 0;
    int frames = 0;
    std::deque<std::string> presses;
    std::vector<Fault> faults;

    void Begin();
    void Frame();
    void Tell(const std::string& rule, const std::string& what);
    void Note(const std::string& press);
    template <class List>
    auto& OneOf(List& list) {
        return list[static_cast<size_t>(chance.Integer(static_cast<int32_t>(std::size(list))))];
    }

    void Wait();
    void LeadOn();

    using Way = void (RestlessPlayer::*)();
    void PressNext();  // what he is meant to press
    void PressControl();
    void PressBoard();
    void PressAnywhere();
    void Type();
    void Drag();
    void LeaveWindow();
    void CloseGame();

    bool PressLesson();
    bool PressLamp();
    void Press(Selectable& control);
    void Touch(const Vector2& place, bool isDown);
    void PressAt(const Vector2& place, const std::string& name);
};

}  // namespace keepfront
