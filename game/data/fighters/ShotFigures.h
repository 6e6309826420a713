#pragma once

#include <string>
#include <string_view>

namespace keepfront {

class WeaponData;

// What the texts about a weapon, and about whoever carries it, tell in numbers. They are written with {hits}
// foes, {range} tiles or zones, {closest}, {damage} of a shot, each {seconds}, {entries} points, {health} and
// {shield}. {shots} of a magazine take {burst} seconds, at a {rate} a second. Shields lose {shields} times as
// much as other foes, {aircraft} so many times as much as to other towers, who do them {air}% of their
// damage. The pinned are {slower}% slower for {pinned} seconds.
struct ShotFigures {
    float hits = 0, range = 0, closest = 0, damage = 0, seconds = 0, entries = 0, health = 0, shield = 0;
    float shots = 0, rate = 0;
    bool hasArea = false;  // else it hits one foe, whatever `hits` says
    // In percent, as bullets have them.
    float antiShieldModifier = 0, antiAircraftModifier = 0, aircraftModifier = 0, pinnedSpeedModifier = 0;
    float pinnedTimeLength = 0;

    ShotFigures() = default;
    explicit ShotFigures(const WeaponData& weapon);  // as it is written

    // As much as a tower without anti-air would do.
    float TimesAgainstAircraft() const { return (100 + antiAircraftModifier) / (100 + aircraftModifier); }

    std::string In(std::string_view text) const;
};

}  // namespace keepfront
