/*
 * Runs two counters of the run display. The path counter listens to messages only while enabled
 * and recounts from the paths manager on those that concern it, adding what the zone in hand would
 * change. The grenadier counter listens from wake to destruction: the currency drives its number,
 * and the headquarters' wave time drives its gauge. It looks up that headquarters anew at each
 * GameBegin and has no timer before the first.
 */
#include "ui/hud/RunCounters.h"

#include "engine/core/Colors.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

COMPONENT(PathDataUI)
COMPONENT(GrenadierUI)

void PathDataUI::OnEnable() {
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this);
    tooltipTrigger->getTooltipData = [this] {
        return TooltipData{.title = titleLocString.Text(),
                           .description = descriptionLocString.Text(),
                           .illustration = illustration};
    };
    // Messages sent while it was disabled went unheard, so it catches up at once.
    UpdateCounter();
}

void PathDataUI::OnDisable() { MessageRelay::UnregisterFromAll(this); }

void PathDataUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::OnPathUpdated || message == GameplayEvent::EnterZonePlacement ||
        message == GameplayMobileEvent::OnZoneCanBePlacedChange)
        UpdateCounter();
}

// While land is in the player's hand, he sees what it would bring.
void PathDataUI::UpdateCounter() {
    PathsManager* paths = PathsManager::Instance();
    if (!paths) return;  // the program quits
    const bool isFront = pathDataType == PathDataType::Battlefront;
    int32_t count = isFront ? paths->DistinctPathCountFromHQ()
                            : static_cast<int32_t>(paths->GetExitPoints({}, true).size());
    int32_t change = 0;
    if (auto* placing = PlaceTheNewZoneContext::Instance())
        change = isFront ? placing->NewBattlefronts() : placing->NewEntryPoints();
    // Example: 2 fronts and +1 in hand show 3 in the supply colour, whereas 2 entry points and +1
    // show 3 in the loss colour. With no change the bone colour wins and this value goes unread.
    const bool isGood = (change > 0) == isFront;  // more fronts bring more income
    text->SetText(std::to_string(count + change));
    text->SetColor(*NamedColor(change == 0 ? "bone" : isGood ? "supply" : "loss"));
}

// -- grenadiers -------------------------------------------------------------------------------

static constexpr Color waiting(0.6f, 0.6f, 0.6f, 1);

void GrenadierUI::OnWake() {
    root->SetActive(false);
    fillIcon->SetFillAmount(0);
    tooltipTrigger->getTooltipData = [] {
        const auto& data = Database::Settings<CurrencySettingsData>().Get(CurrencyType::Grenadier);
        return TooltipData{.title = data.name.Text(), .description = data.description.Text()};
    };
    Services::CurrenciesService()
        .GetCurrency(CurrencyType::Grenadier)
        .OnUpdate.Add(this, [this](CurrencySpace) { UpdateCountLabel(); });
    MessageRelay::Register<GameplayEvent>(this);
}

void GrenadierUI::OnDestroy() {
    MessageRelay::UnregisterFromAll(this);
    Services::CurrenciesService().GetCurrency(CurrencyType::Grenadier).OnUpdate.RemoveAll(this);
}

void GrenadierUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message != GameplayEvent::GameBegin) return;
    Initialize();
    isFull = false;  // as the last run may have left it
    text->SetColor(waiting);
    fillIcon->SetFillAmount(0);
    // Drop the old listener first: if the same headquarters serves again, a second one would run
    // the timer twice per update.
    if (hQEntity) hQEntity->OnUpdateAllyWaveTime.RemoveAll(this);
    hQEntity = EntityManager::Instance()->GetHQEntity();
    if (hQEntity) hQEntity->OnUpdateAllyWaveTime.Add(this, [this](float time) { UpdateTimer(time); });
}

void GrenadierUI::Initialize() {
    root->SetActive(Services::GameRoundService().currentFactionType == "Faction1");
    UpdateCountLabel();
}

void GrenadierUI::UpdateCountLabel() {
    float count = Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Grenadier);
    // Floored before formatting, as the format alone would round 2.7 up to 3 and promise one
    // soldier too many.
    text->SetText(fmt::format("{:.0f}", std::floor(count)));
    if (IsWorking()) punch.Play(text->GetTransform(), 0.15f, 0.1f, 5);
}

// A group that has just left keeps the gauge full for a second.
void GrenadierUI::UpdateTimer(float time) {
    if (isFull && time < 1) return;
    float delay = hQEntity->delayBetweenGrenadierWave;
    if (time > delay) {
        // Past the delay this is reached on every update, but only the first one colours, fills
        // and starts the highlight.
        if (std::exchange(isFull, true)) return;
        text->SetColor({1, 1, 1, 1});
        fillIcon->SetFillAmount(1);
        Start(Highlight());
        return;
    }
    if (std::exchange(isFull, false)) text->SetColor(waiting);
    // The first second belongs to the held full gauge, so filling starts at 1: with a delay of 21,
    // time 11 gives 10 / 20, half full. Below 1 the value is negative and the clamp keeps it at 0.
    fillIcon->SetFillAmount(std::clamp((time - 1) / (delay - 1), 0.0f, 1.0f));
}

Routine GrenadierUI::Highlight() {
    punch.Play(text->GetTransform(), 0.2f, 0.2f, 5);
    co_await Seconds(0.1f);
    iconPunch.Play(fillIcon->GetTransform(), 0.2f, 0.2f, 5);
    fillIcon->CrossFadeColor({1, 0.85f, 0.45f, 1}, 0.2f, false);
    co_await Seconds(0.2f);
    fillIcon->CrossFadeColor({}, 0.2f, false);
}

}  // namespace keepfront
