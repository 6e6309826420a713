/*
 * Turns effects aimed at the player into money, income, a zone reroll price and orders to the run.
 * At most one instance is kept at a time: GetInstance makes it on demand, Initialization gives it
 * its numbers and opens it to effects, and RemoveInstance ends it. ApplyGameEffect and
 * RevertGameEffect sort an effect the same way, first as income, then as a gain, then by a switch,
 * and leave the rest to the base class. Gains go to the live balance, while incomes become entries
 * in recurringTransactions that share one percentage for each currency. GetIncome adds up both in
 * advance.
 */
#include "game/entities/PlayerEntity.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/Template.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RecurringTransaction.h"

namespace keepfront {

static ProcessState<Ref<PlayerEntity>> player;

PlayerEntity& PlayerEntity::GetInstance() {
    if (!*player) *player = SceneObject::Create("PlayerEntity")->Add<PlayerEntity>();
    return **player;
}

void PlayerEntity::RemoveInstance() {
    // With no instance there is nothing to end, so a second call does nothing.
    if (!*player) return;
    (*player)->CleanUp();  // at once: the next run may begin in this very frame
    // The reference is emptied only after this, since the manager still needs the entity behind
    // it. The next GetInstance then makes a new one.
    EntityManager::Instance()->RemoveAndDestroy(**player);
    *player = nullptr;
}

void PlayerEntity::Initialization() {
    EntityManager::Instance()->AddEntity(*this);
    const CurrencyData& cost = GlobalSettingsData::Instance().generalSettings.zoneRerollCost;
    zoneRerollCostType = cost.type;
    zoneRerollCostValue = GameEffectValue(cost.quantity);
    // The cap goes in after the assignment above, which replaces the whole value and would wipe a
    // cap set earlier.
    zoneRerollCostValue.minimumCap = MINIMUM_ZONE_REROLL_COST;
    // The price is in place by now, so whatever GameEffectInitialize brings works on the
    // configured cost.
    dataInitialized = true;
    GameEffectInitialize();
}

// Returned by reference, so the string has to outlive the call.
const std::string& PlayerEntity::GetEntityType() const {
    static const std::string none;
    return none;
}

bool PlayerEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return target == GameEffectTarget::Player || EntityWithBasicStuff::IsTargetByGameEffect(target, effect);
}

GameEffectTypes PlayerEntity::GetSupportedGameEffectTypes() const {
    return EntityWithBasicStuff::GetSupportedGameEffectTypes() |
           GameEffectTypes{GameEffectType::TriggerNestZonePlacement, GameEffectType::ZoneRerollCost,
                           GameEffectType::SetBlueprintsInHandVisibility};
}

bool PlayerEntity::WouldFeel(const GameEffect& effect) const {
    if (effect.data->gameEffectType != GameEffectType::ZoneRerollCost)
        return EntityWithBasicStuff::WouldFeel(effect);
    // Tries the effect on the price without storing the result. One that would leave the price as
    // it is doesn't count as felt.
    return effect.GetValue(zoneRerollCostValue).Value() != zoneRerollCostValue.Value();
}

// -- money ---------------------------------------------------------------------------

// What comes with every round.
static std::optional<CurrencyType> IncomeOf(GameEffectType type) {
    // These become entries that pay later, while the types in Gains change the balance at once. A
    // type must not stand in both, as income is asked first and would hide the gain.
    switch (type) {
        case GameEffectType::SupplyProduction:
            return CurrencyType::Supply;
        case GameEffectType::ReconnaissanceProduction:
            return CurrencyType::Reconnaissance;
        case GameEffectType::TechProduction:
            return CurrencyType::Tech;
        default:
            return {};
    }
}

// What comes at once.
static const std::map<GameEffectType, CurrencyType>& Gains() {
    // GainOf looks this up by effect and GetIncome walks it by currency, so a line added here
    // serves both the payment and the forecast.
    static const std::map<GameEffectType, CurrencyType> gains{
        {GameEffectType::GrenadierProduction, CurrencyType::Grenadier},
        {GameEffectType::CompanyStandardProduction, CurrencyType::CompanyStandard},
        {GameEffectType::CompanyBuglerProduction, CurrencyType::CompanyBugler},
        {GameEffectType::ChaplainProduction, CurrencyType::Chaplain},
        {GameEffectType::FieldMedicProduction, CurrencyType::FieldMedic},
        {GameEffectType::CompanyLieutenantProduction, CurrencyType::CompanyLieutenant},
        {GameEffectType::QuarterMasterProduction, CurrencyType::QuarterMaster},
        {GameEffectType::CommissarAnysiaProduction, CurrencyType::CommissarAnysia},
        {GameEffectType::SupplyGain, CurrencyType::Supply},
        {GameEffectType::ReconnaissanceGain, CurrencyType::Reconnaissance},
        {GameEffectType::TechGain, CurrencyType::Tech},
        {GameEffectType::BundleSupplyGainModifier, CurrencyType::SupplyMultiplier},
        {GameEffectType::BundleReconnaissanceGainModifier, CurrencyType::ReconMultiplier},
        {GameEffectType::BlueprintWeightGainTier1, CurrencyType::BlueprintBonusWeightTier1},
        {GameEffectType::BlueprintWeightGainTier2, CurrencyType::BlueprintBonusWeightTier2},
        {GameEffectType::BlueprintWeightGainTier3, CurrencyType::BlueprintBonusWeightTier3},
        {GameEffectType::DoctrineWeightGainTier1, CurrencyType::DoctrineBonusWeightTier1},
        {GameEffectType::DoctrineWeightGainTier2, CurrencyType::DoctrineBonusWeightTier2},
        {GameEffectType::DoctrineWeightGainTier3, CurrencyType::DoctrineBonusWeightTier3},
    };
    return gains;
}
static std::optional<CurrencyType> GainOf(GameEffectType type) {
    auto found = Gains().find(type);
    return found == Gains().end() ? std::nullopt : std::optional(found->second);
}

// Only asks and changes no balance. The sum stays a float until the end, so fractions from several
// sources add up before they are cut.
int64_t PlayerEntity::GetIncome(GameplayEvent gameplayEvent, CurrencyType type, const RunAhead& run) const {
    float income = 0;
    for (auto& transaction : recurringTransactions) income += transaction->AmountOn(gameplayEvent, type, run);
    if (const RunData* expedition = GlobalSettingsData::Instance().runData) {
        // A transaction is built here just to be asked for its amount. It is not registered, so it
        // pays nothing itself.
        for (const RecurringTransactionData& data : expedition->recurringTransactions)
            income += RecurringTransaction(data).AmountOn(gameplayEvent, type, run);
    }
    // Foresee gives a balance and not a gain, so the present one is taken off again: with 40 now
    // and 55 foreseen, 15 is added.
    float now = Services::CurrenciesService().Get(CurrencySpace::Live, type);
    for (auto& [gain, currency] : Gains()) {
        if (currency == type)
            income += Services::GameEffectsService().Foresee(gameplayEvent, gain, now, run) - now;
    }
    // Rounds down below zero too: a settled sum of -2.5 becomes -3, where the cast alone would
    // give -2.
    return static_cast<int64_t>(std::floor(Settled(income)));
}

void PlayerEntity::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectType type = effect.data->gameEffectType;
    if (auto income = IncomeOf(type)) return ApplyRecurringTransactionEffect(*income, effect);
    if (auto gain = GainOf(type)) return ApplyDirectTransactionEffect(*gain, effect);
    switch (type) {
        case GameEffectType::TriggerNestZonePlacement:
            // Only queued here, in the state of the run.
            RunningGame::Get().nextNestZones().emplace_back("NestZone");
            break;
        case GameEffectType::ZoneRerollCost:
            // Stored before the message goes out, so whoever listens reads the new price.
            zoneRerollCostValue = effect.GetValue(zoneRerollCostValue);
            MessageRelay::Dispatch(GameplayEvent::OnZoneRerollCostChange);
            break;
        case GameEffectType::SetBlueprintsInHandVisibility:
            if (auto* hand = effect.data->BlueprintEffect())
                RunOrders::ShowBlueprints(hand->areBlueprintsInHandVisible);
            break;
        default:
            EntityWithBasicStuff::ApplyGameEffect(effect, involvedEntity);
    }
}

void PlayerEntity::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    GameEffectType type = effect.data->gameEffectType;
    if (auto income = IncomeOf(type)) return RevertRecurringTransactionEffect(*income, effect);
    if (auto gain = GainOf(type)) return RevertDirectTransactionEffect(*gain, effect);
    switch (type) {
        // A nest zone once queued is not taken back.
        case GameEffectType::TriggerNestZonePlacement:
            break;
        case GameEffectType::SetBlueprintsInHandVisibility:
            // No earlier visibility is remembered; reverting orders the opposite of what the
            // effect asked for.
            if (auto* hand = effect.data->BlueprintEffect())
                RunOrders::ShowBlueprints(!hand->areBlueprintsInHandVisible);
            break;
        case GameEffectType::ZoneRerollCost:
            zoneRerollCostValue = effect.RevertValue(zoneRerollCostValue);
            break;
        default:
            EntityWithBasicStuff::RevertGameEffect(effect, entityId);
    }
}

static void ChangeTo(CurrencyType type, float value, bool isRevert) {
    constexpr float DisplaySeconds = 0.75f;
    CurrenciesService& currencies = Services::CurrenciesService();
    // Effects yield a new balance, but the service takes changes: from 50 to 30 is -20. It must be
    // read before Add, or nothing would be left to show.
    float difference = value - currencies.Get(CurrencySpace::Live, type);
    currencies.Add(CurrencySpace::Live, type, difference, isRevert);
    currencies.VisuallyAdd(type, difference, currencies.GetMax(CurrencySpace::Live, type), DisplaySeconds);
}

// The money of a saved run was paid when it was played.
void PlayerEntity::ApplyDirectTransactionEffect(CurrencyType type, const GameEffect& effect) {
    if (RunningGame::Get().isLoading()) return;
    ChangeTo(type, effect.GetFloatValue(Services::CurrenciesService().Get(CurrencySpace::Live, type)), false);
}

void PlayerEntity::RevertDirectTransactionEffect(CurrencyType type, const GameEffect& effect) {
    // Worked out from the balance of this moment, not from one kept since the effect was applied,
    // so what was earned or spent in between still counts.
    ChangeTo(type, effect.RevertFloatValue(Services::CurrenciesService().Get(CurrencySpace::Live, type)),
             true);
}

// The pointers stay good while recurringTransactions grows, because it owns each entry through its
// own pointer. They end when their entry is erased.
std::vector<RecurringTransaction*> PlayerEntity::IncomesOf(CurrencyType type) const {
    std::vector<RecurringTransaction*> incomes;
    for (auto& one : recurringTransactions) {
        if (one->transactionData.data.type == type) incomes.push_back(one.get());
    }
    return incomes;
}

static bool IsRaw(const GameEffect& effect) {
    // Needs an effect with math data, as the pointer is used unchecked.
    return effect.data->MathEffect()->modificationType == ModificationType::raw;
}

// Keeps the running total and writes it to each entry instead of adding there, so all incomes of a
// currency carry the same percentage. Effects of 10 and 25 give 35, and reverting the first calls
// this with -10 and leaves 25.
void PlayerEntity::LiftIncomes(CurrencyType type, float percent) {
    incomePercent[type] += percent;
    for (RecurringTransaction* one : IncomesOf(type)) one->quantity.pctModifier = incomePercent[type];
}

// Each brings what its text says: so each pays by itself. Percentages lift them all.
void PlayerEntity::ApplyRecurringTransactionEffect(CurrencyType type, const GameEffect& effect) {
    // Taken before anything is added, to know below whether there was an income already.
    const std::vector<RecurringTransaction*> before = IncomesOf(type);
    if (IsRaw(effect)) {
        const auto amount = static_cast<float>(effect.GetLongValue(0));
        recurringTransactions.push_back(std::make_unique<RecurringTransaction>(
            RecurringTransactionData{GameplayEvent::RoundBegin, {type, amount}}));
        // A later income also gets the percentages that came before it: with 20 in force, a new
        // one starts with 20.
        recurringTransactions.back()->quantity.pctModifier = incomePercent[type];
        recurringTransactions.back()->RegisterMessage();
    } else {
        LiftIncomes(type, effect.data->MathEffect()->value);
    }
    // The first income of a currency is not announced as a change, nor is a percentage that has no
    // income to lift yet. That percentage waits in incomePercent.
    if (before.empty()) return;
    float sum = 0;
    for (const RecurringTransaction* one : IncomesOf(type)) sum += one->quantity.Value();
    GameplayUnlockMessages::IncomeChanged(type, sum);
}

void PlayerEntity::RevertRecurringTransactionEffect(CurrencyType type, const GameEffect& effect) {
    if (!IsRaw(effect)) return LiftIncomes(type, -effect.data->MathEffect()->value);
    // Must be worked out exactly as when it was applied, because the entry is found by comparing
    // floats for equality. The percentage sits in quantity and leaves transactionData alone, so it
    // cannot spoil the match.
    const auto amount = static_cast<float>(effect.GetLongValue(0));
    auto gone = std::ranges::find_if(recurringTransactions, [&](auto& one) {
        const CurrencyData& income = one->transactionData.data;
        return income.type == type && income.quantity == amount;
    });
    // Just one entry goes, even if several bring the same amount.
    if (gone != recurringTransactions.end()) recurringTransactions.erase(gone);
}

}  // namespace keepfront
