/*
 * Plays the arrival of a team by swapping models. WaitForDrop must come first: it collects the
 * soldiers' parts, hides them and starts the smoke. DropAssaultTeam stops the smoke and starts one
 * routine for each soldier, which shows a sliding pose, a landing pose and finally the hidden
 * parts again.
 */
#include "presentation/buildings/AssaultTeamAnimation.h"

#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "engine/scene/World.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(AssaultTeamAnimation)

void AssaultTeamAnimation::WaitForDrop() {
    std::vector<SceneObject*> busts, legs;
    GetObject().Walk([&](SceneObject& part) {
        if (part.name == "bust") busts.push_back(&part);
        if (part.name == "legs") legs.push_back(&part);
    });
    soldiers.clear();
    // Busts and legs are paired in the order in which the walk meets them. A part without a
    // partner isn't hidden and takes no share in the drop.
    for (size_t i = 0; i < std::min(busts.size(), legs.size()); i++) {
        soldiers.push_back({busts[i], legs[i]});
        busts[i]->SetActive(false);
        legs[i]->SetActive(false);
    }
    smoking = Start(Smoke());
}

Routine AssaultTeamAnimation::Smoke() {
    // Ends at once when no smoke is set. The wait comes first, so the first puff appears after
    // 0.35 seconds.
    while (smoke) {
        co_await Seconds(0.35f);
        VisualEffectPool::SendEvent(*smoke, GetTransform().Position(), LookRotation(Up, Forward));
    }
}

void AssaultTeamAnimation::DropAssaultTeam() {
    smoking.Stop();
    for (const Soldier& soldier : soldiers) Start(Drop(soldier));
}

// The new model gets the same parent, so the local position and rotation can be copied as they
// are.
SceneObject& AssaultTeamAnimation::Put(const char* model, const Transform& at) const {
    SceneObject& made = PlaceModel(model, {.palette = "gale", .material = material, .parent = at.Parent()});
    made.transform.SetLocalPosition(at.LocalPosition());
    made.transform.SetLocalRotation(at.LocalRotation());
    return made;
}

// The soldier is taken by value because the routine runs on over many frames and needs its own
// copy.
Routine AssaultTeamAnimation::Drop(Soldier soldier) {
    constexpr float Height = 1.55f, RopeLength = 1.65f, Slide = 0.35f, Landing = 0.1f;
    const Transform& place = soldier.legs->transform;
    Ref<SceneObject> pose = &Put("F3T_AssautTeam-drop", place), rope = &Put("rope", place);
    Vector3 foot = place.LocalPosition();
    rope->transform.SetLocalPosition(foot + Up * RopeLength);
    rope->transform.SetLocalRotation(Euler(180, 0, 0));  // it hangs

    for (float t = 0; t < Slide; t += Time::Delta()) {
        float part = Eased(Easing::InOutCirc, t / Slide);
        // Halfway through the slide the eased part is 0.5: the pose hangs 0.775 above the foot and
        // the rope is scaled to 0.825.
        pose->transform.SetLocalPosition(foot + Up * (Height * (1 - part)));
        rope->transform.SetLocalScale({1, RopeLength * part, 1});
        co_await NextFrame();
    }
    Destroy(pose);
    pose = &Put("F3T_AssautTeam-land", place);
    co_await Seconds(Landing);
    Destroy(pose);
    // Shown after the landing pose is gone, so the soldier isn't seen twice.
    soldier.bust->SetActive(true);
    soldier.legs->SetActive(true);
    for (float t = 0; t < Slide; t += Time::Delta()) {
        // The rope's origin stays at the top, so it shortens upwards.
        rope->transform.SetLocalScale({1, RopeLength * (1 - Eased(Easing::InCirc, t / Slide)), 1});
        co_await NextFrame();
    }
    Destroy(rope);
}

}  // namespace keepfront
