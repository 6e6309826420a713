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
    fromClickShow = true;
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    fromClickShow = false;
    Show(!doctrineObjectToShow->IsActive());
}

bool DoctrineLogUI::Back() {
    bool isOpen = doctrineObjectToShow->IsActive();
    Show(false);
    return isOpen;
}

void DoctrineLogUI::Show(bool isShown) { doctrineObjectToShow->SetActive(isShown); }

void DoctrineLogUI::GetOwnedSkills() {
    for (const auto& skill : Services::SkillService().OwnedDoctrines()) AddCard(skill->data);
    std::ranges::stable_sort(buildingDoctrines, {}, [](auto& card) { return card->Key(); });
    for (auto& card : buildingDoctrines) card->GetTransform().SetAsLastSibling();
    ShowSections();
}

void DoctrineLogUI::ShowSections() {
    buildingSection->SetActive(!buildingDoctrines.empty());
    regularSection->SetActive(!regularDoctrines.empty());
    emptyText->SetActive(buildingDoctrines.empty() && regularDoctrines.empty());
}

// A higher level takes the card of the lower one.
void DoctrineLogUI::AddCard(const SkillData& data) {
    bool isForBuilding = data.IsBuildingDoctrine();
    int32_t level = isForBuilding ? data.buildingDoctrineDatas[0].level : 0;
    std::string key = isForBuilding ? data.buildingDoctrineDatas[0].GetName() : data.name;
    auto& cards = isForBuilding ? buildingDoctrines : regularDoctrines;
    for (auto& card : cards) {
        if (card->SkillData() == &data) return;
        if (!isForBuilding || card->Key() != key) continue;
        int32_t shown = card->SkillData()->buildingDoctrineDatas[0].level;
        if (level > shown) return card->Initialize(data, level, key, ProgressionState::Known);
        if (level < shown) return;
    }
    RectTransform& area = isForBuilding ? *buildingDoctrineContainer : *regularDoctrineContainer;
    cards.emplace_back(doctrineUIPrefab->Instantiate(&area.GetTransform())->Get<DoctrineUI>());
    cards.back()->Initialize(data, level, key, ProgressionState::Known);
}

// A doctrine is over when all of its effects are.
void DoctrineLogUI::UpdateDoctrinesUI() {
    const std::vector<std::string>& expired = RunningGame::Get().expiredGameEffects();
    for (auto& card : regularDoctrines) {
        const SkillData& data = *card->SkillData();
        std::string prefix = data.GetGameEffectParentCode() + data.name;
        bool isOver = std::ranges::all_of(
            data.effects, [&](auto& effect) { return std::ranges::count(expired, prefix + effect->name); });
        if (isOver) card->SetInactive();
    }
}

void DoctrineLogUI::Clear() {
    for (auto* cards : {&buildingDoctrines, &regularDoctrines}) {
        for (auto& card : std::exchange(*cards, {})) Destroy(&card->GetObject());
    }
    ShowSections();
}

}  // namespace keepfront
