/*
 * Reads recipes and scores from a folder, fills in what they take over from each other, and
 * renders them to 16-bit stereo, at once or in a queue on a worker thread. The constructor fills
 * the recipes, materials and instruments and nothing changes them later, so the worker reads them
 * without a lock; the mutex guards the queue and the start of the worker. Find gives a sound that
 * has a length but no samples yet, Order queues it, and Work hands it to Make, which stores
 * samples before it sets isReady.
 */
#include "engine/audio/SoundWorkshop.h"

#include "engine/audio/synth/Loudness.h"
#include "engine/audio/synth/Recipe.h"
#include "engine/audio/synth/Score.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/TextHash.h"

namespace keepfront {

struct Workshop {
    SoundWorkshop workshop{Folders::Content() / "sounds"};
};
static ProcessState<Workshop> works;
SoundWorkshop& SoundWorkshop::Instance() { return works->workshop; }

// A file that is missing or can't be parsed leaves a note and counts as an empty object, so
// loading goes on. The initialisers of materials and instruments already call this, so mistakes
// has to be declared before them.
Json SoundWorkshop::Load(const std::filesystem::path& file) {
    try {
        std::optional<std::string> text = ReadFile(file);
        if (text) return ParseJson(*text, file.filename().string());
        mistakes.push_back(fmt::format("sounds/{}: missing", file.filename().string()));
    } catch (const std::exception& error) {
        mistakes.push_back(fmt::format("sounds/{}", error.what()));
    }
    return Json::object();
}

template <class Make>
static void Attempt(const std::string& name, std::vector<std::string>& mistakes, Make make) {
    // What make has changed before it throws stays changed; the exception becomes one line in the
    // list.
    try {
        make();
    } catch (const std::exception& error) {
        mistakes.push_back(fmt::format("sounds: {}: {}", name, error.what()));
    }
}

SoundWorkshop::SoundWorkshop(const std::filesystem::path& folder)
    : materials(Load(folder / "materials.json")), instruments(Load(folder / "instruments.json")) {
    for (const auto& file : WrittenFiles(folder / "families")) {
        const Json json = Load(file);
        auto family = std::make_shared<SoundFamily>();
        family->name = file.stem();
        const JsonReader::Options options{.file = file.filename(), .mistakes = &mistakes};
        Read(JsonReader(json, options), *family);
        if (!json.contains("sounds")) continue;
        for (const auto& [id, recipe] : json["sounds"].items()) {
            // Ids are shared by all families. The first recipe keeps the id, a later one is only
            // noted.
            if (!recipes.try_emplace(id, Entry{family, recipe}).second)
                mistakes.push_back(fmt::format("sounds/families/{}: {}: there is another one",
                                               file.filename().string(), id));
        }
    }
    // This waits until all families are read, since a model may stand in a later file. Completing
    // changes values and adds no keys, so the loop stays valid while it reaches into other
    // entries.
    for (auto& [id, entry] : recipes) Attempt(id, mistakes, [&] { Complete(id, entry.recipe); });
    for (const auto& file : WrittenFiles(folder / "music")) {
        Json score = Load(file);
        Attempt(file.stem(), mistakes, [&] { CompleteLines(file.stem(), score); });
        recipes[file.stem()] = {nullptr, std::move(score)};
    }
}

// "like" takes over another recipe: its layers come first, what both say is said anew.
void SoundWorkshop::Complete(const std::string& id, Json& recipe) {
    if (!recipe.contains("like")) return;
    const std::string model = recipe["like"];
    // Erased before the model is followed: if two recipes are like each other, the second call
    // finds no "like" and returns instead of going on for ever. It also makes completing a recipe
    // twice harmless.
    recipe.erase("like");
    const auto found = recipes.find(model);
    if (found == recipes.end()) {
        mistakes.push_back(fmt::format("sounds: {}: there is no {} to be like", id, model));
        return;
    }
    // The model may itself be like another, so it is completed before it is copied.
    Complete(model, found->second.recipe);
    Json whole = found->second.recipe;
    // Layers a and b of the model and an own layer c become a, b, c. The own list is then erased,
    // or the update below would put it in place of the joined one.
    if (recipe.contains("layers")) {
        for (const Json& layer : recipe["layers"]) whole["layers"].push_back(layer);
        recipe.erase("layers");
    }
    whole.update(recipe);
    recipe = std::move(whole);
}

// In a piece of music, a line may be "like" one that stands before it: the same tune, on another instrument.
void SoundWorkshop::CompleteLines(const std::string& id, Json& score) {
    if (!score.contains("lines")) return;
    Json& lines = score["lines"];
    for (const auto& [name, line] : lines.items()) {
        if (!line.contains("like")) continue;
        const std::string model = line["like"];
        if (!lines.contains(model)) {
            mistakes.push_back(
                fmt::format("sounds: {}: {}: there is no line {} to be like", id, name, model));
            continue;
        }
        // A shallow merge: a key that the line has itself replaces the model's whole value, lists
        // included.
        Json whole = lines[model];
        whole.update(line);
        line = std::move(whole);
    }
}

// This rests on the worker being the last member: members go in reverse order, so the thread is
// joined while the queue, the mutex and the recipes still exist.
SoundWorkshop::~SoundWorkshop() = default;  // the worker is asked to stop and awaited, before all else goes

std::shared_ptr<SoundData> SoundWorkshop::Find(const std::string& name) const {
    const auto found = recipes.find(name);
    if (found == recipes.end()) return nullptr;
    const auto& [family, recipe] = found->second;
    auto sound = std::make_shared<SoundData>();
    sound->name = name;
    sound->family = family;
    if (family) sound->loudness = recipe.value("loudness", family->loudness);
    // A recipe that can't be measured still gives a sound, only with the length it had by default.
    try {
        sound->length = family ? synth::RecipeLength(recipe) : synth::ScoreLength(recipe);
    } catch (const std::exception& error) {
        Log::Error("sound {}: {}", name, error.what());
    }
    return sound;
}

std::vector<std::string> SoundWorkshop::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : recipes) names.push_back(name);
    return names;
}

static std::vector<int16_t> Pack(const synth::Stereo& sound) {
    std::vector<int16_t> packed(sound.left.size() * 2);
    // Clamped before the conversion, so a value of 1.3 becomes 32767 instead of leaving the range
    // of 16 bits.
    const auto whole = [](float value) {
        return static_cast<int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767));
    };
    for (size_t i = 0; i < sound.left.size(); i++)
        packed[2 * i] = whole(sound.left[i]), packed[2 * i + 1] = whole(sound.right[i]);
    return packed;
}

void SoundWorkshop::Make(SoundData& sound, const synth::IsUnwanted& isUnwanted) const {
    // Throws when the name has no recipe; sounds that come from Find have one.
    const auto& [family, recipe] = recipes.at(sound.name);
    if (!family) return MakeMusic(sound, recipe, isUnwanted);
    std::vector<std::vector<int16_t>> takes;
    {
        const int count = recipe.value("takes", family->takes);
        const synth::Note note{.transpose = recipe.value("transpose", 1.0f)};
        for (int take = 0; take < count; take++) {
            // The seed comes from the name and the number of the take, so a sound is the same at
            // each run while its takes differ: a remainder of 41 gives the seeds 42, 43 and so on.
            synth::Stereo made =
                synth::Render(recipe, materials, note, take + 1 + TextHash(sound.name) % 1000);
            // Each take is measured by itself and brought to the wanted loudness: one at -30 that
            // should be at -24 gets 6 dB more.
            synth::Scale(made, synth::Gain(sound.loudness - static_cast<float>(synth::LoudestMoment(made))));
            takes.push_back(Pack(made));
        }
    }
    // The samples go in before the flag is set; the other way round, whoever looks at the flag
    // could find no takes.
    sound.takes = std::move(takes);
    sound.isReady = true;
}

// The calm layer is heard as soon as it is there; the others join it.
void SoundWorkshop::MakeMusic(SoundData& sound, const Json& score,
                              const synth::IsUnwanted& isUnwanted) const {
    const std::pair<const char*, float> layers[] = {
        {"calm", score.value("loudness", -26.0f)}, {"wave", -23.5f}, {"danger", -29.0f}};
    // Sized once at the start: the first layer may be playing while the others are made, and
    // growing the list then would move it.
    sound.takes.resize(std::size(layers));
    for (size_t i = 0; i < std::size(layers); i++) {
        const auto [layer, loudness] = layers[i];
        synth::Stereo made = synth::RenderScore(score, layer, materials, instruments, isUnwanted);
        // What a broken-off render returns is dropped before anything of it can be heard.
        if (isUnwanted()) return;
        // A layer without samples has nothing to measure. Its take stays empty, and the mixer
        // passes over it.
        if (!made.left.empty())
            synth::Scale(made, synth::Gain(loudness - static_cast<float>(synth::LoudestMoment(made, 3))));
        sound.takes[i] = Pack(made);
        // Raised after the take is stored, since the mixer reads as many takes as this says.
        sound.layers = static_cast<int>(i) + 1;
        sound.isReady = true;
    }
}

void SoundWorkshop::Order(const std::shared_ptr<SoundData>& sound) {
    std::scoped_lock lock(mutex);
    const auto isSame = [&](auto& order) { return order.lock() == sound; };
    // The order being worked on is still at the front of the queue, so asking for it again
    // meanwhile adds nothing.
    if (sound->isReady || std::ranges::any_of(orders, isSame)) return;
    orders.push_back(sound);
    if (!worker.joinable()) worker = std::jthread([this](const std::stop_token& stop) { Work(stop); });
    ordered.notify_one();
}

void SoundWorkshop::Work(const std::stop_token& stop) {
    while (true) {
        std::shared_ptr<SoundData> next;
        {
            std::unique_lock lock(mutex);
            if (!ordered.wait(lock, stop, [&] { return !orders.empty(); })) return;
            next = orders.front().lock();
        }
        // The wait answers by the queue and not by the stop: with orders left it returns true even
        // after a stop was asked for.
        if (stop.stop_requested()) return;
        // A use count of 1 means that only this thread still holds the sound.
        try {
            // Music that was turned off before it was made doesn't keep the next piece waiting.
            if (next) Make(*next, [&] { return stop.stop_requested() || next.use_count() == 1; });
        } catch (const std::exception&) {
            // The check of the content names it; here it stays silent.
        }
        // Only this thread removes orders and new ones go to the back, so the front is still the
        // one just made.
        std::scoped_lock lock(mutex);
        orders.pop_front();
    }
}

std::vector<std::string> SoundWorkshop::Check() const {
    // Begins with a copy of what loading found. Instruments are tried with a short note and sounds
    // in full, while music is only checked and not rendered.
    std::vector<std::string> all = mistakes;
    for (const auto& [name, instrument] : instruments.items())
        Attempt(name, all, [&] { synth::Render(instrument, materials, {.length = 0.1f}, 1); });
    for (const auto& [name, entry] : recipes) {
        Attempt(name, all, [&] {
            if (entry.family) {
                synth::Render(entry.recipe, materials, {}, 1);
            } else {
                synth::CheckScore(entry.recipe, instruments);
            }
        });
    }
    return all;
}

}  // namespace keepfront
