#pragma once

#include "engine/core/Json.h"

#include <filesystem>
#include <mutex>
#include <string>
#include <string_view>
#include <variant>

namespace keepfront {

// An event and what it tells, in the order in which it was said.
struct JournalEvent {
    std::string name;
    std::vector<std::pair<std::string, std::variant<bool, int32_t, std::string>>> parameters;
};

// A file on this device, a line for each event. It is never sent anywhere. When it is full, it becomes the
// old one, and that goes. Any thread may write.
class EventJournal {
public:
    static constexpr size_t SizeLimit = 1 << 20;  // of each of the two files

    // From here on it keeps what it is told.
    void StartDataCollection();
    void Record(const JournalEvent& event);
    void Flush();

    static std::filesystem::path Path();

private:
    std::mutex mutex;
    std::string waiting;
    bool isCollecting = false, hasFailed = false;

    void WriteFrom(size_t size);
    bool Write();
};

}  // namespace keepfront
