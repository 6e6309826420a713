/*
 * Draws short effects out of layers of small pieces. SendEvent only stores an event with its
 * place, time and seed in a ring; AddTo goes through the ring in each frame, and AddPieces works
 * out the pieces anew from the seed and the age, so no piece is stored. OnWake has to run first,
 * because it sizes the ring and fills `meshes`, one for each layer and in the same order.
 */
#include "presentation/effects/VisualEffectController.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "engine/render/Solids.h"
#include "presentation/effects/VisualEffectPool.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(VisualEffectController)

void VisualEffectController::OnWake() {
    SetSharedMaterial(material);
    events.resize(Capacity);
    for (const Layer& layer : layers) {
        meshes.push_back(layer.model.empty() ? PebbleMesh()
                                             : MeshOf(FindModel(layer.model, "line")->parts.front()));
        longest = std::max(longest, layer.delay + layer.life.y);
    }
}

void VisualEffectController::SendEvent(const Vector3& place, const Quaternion& turn, float size,
                                       const Vector3& destination) {
    // The present random state becomes the seed, and the draw below moves it on, so that the next
    // event gets another one. When the ring is full, the oldest event is overwritten.
    events[next] = {place, destination, turn, size, Random::Cosmetic().State(), Time::Now()};
    Random::Cosmetic().Value();
    next = (next + 1) % Capacity;
}

void VisualEffectController::AddTo(DrawList& list) const {
    double now = Time::Now();
    bool isRich = VisualEffectPool::IsVFXEnabled();
    for (const Event& event : events) {
        float age = static_cast<float>(now - event.time);
        if (age > longest) continue;
        for (size_t i = 0; i < layers.size(); i++) AddPieces(event, i, age - layers[i].delay, isRich, list);
    }
}

static float Between(Random& random, const Vector2& range) { return random.Range(range.x, range.y); }

static Vector3 Direction(Random& random, float spread) {
    // Drawing the height evenly, not the angle, spreads the directions evenly over a cap of the
    // sphere around the local z axis; a spread of 180 degrees gives the whole sphere.
    float turn = random.Range(0.0f, 2 * Pi), height = random.Range(std::cos(spread * DegreesToRadians), 1.0f);
    float flat = std::sqrt(std::max(0.0f, 1 - height * height));
    return {flat * std::cos(turn), flat * std::sin(turn), height};
}

// From one point to the other, pulled aside by `first` and `second` on the way.
static Vector3 OnCurve(const Vector3& from, const Vector3& to, const Vector3& first, const Vector3& second,
                       float part) {
    // A cubic Bézier curve whose inner points lie a third and two thirds along the straight line,
    // moved by `first` and `second`. Half way it is off that line by 0.375 * (first + second).
    float left = 1 - part;
    return glm::mix(from, to, part) + 3 * part * left * (left * first + part * second);
}

// Every draw stands for the same thing in each frame. Pieces come to rest as their life ends.
void VisualEffectController::AddPieces(const Event& event, size_t index, float age, bool isRich,
                                       DrawList& list) const {
    const Layer& layer = layers[index];
    if (age < 0 || age >= layer.life.y) return;
    // Rounded up: 7 pieces become 3, and a single one stays.
    const int32_t count = isRich ? layer.count : (layer.count + 2) / 3;
    Random random(event.seed + static_cast<int32_t>(index) * 7919);
    for (int32_t i = 0; i < count; i++) {
        float life = Between(random, layer.life), size = Between(random, layer.size) * event.size;
        Vector3 way = event.turn * Direction(random, layer.spread);
        Vector3 start = event.turn * Direction(random, 180) * (layer.radius * random.Value() * event.size);
        float speed = Between(random, layer.speed) * event.size, spin = random.Range(0.0f, 2 * Pi);
        float part = age / life;
        if (part >= 1) continue;

        // The speed falls evenly to 0: with speed 4 and a life of 0.5 the piece ends 4 * 0.5 / 2 =
        // 1 from its start.
        Vector3 at = event.place + start + way * (speed * age * (1 - part / 2));
        if (layer.bend) {
            Vector3 first = *layer.bend * Direction(random, 180),
                    second = *layer.bend * Direction(random, 180);
            Vector3 from = event.place + start;
            at = OnCurve(from, event.destination, first, second, part);
            // A small step ahead on the curve gives the direction in which a long piece is drawn
            // below.
            way = glm::normalize(OnCurve(from, event.destination, first, second, part + 0.01f) - at);
        }
        // Slow at first: at half its life a piece has a quarter of its rise.
        at.y += layer.rise * event.size * part * part;
        float grown = size * layer.sizeOverLife.Evaluate(part);
        Matrix place(1);
        if (layer.length > 0) {
            place = Span(at, at + way * (layer.length * event.size * (1 - part)), grown);
        } else {
            place = glm::translate(place, at) * glm::mat4_cast(event.turn * glm::angleAxis(spin, Forward));
            place = glm::scale(place, Vector3(grown));
        }
        list.items.push_back({.mesh = layer.length > 0 ? StickMesh() : meshes[index],
                              .material = &GetMaterial(),
                              .place = place,
                              .tint = layer.colors.At(part),
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
    }
}

}  // namespace keepfront
