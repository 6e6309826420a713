/*
 * Gathers facts about the machine from system files, uname, SDL and the renderer. Files are read
 * through Told, which turns a failed read into empty text, so each caller has its own answer for
 * that: a stand-by word, the kernel's name or zero. Only the identifier is kept between calls, in
 * the preferences.
 */
#include "engine/platform/Device.h"

#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/render/Renderer.h"

#include <SDL.h>
#include <fmt/format.h>
#include <random>
#include <sys/utsname.h>
#include <unistd.h>

namespace keepfront {

// What the system says of itself. It may keep that to itself, and nobody needs it to play.
static std::string Told(const char* file) {
    try {
        return ReadFile(file).value_or("");
    } catch (const std::system_error&) {
        return {};
    }
}

static std::string FirstLine(const char* file) {
    std::string text = Told(file);
    // Without a line break find gives npos, and the smaller size keeps the whole text. A line of
    // nothing but spaces ends up empty, so Model and Brand fall back on their own words.
    text.resize(std::min(text.find('\n'), text.size()));
    while (text.ends_with(' ')) text.pop_back();
    return text;
}

std::string Device::OperatingSystem() {
    constexpr std::string_view Name = "PRETTY_NAME=\"";
    std::string release = Told("/etc/os-release");
    size_t from = release.find(Name);
    utsname system{};
    uname(&system);
    std::string kernel = fmt::format("{} {}", system.sysname, system.release);
    if (from == release.npos) return kernel;
    from += Name.size();
    // A pretty name of "X 1" on kernel "Linux 6.1" gives "X 1 (Linux 6.1)".
    return fmt::format("{} ({})", release.substr(from, release.find('"', from) - from), kernel);
}

std::string Device::Language() {
    // The whole list is one block, freed by one call. It ends with an entry whose language is
    // null, so an empty list is caught below.
    std::unique_ptr<SDL_Locale, void (*)(void*)> first(SDL_GetPreferredLocales(), SDL_free);
    if (!first || !first->language) return {};
    std::string code = first->language;
    if (first->country) code += std::string("_") + first->country;
    return code;
}

std::string Device::Model() {
    std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    return model.empty() ? "PC" : model;
}

std::string Device::Brand() {
    std::string brand = FirstLine("/sys/devices/virtual/dmi/id/sys_vendor");
    return brand.empty() ? "unknown" : brand;
}

std::string Device::Name() {
    utsname system{};
    uname(&system);
    return system.nodename;
}

std::string Device::GraphicsDevice() { return Renderer::Current().DeviceName(); }

int32_t Device::Memory() { return SDL_GetSystemRAM(); }

// The second number of the file: pages in memory.
int64_t Device::UsedMemory() {
    std::string pages = Told("/proc/self/statm");
    size_t second = pages.find(' ');
    // strtoll skips the space and stops behind the number: 300 pages of 4096 bytes make 1228800.
    return second == pages.npos ? 0
                                : std::strtoll(pages.c_str() + second, nullptr, 10) * sysconf(_SC_PAGESIZE);
}

std::string Device::UniqueIdentifier() {
    const char* const key = "DeviceIdentifier";
    if (!Preferences::Has(key)) {
        std::random_device lot;
        // Four draws of 32 bits, each padded to 8 digits, always give 32 digits.
        Preferences::SetText(key, fmt::format("{:08x}{:08x}{:08x}{:08x}", lot(), lot(), lot(), lot()));
    }
    return Preferences::GetText(key);
}

}  // namespace keepfront
