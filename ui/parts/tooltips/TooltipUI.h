#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/data/zones/ZonePathType.h"

namespace keepfront {

class BuildingData;
class RunData;

// An empty text hides its label.
void ShowText(Label* label, const std::string& text);

// A tooltip that lives inside a screen, which fills it and shows it.
class TooltipUI : public UiBehaviour {
public:
    float delay = 0.5f;                   // before it comes
    bool autoAlignFromScreenPos = false;  // to the right at the left edge, else to the left
    Ref<RectTransform> rootRectTransform, tooltip;
    Ref<CanvasGroup> tooltipCanvasgroup;
    Ref<Label> titleText, descriptionText, costValueText;
    Ref<Picture> costIconImage;
    Ref<SceneObject> costGO;
    Ref<RectTransform> propertyContainer, weaponDetailContainer;
    FIELDS(delay, autoAlignFromScreenPos, rootRectTransform, tooltip, tooltipCanvasgroup, titleText,
           descriptionText, costValueText, costIconImage, costGO, propertyContainer, weaponDetailContainer)

    void Show();
    void Hide();
    void SetData(const std::string& name, const std::string& description, int64_t cost = 0,
                 Sprite* costIcon = nullptr);
    // Explains the first keyword of the text.
    void SetKeywordDefinition(const std::string& description);
    void AddProperty(std::string_view mechanic, const std::string& first = {},
                     const std::string& second = {});
    void SetWeaponDetailData(const BuildingData& building);  // a row for each kind of weapon

protected:
    void OnWake() override;

private:
    TweenHandle sequence;

    void Play(float scale, float alpha, float wait, float scaleSeconds, float fadeSeconds);
};

// What an expedition of some difficulty is like.
class DifficultyInfoUI : public TooltipUI {
public:
    Ref<SceneObject> content;
    Ref<Picture> iconImage, pathIllustration;
    Ref<Label> startSupplyValue, startReconnaissanceValue, startTechValue, waveCountValue, pathCountValue,
        pathDescription;
    LocalizedString waveLocString, singularPathDescriptionLocString, pluralPathDescriptionLocString;
    FIELDS_OF(TooltipUI, content, iconImage, pathIllustration, startSupplyValue, startReconnaissanceValue,
              startTechValue, waveCountValue, pathCountValue, pathDescription, waveLocString,
              singularPathDescriptionLocString, pluralPathDescriptionLocString)

    void SetData(bool isLocked, const RunData& run, ZonePathType paths);
    void SetPathIllustration(Sprite* sprite);
};

struct WaveScoreData {
    float FoesEliminatedPoints = 0, DamageDonePoints = 0, HQResiliencePoints = 0;
    int32_t CurrentWave = 0;
    float WaveFactorValue = 0, WaveScore = 0;
};

// How the score of a wave came about.
class WaveScoreTooltipUI : public TooltipUI {
public:
    Ref<Label> foesEleminatedText, damageDoneText, hQResilienceText, subtotalText, waveFactorValueTitleText,
        waveFactorValueText, waveScoreText;
    Ref<Graphic> waveScoreBgImage, waveScoreTailImage;
    LocalizedString waveFactorTitleLoc;
    std::string waveFactorFormat = "× {0}";
    FIELDS_OF(TooltipUI, foesEleminatedText, damageDoneText, hQResilienceText, subtotalText,
              waveFactorValueTitleText, waveFactorValueText, waveScoreText, waveScoreBgImage,
              waveScoreTailImage, waveFactorTitleLoc, waveFactorFormat)

    void SetData(const WaveScoreData& score);

protected:
    void OnWake() override;

private:
    Color plain, plainTail;  // of a score that isn't negative
};

}  // namespace keepfront
