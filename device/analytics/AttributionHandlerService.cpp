/*
 * Watches the start, win and end of expeditions and the end of the tutorial, and passes on a token
 * when a milestone is reached. HandleMessage sorts the messages, and the handlers find the entry
 * of the current difficulty in the save data shared with AnalyticsManager. The marks and the
 * counter there keep the milestones of levels and game counts from coming twice, so a change to
 * them is followed by SetDirty.
 */
#include "device/analytics/AttributionHandlerService.h"

#include "device/analytics/AnalyticsManager.h"
#include "device/analytics/AnalyticsSaveComponent.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

using Tokens = AttributionEventTokens;

// From level 1 on. The first has none for being played.
static constexpr std::array PlayedTokens{"", Tokens::LEVEL_2_PLAYED_TOKEN, Tokens::LEVEL_3_PLAYED_TOKEN,
                                         Tokens::LEVEL_4_PLAYED_TOKEN};
static constexpr std::array WonTokens{Tokens::LEVEL_1_WON_TOKEN, Tokens::LEVEL_2_WON_TOKEN,
                                      Tokens::LEVEL_3_WON_TOKEN, Tokens::LEVEL_4_WON_TOKEN};

// Level 4 gives index 3, the last one. Level 0 becomes the largest size_t and level 5 gives 4, so
// both fail the one comparison and get the empty token.
static const char* TokenOf(const std::array<const char*, 4>& tokens, int32_t level) {
    auto index = static_cast<size_t>(level - 1);
    return index < tokens.size() ? tokens[index] : "";
}

Routine AttributionHandlerService::Initialize(const Dependencies&) {
    analyticsSaveComponent = SaveSystem::GetComponent<AnalyticsSaveComponent>();
    // A receiver set before Initialize is kept. The default looks the manager up for each token,
    // and without a manager the token is dropped.
    if (!track) {
        track = [](const std::string& token) {
            if (auto* manager = AnalyticsManager::Instance()) manager->RecordMilestone(token);
        };
    }
    MessageRelay::Register<GameplayEvent, GameplayUnlockEvent>(this);
    tutorial =
        RunReports::Instance().onTutorialEnded.Add([this] { TrackEvent(Tokens::TUTO_COMPLETED_TOKEN); });
    co_await NextFrame{};
}

void AttributionHandlerService::Dispose() {
    MessageRelay::Unregister<GameplayEvent, GameplayUnlockEvent>(this);
    RunReports::Instance().onTutorialEnded.Remove(tutorial);
}

void AttributionHandlerService::TrackEvent(const std::string& token) {
    if (token.empty()) return Log::Error("Event token is null or empty, we need a right event token to send");
    track(token);
}

void AttributionHandlerService::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    using Condition = GameplayUnlockCondition;
    // Stands before the question of endless mode: a start counts in either mode, a win or an end
    // only outside endless mode.
    if (message == GameplayEvent::GameBegin) return OnGameBegin();
    if (Services::GameRoundService().isEndlessMode) return;
    // A run tells of its end several times: these are the ones that come once.
    if (message == GameplayUnlockEvent::OnExpeditionWin &&
        GameplayUnlockMessages::Read<Condition::None>(data))
        OnExpeditionWon();
    if (message == GameplayUnlockEvent::OnExpeditionEnd &&
        GameplayUnlockMessages::Read<Condition::BuildingType>(data))
        OnExpeditionEnded();
}

LevelPlayedData* AttributionHandlerService::CurrentLevel() {
    auto& levels = analyticsSaveComponent->SaveData().levelsPlayedData;
    auto index = static_cast<size_t>(GlobalSettingsData::Instance().difficultyLevel - 1);
    return index < levels.size() ? &levels[index] : nullptr;
}

void AttributionHandlerService::OnGameBegin() {
    const int32_t difficulty = GlobalSettingsData::Instance().difficultyLevel;
    LevelPlayedData* level = CurrentLevel();
    // Difficulty 1 has no token for being played, and TrackEvent would log an error for the empty
    // one.
    if (difficulty <= 1 || !level) return;
    if (!std::exchange(level->firstTimePlayed, true)) TrackEvent(TokenOf(PlayedTokens, difficulty));
    analyticsSaveComponent->SetDirty();
}

void AttributionHandlerService::OnExpeditionWon() {
    LevelPlayedData* level = CurrentLevel();
    // The exchange asks and marks in one step: the first win goes on, later ones return here.
    if (!level || std::exchange(level->firstTimeWon, true)) return;
    TrackEvent(TokenOf(WonTokens, GlobalSettingsData::Instance().difficultyLevel));
    analyticsSaveComponent->SetDirty();
}

void AttributionHandlerService::OnExpeditionEnded() {
    // A difficulty without an entry doesn't add to the games finished.
    if (!CurrentLevel()) return;
    const int32_t games = ++analyticsSaveComponent->SaveData().explorationsPlayedAndFinished;
    // Compared for equality, so the fifth end sends a token and the sixth sends none.
    if (games == 5) TrackEvent(Tokens::FIVE_GAMES_PLAYED_TOKEN);
    if (games == 10) TrackEvent(Tokens::TEN_GAMES_PLAYED_TOKEN);
    analyticsSaveComponent->SetDirty();
}

}  // namespace keepfront
