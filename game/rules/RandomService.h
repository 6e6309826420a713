#pragma once

#include "engine/core/Ordered.h"
#include "framework/services/IService.h"
#include "framework/util/Ranges.h"
#include "game/data/ids/RandomType.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// Something that is picked the more often, the higher its rarity.
class IRandomRarityItem {
public:
    virtual ~IRandomRarityItem() = default;
    virtual float GetRarity() = 0;
    // What is got by picking it: itself, or one of what it holds.
    virtual IRandomRarityItem* SelectByRarity() { return this; }
};

// All draws that decide how a run goes. They follow from one number, which the player knows as the GAME ID,
// and from the states of the streams, which are saved with the run. What only meets the eye draws from
// Random::Cosmetic().
class RandomService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    // A new GAME ID: of the designers' choice, or of the moment.
    static const std::string& GenerateSeeds();
    static void SetSeed(int32_t masterSeed);
    static void SetEncodedSeed(const std::string& gameId);
    static bool TrySetEncodedSeed(const std::string& gameId);  // logs what is no GAME ID
    static const std::string& GetEncodedSeed();

    // The streams' states.
    static const OrderedMap<RandomType, int32_t>& CurrentSeeds();
    static void SetSeedByType(RandomType type, int32_t state);
    static void RestoreSavedSeeds(const OrderedMap<RandomType, int32_t>& saved);

    // From 0 to 0.9999.
    static float GetValue(RandomType type);
    // From start to end, both included; the real numbers reach a hundredth farther.
    static int32_t Range(RandomType type, int32_t start, int32_t end);
    static float Range(RandomType type, float start, float end);
    static int32_t Range(RandomType type, const CorvaneRangeInt& range) {
        return Range(type, range.Min(), range.Max());
    }
    static float Range(RandomType type, const RangeFloat& range) {
        return Range(type, range.Min(), range.Max());
    }

    // As many of the items as wanted, or all, in the order in which they are drawn.
    template <class Items>
    static auto Shuffle(RandomType type, const Items& items, int32_t maxItems = -1) {
        std::vector<typename Items::value_type> left(items.begin(), items.end()), drawn;
        size_t count = maxItems < 0 ? left.size() : std::min<size_t>(maxItems, left.size());
        while (drawn.size() < count) {
            auto next = left.begin() + Range(type, 0, static_cast<int32_t>(left.size()) - 1);
            drawn.push_back(*next);
            left.erase(next);
        }
        return drawn;
    }

    // Nothing when there is nothing to pick from.
    static IRandomRarityItem* SelectByRarities(RandomType type, std::span<IRandomRarityItem* const> items);
};

}  // namespace keepfront
