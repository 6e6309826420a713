#pragma once

#include "engine/ui/Canvas.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/hud/BlueprintCardUI.h"
#include "ui/hud/HudFrame.h"

namespace keepfront {

// The cards at the foot of the screen, as the player's hand has them.
class BlueprintHandUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<CanvasGroup> container;
    Ref<BlueprintHandLayout> layout;
    Ref<ToggleGroup> toggleGroup;
    Ref<HudBackgroundTap> hudBackgroundTap;  // there while a card that can't be played explains itself
    FIELDS(container, layout, toggleGroup, hudBackgroundTap)

    BlueprintCardUI* Find(const BlueprintCard& card) const;
    bool Back();  // ends what a card tells, if one does
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    std::vector<Ref<BlueprintCardUI>> cards;
    bool isStale = false, isFighting = false;

    void Add(BlueprintCard& card);
    void Remove(BlueprintCard& card);
    void Refresh();
    void HideSticky();
    void OnLateUpdate() override;
};

}  // namespace keepfront
