#pragma once

#include "engine/ui/Canvas.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/hud/BlueprintCardUI.h"

namespace keepfront {

// The cards at the foot of the screen, as the player's hand has them.
class BlueprintHandUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<CanvasGroup> container;
    Ref<BlueprintHandLayout> layout;
    Ref<ToggleGroup> toggleGroup;
    FIELDS(container, layout, toggleGroup)

    BlueprintCardUI* Find(const BlueprintCard& card) const;
    bool Back();  // ends what a card tells, if one does
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    std::vector<Ref<BlueprintCardUI>> cards;
    bool isStale = false, isFighting = false;
    bool isTelling = false;  // a card explains why it can't be played

    void Add(BlueprintCard& card);
    void Remove(BlueprintCard& card);
    void Refresh();
    void HideSticky();
    void OnLateUpdate() override;
};

}  // namespace keepfront
