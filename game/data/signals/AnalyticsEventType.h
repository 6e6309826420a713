/*
 * Carries named events to the journal through MessageRelay, under a type that says which part of
 * the game they belong to. Send packs a name and a text into a list, and Read takes them out again
 * in the same order, so the two must change together.
 */
#pragma once

#include "engine/core/Enum.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

// What the journal of events hears from those who only know a name.
ENUM(AnalyticsEventType, FTUE, LoadingScreen, Popups, Gameplay = 4, Tech)

struct AnalyticsMessages {
    // The text is sent even when it is empty, so that Read finds its second value.
    static void Send(AnalyticsEventType type, std::string name, std::string text = {}) {
        MessageRelay::Dispatch(type, {std::move(name), std::move(text)});
    }
    // A list with fewer than two values makes at() throw.
    static std::pair<std::string, std::string> Read(const std::vector<Boxed>& data) {
        return {data.at(0).Get<std::string>(), data.at(1).Get<std::string>()};
    }
};

// The strings do not follow from the constants' names: NOTIFICATION_REQUEST is NotifRequestPopup,
// and only tutoStepCompleted begins with a small letter.
struct AnalyticsEventNames {
    static constexpr const char* TUTO_STEP_COMPLETED = "tutoStepCompleted";
    static constexpr const char* LOADING_SCREEN_STARTED = "LoadingScreenStarted";
    static constexpr const char* LOADING_SCREEN_ENDED = "LoadingScreenEnded";
    static constexpr const char* NOTIFICATION_REQUEST = "NotifRequestPopup";
    static constexpr const char* RATING_POPUP = "RatingPopup";
    static constexpr const char* REROLL_USED = "RerollUsed";
    static constexpr const char* HERO_UNLOCKED = "HeroUnlocked";
    static constexpr const char* DIFFICULTY_UNLOCKED = "DifficultyUnlocked";
    static constexpr const char* ACHIEVEMENT_UNLOCKED = "AchievementUnlocked";
    static constexpr const char* FTUE_SKIP = "FTUE_SkipFirst";
    static constexpr const char* FTUE_REPLAY = "FTUE_Replay";
    static constexpr const char* FTUE_REPLAY_SKIP = "FTUE_SkipReplay";
    static constexpr const char* GAME_ERROR = "GameError";
};

}  // namespace keepfront
