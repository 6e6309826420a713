/*
 * Turns currency amounts and production into the short texts and tooltips of the counters.
 * Production is asked from the EntityManager twice over, once as the board stands and once with
 * the zone being placed, and the difference is what that zone would change.
 */
#include "ui/parts/kit/CurrencyTexts.h"

#include "framework/util/FormatNumber.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

constexpr int32_t Thousands = 100000;  // from here on

std::string CurrencyTexts::Amount(const Currency& currency) {
    const Currency::CurrencyValues& shown = currency[CurrencySpace::Display];
    auto value = static_cast<int64_t>(std::floor(shown.currentValue));
    // A maximum of 0 or less is left out. The value alone decides the unit: 99999 of 150000 ends
    // in "/150000", but 100000 of 150000 in "/150K". The division drops the remainder, so a
    // maximum of 150999 also reads "/150K".
    auto maximum = static_cast<int64_t>(std::floor(shown.maximumValue));
    std::string text = FormatNumber::FormatLongByK(value, Thousands);
    // The maximum has the unit of the value.
    if (maximum > 0)
        text += value >= Thousands ? fmt::format("/{}K", maximum / 1000) : fmt::format("/{}", maximum);
    return text;
}

static int64_t Now(CurrencyType type) { return EntityManager::Instance()->GetTotalProduction(type, {}); }

// Land in the player's hand counts as if it lay there.
static int64_t Next(CurrencyType type) {
    const auto* placing = PlaceTheNewZoneContext::Instance();
    // With no zone being placed, Next equals Now and ProductionChange gives 0.
    if (!placing) return Now(type);
    const RunningGame& game = RunningGame::Get();
    // The paths and exits of the running game are raised by those that the zone would add; nothing
    // is stored, so asking has no effect on the game's own counts.
    return EntityManager::Instance()->GetTotalProduction(
        type, {.distinctPaths = game.distinctPaths() + placing->NewBattlefronts(),
               .exitPoints = game.exitPoints() + placing->NewEntryPoints()});
}

int64_t CurrencyTexts::ProductionChange(CurrencyType type) { return Next(type) - Now(type); }

std::string CurrencyTexts::Production(CurrencyType type) {
    int64_t production = Next(type);
    // The sign is written separately, hence the absolute value, which keeps a minus from appearing
    // twice. Zero takes the plus.
    return fmt::format("[{}{}]", production < 0 ? Minus : "+",
                       FormatNumber::FormatLongByK(std::abs(production), Thousands));
}

TooltipData CurrencyTexts::Tooltip(CurrencyType type) {
    const CurrencyTypeData& data = Database::Settings<CurrencySettingsData>().Get(type);
    // Written in full, without the K, and with the zone in hand counted in.
    std::string next = Formatted(Texts::Find("UI.NextRoundBrings"), {std::to_string(Next(type))});
    return {.title = data.name.Text(), .description = data.description.Text() + " " + next};
}

}  // namespace keepfront
