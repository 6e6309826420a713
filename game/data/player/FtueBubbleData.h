#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "game/data/Database.h"

namespace keepfront {

// What somebody says in the tutorial.
class FtueBubbleData : public ManagedSubData {
public:
    bool canBeDismiss = false;  // the lesson waits until the player closes it
    bool isBlocking = true;     // and nothing else can be pressed meanwhile
    int32_t bubbleIndex = 0;    // which layout
    bool isHero = true;         // then picture and name are the hero's, otherwise these:
    std::string portraitSprite;
    LocalizedString nameLocString;
    bool shouldHideSprite = false;
    std::string blueprintSprite;
    bool backgroundContentReduced = false;
    bool gradientVisibility = true;
    LocalizedString titleLocString, messageLocString;
    FIELDS(canBeDismiss, isBlocking, bubbleIndex, isHero, portraitSprite, nameLocString, shouldHideSprite,
           blueprintSprite, backgroundContentReduced, gradientVisibility, titleLocString, messageLocString)

    // Nothing when there is no such bubble.
    static const FtueBubbleData* ResourceLoad(const std::string& id) {
        return Database::Find<FtueBubbleData>(id);
    }

    void Complete(const JsonReader&) {
        nameLocString.SetDefault("Heroes.FtueH01.name");
        titleLocString.SetDefault("Tutorial." + name + ".title");
        messageLocString.SetDefault("Tutorial." + name + ".message");
    }
};

}  // namespace keepfront
