/*
 * Draws a burst of paper scraps whose places follow from a seed and the time alone. Play picks the
 * seed and sets the clock to 0, OnUpdate moves it on and marks the mesh dirty, and Fill builds the
 * quads for that moment.
 */
#include "ui/toolkit/effects/Confetti.h"

#include "engine/core/Colors.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Confetti)

void Confetti::OnEnable() {
    Graphic::OnEnable();
    if (playsAtOnce) Play();
}

void Confetti::Play() {
    papers = {*NamedColor("lamp"), *NamedColor("bone"), *NamedColor("supply"), *NamedColor("recon"),
              *NamedColor("tech")};
    seed = Random::Cosmetic().Integer(1 << 30);
    time = 0;
    SetVerticesDirty();
}

void Confetti::OnUpdate() {
    if (time >= Length) return;
    time += Time::RealDelta();
    // The step that passes Length still gets here, so that Fill leaves the last scraps out.
    SetVerticesDirty();
}

// Each scrap draws its whole way from the same seed, so that nothing has to be kept of it.
void Confetti::Fill(UiMesh& mesh) const {
    if (time >= Length) return;
    constexpr float Fall = 1900;
    Rect rect = GetRectTransform().GetRect();
    Random random(seed);
    for (int i = 0; i < count; i++) {
        // The random draws must keep their order and number from call to call, or the scraps would
        // jump between frames.
        Vector2 from(rect.x + rect.width * random.Range(0.15f, 0.85f),
                     rect.y + rect.height * random.Range(0.3f, 0.8f));
        Vector2 speed = Vector2(random.Range(-620.0f, 620.0f), random.Range(500.0f, 1350.0f)) * power;
        float turn = random.Range(-9.0f, 9.0f), width = random.Range(9.0f, 17.0f);
        float late = random.Range(0.0f, 0.12f), age = std::max(time - late, 0.0f);
        Color paper = papers[static_cast<size_t>(random.Integer(5))];
        // Unseen until its delay is over, then full until about 1.07 s and fading after that: at
        // 1.2 s it is 0.2 * 3 = 0.6.
        paper.a = time > late ? std::clamp((Length - time) * 3, 0.0f, 1.0f) : 0;

        // With an upward speed of 950 a scrap tops out after 0.5 s, 237.5 above its start.
        Vector2 at = from + speed * age - Vector2(0, Fall / 2 * age * age);
        Vector2 along = Vector2(std::cos(turn * age), std::sin(turn * age)) * width;
        // The cosine narrows the scrap to nothing and turns it over, which looks like tumbling.
        Vector2 across = Vector2(-along.y, along.x) * (1.7f * std::cos(turn * 1.7f * age));
        size_t first = mesh.vertices.size();
        mesh.AddQuad({}, {}, paper);
        mesh.vertices[first].position = at - along - across;
        mesh.vertices[first + 1].position = at - along + across;
        mesh.vertices[first + 2].position = at + along + across;
        mesh.vertices[first + 3].position = at + along - across;
    }
}

}  // namespace keepfront
