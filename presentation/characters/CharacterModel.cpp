/*
 * Draws a character by working out its pose from a few remembered moments instead of stepping an
 * animation. OnWake hangs handlers on the entity; they note when it spawned, was hit or died, and
 * set the two fades. AddTo turns those times into material values and picks one of two ways to
 * draw: DrawOnePiece with a baked walk, or Draw with parts that move separately. PlaceOf puts
 * Posture on part 0 and Step on the parts that have a motion. OnSpawn must have run before
 * PlaceOf, since it fills gait.
 */
#include "presentation/characters/CharacterModel.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/board/paths/TilePath.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/entities/weapons/BulletEntity.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(CharacterModel)

void CharacterModel::OnWake() {
    ModelRenderer::OnWake();
    look = &OwnMaterial();
    walk = characterEntity->Get<CharacterMoveAnimation>();
    fight = characterEntity->Get<CharacterFireAnimation>();
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { OnSpawn(); });
    auto hit = [this](CharacterEntity&, GameEntity* source, float damage) { OnHit(source, damage); };
    characterEntity->OnDamage.Add(this, hit);
    characterEntity->OnCollisionDamage.Add(this, hit);
    auto die = [this](CharacterEntity&, GameEntity*) { deathTime = Time::Now(); };
    characterEntity->OnDie.Add(this, die);
    characterEntity->OnCollisionDie.Add(this, die);
    characterEntity->OnSetPinned.Add(this, [this](bool isPinned) { slow.Set(isPinned); });
    characterEntity->OnSetCamouflage.Add(this, [this](bool isHidden) { camouflage.Set(isHidden); });
}

void CharacterModel::OnSpawn() {
    // Gait, baked walk and bounds all belong to one model, so they are renewed together when the
    // type changes. Clearing baked makes DrawOnePiece bind the new model's texture and offsets the
    // next time.
    if (model != characterEntity->GetEntityType()) {
        SetModel(characterEntity->GetEntityType());
        gait.emplace(Parts());
        baked = nullptr;
        body = FindModel(model, palette)->bounds;
    }
    size = 1 + Random::Cosmetic().Range(-scaleOffsetRange, scaleOffsetRange);
    spawnTime = Time::Now();
    // Zero stands for never. A deathTime left over from an earlier life would make Posture go on
    // with Dying.
    hitTime = deathTime = 0;
    // Jump and not Set: a new life starts at the end value, with no fade from the state of the
    // last one.
    slow.Jump(false);
    camouflage.Jump(characterEntity->isCamouflage);
}

// A shot came from the gun that fired it, wherever it has burst. Scratches hardly show: under the fire of
// many guns he keeps his own looks.
void CharacterModel::OnHit(GameEntity* source, float damage) {
    auto* bullet = dynamic_cast<BulletEntity*>(source);
    SceneObject* from = bullet && bullet->weaponTransform ? bullet->weaponTransform.Get()
                        : source                          ? &source->GetObject()
                                                          : nullptr;
    Vector3 way = from ? from->transform.Position() - GetTransform().Position() : Up;
    // A source on the same spot gives no direction, and normalizing a zero vector would give NaN,
    // so such a hit counts as coming from above.
    way = glm::length(way) > 0.01f ? glm::normalize(way) : Up;
    // The length carries the strength. A hit for a quarter of the full health gives 2 * 0.5 = 1,
    // the most; one for a hundredth gives 0.2 and is lifted to 0.3.
    way *= std::clamp(2 * std::sqrt(damage / characterEntity->MaxHp()), 0.3f, 1.0f);
    // A weaker hit must not cut short a stronger flash. A full hit from 0.1 seconds ago still
    // shows 0.5, so a new one of 0.3 is dropped.
    if (glm::length(way) < glm::length(Flash())) return;
    hitFrom = way;
    hitTime = Time::Now();
}

Vector3 CharacterModel::Flash() const {
    constexpr double FlashTime = 0.2;
    const double left = hitTime > 0 ? 1 - (Time::Now() - hitTime) / FlashTime : 0;
    return hitFrom * static_cast<float>(std::max(left, 0.0));
}

void CharacterModel::AddTo(DrawList& list) const {
    static const PropertyId damage = "_Damage", slowed = "_Slow", camouflaged = "_CamouflageWeight";
    look->SetVector(damage, Vector4(Flash(), 0));
    look->SetFloat(slowed, deathTime > 0 ? 0 : slow.Value());
    look->SetFloat(camouflaged, Hidden());
    // Even a trace of camouflage moves him behind the last solid queue, so that the solid things
    // are drawn before him.
    look->queue = Hidden() > 0 ? Material::LastSolidQueue + 1 : Material::SolidQueue;
    Color color = deathTime > 0 ? Color{tint.r, tint.g, tint.b, 0} : tint;  // its lights go out
    static const PropertyId animated = "_ANIMATED";
    bool isOnePiece = IsOnePiece();
    // The keyword must fit the way of drawing chosen below, and that can change between two
    // frames, as when he starts to aim.
    look->EnableKeyword(animated, isOnePiece);
    isOnePiece ? DrawOnePiece(list, color) : Draw(list, color);
}

// Who fights moves his parts by what he does, and so do vehicles that turn their head on the way.
bool CharacterModel::IsOnePiece() const {
    // The checks in DrawOnePiece and Cycle are left to this line: both use walk without asking.
    if (!walk || !gait) return false;
    return !fight || deathTime > 0 || (fight->Aim() <= 0 && !gait->Has(Gait::Motion::Head));
}

void CharacterModel::DrawOnePiece(DrawList& list, const Color& color) const {
    static const PropertyId map = "_AnimationMap", start = "_AnimationStart", frame = "_AnimationFrame";
    // Done once for each model and kept, as the material holds on to the texture and the offsets.
    // Only the frame changes from one drawing to the next.
    if (!baked) {
        baked = &BakedWalk::Of(model, palette, *walk->moveAnimationMapData);
        const AnimationMapData& data = baked->GetAnimation();
        look->SetTexture(map, data.texture);
        look->SetVector(start, {data.positionStartOffset, data.normalStartOffset, baked->MovingCorners(), 0});
    }
    bool isWalking = deathTime <= 0 && characterEntity->isMoving;
    look->SetFloat(frame, static_cast<float>(isWalking ? baked->Frame(Cycle()) : BakedWalk::AtRest));
    list.items.push_back({.mesh = &baked->GetMesh(),
                          .material = look,
                          .place = GetTransform().ToWorld() * PlaceOf(0),
                          .tint = color,
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers,
                          .shadow = shadow});
}

Matrix CharacterModel::PlaceOf(size_t part) const {
    Matrix rest = ModelRenderer::PlaceOf(part);
    // Size is applied before the posture, so the distances that the posture moves him are not
    // scaled with him.
    if (part == 0) return glm::scale(Posture(), Vector3(size)) * rest;
    // Step stands to the right of rest, so a part turns about its own origin before it is put in
    // its place.
    return (*gait)[part].motion == Gait::Motion::None ? rest : rest * Step(part);
}

Matrix CharacterModel::Posture() const {
    if (deathTime > 0) return Dying();
    Matrix posture = characterEntity->IsAircraft() ? Flying() : Walking();
    // The rightmost matrix acts first: he sways about his own feet, then is shifted towards the
    // gate, then sinks and tips at the end of the path.
    posture = Leaving() * Coming() * posture;
    if (fight) posture *= fight->Posture(!gait->Has(Gait::Motion::Head));
    constexpr double Rising = 0.8;  // seconds, for what has dug its way
    if (characterEntity->characterData->isTunneler && Time::Now() < spawnTime + Rising) {
        float left = static_cast<float>(1 - (Time::Now() - spawnTime) / Rising);
        // He starts a whole body height below the ground. The square makes him quick at first and
        // slow at the end: halfway through, a quarter of the height is left.
        posture = glm::translate(Matrix(1), Up * (-body.Max().y * left * left)) * posture;
    }
    return posture;
}

// Whom the headquarters sends comes out of its gate.
Matrix CharacterModel::Coming() const {
    constexpr float Near = 2.5f, Duration = 0.6f;  // tiles from the middle of the headquarters; seconds
    // Falls from 1 to 0 while he closes the 0.9 tiles that he starts behind his real place; after
    // 0.3 seconds he is 0.45 behind.
    float left = 1 - static_cast<float>(Time::Now() - spawnTime) / Duration;
    const Vector3 at = GetTransform().Position();
    if (left <= 0 || characterEntity->IsEnemy() || std::hypot(at.x, at.z) > Near) return Matrix(1);
    return glm::translate(Matrix(1), -0.9f * left * Forward);
}

// Allies walk on for a tile behind their path.
float CharacterModel::PartBeyondLand() const {
    constexpr float Edge = 0.4f;
    const auto& path = characterEntity->path;
    if (!path || characterEntity->IsEnemy() || characterEntity->dotIndex < std::ssize(path->Tiles)) return 0;
    Vector3 off = GetTransform().Position() - path->Tiles.back().Pos.ConvertToWorldPosition().Position;
    // Counted from the middle of the last tile: 0 up to 0.4 tiles, 0.5 at 0.7 tiles, and 1 from a
    // whole tile on.
    return std::clamp((std::hypot(off.x, off.z) - Edge) / (1 - Edge), 0.0f, 1.0f);
}

// There they go down into the fog.
Matrix CharacterModel::Leaving() const {
    constexpr float Road = 0.35f;  // tiles above the fog
    float part = PartBeyondLand();
    if (part <= 0) return Matrix(1);
    // Deep enough to take the top of the body below the road's height, from wherever an aircraft
    // flies. With the square below, half the way sinks him by just a quarter of this.
    float deep = body.Max().y + Road + (characterEntity->IsAircraft() ? characterEntity->altitude : 0);
    return glm::rotate(glm::translate(Matrix(1), Up * (-deep * part * part)), 0.5f * part, Right);
}

// It rises with every step, and rolls from one side to the other.
Matrix CharacterModel::Walking() const {
    if (!walk || !characterEntity->isMoving) return Matrix(1);
    float angle = 2 * Pi * Cycle();
    // Height times weight is at most 0.3, so bodies taller than that all rise by the same 0.042
    // tiles, while their turning and rolling shrink with height.
    float height = body.Max().y, weight = std::min(0.3f / height, 1.0f);  // the large ones lumber
    float swing = std::sin(angle);
    // The squared sine peaks twice in a cycle, once for each step; the plain sine in the roll
    // below goes once to each side.
    Matrix posture = glm::translate(Matrix(1), Up * (0.14f * height * weight * swing * swing));
    posture = glm::rotate(posture, 0.12f * weight * std::cos(angle), Up);
    return glm::rotate(posture, 0.14f * weight * swing - 0.2f * walk->RotationWeight(), Forward);
}

// It sways on the air, and lies into its turns.
Matrix CharacterModel::Flying() const {
    // Size differs from one to the next, so it serves as a phase that keeps a flight from swaying
    // in step.
    float time = static_cast<float>(Time::Now()) + 10 * size;
    Matrix posture = glm::translate(Matrix(1), Up * (0.07f * std::sin(2.3f * time)));
    float turn = walk ? walk->RotationWeight() : 0;
    posture = glm::rotate(posture, 0.06f * std::sin(1.7f * time) - 0.7f * turn, Forward);
    return glm::rotate(posture, 0.05f * std::sin(2.9f * time), Right);
}

Matrix CharacterModel::Dying() const {
    // Stays at 1 once the time is up, so the last pose holds for as long as he is still drawn.
    float part = std::min(static_cast<float>(Time::Now() - deathTime) / characterEntity->dieTimeout, 1.0f);
    bool isPerson = std::ranges::count(characterEntity->labels, EntityLabel::Infantry) > 0;
    bool isLong = characterEntity->dieTimeout > 1;
    return isPerson ? Falling(part) : isLong ? Collapsing(part) : Bursting(part);
}

// What is hard to kill dies hard: it rears up, staggers and sinks down on itself before it bursts.
Matrix CharacterModel::Collapsing(float part) const {
    constexpr float Last = 0.7f;
    float fall = std::min(part / Last, 1.0f), time = static_cast<float>(Time::Now() - deathTime);
    // The rearing is over after the first third of the fall, and the trembling dies out as the
    // fall ends. Both are 0 at the handover to Bursting, so nothing jumps there.
    float rearing = std::sin(Pi * std::min(3 * fall, 1.0f)), tremble = (1 - fall) * std::sin(40 * time);
    Matrix posture = glm::rotate(Matrix(1), 0.22f * fall + 0.03f * tremble, Forward);
    posture = glm::rotate(posture, 0.12f * fall * fall - 0.16f * rearing, Right);
    posture = glm::scale(posture, {1, 1 - 0.3f * fall * fall, 1});
    // Bursting(0) changes nothing, so it joins on smoothly. At 0.85 of the dying time it stands at
    // 0.5.
    return part > Last ? posture * Bursting((part - Last) / (1 - Last)) : posture;
}

// It swells, and then shrinks together and sinks away. What flew comes down.
Matrix CharacterModel::Bursting(float part) const {
    float swollen = 1 + 0.3f * std::sin(Pi * std::min(4 * part, 1.0f));
    // Height stays full for the first fifth and then runs down to 0, while the width keeps 0.4. At
    // 0.6 they are 0.5 and 0.7, before the swelling.
    float left = std::min(1.25f * (1 - part), 1.0f), wide = 0.4f + 0.6f * left;
    bool isFlying = characterEntity->IsAircraft();
    float drop = isFlying ? characterEntity->altitude : 0.3f * body.Max().y;
    Matrix posture = glm::translate(Matrix(1), Up * (-drop * part * part));
    posture = glm::rotate(posture, part * (isFlying ? 2.5f : 0.5f), Vector3(0.6f, 0, 0.8f));
    return glm::scale(posture, swollen * Vector3(wide, left, wide));
}

Matrix CharacterModel::Falling(float part) const {
    // He lies flat at half time, and begins to sink after two thirds. At a quarter he has tipped
    // by 22.5 degrees.
    float over = std::min(2 * part, 1.0f), gone = std::max(3 * part - 2, 0.0f);
    Matrix posture = glm::translate(Matrix(1), Up * (-0.25f * gone));
    return glm::rotate(posture, -Pi / 2 * over * over, Right);
}

float CharacterModel::Cycle() const { return walk->GetNormalizedTimeInAnimation(Time::Now()); }

Matrix CharacterModel::Step(size_t part) const {
    if (deathTime > 0) return Matrix(1);
    const auto& [motion, side, walks] = (*gait)[part];
    // Weapons come before the gait: hands and head follow the fight even on the move, while legs
    // are braced apart only when he stands.
    if (fight && motion == Gait::Motion::Hand) return fight->Hand();
    if (fight && motion == Gait::Motion::Head) return glm::rotate(Matrix(1), fight->Turn(), Up);
    if (fight && motion == Gait::Motion::Leg && !characterEntity->isMoving)
        return glm::rotate(Matrix(1), side * 0.4f * fight->Aim(), Right);
    if (!walk || !characterEntity->isMoving) return Matrix(1);
    return gait->Step(part, Cycle(), walk->moveAnimationMapData->distance);
}

}  // namespace keepfront
