/*
 * Draws the numbers that decide a run from separate streams, so that a draw from one doesn't shift
 * the others. A game ID is decoded into a master seed, and this gives each stream its first state.
 * GetValue puts a stream's state into a generator, draws once and stores the new state; both
 * ranges and the pick by rarity go through it. Setting a seed overwrites all states, so saved ones
 * must be restored after it.
 */
#include "game/rules/RandomService.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/util/CustomTextNumberConverter.h"
#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

using Converter = CustomTextNumberConverter;

namespace {
struct Streams {
    // Only SetEncodedSeed writes this; a bare SetSeed changes the states and leaves the old ID
    // standing.
    std::string gameId;
    // The streams get their states in this order.
    OrderedMap<RandomType, int32_t> states{{RandomType::Generic, 0},
                                           {RandomType::Bundle, 0},
                                           {RandomType::Zone, 0},
                                           {RandomType::Swarm, 0},
                                           {RandomType::Threats, 0}};
};
}  // namespace
static ProcessState<Streams> streams;

Routine RandomService::Initialize(const Dependencies&) {
    GenerateSeeds();
    co_await NextFrame();
}

static int32_t SeedOfThisMoment() {
    DateTime::Parts now = Time::Local().Split();
    // No factor is 0, so neither is the product. It is taken unsigned because it can reach 1000 *
    // 60 * 60 * 24 * 31 = 2,678,400,000, which is more than a signed 32-bit number holds.
    uint32_t product = (now.Millisecond() + 1u) * (now.second + 1u) * (now.minute + 1u) * (now.hour + 1u) *
                       static_cast<uint32_t>(now.day);
    return Converter::FormatValue(static_cast<int32_t>(product));
}

const std::string& RandomService::GenerateSeeds() {
    // The ID of the moment is set first, so that a valid one remains when the override is refused.
    SetEncodedSeed(Converter::EncodeIntToString(SeedOfThisMoment()));
    const std::string& wanted = GlobalSettingsData::Instance().generalSettings.seedOverride;
    if (!wanted.empty()) TrySetEncodedSeed(wanted);
    return GetEncodedSeed();
}

bool RandomService::TrySetEncodedSeed(const std::string& gameId) {
    try {
        SetEncodedSeed(gameId);
        return true;
    } catch (const std::invalid_argument& error) {
        Log::Error("Invalid GAMEID (should have only {} characters): {}", Converter::ENCODING_LENGTH,
                   error.what());
        return false;
    }
}

void RandomService::SetSeed(int32_t masterSeed) {
    Random random(masterSeed);
    // The states are drawn in the order of the map. A stream put in before others would change
    // what they get from the same game ID.
    for (auto& [type, state] : streams->states) state = random.Integer(std::numeric_limits<int32_t>::max());
}

void RandomService::SetEncodedSeed(const std::string& gameId) {
    // If decoding throws, nothing has been changed yet: the old ID and its states still belong
    // together.
    SetSeed(Converter::DecodeStringToInt(gameId));
    streams->gameId = gameId;
}

const std::string& RandomService::GetEncodedSeed() { return streams->gameId; }
const OrderedMap<RandomType, int32_t>& RandomService::CurrentSeeds() { return streams->states; }
void RandomService::SetSeedByType(RandomType type, int32_t state) { streams->states[type] = state; }

// Threats are drawn only at the start of a run: they start anew, and come out the same.
void RandomService::RestoreSavedSeeds(const OrderedMap<RandomType, int32_t>& saved) {
    for (auto& [type, state] : saved) {
        if (type != RandomType::Threats) SetSeedByType(type, state);
    }
}

float RandomService::GetValue(RandomType type) {
    int32_t& state = streams->states.At(type);
    Random random(state);
    float value = random.Value();
    state = random.State();
    // Even a draw of 1 comes out below 1, so that the whole-number Range doesn't step past its
    // end.
    return value * 0.9999f;
}

// From 0 to 4 the span is 5: a value of 0.5 gives floor(2.5) = 2, and the highest, 0.9999, gives
// floor(4.9995) = 4.
int32_t RandomService::Range(RandomType type, int32_t start, int32_t end) {
    auto span = static_cast<float>(end + 1 - start);
    return start + static_cast<int32_t>(std::floor(GetValue(type) * span));
}

float RandomService::Range(RandomType type, float start, float end) {
    return start + GetValue(type) * ((0.01f + end) - start);
}

IRandomRarityItem* RandomService::SelectByRarities(RandomType type,
                                                   std::span<IRandomRarityItem* const> items) {
    if (items.empty()) Log::Error("Cannot select item from an empty list");
    float total = 0;
    for (IRandomRarityItem* item : items) total += item->GetRarity();
    float drawn = Range(type, 0.0f, total);
    // Written as a negation so that NaN is refused too, along with a draw below 0.
    if (items.empty() || !(drawn >= 0)) {
        Log::Error("No item selected by rarities.");
        return nullptr;
    }
    float sum = 0;
    for (IRandomRarityItem* item : items) {
        sum += item->GetRarity();
        // With rarities 1 and 3, a draw of 0.5 picks the first item; a draw of 1 picks the second,
        // as the sum must exceed it.
        if (sum > drawn) return item->SelectByRarity();
    }
    // The real-number Range reaches a little beyond the total, so a draw may exceed the full sum;
    // then the last item is taken.
    return items.back()->SelectByRarity();
}

}  // namespace keepfront
