/*
 * Fills a banner with the names and pictures of one threat level, plays its animation and tells
 * the caller when it has gone. Show keeps the caller's callback and Hide hands it back once,
 * whether the banner ends by itself, is stopped or has its object disabled. In between, OnUpdate
 * makes the banner fainter and lets touches through while the player is placing something.
 */
#include "ui/hud/threat/ThreatReportMessageUI.h"

#include "engine/core/Gradient.h"
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/FactionData.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/ThreatLevel.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(ThreatReportMessageUI)

static void ShowPart(Component& part, bool isSeen) { part.GetObject().SetActive(isSeen); }

static void Name(Label& label, const LocalizedString& name) {
    label.SetKey(name.key);
    ShowPart(label, true);
}

static void Portray(Picture& picture, const EnemySwarmData& swarm) {
    picture.SetSprite(ContentPictures::Of(*swarm.characterId));
    ShowPart(picture, true);
}

void ThreatReportMessageUI::Show(const ThreatLevel& level, std::function<void()> tellEnd) {
    // This also runs the callback of the banner being replaced, which the next line would
    // otherwise overwrite unheard.
    Hide();  // of two threats at once, the second is told
    onComplete = std::move(tellEnd);
    titleLabel->SetKey(titleLocString.key);
    const FactionData& faction = *FactionData::ResourceLoad(Services::GameRoundService().currentFactionType);
    allyImage->SetSprite(ContentPictures::Soldier(faction, allySpriteName));
    allyGround->SetFaceColors(faction.factionColor, Mixed(faction.factionColor, {0, 0, 0, 1}, 0.35f));
    // The banner is used again for each threat, and the next may have fewer foes than the last.
    for (const Ref<Label>& label : foeNameLabels) ShowPart(*label, false);
    for (const Ref<Picture>& image : foesImages) ShowPart(*image, false);
    const auto swarms = level.OneSwarmPerFoe();
    // An empty list counts as not final, because ShowFinalFoe is given its front element.
    const bool isFinal = level.data.IsFinalWave() && !swarms.empty();
    ShowPart(*finalWaveImage, isFinal);
    isFinal ? ShowFinalFoe(*swarms.front()) : ShowFoes(swarms);

    isVisible = true;
    GetObject().SetActive(true);
    // Measured only now, since the words and the hidden labels both change the width.
    FitNames();
    // A pause may have left the speed at 0.
    animator->speed = 1;
    animator->Play("Show");
    PlaySound(audioEvent);
}

void ThreatReportMessageUI::ShowFoes(const std::vector<const EnemySwarmData*>& swarms) {
    ShowPart(*andLabel, swarms.size() > 1);
    // Foes beyond the number of pictures are left out: three swarms and two pictures show two.
    // Names share the index, so there must be at least as many labels as pictures.
    for (size_t i = 0; i < std::min(swarms.size(), foesImages.size()); i++) {
        Portray(*foesImages[i], *swarms[i]);
        Name(*foeNameLabels[i], swarms[i]->characterId->characterNameLocString);
    }
}

// Its name has all the room.
void ThreatReportMessageUI::ShowFinalFoe(const EnemySwarmData& swarm) {
    Portray(*finalWaveImage, swarm);
    titleLabel->SetKey(finalWaveLocString.key);
    ShowPart(*andLabel, false);
    Name(*foeNameLabels[0], swarm.characterId->characterNameLocString);
}

void ThreatReportMessageUI::FitNames() {
    float room = names->Parent()->Size().x, wanted = LayoutUtility::PreferredWidth(*names);
    // A row 500 wide in a room of 400 shrinks to 0.8, while one of 300 keeps its size. The lower
    // bound of 1 avoids dividing by zero when there are no words.
    names->GetTransform().SetLocalScale(Vector3(std::min(1.0f, room / std::max(wanted, 1.0f))));
}

static bool IsSomethingInHand() {
    const auto* land = PlaceTheNewZoneContext::Instance();
    return (land && land->IsWaiting()) || Services::GamePlayContextService().IsPlaceBuildingActive();
}

// The player sees through it where his land could lie, and reaches it there.
void ThreatReportMessageUI::OnUpdate() {
    constexpr float Veil = 0.5f, Speed = 4;
    const bool isInHand = IsSomethingInHand();
    const float step = Speed * Time::RealDelta(), missing = (isInHand ? Veil : 1) - scene->Alpha();
    // At 4 per second the way from 1 to 0.5 takes an eighth of a second. The clamp stops exactly
    // at the goal, so a long frame can't overshoot.
    scene->SetAlpha(scene->Alpha() + std::clamp(missing, -step, step));
    scene->SetBlocksRaycasts(!isInHand);
}

void ThreatReportMessageUI::Hide() {
    // Switching off the object calls OnDisable and so Hide again; the flag is already down by then
    // and that second call ends here.
    if (!std::exchange(isVisible, false)) return;
    GetObject().SetActive(false);
    // The callback is taken out before it runs, so it may call Show and leave a new one in its
    // place.
    if (auto tell = std::exchange(onComplete, nullptr)) tell();
}

void ThreatReportMessageUI::StopAnimation() {
    ContinueAnimation();
    Hide();
}

void ThreatReportMessageUI::OnClick() {
    Skip();
    ViewManager& views = ViewManager::Instance();
    if (!views.IsViewActive(ViewId::ThreatReportView)) views.AddView(ViewId::ThreatReportView);
}

}  // namespace keepfront
