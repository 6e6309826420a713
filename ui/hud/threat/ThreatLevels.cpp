/*
 * Builds the rows of the threat report from the run's threat levels and keeps them in step with
 * the round. The list makes one row for each arrival round, hands it the level and its swarms, and
 * later passes it the round index, from which the row reveals its cards and colours its header. A
 * press on a card goes the other way: the row's event reaches the list, which fills the text panel
 * and then has the rows move the border. A row needs its Initialize before UpdateUI, since it
 * reads the level stored there.
 */
#include "ui/hud/threat/ThreatLevels.h"

#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/RunData.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(ThreatLevelUI)
COMPONENT(ThreatLevels)

// -- a row ----------------------------------------------------------------------------------

void ThreatLevelUI::OnWake() {
    // UpdateHeader overwrites both colours once the round has come and puts these back before
    // that, so they must be taken before it first runs.
    nameLabelStartColor = nameLabel->GetColor();
    waveCountLabelStartColor = waveCountLabel->GetColor();
}

// May run several times on one row. Each call adds its cards to those already there, while the
// name and the stored level are those of the latest call, whose warning round then counts for all
// the cards.
void ThreatLevelUI::Initialize(const ThreatLevel& level, const std::vector<const EnemySwarmData*>& swarms,
                               int32_t roundIndex) {
    threatLevel.emplace(level);
    nameLabel->SetKey(level.data.name.key);
    GetObject().name = level.data.name.key;
    const Template& card = level.data.IsFinalWave() ? NeededTemplate::Get<"hud/FinalFoeCard">()
                                                    : NeededTemplate::Get<"kit/FoeCard">();
    for (const EnemySwarmData* swarm : swarms) {
        auto* made = card.Instantiate(&container->GetTransform())->Get<CharacterUI>();
        made->GetObject().name = swarm->characterId;
        // The data is passed on by reference all the way up and back, because SetBorder knows the
        // card by its address; a copy on the way would match no card.
        made->SetTooltipCallback([this](const TooltipData& data) { OnThreatTooltipCallback(data); });
        // The reference holds only until the next emplace_back, so it is used within this pass
        // alone.
        Foe& foe = foes.emplace_back(Foe{.swarm = swarm, .card = made});
        if (swarm->isMandatory) {
            foe.Reveal();
        } else {
            made->Initialize(Assets::Load<Sprite>("icons/" + level.data.unknownFoeIcon));
        }
    }
    UpdateUI(roundIndex);
}

void ThreatLevelUI::Foe::Reveal() {
    // The flag is set with the first call, so UpdateUI can ask for this in every later round
    // without setting up the card again.
    if (!std::exchange(isRevealed, true)) card->Initialize(swarm->characterId, 1, nullptr, true, true);
}

bool ThreatLevelUI::UpdateUI(int32_t roundIndex) {
    const int32_t round = roundIndex + 1;
    UpdateHeader(round);
    // Index 4 is round 5, so a warning round of 5 uncovers the cards now. They stay uncovered even
    // if a lower round is passed later.
    if (round >= threatLevel->WarningRoundIndex()) std::ranges::for_each(foes, &Foe::Reveal);
    return round >= threatLevel->data.Availability();
}

void ThreatLevelUI::UpdateHeader(int32_t round) {
    const int32_t arrival = threatLevel->data.Availability();
    const bool hasCome = round >= arrival;
    waveCountLabel->SetKey(waveCountLocString.key, {std::to_string(arrival)});
    nameLabel->SetColor(hasCome ? Color() : nameLabelStartColor);
    waveCountLabel->SetColor(hasCome ? Color() : waveCountLabelStartColor);
    // With a warning in round 6 and arrival in round 8, the warning icon shows in rounds 6 and 7,
    // the incoming icon in 8, and neither from 9 on. What is there from round 1 gets no incoming
    // icon.
    warningIconGO->SetActive(!hasCome && round >= threatLevel->WarningRoundIndex());
    incomingIconGO->SetActive(round == arrival && round > 1);
}

// Two foes may have the same to say: it must be this very text.
void ThreatLevelUI::SetBorder(const TooltipData& shown) {
    // All cards are visited, so the one that had the border before loses it.
    for (const Foe& foe : foes) foe.card->ShowBorder(&foe.card->TooltipTrigger()->TooltipData == &shown);
}

// -- the list ---------------------------------------------------------------------------

void ThreatLevels::Initialize(int32_t currentRound) {
    tooltipParent->SetActive(false);
    // The panel holds finished text in the old language, so it gives way to the hint until a card
    // is pressed again.
    Texts::OnLanguageChange().Add(this, [this] {
        tooltipHint->SetActive(true);
        tooltipParent->SetActive(false);
    });
    const GameRoundService& run = Services::GameRoundService();
    for (const auto& level : Services::EnemySwarmService().ThreatLevels()) {
        if (!level->Available()) continue;
        const int32_t arrival = level->data.Availability();
        // The lookup leaves an empty entry for a new round. Only then is a row made and its event
        // bound, so a shared row reports each press once.
        Ref<ThreatLevelUI>& row = rows[arrival];
        if (!row) {
            row = NeededTemplate::Get<"hud/ThreatRow">()
                      .Instantiate(&container->GetTransform())
                      ->Get<ThreatLevelUI>();
            row->OnThreatTooltipCallback.Add(this,
                                             [this](const TooltipData& data) { TooltipCallback(data); });
        }
        // Beside the last foe of all, nobody else is new.
        const bool isOvershadowed = !run.isEndlessMode && run.RunData().difficultyValue > 0 &&
                                    arrival == run.RunData().regularWaveCount && !level->data.IsFinalWave();
        // With 20 regular waves and a difficulty above 0, a level of round 20 that isn't the final
        // wave gets its row but no cards.
        row->Initialize(*level,
                        isOvershadowed ? std::vector<const EnemySwarmData*>() : level->OneSwarmPerFoe(),
                        currentRound);
    }
    UpdateUI(currentRound);
}

// The last round that has come is seen, and the next one.
void ThreatLevels::UpdateUI(int32_t currentRound) {
    const ThreatLevelUI* next = nullptr;
    bool isNext = true;
    // With rows for rounds 1, 5 and 9 in round 6, the first two have come and each passes the turn
    // on, so 9 is picked. Before any has come it is the first row, and after all have come the
    // last. This relies on visiting the rows by rising round.
    for (auto& [arrival, row] : rows) {
        if (isNext) next = row;
        isNext = row->UpdateUI(currentRound);
    }
    // Cards may just have changed, so the layout is settled before the scrolling, which depends on
    // where the rows lie.
    Canvas::ForceUpdateCanvases();
    scrollView->SetNormalizedPosition({0, 1});
    if (next) scrollView->Reveal(next->GetRectTransform());
}

void ThreatLevels::TooltipCallback(const TooltipData& data) {
    tooltipHint->SetActive(false);
    tooltipParent->SetActive(true);
    tooltipTitle->SetText(data.title);
    tooltipDescription->SetText(data.description);
    tooltipDescription->GetObject().SetActive(!data.description.empty());
    // The old lines leave the member before they are destroyed, so it holds only those of the foe
    // now shown.
    for (const Ref<SceneObject>& line : std::exchange(propertyUIs, {})) DestroyNow(line);
    for (const std::string& property : data.properties) {
        propertyUIs.emplace_back(
            NeededTemplate::Get<"kit/PropertyLine">().Instantiate(&tooltipParent->transform));
        // The part before the first newline becomes the bold title; the rest keeps that newline
        // and so starts below it. Every property must have one.
        const size_t title = property.find('\n');
        propertyUIs.back()->Get<Label>()->SetText(fmt::format(
            "<b><color=#C9FF4A>{}</color></b>{}", property.substr(0, title), property.substr(title)));
    }
    for (auto& [arrival, row] : rows) row->SetBorder(data);
}

}  // namespace keepfront
