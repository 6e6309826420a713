#pragma once

#include "engine/animation/Tween.h"
#include "framework/util/MonoSingleton.h"
#include "game/board/FogLook.h"

namespace keepfront {

class ZoneBasement;

// Tells every shader which land is explored. The newest zone comes out of the fog little by little.
class FogOfWar : public MonoSingleton<FogOfWar> {
public:
    float revealDuration = 1;  // seconds
    FogLook look;
    FIELDS(revealDuration, look)

    static constexpr size_t MaxZones = 128;  // as in Coast.glsl; the fog stays over those that come later

    void ResetFogOfWar();  // for a new run

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    size_t placed = 0;
    std::vector<Vector4> positions{MaxZones, Vector4(0)};  // the middle of each zone; w grows to 1
    TweenHandle reveal;
    Subscription subscription = 0;

    void OnInitialize() override {}
    void ZonePlaced(const ZoneBasement& cell);
    void UpdateBaseProperties() const;
    void UpdateFogOfWar() const;
};

}  // namespace keepfront
