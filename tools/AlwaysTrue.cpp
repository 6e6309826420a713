/*
 * Checks the rules of the game from outside, by comparing the live state with what it was in the
 * frame before or when a phase began. Look drives all checks: those of earnings, clock and screen
 * run everywhere, the others just inside a run. HandleMessage picks the run in progress by its
 * seed and keeps its wave scores, so it has to hear GameBegin before the checks of a run can work.
 * Whatever breaks a rule goes to the tell callback, mostly with the description of the moment.
 */
#include "tools/AlwaysTrue.h"

#include "engine/Application.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "framework/save/SaveSystem.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/CameraControl.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "ui/hud/BlueprintCardUI.h"
#include "ui/hud/BlueprintHandUI.h"
#include "ui/hud/CurrencyBar.h"
#include "ui/hud/HudFrame.h"
#include "ui/hud/HudToggles.h"
#include "ui/parts/kit/CurrencyTexts.h"

#include <fmt/ranges.h>

namespace keepfront {

constexpr CurrencyType Money[] = {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech};

static const Currency::CurrencyValues& Live(CurrencyType type) {
    return Services::CurrenciesService().GetCurrency(type)[CurrencySpace::Live];
}
// Demands an HQ as well as the open HUD, because the checks behind it read the HQ's health without
// asking again.
static bool IsInRun() {
    return Views::IsOpen(ViewId::GameHUD) && Round().hq && !Saves().IsLoading &&
           !Views::IsOpen(ViewId::TitleView) && !Views::IsOpen(ViewId::LoadingView);
}

// Some are dropped by other towers, and nobody can buy them.
static bool IsForSale(const BuildingEntity& building) {
    // Takes a regular building that at least one blueprint of nonzero cost names. A building whose
    // blueprints all cost 0 isn't for sale.
    return building.Kind() == BuildingType::Regular &&
           std::ranges::any_of(Database::All<BlueprintData>(), [&](auto* card) {
               return card->towersType == building.buildingType && card->cost != 0;
           });
}

// Builds the text that Look compares with the one of the last frame to set isCalm. The tooltip is
// left out, or pointing at something would already count as a beginning or an end.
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

// Keeps the runs and the earnings, so that the next sitting can be compared with them. The purse
// goes, because its towers are known by their addresses, which mean nothing after a restart.
void AlwaysTrue::BeginAgain() {
    if (run) run->isLost = false;  // whoever closes the game in the middle of a wave fights it again
    hasBegun = isContinued = isMenuOpen = isViewHeld = false;
    secondsApart = secondsCalm = 0;
    secondsWrong.clear();
    phase.clear();
    purse.reset();
    run = nullptr;
}

void AlwaysTrue::Look() {
    // Until there is a MouseCollisionManager nothing is checked. The subscriptions below are made
    // once, in the frame that finds it, and again after BeginAgain.
    if (!hasBegun) {
        hasBegun = World::Find<MouseCollisionManager>();
        if (!hasBegun) return;
        MessageRelay::Register<GameplayEvent>(this);
        CameraControl::Instance().onRequestInputFreeze += [this](bool isHeld) { isViewHeld = isHeld; };
        views = ViewRegistrar::Load();
    }
    std::string now = Describe(views);
    // Must be set before the checks, since LookAtPrices trusts a comparison of two frames only
    // when nothing began or ended between them.
    isCalm = now == moment;
    moment = now;
    LookAtEarned();
    LookAtClock();
    LookAtScreen();
    // Lets go of the pointer alone. The record stays in the map of runs, where GameBegin finds it
    // again by its seed.
    if (Views::IsOpen(ViewId::TitleView)) run = nullptr;
    // Without the reset, the first frame back in a run would be compared with a purse from before
    // the interruption.
    if (!run || !IsInRun()) return purse.reset();
    // Once lost stays lost, even if the HQ is replaced. Just BeginAgain or a new run with the same
    // seed clears it.
    run->isLost |= Round().IsHQDead();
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
        // A map keeps its elements in place when others are added, so the pointer stays good while
        // further runs are remembered.
        run = &runs[Save().EncodedSeed];
        if (isContinued && run->isLost) tell("a run that is decided doesn't go on", moment);
        // A new run drops whatever was known under its seed and takes the present earnings as its
        // baseline. These are there already: the Look that registers for messages goes on to fill
        // them.
        if (!isContinued) *run = {.before = *earned};
        // What was left at its crates is fought again.
        std::erase_if(run->scores, [](auto& one) { return one.first > Round().roundIndex; });
    }
    if (message == GameplayEvent::OnReroll) isRerolled = true;
    // A score is filed under the round that follows its wave: with round index 4 it goes to 5, the
    // key that LookAtScore reads once the index has moved on.
    if (message == GameplayEvent::WaveEnd)
        run->scores[Round().roundIndex + 1] = Services::WaveScoreService().CurrentWaveScore;
    if (message != GameplayEvent::WaveBegin) return;
    wavesBegun++;
    // A wave that is fought again mustn't add its earlier score to the sum.
    run->scores.erase(Round().roundIndex + 1);
    if (Views::IsOpen(ViewId::PauseMenuView)) tell("no wave begins behind the menu", moment);
    if (!Application::IsFocused()) tell("no wave begins while the player is away", moment);
}

// -- what is in the player's hand ---------------------------------------------------------------------

void AlwaysTrue::LookAtHand() {
    // Card and building may disagree for a moment while one follows the other. The clock starts
    // again as soon as they agree, so only an unbroken difference of more than half a second is
    // told.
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
    // The exchange returns the game time of the last call and stores the new one, so passed is
    // what the game has moved in between.
    double now = Entities().GameTime(), passed = now - std::exchange(gameTime, now);
    // The menu must have been open at the last look too. In the frame that opens it, time may have
    // passed before it was there.
    if (passed > 0 && isOpen && isMenuOpen) tell("nobody moves while the menu is open", moment);
    isMenuOpen = isOpen;
    // Adds up game time and not real time: a player may be away for an hour, as long as the game
    // stands still. His return or a dead HQ sets it back to 0.
    timeAway = isAway && !Round().IsHQDead() ? timeAway + passed : 0;
    constexpr double UntilTheMenuOpens = 0.3;
    if (timeAway > UntilTheMenuOpens) tell("nobody moves while the player is away", moment);
}

// -- the screen -----------------------------------------------------------------------------------------

static bool IsAnyOpen(const std::initializer_list<int32_t>& all) {
    return std::ranges::any_of(all, Views::IsOpen);
}

// What glides may take its time.
void AlwaysTrue::LookAtScreen() {
    using Id = ViewId;
    // A rule has to be broken for more than 1.5 seconds without a break before it is told. A
    // single frame in which it holds sets its clock back to 0.
    constexpr float Patience = 1.5f;
    auto* land = PlaceTheNewZoneContext::Instance();
    bool isTitle = IsAnyOpen({Id::TitleView, Id::CharacterSelectionView}), isLesson = FtueManager::IsActive();
    bool isCovered = IsAnyOpen({Id::PauseMenuView, Id::WaveEndView, Id::SpecialRewardView, Id::GameOverView,
                                Id::LoadingView, Id::OnBoardingView, Id::FeatureUnlockPopupView});
    // True when the player has the board to himself: no title or covering view, a living HQ, and
    // either a wave, the view that sends one, or land that waits to be placed. Most rules below
    // hold only then.
    bool isPlaying =
        run && IsInRun() && !isTitle && !isCovered && !Round().IsHQDead() &&
        (Round().isWaveInProgress || Views::IsOpen(Id::SendWaveView) || (land && land->IsWaiting()));
    // Stays null when nobody plays, which spares the search and makes the rule about the figures
    // hold.
    auto* hud = isPlaying ? World::Find<HUDCanvasGroupModifier>() : nullptr;
    // All conditions are worked out each frame, so each has to guard its own pointers. The text is
    // also the key of the rule's clock in secondsWrong, so no two rules may share one.
    const std::pair<const char*, bool> wrong[] = {
        {"the title stands alone",
         isTitle && IsAnyOpen({Id::PauseMenuView, Id::WaveEndView, Id::SpecialRewardView, Id::GameOverView,
                               Id::SendWaveView, Id::ZoneExpansionView, Id::BuildingView, Id::GameHUD,
                               Id::PersistentGameHUDView, Id::ThreatReportView, Id::SellConfirmView})},
        {"nobody is asked about the title in a run",
         isPlaying && IsAnyOpen({Id::QuitConfirmView, Id::ReplaceRunView})},
        {"settings stand over a menu", isPlaying && IsAnyOpen({Id::SettingsView, Id::ForfeitConfirmView})},
        {"who plays sees his figures", hud && hud->canvasGroup->Alpha() < 1},
        {"who plays can look around",
         isPlaying && !isLesson && (isViewHeld || !CameraControl::Instance().canUpdate)},
        {"who plays can build",
         isPlaying && !isLesson && !(land && land->IsWaiting()) && BlueprintHand::Instance()->InputFrozen()},
        {"a wave goes on",
         isPlaying && Round().isWaveInProgress && Application::IsFocused() && Entities().IsPaused()},
        {"no panel lies over new land",
         isPlaying && land && land->IsWaiting() && Views::IsOpen(Id::BuildingView)},
        {"the title knows no hurry", isTitle && Time::Scale() != 1},
    };
    for (auto& [rule, isWrong] : wrong) {
        // A rule seen for the first time gets a clock at 0. Once patience is over, tell is called
        // in each further frame until the rule holds again.
        float& seconds = secondsWrong[rule];
        seconds = isWrong ? seconds + Time::RealDelta() : 0;
        if (seconds > Patience) tell(rule, moment);
    }
}

// -- money ------------------------------------------------------------------------------------------------

static std::string Amounts() {
    // Rounds down to whole numbers, so that LookAtFigures doesn't take a change behind the decimal
    // point for a moving amount.
    std::string text;
    for (CurrencyType type : Money)
        text += fmt::format("{:.0f} {}, ", std::floor(Live(type).currentValue), NameOf(type));
    return text;
}

// Money stays in numbers because it is compared with a tolerance. All else becomes one text that
// must match exactly and can be printed as it is. The order of cards, skills, buildings and zones
// is part of that text.
AlwaysTrue::Possessions AlwaysTrue::Possessions::Now() {
    Possessions now;
    for (CurrencyType type : Money) now.money.push_back(Live(type).currentValue);
    std::string& text = now.others;
    text = fmt::format("{:.0f} hp, score {}, ", Round().hq->hp, Services::WaveScoreService().TotalScore());
    for (auto& [data, card] : Services::BlueprintsService().Blueprints())
        text += fmt::format("{} {}, ", card->Count(), data->name);
    for (auto& skill : Services::SkillService().OwnedDoctrines()) text += skill->data.name + ", ";
    for (BuildingEntity* one : Entities().Buildings())
        text +=
            fmt::format("{} {} {}, ", one->buildingType, one->rootTileBasement->globalizedTilePos.ToString(),
                        one->Record() ? one->Record()->PurchasedUpgrades.size() : 0);
    for (const Zone* zone : Zones().GetAllZones()) text += zone->id.ToString() + " ";
    return now;
}

// A save keeps whole numbers.
bool AlwaysTrue::Possessions::operator==(const Possessions& other) const {
    // Each amount may differ by 1: 10.6 before and 10 after the save are equal, 12 and 10 are not.
    // The comparison with != in LookAtPhase follows from this operator.
    return others == other.others &&
           std::ranges::equal(money, other.money, [](float a, float b) { return std::abs(a - b) <= 1; });
}

// What was spent in a frame is what it has brought.
void AlwaysTrue::LookAtPrices() {
    // Takes stock of this frame, swaps it with the stock of the last one and explains the
    // difference: new towers must have cost their price and their cards, and vanished ones must
    // have brought money.
    Purse now;
    std::map<int32_t, double> due;
    int32_t built = 0;
    for (BuildingEntity* one : Entities().Buildings()) {
        if (!IsForSale(*one)) continue;
        now.towers[one] = {one->GetSellPrice(), static_cast<float>(one->SellPrice())};
        // Without an earlier purse there is nothing to compare, so the towers that stand in the
        // first frame don't count as built.
        if (!purse || purse->towers.contains(one)) continue;
        built++;
        // Sums up by currency, as several towers may appear in one frame. Two that cost 100 supply
        // each make 200 due.
        due[static_cast<int32_t>(one->SellCurrencyType())] += static_cast<double>(one->SellPrice());
        if (one->AssociatedBlueprintType.empty()) tell("who builds pays", one->buildingType + " was free");
    }
    for (CurrencyType type : Money) now.spent[static_cast<int32_t>(type)] = Live(type).spentTotal;
    now.earned = Live(CurrencyType::Supply).earnedTotal;
    for (auto& [data, card] : Services::BlueprintsService().Blueprints()) now.cards += card->Count();
    now.upgrades = Saves().GetNumberOfUpgrades();
    if (auto* placing = PlaceTheNewZoneContext::Instance(); placing && placing->TypedDataIn)
        now.land = placing->TypedDataIn->ZoneToPlace.Get();
    std::optional<Purse> old = std::exchange(purse, now);
    if (!old) return;
    isChanged |= now.upgrades != old->upgrades || built > 0;
    // The address serves as a key only and is never followed, since the building may no longer
    // exist.
    for (auto& [tower, worth] : old->towers) {
        if (now.towers.contains(tower)) continue;
        isChanged = true;
        double paid = now.earned - old->earned;
        // Either worth will do. If a tower sells for 35 but is taken back for 50, supply earned
        // must have grown by one of the two, give or take less than 1.
        bool isOwed = std::abs(paid - worth.sold) < 1 || std::abs(paid - worth.takenBack) < 1;
        if (isCalm && Views::IsOpen(ViewId::SendWaveView) && !isOwed)
            tell("what is sold brings its price", fmt::format("{} instead of {}", paid, worth.sold));
    }
    if (std::exchange(isRerolled, false)) {
        if (now.land == old->land) tell("other land comes for its price", moment);
        // The record of this phase is replaced, because a run continued from here will come back
        // with the price of the reroll already paid.
        run->phases[phase] = Possessions::Now();  // it is saved at once
    }
    if (!isCalm || now.upgrades != old->upgrades) return;  // a phase may bring or take something
    // Between a wave and the next preparation cards may arrive in the same frame, and the count
    // would no longer show what was built.
    bool areCardsComing = !Round().isWaveInProgress && !Views::IsOpen(ViewId::SendWaveView);
    // With 7 cards before and two towers built, 5 must be left.
    if (built > 0 && !areCardsComing && old->cards - now.cards != built)
        tell("a building costs its card", fmt::format("{} cards for {}", old->cards - now.cards, built));
    for (auto& [type, sum] : now.spent) {
        double spent = sum - old->spent[type];
        // A currency in which nothing was due gets 0 here, so a tower priced in supply mustn't
        // cost any tech either.
        if (built > 0 && std::abs(spent - due[type]) > 0.5)
            tell("a building costs its price",
                 fmt::format("{} of {}, not {}", spent, NameOf(static_cast<CurrencyType>(type)), due[type]));
    }
}

// What was put back leaves nothing behind, and what stands is in the save.
void AlwaysTrue::LookAtBoard() {
    // Compares three things: the buildings in the game's list, their records in the save, and the
    // objects in the world. It is called from LookAtFigures after a calm spell, when nothing
    // should be under way.
    if (Round().IsHQDead()) return;
    const auto& standing = Entities().Buildings();
    // A lamp that moves on takes a moment to go, and leaves its place in the save to the next.
    std::set<int64_t> recorded;
    // The records are gathered by their ID in a set, so two buildings that share one are counted
    // once. A building without a record is accepted only if it is dead.
    for (BuildingEntity* one : standing) {
        if (one->Record()) {
            recorded.insert(one->savedDataId);
        } else if (!one->IsDead) {
            tell("a building is in the save", one->buildingType);
        }
        if (one->isSelected && !Views::IsOpen(ViewId::BuildingView))
            tell("a building is marked for its panel", one->buildingType);
    }
    if (Save().Buildings.size() != recorded.size())
        tell("what is saved is what stands",
             fmt::format("{} of {}", Save().Buildings.size(), recorded.size()));
    // A building in hand or a zone being placed is in the world but not yet in the lists, and
    // would look like a leftover.
    if (BlueprintHand::Instance()->SelectedBlueprint() || PlaceTheNewZoneContext::Instance()) return;
    std::vector<std::string> loose;
    for (BuildingEntity* one : World::FindAll<BuildingEntity>()) {
        if (IsForSale(*one) && !standing.Contains(one)) loose.push_back(one->GetObject().name);
    }
    if (!loose.empty()) tell("what was put back is gone", fmt::format("{}", loose));
    if (World::FindAll<Zone>().size() != Zones().GetAllZones().size())
        tell("land that wasn't laid is gone", moment);
}

// Cards are compared as whole maps from name to the text for their count, so a missing card, one
// too many and a wrong number are all caught.
void AlwaysTrue::LookAtHud() {
    std::map<std::string, std::string> owned, shown;
    for (auto& [data, card] : Services::BlueprintsService().Blueprints())
        owned[data->name] = fmt::format("×{}", card->Count());
    for (BlueprintCardUI* card : World::FindAll<BlueprintCardUI>())
        shown[card->Card()->data.name] = card->countValue->Text();
    if (World::Find<BlueprintHandUI>() && shown != owned)
        tell("the player sees his cards", fmt::format("{} of {}", shown, owned));
    auto* automatic = World::Find<AutoStartWaveToggle>();
    if (automatic && automatic->toggle->IsOn() != Round().automaticNextWave)
        tell("a switch shows what it has switched", "auto-start");
    auto* speed = World::Find<SpeedUpToggle>();
    auto index = static_cast<size_t>(Entities().SpeedMultiplierIndex());
    if (speed && speed->buttonIcon->GetSprite() != speed->multiplierIcons[index].Get())
        tell("a switch shows what it has switched", "the speed");
}

// The numbers roll after the rules for a second.
void AlwaysTrue::LookAtFigures() {
    // Runs each frame, but checks only after the amounts have stood still for 3 seconds. Then the
    // clock starts again, so the searches through the world come at most once in that time.
    constexpr float Patience = 3;
    std::string now = Amounts();
    secondsCalm = now == money ? secondsCalm + Time::Delta() : 0;
    money = now;
    if (secondsCalm < Patience) return;
    secondsCalm = 0;
    LookAtBoard();
    LookAtHud();
    for (CurrencyBar* bar : World::FindAll<CurrencyBar>()) {
        Currency& currency = Services::CurrenciesService().GetCurrency(bar->currencyType);
        // Two comparisons are needed: the display amount must have caught up with the live one,
        // and the text on the bar must be what that currency is written as.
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
    // A round without a score reads as 0 here. The view is open before the next wave, so the key
    // is the round index itself.
    if (Views::IsOpen(ViewId::WaveEndView) && scores[Round().roundIndex] != score.CurrentWaveScore)
        tell("a wave's score stays",
             fmt::format("{} became {}", scores[Round().roundIndex], score.CurrentWaveScore));
    auto* land = PlaceTheNewZoneContext::Instance();
    // During a wave the sum would lack its points, as WaveBegin has erased the entry and WaveEnd
    // hasn't filled it yet.
    if (!isEnd && !Views::IsOpen(ViewId::SendWaveView) && !(land && land->IsWaiting())) return;
    float sum = 0;
    for (auto& [round, points] : scores) sum += points;
    if (sum != score.TotalScore())
        tell("the score is the sum of its waves",
             fmt::format("{} instead of {}, {}", score.TotalScore(), sum, moment));
    // Of a victory and what came after it, the better one counts.
    auto& entry = Services::WaveScoreService().OwnHighscore();
    // The best is kept in the run's record. If the sum is 1200 at one end and 900 at a later one,
    // the high score must still be 1200.
    if (isEnd) run->best = std::max(run->best, std::nearbyint(sum));
    if (isEnd && entry && entry->Score != run->best)
        tell("the high score is the sum of its waves",
             fmt::format("{} instead of {}", entry->Score, run->best));
}

// -- between two sittings ----------------------------------------------------------------------------------

// A continued run is the run that was left: he finds what he had when this phase of it began. What he has
// built since the last save is gone.
void AlwaysTrue::LookAtPhase() {
    if (std::exchange(savedLand, Zones().GetAllZones().size()) != savedLand) isChanged = false;
    auto* land = PlaceTheNewZoneContext::Instance();
    std::string now;
    if (land && land->IsWaiting()) {
        now = fmt::format("land in round {}", Round().roundIndex);
    } else if (Views::IsOpen(ViewId::SendWaveView)) {
        now = fmt::format("preparation in round {}", Round().roundIndex);
    }
    // During a wave there is no name and the last phase stays. The rest runs once when a phase
    // begins, not in each of its frames.
    if (now.empty() || now == phase || Round().IsHQDead()) return;
    phase = now;
    // What was built since the save would be missing after a restart, so such a phase is neither
    // compared nor recorded.
    if (isChanged) return;
    Possessions owned = Possessions::Now();
    // An existing entry is left as it is and returned for the comparison. A new one holds what is
    // owned now, so it compares equal and a phase seen for the first time is never told.
    auto [known, isNew] = run->phases.try_emplace(now, owned);
    if (isContinued && known->second != owned)
        tell("a continued run is the run that was left",
             fmt::format("{}: {} {}\n    became {} {}", now, known->second.money, known->second.others,
                         owned.money, owned.others));
    known->second = owned;
    // Only the first recorded phase after continuing is compared. Later ones are played anew and
    // may differ.
    isContinued = false;
}

void AlwaysTrue::LookAtEarned() {
    const UnlockablesSaveData& open = SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData();
    // A save that isn't allowed counts as learnt, so that switching to it doesn't look like lost
    // progress.
    Earned now{.victories = open.victoryCount,
               .difficulty = open.maxDifficultyUnlocked,
               .isEndlessOpen = open.endlessMode,
               .hasLearnt = Save().FTUEProgress == FtueProgressType::Completed || !Save().IsSaveAllowed};
    for (auto& [level, scores] : SaveSystem::GetComponent<HighscoreSaveComponent>()->SaveData().HighScores)
        now.scores.insert(now.scores.end(), scores.begin(), scores.end());
    if (earned) {
        // The switches are compared like numbers: false is less than true, so one that closes
        // again is caught.
        if (now.victories < earned->victories || now.difficulty < earned->difficulty ||
            now.isEndlessOpen < earned->isEndlessOpen || now.hasLearnt < earned->hasLearnt ||
            now.scores.size() < earned->scores.size())
            tell("what was won isn't lost", moment);
    }
    earned = now;
    if (!run) return;
    const Earned& before = run->before;
    // Measured against the baseline taken when the run began. With 3 victories before it, 4 are
    // fine and 5 are told; the same goes for the scores of all levels together.
    if (now.victories > before.victories + 1 || now.scores.size() > before.scores.size() + 1)
        tell("a run counts once", fmt::format("{} victories, {} scores; before it {} and {}", now.victories,
                                              now.scores.size(), before.victories, before.scores.size()));
}

}  // namespace keepfront
