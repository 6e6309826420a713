#pragma once

#include <string>
#include <string_view>

namespace keepfront {

class WeaponData;

// What the texts about a weapon, and about whoever carries it, tell in numbers. They are written with {hits}
// foes, {range} tiles or zones, {closest}, {damage} of a shot, each {seconds}, {entries} points, {health} and
// {shield}. {shots} of a magazine take {burst} seconds, at a {rate} a second.
struct ShotFigures {
    float hits = 0, range = 0, closest = 0, damage = 0, seconds = 0, entries = 0, health = 0, shield = 0;
    float shots = 0, rate = 0;
    bool hasArea = false;  // else it hits one foe, whatever `hits` says

    ShotFigures() = default;
    explicit ShotFigures(const WeaponData& weapon);  // as it is written

    std::string In(std::string_view text) const;
};

}  // namespace keepfront
