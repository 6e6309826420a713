#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Texts.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

ENUM(MarkState, NONE,
     SELECT,    // the wave that this is about
     COMPLETE,  // it is won
     NEXT,      // and lies behind the player
     FAIL)
ENUM(ThreatState, NONE,
     REVEAL,   // the player is warned of a threat
     PRESENT,  // it begins
     GIFT)     // a large reinforcement follows

// One wave of the run: a stroke as on a wall, and above it the sign of what comes with it.
class WaveMark : public UiBehaviour {
public:
    Ref<Strokes> stroke;
    Ref<Picture> threatImage;
    Ref<Sprite> threatReveal, threatPresent;
    Ref<Graphic> giftWave;  // on the way to the next stroke
    FIELDS(stroke, threatImage, threatReveal, threatPresent, giftWave)

    void SetWaveMarkThreat(ThreatState state);  // a gift comes besides
    void SetMarkState(MarkState state);
    void SetWaveMarkAsCompleted();  // at once

protected:
    void OnWake() override;

private:
    Color shown;
    float height = 1;
    TweenHandle changing;

    void FadeSigns(float seconds);
    void Change(const Color& color, float newHeight, float seconds);
    void Show(const Color& color, float newHeight);
};

// The waves of the run in a row. A long run shows twenty of them, endless play those round the present one.
class WaveTimelineUIController : public UiBehaviour {
public:
    Ref<RectTransform> waveTimelineContainer;
    Ref<Template> waveMark;
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> waveCountText;
    LocalizedString endlessTitle;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(waveTimelineContainer, waveMark, canvasGroup, waveCountText, endlessTitle, tooltipTrigger)

    std::vector<Ref<WaveMark>> waveMarks;

    void InitializeWaveMarks(int32_t currentRoundIndex, int32_t numberOfWaves);
    void UpdateWaveCountText(int32_t currentWave, int32_t maxWave);
    void SetTimelineVisibility(bool isSeen) { canvasGroup->SetAlpha(isSeen ? 1 : 0); }
    void SetCurrentWaveMark(MarkState state) { SetMark(0, state); }
    void SetCurrentWaveMarkAsCompleted();
    void SetNextWaveMarkState(MarkState state) { SetMark(1, state); }

private:
    int32_t currentRoundIndex = 0;
    int32_t startingIndexPoint = 0;  // the waves before the first mark

    WaveMark* FindMark(int32_t wave) const;
    void SetMark(int32_t wavesAhead, MarkState state);
};

}  // namespace keepfront
