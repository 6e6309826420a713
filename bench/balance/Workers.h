#pragma once

#include <filesystem>
#include <functional>

namespace keepfront {

// Several processors share what is to be played. Each play is a program of its own.
struct Workers {
    // Where they leave what came of it. Each has a folder of its own for its saves, too.
    static const std::filesystem::path& Results();
    static std::filesystem::path Saves();

    // Each processor takes the next one as soon as it is free. `taskset` leaves some to others.
    static void Share(size_t count, const std::function<void(size_t)>& play);
    // In a copy of the program as it stands: whatever happens there, here nothing has.
    static void Try(const std::function<void()>& play);
};

}  // namespace keepfront
