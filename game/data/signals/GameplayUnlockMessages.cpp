/*
 * Turns each happening of a run into one or more messages on the MessageRelay, each made of an
 * event, a condition and that condition's values. The same event may go out several times in a
 * row, since a message names a single condition and Read gives nothing for another. No state is
 * kept here, so counting is left to whoever listens.
 */
#include "game/data/signals/GameplayUnlockMessages.h"

#include "framework/messaging/MessageRelay.h"

namespace keepfront {

using enum GameplayUnlockEvent;
using Condition = GameplayUnlockCondition;

// Only values of exactly the condition's types go out: nothing is converted on the way.
template <Condition condition, class... Values>
requires std::is_same_v < std::tuple<Values...>,
typename GameplayUnlockValues<condition>::Type >
    static void Send(GameplayUnlockEvent event, const Values&... values) {
    // The condition goes first because Read compares entry 0 with the condition it is asked for
    // and takes value i from entry i + 1.
    MessageRelay::Dispatch(event, {condition, values...});
}

void GameplayUnlockMessages::EnemyDestroyed(const std::string& character) {
    Send<Condition::EnemyType>(OnEnemyDestroyed, character);
}

void GameplayUnlockMessages::CurrencyChanged(CurrencyType type, float change) {
    // The sign picks the event but also stays in the value: -30 goes out as OnCurrencySpent with
    // -30. A change of 0 counts as gained.
    Send<Condition::CurrencyType>(change < 0 ? OnCurrencySpent : OnCurrencyGained, type, change);
}

void GameplayUnlockMessages::IncomePaid(CurrencyType type, float amount) {
    // Shares OnCurrencyGained with CurrencyChanged but not its condition, so reading this message
    // as CurrencyType gives nothing.
    Send<Condition::Production>(OnCurrencyGained, type, amount);
}

void GameplayUnlockMessages::IncomeChanged(CurrencyType type, float amount) {
    Send<Condition::Production>(OnProductionGained, type, amount);
}

void GameplayUnlockMessages::BuildingPlaced(const std::string& building) {
    Send<Condition::BuildingType>(OnBuildingPlaced, std::vector{building}, 1);
}

void GameplayUnlockMessages::BuildingCancelled(const std::string& building) {
    // The same event as a placement, so a sum over both numbers comes back to 0.
    Send<Condition::BuildingType>(OnBuildingPlaced, std::vector{building}, -1);
}

void GameplayUnlockMessages::BuildingHealthChanged(float change) {
    Send<Condition::HPLevel>(OnHPGained, change);
}

void GameplayUnlockMessages::HQRepaired(float amount) {
    Send<Condition::RepairedAmount>(OnHQRepaired, amount);
}

void GameplayUnlockMessages::NeutralBuildingDiscovered(const std::string& building) {
    Send<Condition::NeutralBuildingType>(OnNeutralBuildingDiscovered, building);
}

void GameplayUnlockMessages::NeutralBuildingActivated(const std::string& building) {
    Send<Condition::NeutralBuildingType>(OnBuildingActivated, building);
}

void GameplayUnlockMessages::DoctrineGained(const std::string& doctrine) {
    // DoctrinesOwned carries no values, so the name of the doctrine needs a message of its own.
    Send<Condition::DoctrinesOwned>(OnDoctrineGained);
    Send<Condition::DoctrineType>(OnDoctrineGained, doctrine);
}

void GameplayUnlockMessages::ZoneRerolled() { Send<Condition::None>(OnReroll); }

void GameplayUnlockMessages::WaveEnded(const std::string& hero, int32_t roundIndex) {
    Send<Condition::Wave>(OnWaveEnd, hero, roundIndex + 1);
    Send<Condition::Hero>(OnWaveEnd, hero);
    Send<Condition::None>(OnWaveEnd);
}

// Levels begin at 1, values at 0.
void GameplayUnlockMessages::ExpeditionWon(const std::string& hero, int32_t difficultyLevel) {
    auto difficultyValue = static_cast<float>(difficultyLevel - 1);
    // WaveEnded is for rounds after which the run goes on, so the last wave of a won run is
    // counted here.
    Send<Condition::None>(OnWaveEnd);
    Send<Condition::Hero>(OnExpeditionWin, hero);
    Send<Condition::DifficultyLevel>(OnExpeditionWin, difficultyValue);
    Send<Condition::None>(OnExpeditionWin);
    Send<Condition::Hero>(OnExpeditionEnd, hero);
    Send<Condition::DifficultyLevel>(OnExpeditionEnd, difficultyValue);
}

void GameplayUnlockMessages::ExpeditionLost() {
    Send<Condition::None>(OnExpeditionEnd);
    Send<Condition::None>(OnExpeditionLose);
}

void GameplayUnlockMessages::ExpeditionEnded(const std::vector<std::string>& buildings) {
    Send<Condition::None>(OnExpeditionEnd);
    // All buildings share one message, which goes out even when the list is empty.
    Send<Condition::BuildingType>(OnExpeditionEnd, buildings, 1);
}

void GameplayUnlockMessages::RatingIsDue() { Send<Condition::VictoryCount>(OnExpeditionWin); }

}  // namespace keepfront
