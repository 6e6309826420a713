#include "engine/core/Colors.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

namespace keepfront {

struct KnownColors {
    std::unordered_map<std::string, Color> colors;

    KnownColors() {
        std::string file = "ui/colors.json";
        try {
            ReadText(ReadContent(file), colors, file);
        } catch (const std::exception& problem) {
            Log::Error("{}", problem.what());
        }
    }
};

std::optional<Color> NamedColor(const std::string& name) {
    static ProcessState<KnownColors> known;
    size_t space = name.find(' ');
    auto found = known->colors.find(name.substr(0, space));
    if (found == known->colors.end()) return {};
    Color color = found->second;
    if (space != name.npos) color.a *= static_cast<float>(std::atof(name.c_str() + space)) / 100;
    return color;
}

}  // namespace keepfront
