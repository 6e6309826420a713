#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Gradient.h"
#include "engine/render/Drawable.h"

namespace keepfront {

// All effects of one kind, wherever they are: every blast, every muzzle flash. An event is only a place and a
// seed. Where its pieces are is worked out when they are drawn, and costs nothing when nobody looks.
class VisualEffectController final : public Drawable {
public:
    // Pieces that behave alike: sparks, smoke, a flash.
    struct Layer {
        std::string model;  // of a piece; a pebble if there is none
        int32_t count = 1;
        float delay = 0;                                    // seconds
        Vector2 life{1, 1}, speed{0, 0}, size{0.1f, 0.1f};  // each between two numbers
        float spread = 180;                                 // degrees off the effect's forward axis
        float radius = 0;                                   // of the ball in which they begin
        float rise = 0;                                     // tiles until they end; below 0 they fall
        float length = 0;                                   // drawn out along their way: sparks
        std::optional<float> bend;  // they fly to the event's destination, so many tiles off the straight way
        AnimationCurve sizeOverLife = AnimationCurve::Linear(0, 1, 1, 0);
        Gradient colors;  // over their life; the last value is how strongly they shine
        FIELDS(model, count, delay, life, speed, size, spread, radius, rise, length, bend, sizeOverLife,
               colors)
    };
    std::vector<Layer> layers;
    Ref<Material> material;
    FIELDS(layers, material)

    // Its forward axis points along `turn`.
    void SendEvent(const Vector3& place, const Quaternion& turn, float size, const Vector3& destination);

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;

private:
    struct Event {
        Vector3 place{0}, destination{0};
        Quaternion turn = NoTurn;
        float size = 1;
        int32_t seed = 0;
        double time = -1e9;
    };
    static constexpr size_t Capacity = 512;  // of events under way; more replace the oldest
    std::vector<Event> events;
    size_t next = 0;

    std::vector<const Mesh*> meshes;  // of the layers
    float longest = 0;                // seconds until the last piece is gone

    void AddPieces(const Event& event, size_t layer, float age, bool isRich, DrawList& list) const;
};

}  // namespace keepfront
