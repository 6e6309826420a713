#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Canvas.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "ui/parts/cards/CharacterUI.h"

namespace keepfront {

// Whether the view has moved since it was asked last.
class ViewWatch {
public:
    bool IsMoving();

private:
    Vector4 before{0};
};

// A bubble beside the land in which a lookout tells what to do about a foe. It goes by itself.
class HintUI : public UiBehaviour, public IMessageObserver {
public:
    float timeOut = 20;  // seconds of real time
    Ref<RectTransform> parentRectTransform, rectTransform;
    Ref<RectTransform> point;  // on the edge, toward the headquarters
    std::string allySpriteName;
    Ref<Picture> allyImage;
    Ref<CharacterUI> foeUI;
    Ref<StyledButton> closeButton;
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> titleLabel, descriptionLabel;
    LocalizedString titleLocString;
    FIELDS(timeOut, parentRectTransform, rectTransform, point, allySpriteName, allyImage, foeUI, closeButton,
           canvasGroup, titleLabel, descriptionLabel, titleLocString)

    void Initialize(const std::string& characterID);
    void HideMessage();
    bool Back();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    static constexpr float Calm = 0.3f;

    const CharacterData* foe = nullptr;
    Vector3 headquarters{0};  // its roof
    float time = 0;
    bool isClosing = false;
    TweenHandle moving;
    ViewWatch view;
    glm::ivec2 window{0};       // that it was fitted to
    bool isBesideList = false;  // that the player has opened
    float calm = 0;             // the view has rested for so long since then

    void Tell();
    void ShowMessage();
    void FitTheWindow();
    struct Sight {
        Rect place;
        float worth;
    };
    std::vector<Sight> Seen() const;
    void FindPlace();
    void Point();
    void Show(float share);
};

// Introduces one of the foes that are new in this wave, a little after the round has begun.
class FoeInfoHint : public UiBehaviour, public IMessageObserver {
public:
    Ref<HintUI> hintUI;
    Ref<SceneObject> list;  // that the player may have open over the board
    FIELDS(hintUI, list)

    bool Back() { return hintUI->Back(); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override { MessageRelay::Register<GameplayEvent>(this); }
    void OnDisable() override { MessageRelay::Unregister<GameplayEvent>(this); }

private:
    RoutineHandle hint;

    void OnThreatLevelEvaluated();
    bool IsPlayerBusy() const;
    Routine Introduce(std::string characterId);
};

}  // namespace keepfront
