/*
 * Keeps two rows of cards in step with the doctrines owned in the run, and opens and closes the
 * panel that holds them. Messages drive it: the start of a round or a new doctrine lists the cards
 * afresh and then marks the spent ones, the end of a round only marks, and a retry empties both
 * rows. Listing goes through List and ShowCards, which reuse the cards already there.
 */
#include "ui/hud/DoctrineLog.h"

#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rewards/SkillService.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(DoctrineLogUI)

void DoctrineLogUI::OnWake() {
    RunDisplay::Instance().resetDoctrinesContainer.Add(this, [this] { Clear(); });
}

void DoctrineLogUI::OnEnable() {
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent, GameViewEvent>(this);
    Show(false);
}

void DoctrineLogUI::OnDisable() { MessageRelay::UnregisterFromAll(this); }

void DoctrineLogUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::RoundBegin || message == GameplayMobileEvent::OnDoctrineAdded) {
        GetOwnedSkills();
        UpdateDoctrinesUI();
    } else if (message == GameplayEvent::RoundEnd) {
        UpdateDoctrinesUI();
    } else if (message == GameplayEvent::OnRetry) {
        Clear();
    } else if (message == GameplayMobileEvent::InteractedWithSomething ||
               (message == GameViewEvent::HideSpecialViews && !fromClickShow)) {
        Show(false);
    }
}

// The other panels close, but not this one, which hears it, too.
void DoctrineLogUI::OnClickShowDoctrine() {
    // The dispatch comes back to HandleMessage of this very panel. Without the flag an open panel
    // would be hidden there, then found closed below and shown again, so the key could never close
    // it.
    fromClickShow = true;
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    fromClickShow = false;
    Show(!doctrineObjectToShow->IsActive());
}

bool DoctrineLogUI::Back() {
    // Asked before hiding, since the answer tells the caller whether there was something to close.
    bool isOpen = doctrineObjectToShow->IsActive();
    Show(false);
    return isOpen;
}

void DoctrineLogUI::Show(bool isShown) { doctrineObjectToShow->SetActive(isShown); }

void DoctrineLogUI::GetOwnedSkills() { List(DoctrineList(Services::SkillService().OwnedDoctrines())); }
void DoctrineLogUI::Clear() { List(DoctrineList({})); }

void DoctrineLogUI::List(const DoctrineList& owned) {
    ShowCards(owned.ofTowers, buildingDoctrines, *buildingDoctrineContainer);
    ShowCards(owned.others, regularDoctrines, *regularDoctrineContainer);
    buildingSection->SetActive(!buildingDoctrines.empty());
    regularSection->SetActive(!regularDoctrines.empty());
    emptyText->SetActive(buildingDoctrines.empty() && regularDoctrines.empty());
}

void DoctrineLogUI::ShowCards(const std::vector<const SkillData*>& doctrines, Cards& cards,
                              RectTransform& area) {
    // Surplus cards go from the back, each object destroyed while its reference is still in the
    // list: with 5 cards and 3 doctrines, the fifth goes, then the fourth.
    for (; cards.size() > doctrines.size(); cards.pop_back()) Destroy(&cards.back()->GetObject());
    for (size_t i = 0; i < doctrines.size(); i++) {
        if (i == cards.size())
            cards.emplace_back(doctrineUIPrefab->Instantiate(&area.GetTransform())->Get<DoctrineUI>());
        if (cards[i]->SkillData() != doctrines[i]) cards[i]->Initialize(*doctrines[i]);
    }
}

// A doctrine is over when all of its effects are.
void DoctrineLogUI::UpdateDoctrinesUI() {
    const std::vector<std::string>& expired = RunningGame::Get().expiredGameEffects();
    for (auto& card : regularDoctrines) {
        const SkillData& data = *card->SkillData();
        // Expired effects are listed by parent code, doctrine name and effect name run together,
        // so the three must match as one string. For a doctrine with no effects all_of is true,
        // and its card counts as over.
        std::string prefix = data.GetGameEffectParentCode() + data.name;
        bool isOver = std::ranges::all_of(
            data.effects, [&](auto& effect) { return std::ranges::count(expired, prefix + effect->name); });
        if (isOver) card->SetInactive();
    }
}

}  // namespace keepfront
