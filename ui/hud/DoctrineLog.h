#pragma once

#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/cards/DoctrineUI.h"

namespace keepfront {

// The doctrines that the player owns in this run, on a panel that a key of the HUD shows and hides. Those of
// single towers stand by themselves.
class DoctrineLogUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<Template> doctrineUIPrefab;
    Ref<RectTransform> buildingDoctrineContainer, regularDoctrineContainer;
    Ref<SceneObject> doctrineObjectToShow;
    Ref<SceneObject> buildingSection, regularSection,
        emptyText;  // seen while there is something in them, or not
    FIELDS(doctrineUIPrefab, buildingDoctrineContainer, regularDoctrineContainer, doctrineObjectToShow,
           buildingSection, regularSection, emptyText)
    ACTIONS(OnClickShowDoctrine)

    void OnClickShowDoctrine();
    bool Back();  // closes it, if it is open
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    using Cards = std::vector<Ref<DoctrineUI>>;

    Cards buildingDoctrines, regularDoctrines;
    bool fromClickShow = false;

    void GetOwnedSkills();
    void UpdateDoctrinesUI();
    void Clear();
    void List(const DoctrineList& owned);
    void ShowCards(const std::vector<const SkillData*>& doctrines, Cards& cards, RectTransform& area);
    void Show(bool isShown);
};

}  // namespace keepfront
