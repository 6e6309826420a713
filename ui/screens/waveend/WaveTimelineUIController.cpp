/*
 * Draws the row of waves as strokes, each with a sign for a threat or a gift, and the count of
 * waves beside it. InitializeWaveMarks chooses which stretch of the run fits in, makes one mark
 * for each wave and remembers where the stretch begins. Later calls name a wave relative to the
 * current round, and FindMark turns it into a place in the row. A mark keeps the colour and height
 * that it shows, so that each change can start from there.
 */
#include "ui/screens/waveend/WaveTimelineUIController.h"

#include "engine/core/Colors.h"
#include "engine/core/Gradient.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/ThreatLevel.h"
#include "game/rewards/RewardPresenter.h"

namespace keepfront {

COMPONENT(WaveMark)
COMPONENT(WaveTimelineUIController)

constexpr float Tall = 1.5f;

void WaveMark::SetWaveMarkThreat(ThreatState state) {
    // A gift leaves the threat sign as it is, so a wave can carry both.
    if (state == ThreatState::GIFT) return giftWave->GetObject().SetActive(true);
    threatImage->GetObject().SetActive(state != ThreatState::NONE);
    if (state == ThreatState::NONE) return;
    threatImage->SetSprite(state == ThreatState::REVEAL ? threatReveal : threatPresent);
    if (state == ThreatState::PRESENT) threatImage->GetTransform().SetLocalScale(Vector3(1.26f));
}

// Takes the stroke's own colour as the shown one, so that the first change has something to blend
// from.
void WaveMark::OnWake() { Show(stroke->GetColor(), 1); }

// The signs of a wave that is over fade.
void WaveMark::FadeSigns(float seconds) {
    for (Graphic* sign : {static_cast<Graphic*>(threatImage), giftWave.Get()})
        sign->CrossFadeAlpha(0.4f, seconds);
}

void WaveMark::SetMarkState(MarkState state) {
    // The wave is over at this point: its signs fade while the stroke sinks back to its plain
    // height.
    if (state == MarkState::NEXT) FadeSigns(0.25f);
    switch (state) {
        case MarkState::NONE:
            return;
        case MarkState::SELECT:
            return Change(*NamedColor("lamp"), Tall, 0.25f);
        case MarkState::COMPLETE:
            return Change(*NamedColor("bone"), Tall, 0.6f);
        case MarkState::NEXT:
            return Change(*NamedColor("bone"), 1, 0.25f);
        case MarkState::FAIL:
            return Change(*NamedColor("loss"), Tall, 0.25f);
    }
}

// For waves that were over before the row appeared, so nothing is animated.
void WaveMark::SetWaveMarkAsCompleted() {
    Show(*NamedColor("bone"), 1);
    FadeSigns(0);
}

void WaveMark::Change(const Color& color, float newHeight, float seconds) {
    // The running change is completed first, or two tweens would set the same stroke; the new one
    // then starts from the values left by it.
    changing.Complete();
    changing = Tween::Value(this, 0, 1, seconds,
                            [this, from = shown, color, was = height, newHeight](float share) {
                                Show(Mixed(from, color, share), glm::mix(was, newHeight, share));
                            })
                   .Ease(Easing::OutCubic)
                   .InRealTime()
                   .Play();
}

// The sign stands on the stroke.
void WaveMark::Show(const Color& color, float newHeight) {
    shown = color;
    height = newHeight;
    stroke->SetColor(color);
    stroke->GetTransform().SetLocalScale({1, height, 1});
    RectTransform& sign = threatImage->GetRectTransform();
    // A stroke of 40 at height 1.5 ends at 60; a sign of 20 is then placed at 60 + 10 + 5 = 75.
    // Only the threat sign is moved with the stroke.
    float top = stroke->GetRectTransform().Size().y * height;
    sign.SetAnchoredPosition({sign.AnchoredPosition().x, top + sign.Size().y / 2 + 5});
}

// -- the row ----------------------------------------------------------------------------------

// One that this run has, its Old One among them.
static bool IsThreat(int32_t wave) {
    // A level counts only if it belongs to this wave, is available and has swarms set for it.
    auto& levels = Services::EnemySwarmService().ThreatLevels();
    return std::ranges::any_of(levels, [=](auto& level) {
        return level->data.Availability() == wave && level->Available() &&
               !level->predeterminedSwarms.empty();
    });
}

void WaveTimelineUIController::InitializeWaveMarks(int32_t roundIndex, int32_t numberOfWaves) {
    constexpr int32_t STARTING_INDEX = 2, TRIM_VALUE = 20, DEFAULT_WAVE_PREVIEW = 10, EndlessCount = 6;
    currentRoundIndex = roundIndex;
    UpdateWaveCountText(roundIndex, numberOfWaves);
    tooltipTrigger->getTooltipData = [] {
        return TooltipData{.title = Texts::Find("UI.Waves"), .description = Texts::Find("UI.WavesText")};
    };
    const bool isEndless = Services::GameRoundService().isEndlessMode;
    int32_t count = std::min(numberOfWaves, TRIM_VALUE);
    // The row starts ten waves before the current one but stays within the run. With 30 waves,
    // round 15 shows 6 to 25, and round 28 shows 11 to 30.
    startingIndexPoint = std::clamp(roundIndex - DEFAULT_WAVE_PREVIEW, 0, numberOfWaves - count);
    if (isEndless) {
        // Endless waves have no end to stay within, so the row keeps a fixed length: in round 8 it
        // shows 7 to 12.
        startingIndexPoint = std::max(roundIndex - STARTING_INDEX, 0);
        count = EndlessCount;
    }
    int32_t warning = ZoneManager::Instance()->roundsBeforeThreatWarning;
    for (int32_t i = 0; i < count; i++) {
        auto* mark = waveMark->Instantiate(&waveTimelineContainer->GetTransform())->Get<WaveMark>();
        waveMarks.emplace_back(mark);
        int32_t wave = startingIndexPoint + i + 1;
        // True only for the final wave of the run once it is the current one; it is marked as
        // completed at once and announces nothing further.
        bool isLast = wave == roundIndex && roundIndex == numberOfWaves;
        // The order decides: the first wave has no sign, and a threat of its own goes before the
        // warning of a later one. With a warning of 2 and a threat in wave 10, wave 8 shows the
        // warning and wave 10 the threat.
        ThreatState state = wave == 1                             ? ThreatState::NONE
                            : IsThreat(wave)                      ? ThreatState::PRESENT
                            : !isLast && IsThreat(wave + warning) ? ThreatState::REVEAL
                                                                  : ThreatState::NONE;
        mark->SetWaveMarkThreat(state);
        // Set in a second call, on top of the threat. Outside endless mode the final wave gets no
        // gift.
        if ((isEndless || wave < numberOfWaves) && WaveEndPresenter::IsBoosted(wave))
            mark->SetWaveMarkThreat(ThreatState::GIFT);
        if (wave < roundIndex || isLast) mark->SetWaveMarkAsCompleted();
    }
}

// Before endless waves, their word would begin the heading below.
void WaveTimelineUIController::UpdateWaveCountText(int32_t currentWave, int32_t maxWave) {
    if (Services::GameRoundService().isEndlessMode) {
        waveCountText->GetTransform().SetAsLastSibling();
        waveCountText->SetColor(*NamedColor("mute"));
        return waveCountText->SetKey(endlessTitle.key);
    }
    waveCountText->SetText(
        fmt::format("{}<size=75%><color=#A9B1D0>/{}</color></size>", currentWave, maxWave));
}

WaveMark* WaveTimelineUIController::FindMark(int32_t wave) const {
    // Turns round the numbering used when the marks were made: with a row that starts after wave
    // 5, wave 15 is at place 9. Waves outside the row give null.
    int32_t index = wave - startingIndexPoint - 1;
    return index >= 0 && index < static_cast<int32_t>(waveMarks.size()) ? waveMarks[index].Get() : nullptr;
}

void WaveTimelineUIController::SetMark(int32_t wavesAhead, MarkState state) {
    // A wave beyond the row is passed over, as happens with the one after the last.
    if (WaveMark* mark = FindMark(currentRoundIndex + wavesAhead)) mark->SetMarkState(state);
}

void WaveTimelineUIController::SetCurrentWaveMarkAsCompleted() {
    if (WaveMark* mark = FindMark(currentRoundIndex)) mark->SetWaveMarkAsCompleted();
}

}  // namespace keepfront
