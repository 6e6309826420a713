/*
 * Gathers the numbers of a weapon, its bullet and the global settings, and writes them into texts
 * in place of their names in braces. The constructor reads the weapon once. In() works its table
 * out anew at each call, so fields changed in between show up in the text. Health and shield are
 * not the weapon's to know: they stay 0 until somebody sets them.
 */
#include "game/data/fighters/ShotFigures.h"

#include "framework/util/FormatNumber.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

ShotFigures::ShotFigures(const WeaponData& weapon)
    : range(weapon.distanceRange.Max()),
      closest(weapon.distanceRange.Min()),
      seconds(weapon.reloadTime +
              (weapon.rateOfFire > 0 ? static_cast<float>(weapon.magazineSize) / weapon.rateOfFire : 0)),
      entries(static_cast<float>(weapon.maxExitPoint)),
      shots(static_cast<float>(weapon.magazineSize)),
      rate(weapon.rateOfFire) {
    const AreaOfEffectData& area = weapon.GetBulletData().areaOfEffectData;
    hits = static_cast<float>(area.maxTarget);
    hasArea = area.size > 0;
    damage = area.damage;
    const EntitiesSettingsData& rules = GlobalSettingsData::Instance().entitiesSettings;
    antiShieldModifier = rules.antiShieldModifier;
    antiAircraftModifier = rules.antiAirModifier;
    aircraftModifier = rules.airModifier;
    pinnedSpeedModifier = rules.pinnedSpeedModifier;
    pinnedTimeLength = rules.pinnedTimeLength;
}

std::string ShotFigures::In(std::string_view text) const {
    const float hurt = hasArea ? hits : 1;
    // Modifiers are percentages to add: an antiShieldModifier of 100 gives {shields} 2, an
    // aircraftModifier of -50 gives {air} 50, and a pinnedSpeedModifier of -30 gives {slower} 30.
    // For {burst}, 10 shots at 4 a second are 2.5, rounded to 3.
    const std::pair<std::string_view, float> figures[] = {
        {"hits", hurt},
        {"range", range},
        {"closest", closest},
        {"damage", std::round(damage)},
        {"seconds", seconds},
        {"entries", entries},
        {"health", std::round(health)},
        {"shield", std::round(shield)},
        {"shots", std::floor(shots)},
        {"burst", rate > 0 ? std::round(std::floor(shots) / rate) : 0},
        {"rate", std::round(rate)},
        {"shields", 1 + antiShieldModifier / 100},
        {"aircraft", TimesAgainstAircraft()},
        {"air", 100 + aircraftModifier},
        {"slower", -pinnedSpeedModifier},
        {"pinned", pinnedTimeLength},
    };
    return Filled(text, [&](std::string_view name, std::string_view forms) {
        auto figure = std::ranges::find(figures, name, [](auto& one) { return one.first; });
        // An unknown name goes back into its braces, so it stays visible in the text.
        if (figure == std::end(figures)) return fmt::format("{{{}}}", name);
        const Culture culture = Culture::Of(Texts::Language());
        const std::string number = FormatNumber::FormatShort(figure->second, culture);
        // The form is chosen by the short number, even from 1000 on, where a figure without forms
        // is written by FormatLongNumber instead.
        if (!forms.empty()) return FormFor(number, forms);
        return figure->second < 1000 ? number
                                     : FormatNumber::FormatLongNumber(figure->second, culture, false);
    });
}

}  // namespace keepfront
