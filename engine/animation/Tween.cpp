/*
 * Builds tweens in a shared TweenState and moves the started ones once per Update. MoveTo advances
 * the clock and settles the end, Show turns time into a round and an eased part, and ShowParts
 * hands a sequence's time down to its parts, which are TweenStates too. From Play on a list holds
 * the state, while the handle only watches it.
 */
#include "engine/animation/Tween.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

struct TweenState {
    Ref<Object> target;
    // Tells a tween that never had a target from one whose target is gone: only the latter is
    // ended by MoveTo.
    bool hasTarget = false;
    float seconds = 0, delay = 0, time = 0;
    Easing easing = Easing::OutQuad;
    bool realTime = false, thereAndBack = false, over = false;
    int rounds = 1;
    std::function<std::function<void(float)>()> begin;
    std::function<void(float)> step;
    std::function<void()> onComplete;

    struct Part {
        float at;
        std::shared_ptr<TweenState> tween;
    };
    std::vector<Part> parts;  // of a sequence
    float lastStart = 0;

    float WholeLength() const { return rounds < 0 ? 1e9f : delay + seconds * static_cast<float>(rounds); }
    void MoveTo(float time);
    void Show(float time);
    void ShowParts(float time, bool isNewRound);
};

void TweenState::MoveTo(float to) {
    if (over) return;
    if (hasTarget && !target) {
        over = true;
        return;
    }
    if (to >= delay) Show(std::min(to, WholeLength()) - delay);
    // Set only after Show, which compares the old time with the new one to notice a new round.
    time = to;
    // over is set before onComplete is called, and a tween killed during its own last step ends
    // without that call.
    if (time < WholeLength() || std::exchange(over, true)) return;
    if (onComplete) onComplete();
}

// How it looks so many seconds after its beginning.
void TweenState::Show(float at) {
    auto roundAt = [this](float when) { return seconds > 0 ? static_cast<int>(when / seconds) : rounds; };
    int round = roundAt(at);
    bool isOver = seconds <= 0 || (rounds >= 0 && round >= rounds);
    // With 2 s a round, 5 s is round 2, half done. At the end the part is 1, or 0 if the last
    // round went back: of 2 rounds, the last has the odd number 1.
    float within = isOver ? 1 : at / seconds - static_cast<float>(round);
    if (thereAndBack && (isOver ? rounds - 1 : round) % 2 == 1) within = 1 - within;
    // begin runs at the first Show and its step is kept. So a delayed or later tween reads its
    // start value when its turn comes, and a repeated one starts from the same value again.
    if (!step && begin) step = begin();
    if (step) step(Eased(easing, within));
    ShowParts(within * seconds, !isOver && !thereAndBack && round > roundAt(std::max(0.0f, time - delay)));
}

void TweenState::ShowParts(float at, bool isNewRound) {
    auto rewind = [](TweenState& one) {
        if (one.step) one.Show(0);
        one.time = 0;
        one.over = false;
    };
    if (isNewRound) {
        // Backwards, so that where parts share a target, the start value of the earliest is the
        // last to be set.
        for (size_t i = parts.size(); i > 0; i--) rewind(*parts[i - 1].tween);
    }
    for (size_t i = 0; i < parts.size(); i++) {
        TweenState& one = *parts[i].tween;
        float since = at - parts[i].at, length = one.WholeLength();
        // Time runs backwards here when a sequence goes there and back: a part that it has left
        // again returns to its start.
        if (since < 0 && one.time > 0) rewind(one);
        // A finished part isn't moved again, or it would overwrite a later one on the same target.
        if (since < 0 || (one.over && since >= length)) continue;
        one.over = false;
        one.MoveTo(since);
    }
}

struct Playing {
    std::vector<std::shared_ptr<TweenState>> tweens, now;
};
static ProcessState<Playing> playing;

void Tween::Update() {
    // A callback may Play new tweens, which grows the list. The copy keeps the loop valid, and a
    // new one first moves in the next Update.
    playing->now = playing->tweens;
    for (auto& one : playing->now)
        one->MoveTo(one->time + (one->realTime ? Time::RealDelta() : Time::Delta()));
    playing->now.clear();
    std::erase_if(playing->tweens, [](const auto& one) { return one->over; });
}

bool TweenHandle::IsPlaying() const {
    auto known = state.lock();
    return known && !known->over;
}

void TweenHandle::Kill() {
    if (auto known = state.lock()) known->over = true;
}

void TweenHandle::Complete() {
    if (auto known = state.lock()) known->MoveTo(known->WholeLength());
}

TweenHandle Tween::Play() && {
    TweenHandle handle;
    handle.state = state;
    playing->tweens.push_back(std::move(state));
    return handle;
}

Tween Tween::Of(Object* target, float seconds, std::function<Step()> begin) {
    Tween made;
    made.state = std::make_shared<TweenState>();
    made.state->target = target;
    made.state->hasTarget = target;
    made.state->seconds = seconds;
    made.state->begin = std::move(begin);
    return made;
}

Tween Tween::Move(Transform& target, const Vector3& to, float seconds) {
    return Of(&target.object, seconds, [&target, to] {
        return [&target, to, from = target.Position()](float part) {
            target.SetPosition(glm::mix(from, to, part));
        };
    });
}

Tween Tween::Scale(Transform& target, const Vector3& to, float seconds) {
    return Of(&target.object, seconds, [&target, to] {
        return [&target, to, from = target.LocalScale()](float part) {
            target.SetLocalScale(glm::mix(from, to, part));
        };
    });
}

Tween Tween::PunchScale(Transform& target, const Vector3& punch, float seconds, int swings) {
    Tween made = Of(&target.object, seconds, [&target, punch, swings] {
        return [&target, punch, swings, rest = target.LocalScale()](float part) {
            // swings counts half waves: with 10, part 0.05 gives 0.95 of punch and part 0.15 gives
            // -0.85. At part 1 the factor is 0, so the scale ends at rest.
            float swing = std::sin(part * static_cast<float>(swings) * Pi) * (1 - part);
            target.SetLocalScale(rest + punch * swing);
        };
    });
    return std::move(made).Ease(Easing::Linear);
}

Tween Tween::Value(Object* owner, float from, float to, float seconds, std::function<void(float)> set) {
    return Of(owner, seconds, [from, to, set = std::move(set)] {
        return [from, to, set](float part) { set(glm::mix(from, to, part)); };
    });
}

Tween Tween::Sequence() {
    Tween made = Of(nullptr, 0, nullptr);
    return std::move(made).Ease(Easing::Linear);
}

Tween&& Tween::Append(Tween next) && {
    float end = state->seconds;
    return std::move(*this).Insert(end, std::move(next));
}

Tween&& Tween::Join(Tween beside) && {
    float start = state->lastStart;
    return std::move(*this).Insert(start, std::move(beside));
}

Tween&& Tween::Insert(float at, Tween one) && {
    state->lastStart = at;
    // After an Append of 0.3 s, a Join of 0.5 s also starts at 0 and makes the sequence 0.5 s
    // long, which is where the next Append begins. The part follows the sequence's clock: its own
    // realTime isn't looked at.
    state->seconds = std::max(state->seconds, at + one.state->WholeLength());
    state->parts.push_back({at, std::move(one.state)});
    return std::move(*this);
}

Tween&& Tween::Wait(float seconds) && {
    state->seconds += seconds;
    return std::move(*this);
}

Tween&& Tween::Call(std::function<void()> call) && {
    // A tween without length is complete as soon as the sequence reaches it, and that makes the
    // call.
    Tween moment = Of(nullptr, 0, nullptr);
    return std::move(*this).Append(std::move(moment).OnComplete(std::move(call)));
}

Tween&& Tween::Ease(Easing easing) && {
    state->easing = easing;
    return std::move(*this);
}

Tween&& Tween::Delay(float seconds) && {
    state->delay = seconds;
    return std::move(*this);
}

Tween&& Tween::InRealTime() && {
    state->realTime = true;
    return std::move(*this);
}

Tween&& Tween::Loop(int rounds, bool thereAndBack) && {
    state->rounds = rounds;
    state->thereAndBack = thereAndBack;
    return std::move(*this);
}

Tween&& Tween::OnComplete(std::function<void()> call) && {
    state->onComplete = std::move(call);
    return std::move(*this);
}

}  // namespace keepfront
