#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/kit/Punch.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class HQEntity;

ENUM(PathDataType, Battlefront, EntryPoint)

// On how many fronts the headquarters fights, or at how many places the foes come in.
class PathDataUI : public UiBehaviour, public IMessageObserver {
public:
    PathDataType pathDataType = PathDataType::Battlefront;
    Ref<Label> text;
    Ref<Sprite> illustration;
    LocalizedString titleLocString, descriptionLocString;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(pathDataType, text, illustration, titleLocString, descriptionLocString, tooltipTrigger)

    void UpdateCounter();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// The group of soldiers that the headquarters makes ready, and how many they will be.
class GrenadierUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<SceneObject> root;
    Ref<Picture> fillIcon;
    Ref<Label> text;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(root, fillIcon, text, tooltipTrigger)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    Ref<HQEntity> hQEntity;
    bool isFull = false;
    Punch punch, iconPunch;

    void Initialize();
    void UpdateCountLabel();
    void UpdateTimer(float time);
    Routine Highlight();
};

}  // namespace keepfront
