/*
 * Slides a banner for a newly unlocked hero in from the left, holds it and slides it out again,
 * without any press. SetViewData must bring the feature before Initialize, which fills the banner
 * and starts the sequence.
 */
#include "engine/animation/Tween.h"
#include "game/data/player/HeroData.h"
#include "ui/screens/runend/UnlockCardUI.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/views/BasicView.h"

#include <cmath>

namespace keepfront {

// A banner that comes in from the left, tells of a new hero, and goes again.
class FeatureUnlockMessageView : public BasicView, public IViewDataReceiver<FeatureUnlockViewDataIn> {
public:
    Ref<Label> titleLabel, nameLabel, conditionLabel;
    Ref<Picture> icon;
    float animationSpeed = 0.5f, activeTime = 3;  // in seconds
    FIELDS_OF(BasicView, titleLabel, nameLabel, conditionLabel, icon, animationSpeed, activeTime)

    void SetViewData(const ViewData<FeatureUnlockViewDataIn>& viewData) override {
        // Only the first of the list is shown; at() throws if the list is empty.
        feature = viewData.TypedData.SavedUnlockedDataList.at(0);
    }

    void Initialize(ViewActionComplete onInitializationComplete) override {
        // The type isn't looked at, so the key must be that of a hero.
        const HeroData& hero = HeroData::ResourceLoad(feature.key);
        titleLabel->SetKey(UnlockCardUI::TextKey("Title", UnlockType::Hero));
        nameLabel->SetKey(hero.heroNameLocString.key);
        conditionLabel->SetText(UnlockCardUI::ReasonOf(feature));
        icon->SetSprite(ContentPictures::FaceOf(hero));
        float outside = -GetRectTransform().Size().x;
        // Put outside at once, so the banner isn't seen at its resting place before the first step
        // of the tween. A width of 400 starts it at -400.
        Place(outside);
        // With the default times this takes 0.5 + 3 + 0.5 = 4 seconds.
        Tween::Sequence().Append(Slide(outside, 0)).Wait(activeTime).Append(Slide(0, outside)).Play();
        BasicView::Initialize(std::move(onInitializationComplete));
    }

private:
    FeatureUnlockViewData feature;

    void Place(float x) {
        GetRectTransform().SetAnchoredPosition({std::round(x), GetRectTransform().AnchoredPosition().y});
    }
    Tween Slide(float from, float to) {
        return Tween::Value(this, from, to, animationSpeed, [this](float x) { Place(x); });
    }
};
COMPONENT(FeatureUnlockMessageView)

}  // namespace keepfront
