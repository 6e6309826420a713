#include "tools/AlwaysTrue.h"

#include "engine/Application.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "framework/save/SaveSystem.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "ui/hud/CurrencyBar.h"
#include "ui/toolkit/kit/CurrencyTexts.h"

namespace keepfront {

constexpr CurrencyType Money[] = {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech};

static const Currency::CurrencyValues& Live(CurrencyType type) {
    return Services::CurrenciesService().GetCurrency(type)[CurrencySpace::Live];
}
static bool IsInRun() {
    return Views::IsOpen(ViewId::GameHUD) && Round().hq && !Saves().IsLoading &&
           !Views::IsOpen(ViewId::TitleView) && !Views::IsOpen(ViewId::LoadingView);
}

static std::string Describe(const ViewRegistrar& known) {
    std::string text =
        fmt::format("round {}{}{}", Round().roundIndex, FtueManager::IsActive() ? " of the lessons" : "",
                    Round().isWaveInProgress ? ", fighting" : "");
    for (auto& [name, info] : known.views) {
        if (info.ViewID() != ViewId::TooltipView && Views::IsOpen(info.ViewID())) text += ", " + name;
    }
    auto* land = PlaceTheNewZoneContext::Instance();
    return text + (land && land->IsWaiting() ? ", land in hand" : "");
}

void AlwaysTrue::BeginAgain() {
    hasBegun = isContinued = isMenuOpen = false;
    secondsApart = secondsCalm = 0;
    phase.clear();
    purse.reset();
    run = nullptr;
}

void AlwaysTrue::Look() {
    if (!hasBegun) {
        hasBegun = World::Find<MouseCollisionManager>();
        if (!hasBegun) return;
        MessageRelay::Register<GameplayEvent>(this);
        views = ViewRegistrar::Load();
    }
    moment = Describe(views);
    LookAtEarned();
    LookAtClock();
    if (Views::IsOpen(ViewId::TitleView)) run = nullptr;
    if (!run || !IsInRun()) return purse.reset();
    LookAtHand();
    LookAtPrices();
    LookAtScore();
    LookAtFigures();
    LookAtPhase();
}

void AlwaysTrue::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == GameplayEvent::GameBegin) {
        isContinued = Signal<GameplayEvent::GameBegin>::Read(data);
        isChanged = false;
        phase.clear();
        run = &runs[Save().EncodedSeed];
        if (!isContinued) *run = {.before = *earned};
        // What was left at its crates is fought again.
        std::erase_if(run->scores, [](auto& one) { return one.first > Round().roundIndex; });
    }
    if (message != GameplayEvent::WaveBegin) return;
    wavesBegun++;
    run->scores.erase(Round().roundIndex + 1);
    if (Views::IsOpen(ViewId::PauseMenuView)) tell("no wave begins behind the menu", moment);
    if (!Application::IsFocused()) tell("no wave begins while the player is away", moment);
}

// -- what is in the player's hand ---------------------------------------------------------------------

void AlwaysTrue::LookAtHand() {
    constexpr float Patience = 0.5f;
    bool isChosen = BlueprintHand::Instance()->SelectedBlueprint();
    bool isHeld = Services::GamePlayContextService().IsPlaceBuildingActive();
    secondsApart = isChosen == isHeld ? 0 : secondsApart + Time::RealDelta();
    if (secondsApart > Patience)
        tell("a chosen card is a building in hand", isChosen ? "nothing in hand" : "no card is chosen");
}

// -- time -----------------------------------------------------------------------------------------------

void AlwaysTrue::LookAtClock() {
    bool isOpen = Views::IsOpen(ViewId::PauseMenuView), isAway = !Application::IsFocused();
    double now = Entities().GameTime(), passed = now - std::exchange(gameTime, now);
    if (passed > 0 && isOpen && isMenuOpen) tell("nobody moves while the menu is open", moment);
    isMenuOpen = isOpen;
    timeAway = isAway && !Round().IsHQDead() ? timeAway + passed : 0;
    constexpr double UntilTheMenuOpens = 0.3;
    if (timeAway > UntilTheMenuOpens) tell("nobody moves while the player is away", moment);
}

// -- money ------------------------------------------------------------------------------------------------

static std::string Amounts() {
    std::string text;
    for (CurrencyType type : Money)
        text += fmt::format("{:.0f} {}, ", std::floor(Live(type).currentValue), NameOf(type));
    return text;
}

static std::string Possessions() {
    std::string text =
        fmt::format("{:.0f} hp, score {}, ", Round().hq->hp, Services::WaveScoreService().TotalScore());
    for (CurrencyType type : Money) text += fmt::format("{:.0f} {}, ", Live(type).currentValue, NameOf(type));
    for (auto& [data, card] : Services::BlueprintsService().Blueprints())
        text += fmt::format("{} {}, ", card->Count(), data->name);
    for (auto& skill : Services::SkillService().OwnedDoctrines()) text += skill->data.name + ", ";
    for (BuildingEntity* one : Entities().Buildings())
        text +=
            fmt::format("{} {} {}, ", one->buildingType, one->rootTileBasement->globalizedTilePos.ToString(),
                        one->Record() ? one->Record()->PurchasedUpgrades.size() : 0);
    for (const Zone* zone : Board().GetAllZones()) text += zone->id.ToString() + " ";
    return text;
}

// What was spent in a frame is what it has brought.
void AlwaysTrue::LookAtPrices() {
    Purse now;
    std::map<int32_t, double> due;
    int32_t built = 0;
    for (BuildingEntity* one : Entities().Buildings()) {
        if (one->Kind() != BuildingType::Regular) continue;
        now.towers.insert(one);
        if (!purse || purse->towers.contains(one)) continue;
        built++;
        due[static_cast<int32_t>(one->SellCurrencyType())] += static_cast<double>(one->SellPrice());
        if (one->AssociatedBlueprintType.empty()) tell("who builds pays", one->buildingType + " was free");
    }
    for (CurrencyType type : Money) now.spent[static_cast<int32_t>(type)] = Live(type).spentTotal;
    for (auto& [data, card] : Services::BlueprintsService().Blueprints()) now.cards += card->Count();
    now.upgrades = Saves().GetNumberOfUpgrades();
    if (auto* placing = PlaceTheNewZoneContext::Instance(); placing && placing->TypedDataIn)
        now.land = placing->TypedDataIn->ZoneToPlace.Get();
    std::optional<Purse> old = std::exchange(purse, now);
    if (!old) return;
    isChanged |= now.upgrades != old->upgrades || now.towers != old->towers;
    if (now.land && old->land && now.land != old->land) run->phases[phase] = Possessions();  // saved at once
    bool isCrateUnpacked = RunDisplay::Instance().IN_ROUND && !Round().isWaveInProgress;  // and brings cards
    if (built > 0 && old->cards - now.cards != built && !isCrateUnpacked)
        tell("a building costs its card", fmt::format("{} cards for {}", old->cards - now.cards, built));
    if (now.upgrades != old->upgrades || now.land != old->land) return;
    for (auto& [type, sum] : now.spent) {
        double spent = sum - old->spent[type];
        if (spent >= 0 && std::abs(spent - due[type]) > 0.5)
            tell("each price is paid once, for something",
                 fmt::format("{} of {} for {} buildings worth {}", spent,
                             NameOf(static_cast<CurrencyType>(type)), built, due[type]));
    }
}

// The numbers roll after the rules for a second.
void AlwaysTrue::LookAtFigures() {
    constexpr float Patience = 3;
    std::string now = Amounts();
    secondsCalm = now == money ? secondsCalm + Time::Delta() : 0;
    money = now;
    if (secondsCalm < Patience) return;
    secondsCalm = 0;
    for (CurrencyBar* bar : World::FindAll<CurrencyBar>()) {
        Currency& currency = Services::CurrenciesService().GetCurrency(bar->currencyType);
        float shown = std::floor(currency[CurrencySpace::Display].currentValue);
        if (shown != std::floor(Live(bar->currencyType).currentValue) ||
            bar->currentValueText->Text() != CurrencyTexts::Amount(currency))
            tell("the player reads what he has",
                 fmt::format("{} {}, but has {}", bar->currentValueText->Text(), NameOf(bar->currencyType),
                             money));
    }
}

// -- the score ----------------------------------------------------------------------------------------------

void AlwaysTrue::LookAtScore() {
    const WaveScoreService& score = Services::WaveScoreService();
    std::map<int32_t, float>& scores = run->scores;
    bool isEnd = Views::IsOpen(ViewId::GameOverView);
    if (!Round().IsHQDead() && !Round().isWaveInProgress &&
        score.TotalScore() != score.PreviousTotalScore()) {
        float added = score.TotalScore() - score.PreviousTotalScore();
        auto [known, isNew] = scores.try_emplace(Round().roundIndex, added);
        if (known->second != added)
            tell("a wave's score stays", fmt::format("{} became {}", known->second, added));
        if (Views::IsOpen(ViewId::WaveEndView) && score.CurrentWaveScore != added)
            tell("the recap tells what was added",
                 fmt::format("{} instead of {}", score.CurrentWaveScore, added));
    }
    auto* land = PlaceTheNewZoneContext::Instance();
    if (!isEnd && !Views::IsOpen(ViewId::SendWaveView) && !(land && land->IsWaiting())) return;
    float sum = 0;
    for (auto& [round, points] : scores) sum += points;
    if (sum != score.TotalScore())
        tell("the score is the sum of its waves",
             fmt::format("{} instead of {}, {}", score.TotalScore(), sum, moment));
    auto& entry = Services::WaveScoreService().OwnHighscore();
    if (isEnd && entry && entry->Score != std::nearbyint(sum))
        tell("the high score is the sum of its waves", fmt::format("{} instead of {}", entry->Score, sum));
}

// -- between two sittings ----------------------------------------------------------------------------------

// A continued run is the run that was left: he finds what he had when this phase of it began. What he has
// built since the last save is gone.
void AlwaysTrue::LookAtPhase() {
    if (std::exchange(savedLand, Board().GetAllZones().size()) != savedLand) isChanged = false;
    auto* land = PlaceTheNewZoneContext::Instance();
    std::string now;
    if (land && land->IsWaiting()) {
        now = fmt::format("land in round {}", Round().roundIndex);
    } else if (Views::IsOpen(ViewId::SendWaveView)) {
        now = fmt::format("preparation in round {}", Round().roundIndex);
    }
    if (now.empty() || now == phase || Round().IsHQDead()) return;
    phase = now;
    if (isChanged) return;
    std::string owned = Possessions();
    auto [known, isNew] = run->phases.try_emplace(now, owned);
    if (isContinued && known->second != owned)
        tell("a continued run is the run that was left",
             now + ": " + known->second + "\n    became " + owned);
    known->second = owned;
    isContinued = false;
}

void AlwaysTrue::LookAtEarned() {
    const UnlockablesSaveData& open = SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData();
    Earned now{.victories = open.victoryCount,
               .difficulty = open.maxDifficultyUnlocked,
               .isEndlessOpen = open.endlessMode,
               .hasLearnt = Save().FTUEProgress == FtueProgressType::Completed};
    for (auto& [level, scores] : SaveSystem::GetComponent<HighscoreSaveComponent>()->SaveData().HighScores)
        now.scores.insert(now.scores.end(), scores.begin(), scores.end());
    if (earned) {
        if (now.victories < earned->victories || now.difficulty < earned->difficulty ||
            now.isEndlessOpen < earned->isEndlessOpen || now.hasLearnt < earned->hasLearnt ||
            now.scores.size() < earned->scores.size())
            tell("what was won isn't lost", moment);
    }
    earned = now;
    if (!run) return;
    const Earned& before = run->before;
    if (now.victories > before.victories + 1 || now.scores.size() > before.scores.size() + 1)
        tell("a run counts once", fmt::format("{} victories, {} scores; before it {} and {}", now.victories,
                                              now.scores.size(), before.victories, before.scores.size()));
}

}  // namespace keepfront
