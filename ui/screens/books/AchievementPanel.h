#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"

namespace keepfront {

class Achievement;

// An achievement: what it asks for, and how far the player has come.
class AchievementPanel : public UiBehaviour {
public:
    Ref<Plate> plate;
    Ref<Picture> icon, icon_heroPortrait;
    Ref<Plate> iconFrame, heroFrame;                       // one of them is seen
    std::vector<Ref<HueSaturationBrightnessAsUV2>> tones;  // of both, which are grey until it is complete
    Ref<Label> title, description, progressText;
    Ref<SceneObject> checkMark, progressObject;
    Ref<RectTransform> progressFill;
    FIELDS(plate, icon, icon_heroPortrait, iconFrame, heroFrame, tones, title, description, progressText,
           checkMark, progressObject, progressFill)

    void Initialize(const Achievement& achievement);

private:
    void ShowProgress(const Achievement& achievement);
};

}  // namespace keepfront
