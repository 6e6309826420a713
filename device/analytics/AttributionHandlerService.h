/*
 * Declares the milestone tokens and the service that hands them to the track function. The service
 * listens from Initialize until Dispose, and its save component remembers which level milestones
 * have passed.
 */
#pragma once

#include "engine/core/Event.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"

#include <functional>

namespace keepfront {

class AnalyticsSaveComponent;
struct LevelPlayedData;

struct AttributionEventTokens {
    static constexpr const char* TUTO_COMPLETED_TOKEN = "m4rq7w";
    static constexpr const char* LEVEL_2_PLAYED_TOKEN = "r3tz7f";
    static constexpr const char* LEVEL_3_PLAYED_TOKEN = "j7gm2q";
    static constexpr const char* LEVEL_4_PLAYED_TOKEN = "n7ck4x";
    static constexpr const char* LEVEL_1_WON_TOKEN = "u2fk9r";
    static constexpr const char* LEVEL_2_WON_TOKEN = "w8qh5k";
    static constexpr const char* LEVEL_3_WON_TOKEN = "g5hb2m";
    static constexpr const char* LEVEL_4_WON_TOKEN = "p3xw8n";
    static constexpr const char* FIVE_GAMES_PLAYED_TOKEN = "t9vd2h";
    static constexpr const char* TEN_GAMES_PLAYED_TOKEN = "b6ny3d";
};

// Notes the milestones of a player, each once.
class AttributionHandlerService final : public IService, public IMessageObserver {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    // An empty token is logged as an error and goes no further. Repeats aren't checked here: that
    // is up to the caller.
    void TrackEvent(const std::string& token);

    // Nobody passes milestones on: they stand in the journal of this device alone.
    std::function<void(const std::string& token)> track;

private:
    // Set in Initialize before messages are registered, because the handlers use it without asking
    // for null.
    AnalyticsSaveComponent* analyticsSaveComponent = nullptr;
    Subscription tutorial = 0;

    // Points into the save data, or is null for a difficulty outside the saved list, which has 1
    // to 4 by default.
    LevelPlayedData* CurrentLevel();
    void OnGameBegin();
    void OnExpeditionWon();
    void OnExpeditionEnded();
};

}  // namespace keepfront
