/*
 * When its weapon approaches, a plane gets a flight of three Bézier curves: out to the line, along
 * it, and home again. Each update advances one clock, finds the leg it falls in and poses the
 * plane there. Only the renderer's sway is written, so the object's transform keeps the parking
 * place throughout.
 */
#include "presentation/weapons/BomberAnimation.h"

#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "framework/util/CurveUtil.h"
#include "game/Services.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/entities/EntityManager.h"
#include "game/flow/GameRoundService.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(BomberAnimation)

void BomberAnimation::OnWake() {
    weapon->OnApproach.Add(this, [this] { TakeOff(); });
}

// The bombs leave it from a part of it.
MeshRenderer* BomberAnimation::Plane() const {
    SceneObject* muzzle = weapon->exitAnchors.empty() ? nullptr : weapon->exitAnchors.front().Get();
    Transform* plane = muzzle ? muzzle->transform.Parent() : nullptr;
    return plane ? plane->object.Get<MeshRenderer>() : nullptr;
}

// Over the line it is as fast as its bombs follow each other. Afterwards it has until the next magazine.
void BomberAnimation::TakeOff() {
    legs.clear();
    time = 0;
    const auto& line = weapon->TargetsOnPath();
    MeshRenderer* plane = Plane();
    if (line.empty() || !plane) return;
    constexpr float ReturnTime = 5;
    // The line isn't empty here, so the upper bound is at least 1, as clamp needs. A magazine of 8
    // over 5 tiles flies over 5.
    size_t bombs = std::clamp<size_t>(weapon->magazineSize.IntValue(), 1, line.size());
    auto above = [&](size_t bomb) { return line[bomb].ConvertToWorldPosition().Position + Up * height; };
    // The transform is never moved by the flight, so this is the parking place even if the last
    // flight is cut short.
    Vector3 home = plane->GetTransform().Position(), runway = plane->GetTransform().Forward();
    Vector3 first = above(0), last = above(bombs - 1), away = last - weapon->GetTransform().Position();
    Vector3 ahead = glm::normalize(Vector3(away.x, 0, away.z));
    // Five bombs at two a second have four gaps between them, so the pass takes 2 seconds. A
    // single bomb gives 0.
    float duration = static_cast<float>(bombs - 1) / weapon->rateOfFire.Value();
    // Half a second is kept free before the next magazine. A reload of 4 seconds leaves 3.5 for
    // the way home, one of 10 is cut to 5, and one of 0.8 is raised to 0.5.
    float left = weapon->reloadTime.Value() - 0.5f;

    // Control points at exact thirds make the cubic curve a straight line flown at constant speed,
    // in step with the bombs.
    Vector3 third = (last - first) / 3.0f;
    legs = {{{home, home + runway, first - ahead, first}, weapon->startDelay},
            {{first, first + third, last - third, last}, duration},
            {{last, last + 12.0f * ahead + Up, home - 9.0f * runway + 3.0f * Up, home},
             std::clamp(left, 0.5f, ReturnTime)}};
}

void BomberAnimation::OnUpdate() {
    MeshRenderer* plane = legs.empty() ? nullptr : Plane();
    // It waits with its bombs while the wave is held; and after the wave it comes home all the same.
    bool isHeld = Services::GameRoundService().isWaveInProgress && EntityManager::Instance()->IsPaused();
    if (!plane || isHeld) return;
    time += Time::Delta();
    float begun = 0;
    for (const Leg& leg : legs) {
        // A leg of no duration never passes this test, because time has already reached its
        // beginning. That also keeps the division from meeting a zero.
        if (time < begun + leg.duration) return Place(*plane, leg, (time - begun) / leg.duration);
        begun += leg.duration;
    }
    // The identity puts the plane back on its own transform, and without legs later updates return
    // early.
    legs.clear();
    plane->sway = Matrix(1);
}

// It lies into its turns.
void BomberAnimation::Place(MeshRenderer& plane, const Leg& leg, float part) const {
    constexpr float Ahead = 0.05f;
    const auto& [p0, p1, p2, p3] = leg.curve;
    Vector3 at = CurveUtil::CubicBezier(part, p0, p1, p2, p3);
    Vector3 way = glm::normalize(CurveUtil::GetTangent(part, p0, p1, p2, p3));
    Vector3 next = glm::normalize(CurveUtil::GetTangent(std::min(part + Ahead, 1.0f), p0, p1, p2, p3));
    // In level flight this is the sine of the change of heading a little further along the curve,
    // and its sign tells the side.
    float turn = glm::cross(way, next).y;
    Matrix place = glm::translate(Matrix(1), at) * glm::mat4_cast(LookRotation(way));
    // The roll ends at 4 * 0.2 = 0.8 radians, about 46 degrees, however sharp the bend.
    place = glm::rotate(place, -4 * std::clamp(turn, -0.2f, 0.2f), Forward);
    // With the object's world matrix taken out, that matrix times the sway gives exactly the place
    // worked out above.
    plane.sway = glm::inverse(plane.GetTransform().ToWorld()) * place;
}

}  // namespace keepfront
