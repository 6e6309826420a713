/*
 * Fills and animates the tooltips that belong to a screen. SetData and its companions write into
 * labels and containers, while Show and Hide both go through Play, which owns the one running
 * sequence. The two derived tooltips add their own SetData, which hides the base's by name, and
 * DifficultyInfoUI calls that one explicitly for title and description. OnWake has to come first:
 * it puts the tooltip into its hidden state, and for scores it also notes the plain colors.
 */
#include "ui/parts/tooltips/TooltipUI.h"

#include "engine/core/Colors.h"
#include "engine/core/Ordered.h"
#include "engine/render/Renderer.h"
#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "framework/util/FormatNumber.h"
#include "framework/util/TransformExtensions.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/settings/RunData.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TooltipParts.h"
#include "ui/parts/tooltips/WeaponDetailUI.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(TooltipUI)
COMPONENT(DifficultyInfoUI)
COMPONENT(WaveScoreTooltipUI)

void TooltipUI::OnWake() {
    // Scale and opacity start at zero as well, so that the first Show grows from nothing.
    rootRectTransform->GetObject().SetActive(false);
    tooltip->GetTransform().SetLocalScale(Vector3(0));
    tooltipCanvasgroup->SetAlpha(0);
}

void TooltipUI::Show() {
    if (autoAlignFromScreenPos) {
        float share = UICamera::ToScreen(GetTransform().Position()).x / Renderer::Current().ScreenSize().x;
        // The pivot decides which way the panel extends. An element at x = 200 on a screen 1920
        // wide has a share of about 0.10, so the pivot is at the panel's left edge and it reaches
        // to the right.
        rootRectTransform->SetPivot({share < 0.25f ? 0 : 1, 1});
        rootRectTransform->SetAnchoredPosition({0, rootRectTransform->AnchoredPosition().y});
    }
    rootRectTransform->GetObject().SetActive(true);
    Play(1, 1, delay, 0.1f, 0.1f);
}

void TooltipUI::Hide() { Play(0, 0, 0, 0.01f, 0.05f); }

void TooltipUI::Play(float scale, float alpha, float wait, float scaleSeconds, float fadeSeconds) {
    // A hide that is still running would otherwise end by switching off the root of a tooltip that
    // has just been shown again.
    sequence.Kill();
    CanvasGroup& group = *tooltipCanvasgroup;
    // Both tweens wait equally long. The fade starts from the present opacity, so turning back
    // halfway doesn't make it jump. The root is switched off only at the end of a fade to 0, since
    // doing so earlier would cut the fade short.
    sequence = Tween::Sequence()
                   .Insert(wait, Tween::Scale(tooltip->GetTransform(), Vector3(scale), scaleSeconds))
                   .Insert(wait, Tween::Value(&group, group.Alpha(), alpha, fadeSeconds,
                                              [&group](float value) { group.SetAlpha(value); }))
                   .OnComplete([root = rootRectTransform, alpha] {
                       if (root && alpha == 0) root->GetObject().SetActive(false);
                   })
                   .Play();
}

void ShowText(Label* label, const std::string& text) {
    if (!label) return;
    label->GetObject().SetActive(!text.empty());
    label->SetText(text);
}

void TooltipUI::SetData(const std::string& name, const std::string& description, int64_t cost,
                        Sprite* costIcon) {
    ShowText(titleText, name);
    ShowText(descriptionText, description);
    // A tooltip without a cost object needs no cost label or icon either; one that has it must
    // have both. A cost of 0 or less hides the object.
    if (!costGO) return;
    costGO->SetActive(cost > 0);
    costValueText->SetText(std::to_string(cost));
    costIconImage->SetSprite(costIcon);
}

void TooltipUI::SetKeywordDefinition(const std::string& description) {
    auto lines = PropertyTexts::GetKeywordDefinitions(description);
    propertyContainer->GetObject().SetActive(!lines.empty());
    if (!lines.empty()) AddPropertyLine(*propertyContainer, lines.front());
}

void TooltipUI::AddProperty(std::string_view mechanic, const std::string& first, const std::string& second) {
    AddPropertyLine(*propertyContainer, PropertyTexts::GetPropertyText(mechanic, first, second, "  "));
}

void TooltipUI::SetWeaponDetailData(const BuildingData& building) {
    Transform& rows = weaponDetailContainer->GetTransform();
    DestroyChildren(rows);
    OrderedSet<const WeaponData*> shown;
    for (const WeaponSlotData& slot : building.weaponSlots) {
        // Add fails for weapon data that is already there, so two slots with the same weapon make
        // one row, which takes its enabled state from the first of them.
        if (!shown.Add(&*slot.weaponData)) continue;
        SceneObject* row = NeededTemplate::Get<"kit/WeaponRow">().Instantiate(&rows);
        row->Get<WeaponDetailUI>()->Initialize(*slot.weaponData, slot.enable, TooltipAlignment::None,
                                               &building);
    }
    rows.object.SetActive(!shown.empty());
}

// -- difficulties ---------------------------------------------------------------------

void DifficultyInfoUI::SetData(bool isLocked, const RunData& run, ZonePathType paths) {
    // SetPathIllustration may have switched the content off, and this is what brings it back.
    content->SetActive(true);
    waveCountValue->SetKey(waveLocString.key, {std::to_string(run.regularWaveCount)});
    pathCountValue->SetText(std::string(NameOf(paths)));
    ShowStart(run, {startSupplyValue, startReconnaissanceValue, startTechValue});
    if (iconImage) iconImage->SetSprite(run.sprite.empty() ? nullptr : Assets::Load<Sprite>(run.sprite));
    if (pathDescription) {
        // The number of the enum value serves as the count: below 2 the singular text is used, and
        // 3 gives the plural one with "3".
        auto count = static_cast<int32_t>(run.zonePathType);
        pathDescription->SetKey(
            (count < 2 ? singularPathDescriptionLocString : pluralPathDescriptionLocString).key,
            {std::to_string(count)});
    }
    // The unlock condition appears only while locked; otherwise the empty text hides the
    // description label.
    TooltipUI::SetData(run.titleLocString.Text(), isLocked ? run.unlockConditionLocString.Text() : "");
}

void DifficultyInfoUI::SetPathIllustration(Sprite* sprite) {
    pathIllustration->SetSprite(sprite);
    // Without a picture the whole content goes, not just the image. A later sprite doesn't bring
    // it back by itself; SetData does.
    if (!sprite) content->SetActive(false);
}

// -- scores -----------------------------------------------------------------------------

void WaveScoreTooltipUI::OnWake() {
    // The colors have to be noted before SetData first tints the images, or the way back to them
    // would be lost.
    TooltipUI::OnWake();
    if (waveScoreBgImage) plain = waveScoreBgImage->GetColor();
    if (waveScoreTailImage) plainTail = waveScoreTailImage->GetColor();
}

void WaveScoreTooltipUI::SetData(const WaveScoreData& score) {
    foesEleminatedText->SetText(FormattedNumber(score.FoesEliminatedPoints));
    damageDoneText->SetText(FormattedNumber(score.DamageDonePoints));
    // Resilience points count as a loss when positive: they are shown with a minus and taken from
    // the subtotal. 500 for foes, 300 for damage and 200 here show -200 and a subtotal of 600.
    bool isLoss = score.HQResiliencePoints > 0;
    hQResilienceText->SetText(FormattedNumber(-std::abs(score.HQResiliencePoints)));
    hQResilienceText->SetColor(*NamedColor(isLoss ? "loss" : "bone"));
    subtotalText->SetText(
        FormattedNumber(score.FoesEliminatedPoints + score.DamageDonePoints - score.HQResiliencePoints));
    waveFactorValueTitleText->SetKey(waveFactorTitleLoc.key, {std::to_string(score.CurrentWave)});
    std::string factor = FormatNumber::FormatShort(score.WaveFactorValue, Culture::Of(Texts::Language()));
    waveFactorValueText->SetText(Formatted(waveFactorFormat, {factor}));
    waveScoreText->SetText(FormattedNumber(score.WaveScore));
    bool isNegative = score.WaveScore < 0;
    // The color is set in both cases, so a tooltip used again after a negative score returns to
    // its plain look.
    if (waveScoreBgImage) waveScoreBgImage->SetColor(isNegative ? *NamedColor("loss") : plain);
    if (waveScoreTailImage) waveScoreTailImage->SetColor(isNegative ? *NamedColor("loss") : plainTail);
}

}  // namespace keepfront
