#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Picture.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/player/CurrencyData.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class Currency;

// A switch of the HUD that explains itself. What it switches lives elsewhere, and tells all of its switches.
class ToggleButton : public UiBehaviour {
public:
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    LocalizedString defaultTitleLocString, defaultDescriptionLocString;
    FIELDS(tooltipTrigger, defaultTitleLocString, defaultDescriptionLocString)

    void EnableTooltip(bool enable);

protected:
    void OnWake() override;
    virtual TooltipData GetTooltipData() const;
};

// Marks over the buildings that can be improved.
class ShowUpgradeToggle : public ToggleButton {
public:
    Ref<StyledToggle> toggle;
    FIELDS_OF(ToggleButton, toggle)

protected:
    void OnStart() override;
};

// The next wave begins by itself.
class AutoStartWaveToggle : public ToggleButton {
public:
    Ref<StyledToggle> toggle;
    FIELDS_OF(ToggleButton, toggle)

protected:
    void OnStart() override;
};

// One of three speeds after the other.
class SpeedUpToggle : public ToggleButton {
public:
    Ref<StyledButton> button;
    Ref<PlateFeedback> feedback;
    Ref<Picture> buttonIcon;
    std::vector<Ref<Sprite>> multiplierIcons;
    LocalizedString normalLocString;  // at the first speed
    FIELDS_OF(ToggleButton, button, feedback, buttonIcon, multiplierIcons, normalLocString)

protected:
    void OnStart() override;
    TooltipData GetTooltipData() const override;

private:
    void UpdateVisual(int32_t multiplierIndex);
};

// Another zone in place of the one that was dealt, for some reconnaissance.
class ZoneRerollButton : public UiBehaviour, public IMessageObserver {
public:
    static constexpr std::string_view REROLL_COMMAND = "RerollCommand";

    Ref<StyledButton> button;
    Ref<Label> label;
    FIELDS(button, label)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    CurrencyData cost;
    Currency* currencyReference = nullptr;

    void UpdateButtonState();
    void OnButtonClick();
};

class OpenPauseMenuButton : public UiBehaviour {
public:
    bool canBePausedBehaviour = true;
    FIELDS(canBePausedBehaviour)
    ACTIONS(OnButtonPressed)

    void OnButtonPressed();
};

// Keeps a button from being pressed twice in a row.
class ButtonAntiSpam : public UiBehaviour {
public:
    float cooldown = 3;
    Ref<Graphic> image;
    FIELDS(cooldown, image)

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    RoutineHandle guard;

    void Rest();
    Routine Guard();
};

}  // namespace keepfront
