#pragma once

#include "engine/core/Colors.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

class Camera;
class SectionBuilder;

// The lighthouse on its island, of which the night hides all that is far until the lamp is lit. It stands in
// the film before the game: there is no board yet, and no service.
class NightIsland final : public Component {
public:
    std::string headquarters, palette, ground, biome;
    Ref<SectionBuilder> land;
    Ref<SceneObject> lighthouse, beam;
    Ref<Camera> camera, titles;  // for the world, and for what stands before it
    Color night;
    float dark = 18, horizon = 50;  // as far as one sees before and after
    float dawn = 1.4f;              // seconds from one to the other
    FIELDS(headquarters, palette, ground, biome, land, lighthouse, beam, camera, titles, night, dark, horizon,
           dawn)
    ACTIONS(LightLamp)

    void LightLamp();

protected:
    void OnStart() override;
    void OnDisable() override;

private:
    void SeeUntil(float distance) const;
};

}  // namespace keepfront
