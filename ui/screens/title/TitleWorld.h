#pragma once

#include "engine/core/Colors.h"
#include "engine/scene/Template.h"
#include "game/board/Zone.h"

namespace keepfront {

class Camera;

// The lighthouse behind the title, in its sea of fog. It lies on the board as long as nobody plays there.
class TitleWorld final : public Component {
public:
    struct Land {
        std::string zone;
        glm::ivec2 cell{0};
        float angle = 0;
        FIELDS(zone, cell, angle)
    };

    std::string headquarters, palette, ground;  // the model, its colors, and the zone that it stands on
    std::vector<Land> lands;
    Ref<Template> lighthouse;
    Vector3 lookAt{0};
    float heading = 0, pitch = 20, distance = 20, fieldOfView = 30;
    Color night;         // into which the sea fades,
    float horizon = 60;  // at this distance
    FIELDS(headquarters, palette, ground, lands, lighthouse, lookAt, heading, pitch, distance, fieldOfView,
           night, horizon)

    // Before the first run lays its land.
    void Clear();

protected:
    void OnStart() override;

private:
    Ref<SceneObject> building;
    Ref<Camera> camera;
    struct {
        float heading, pitch, distance, fieldOfView, nearest;
        Vector3 lookAt;
        Color background;
    } before{};

    void LayLand();
    void Look();
};

}  // namespace keepfront
