/*
 * Looks up colours by name in a table that is read from a file on first use. Problems in the file
 * are logged, and the lookup goes on with what could be read.
 */
#include "engine/core/Colors.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

#include <charconv>

namespace keepfront {

struct KnownColors {
    bool isRead = false;
    std::unordered_map<std::string, Color> colors;

    // A colour that isn't written as one is looked for here, too: meanwhile there is none.
    void Read() {
        const std::string file = "ui/colors.json";
        std::vector<std::string> mistakes;
        std::unordered_map<std::string, Color> found;
        try {
            const JsonDocument document(ReadContent(file), file);
            const JsonReader::Options options{.file = file, .mistakes = &mistakes};
            keepfront::Read(JsonReader(*document, options), found);
        } catch (const std::exception& problem) {
            mistakes.push_back(problem.what());
        }
        for (const std::string& mistake : mistakes) Log::Error("{}", mistake);
        colors = std::move(found);
    }
};

std::optional<Color> NamedColor(const std::string& name) {
    static ProcessState<KnownColors> known;
    // Marked as read before reading, because a lookup from inside Read would otherwise start it
    // again without end. A failed read is not repeated either.
    if (!std::exchange(known->isRead, true)) known->Read();
    size_t space = name.find(' ');
    auto found = known->colors.find(name.substr(0, space));
    if (found == known->colors.end()) return {};
    Color color = found->second;
    if (space != name.npos) {
        float share = 0;
        // "red 50" halves the alpha of "red". A share that is no number leaves 0, which makes the
        // colour fully transparent.
        std::from_chars(name.data() + space + 1, name.data() + name.size(), share);
        color.a *= share / 100;
    }
    return color;
}

}  // namespace keepfront
