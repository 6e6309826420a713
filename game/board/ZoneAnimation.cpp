/*
 * Raises a placed zone from flat to full height in a quarter of a second, raising OnReveal and the
 * click sound as the tween starts.
 */
#include "game/board/ZoneAnimation.h"

#include "engine/animation/Tween.h"
#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(ZoneAnimation)

void ZoneAnimation::RevealZone() {
    Transform& rising = zoneTransform->transform;
    // The height goes past its goal to 1.1, then settles at 1.
    rising.SetLocalScale({1, 0, 1});
    Tween::Sequence()
        .Append(Tween::Scale(rising, {1, 1.1f, 1}, 0.2f).Ease(Easing::OutCubic))
        .Append(Tween::Scale(rising, {1, 1, 1}, 0.05f).Ease(Easing::InCubic))
        .Play();
    OnReveal();
    PlaySound(zoneClickSound);
}

}  // namespace keepfront
