#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

namespace keepfront {

// The head of a group of cards: its name, how much of it the player knows, and whether it is folded.
class GroupUI : public UiBehaviour {
public:
    LocalizedString titleLocString;
    Ref<Label> titleLabel, progressLabel;
    Ref<RectTransform> container;
    Ref<SceneObject> foldoutImage;  // points down when the group is open
    bool useFoldoutBehaviour = true;
    FIELDS(titleLocString, titleLabel, progressLabel, container, foldoutImage, useFoldoutBehaviour)
    ACTIONS(OnClickFoldout)

    RectTransform* Container() const { return container; }

    // Answers how many percent are known.
    float InitializeHeader(int32_t knownCount, int32_t count);
    void OnClickFoldout() { Fold(!shown); }

private:
    bool shown = true;

    void Fold(bool isOpen);
};

}  // namespace keepfront
