#pragma once

// A program without a window, on a clock of its own, with a data folder that goes when the test ends.

#include "engine/Program.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <string>
#include <vector>

namespace keepfront {

class Stage {
public:
    Stage();
    ~Stage();

    // A component on an object of its own.
    template <class T>
    T* Add(std::function<void(T&)> prepare = nullptr) {
        return SceneObject::Create(TypeName(typeid(T)))->template Add<T>(std::move(prepare));
    }

    // Lets frames pass, thirty a second, until this much time has gone.
    void Run(float seconds);
    void Frames(int count);

    // The same folder, a fresh program: as if the player had closed it and come back.
    void Restart();

    std::filesystem::path folder;
    std::vector<std::string> errors;  // what was logged as an error or a warning

    static constexpr float FrameTime = 1.0f / 30;

private:
    void Begin();
};

}  // namespace keepfront
