#pragma once

#include "engine/animation/Animator.h"
#include "engine/core/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "framework/audio/AudioID.h"

namespace keepfront {

struct EnemySwarmData;
class ThreatLevel;

// A banner across the screen: our soldier here, there the foes that are coming. Its animation says when it
// has gone. Whoever presses it reads on in the report, unless he looks for a place on the board below.
class ThreatReportMessageUI : public UiBehaviour {
public:
    Ref<Animator> animator;
    Ref<CanvasGroup> scene;  // all but the words
    Ref<Label> titleLabel, andLabel;
    LocalizedString titleLocString, finalWaveLocString;
    std::string allySpriteName;
    Ref<Picture> allyImage, finalWaveImage;
    Ref<Plate> allyGround;  // in the colour of the faction
    std::vector<Ref<Label>> foeNameLabels;
    std::vector<Ref<Picture>> foesImages;
    Ref<RectTransform> names;  // all of them in a row, which shrinks to its place
    AudioID audioEvent = AudioID::None;
    FIELDS(animator, scene, titleLabel, andLabel, titleLocString, finalWaveLocString, allySpriteName,
           allyImage, allyGround, finalWaveImage, foeNameLabels, foesImages, names, audioEvent)
    ACTIONS(Hide, OnClick)

    void Show(const ThreatLevel& level, std::function<void()> onComplete);
    void Hide();
    bool IsVisible() const { return isVisible; }

    void OnClick();
    void Skip() { animator->SetTrigger("Skip"); }
    void StopAnimation();
    void PauseAnimation() { animator->speed = 0; }
    void ContinueAnimation() { animator->speed = 1; }

protected:
    void OnUpdate() override;
    void OnDisable() override { Hide(); }

private:
    bool isVisible = false;
    std::function<void()> onComplete;

    void ShowFoes(const std::vector<const EnemySwarmData*>& swarms);
    void ShowFinalFoe(const EnemySwarmData& swarm);
    void FitNames();
};

}  // namespace keepfront
