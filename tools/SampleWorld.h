#pragma once

#include "game/board/Zone.h"
#include "game/data/zones/SectionPattern.h"

namespace keepfront {

// A board in the middle of a run, put together by hand: for pictures and measurements.
class SampleWorld {
public:
    using Rows = std::array<std::string_view, 5>;  // tiles from north to south: "." is road, else the height

    explicit SampleWorld(const std::string& faction, std::string palette = "line");

    void AddZone(int x, int z, const Rows& rows);

    // On one tile, or on four with the place in their middle. Its head turns to what it aims at.
    SceneObject& AddTower(std::string_view name, Vector2 place, std::optional<Vector2> aim = {});
    SceneObject& AddFoe(std::string_view name, Vector2 place, float yaw, float scale = 1);
    // Foes in a column along a road, and off its middle by up to `lane`.
    void March(std::string_view name, const std::vector<Vector2>& road, float first, float step, int count,
               float scale, float lane);

    // A tower's shot: flashes at its muzzles, streaks on their way, sparks where they end.
    void Fire(SceneObject& tower, const Vector3& target,
              const std::vector<float>& streaks = {0.3f, 0.55f, 0.8f});
    void Burst(Vector2 place, float size);

    // A rocket at the end of its trail of smoke.
    void Launch(const Vector3& from, const Vector3& to, float rise);
    void ShowRange(Vector2 place, float radius);

    // A zone in the player's hand, and where it would fit.
    void Hold(int x, int z, const Rows& rows);
    void Mark(int x, int z);

    // Orbits the target as the game's camera does.
    SceneObject& Look(const Vector3& target, float distance, float pitch, float heading, float fieldOfView);
    // Turned off the south, as the land's own shadows were laid out.
    static void SetSun(float turn);

private:
    std::string palette;  // of towers
    std::vector<std::unique_ptr<SectionPattern>> patterns;

    Zone& MakeZone(const Rows& rows);
    SceneObject& AddShot(std::string_view name, const Vector3& place, const Quaternion& turn, float size);
};

// A board to look at: "board", "close" or "placing".
bool MakeSample(std::string_view name);

// For measurements: 40 zones, 60 towers, 300 foes.
void MakeLargeSample();

}  // namespace keepfront
