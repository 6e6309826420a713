#include "device/analytics/EventJournal.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

#include <fstream>
#include <nlohmann/json.hpp>

namespace keepfront {

namespace fs = std::filesystem;

fs::path EventJournal::Path() { return Folders::Data() / "Journal" / "events.jsonl"; }

void EventJournal::StartDataCollection() {
    std::lock_guard lock(mutex);
    isCollecting = true;
}

void EventJournal::Record(const JournalEvent& event) {
    Json line;
    line["event"] = event.name;
    for (auto& [name, value] : event.parameters) std::visit([&](auto& one) { line[name] = one; }, value);
    std::string text = line.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";

    {
        std::lock_guard lock(mutex);
        if (waiting.size() + text.size() <= SizeLimit) waiting += text;
    }
    constexpr size_t Often = 1 << 16;
    WriteFrom(Often);
}

void EventJournal::Flush() { WriteFrom(1); }

// A failure is only a warning: errors are events for this very journal. It is told when the journal is free
// again, for others may be writing an error meanwhile.
void EventJournal::WriteFrom(size_t size) {
    {
        std::lock_guard lock(mutex);
        if (!isCollecting || waiting.size() < size || Write() || std::exchange(hasFailed, true)) return;
    }
    Log::Warning("{} can't be written.", Path().string());
}

bool EventJournal::Write() {
    std::error_code error;
    const fs::path path = Path();
    fs::create_directories(path.parent_path(), error);
    auto size = fs::file_size(path, error);
    if (!error && size + waiting.size() > SizeLimit) fs::rename(path, fs::path(path) += ".old", error);
    std::ofstream file(path, std::ios::app | std::ios::binary);
    file << waiting << std::flush;
    waiting.clear();
    return file.good();
}

}  // namespace keepfront
