/*
 * Turns a pack into a row of crates and plays what happens to them until their contents are gone.
 * Fill builds them inactive, Arrive brings them in, and InitTooltipAnchors goes by where they
 * stand at that time. Take or TakeAll puts the chosen ones in taken and opens them; Opened then
 * waits for the openUntil that Open has set, and Unpack sends home what lies in taken. Motion and
 * waits run in real time, so a halted game clock doesn't hold them up.
 */
#include "ui/screens/waveend/BundleContainerUI.h"

#include "engine/core/Colors.h"
#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(BundleContainerUI)

static Tween Fade(CanvasGroup& group, float to, float seconds) {
    // The start is the alpha at the time of the call, even if a delay follows. The caller has to
    // call Play.
    return Tween::Value(&group, group.Alpha(), to, seconds, [&group](float value) { group.SetAlpha(value); })
        .InRealTime();
}

void BundleContainerUI::Fill(const BundleKit& kit, const std::string& cardTemplate, bool isReinforcementItem,
                             const std::function<void(size_t)>& onCardPick) {
    constexpr float Margins = 170;
    // With one gap added to the width, n crates fit if n * (least + between) is no more than all.
    // At 1920 wide with gaps of 30, all is 1780; crates of at least 440 give 3.78, so three are
    // seen, each with a room of 1780 / 3 - 30 = 563.
    const float between = Get<HorizontalLayoutGroup>()->spacing, all = loose->Size().x - Margins + between;
    float least = 1;
    for (const BundleCard& one : kit.Cards) least = std::max(least, BundleCardUI::LeastWidth(one));
    // What can't be read beside the others is reached by paging.
    const float seen = std::clamp(std::floor(all / (least + between)), 1.0f,
                                  std::max(static_cast<float>(kit.Cards.size()), 1.0f));
    // seen is at least 1, even for an empty pack, and at most the number of crates, so a few of
    // them share the whole width.
    const float room = all / seen - between;
    for (size_t i = 0; i < kit.Cards.size(); i++) {
        auto* card = Template::Load(cardTemplate)->Instantiate(&GetTransform())->Get<BundleCardUI>();
        card->GetObject().name = fmt::format("Card_{}", i + 1);
        card->Initialize(kit.Cards[i], isReinforcementItem, room);
        card->OnCardPick = [onCardPick, i] { onCardPick(i); };
        card->GetObject().SetActive(false);
        cardsUI.emplace_back(card);
    }
}

void BundleContainerUI::Arrive(size_t most) {
    constexpr float Between = 0.09f, Length = 0.35f, Below = 110;
    PlaySound("UI_Window");
    for (size_t i = 0; i < std::min(most, cardsUI.size()); i++) {
        BundleCardUI& card = *cardsUI[i];
        card.GetObject().SetActive(true);
        card.boxGroup->SetAlpha(0);
        // A crate can be picked only when it has come to rest: the third starts after 0.18 seconds
        // and answers from 0.53.
        card.boxGroup->SetInteractable(false);
        Tween::Value(&card, 0, 1, Length,
                     [&card](float share) {
                         card.boxGroup->SetAlpha(share);
                         card.box->SetAnchoredPosition({0, -Below * (1 - share)});
                     })
            .Ease(Easing::OutCubic)
            .Delay(Between * static_cast<float>(i))
            .InRealTime()
            .OnComplete([&card] { card.boxGroup->SetInteractable(true); })
            .Play();
    }
}

void BundleContainerUI::BlockButtons() {
    for (const Ref<BundleCardUI>& card : cardsUI) card->BlockButtonInteraction();
}

// What a crate tells about its contents lies over a neighbour, on the side where there is room.
void BundleContainerUI::InitTooltipAnchors() {
    float middle = loose->GetTransform().Position().x;
    for (size_t i = 0; i < cardsUI.size(); i++) {
        bool isLeft = cardsUI[i]->GetTransform().Position().x < middle;
        // The first crate takes its right neighbour, as do others on the left if one follows; the
        // rest take their left one. In a centred row of three these are 1, 0 and 1. A lone crate
        // gets 1, which the min below turns into itself.
        size_t beside = i == 0 || (isLeft && i + 1 < cardsUI.size()) ? i + 1 : i - 1;
        const BundleCardUI& neighbour = *cardsUI[std::min(beside, cardsUI.size() - 1)];
        for (auto* trigger : cardsUI[i]->GetObject().GetAllInChildren<UniversalTooltipTrigger>(true))
            trigger->differentAnchor = &neighbour.GetRectTransform();
    }
}

// -- the moment ---------------------------------------------------------------------------

void BundleContainerUI::Take(size_t card) {
    BlockButtons();
    for (size_t i = 0; i < cardsUI.size(); i++) {
        if (i != card) Fade(*cardsUI[i]->boxGroup, 0, 0.2f).Play();
    }
    taken = {cardsUI[card]};
    Transform& box = taken[0]->box->GetTransform();
    taken[0]->box->Get<CrateFeedback>()->SetEnabled(false);
    // Only the box goes to loose; the card stays in the row, so the others don't close up.
    box.SetParent(&loose->GetTransform(), true);
    Vector3 middle(loose->GetTransform().Position().x, box.Position().y, box.Position().z);
    Tween::Move(box, middle, 0.3f).Ease(Easing::OutCubic).InRealTime().Play();
    Open();
}

void BundleContainerUI::TakeAll() {
    BlockButtons();
    taken = cardsUI;
    Open();
}

// In time with its sound: the lid, then a pane of glass for each thing inside.
void BundleContainerUI::Open() {
    constexpr float Lid = 0.2f, Between = 0.1f;
    PlaySound(AudioID::UI_Reinforcement1);
    float at = Lid;
    for (const Ref<BundleCardUI>& card : taken) {
        card->button->Get<Plate>()->SetRing(*NamedColor("lamp"));
        for (const Ref<BundleCardItemUI>& item : card->cardItemsUI) {
            Tween::PunchScale(item->GetTransform(), Vector3(0.09f), 0.35f, 3).Delay(at).InRealTime().Play();
            at += Between;
        }
    }
    Tween::Sequence()
        .Wait(Lid)
        .Call([burst = confetti] {
            if (burst) burst->Play();
        })
        .InRealTime()
        .Play();
    // Two things bring at to 0.4 and the wait to 0.55 seconds; from seven things on it stays at 1.
    openUntil = Time::RealNow() + std::min(at + 0.15f, 1.0f);
}

Routine BundleContainerUI::Opened() {
    while (Time::RealNow() < openUntil) co_await NextFrame{};
}

Routine BundleContainerUI::Unpack() {
    if (taken.empty()) co_return;
    float delay = 0;
    for (const Ref<BundleCardUI>& card : taken) {
        for (const Ref<BundleCardItemUI>& item : card->cardItemsUI) {
            // The item leaves its crate here, before the fade below takes what is still in the
            // box.
            SendHome(*item, delay);
            delay += 0.06f;
        }
        Fade(*card->boxGroup, 0, 0.2f).Play();
    }
    // delay already stands one step past the last item: of three, the last starts at 0.12 and
    // lands at 0.57, and the wait is 0.63.
    co_await RealSeconds(delay + 0.45f);
}

// Blueprints into the hand below, doctrines to the hero, stores to their counters.
void BundleContainerUI::SendHome(BundleCardItemUI& item, float delay) {
    Rect screen = loose->GetRect();
    // In the space of loose: a rect with x -960 and y -540 gives (0, -340), (-810, 210) and (-560,
    // 440).
    Vector2 home = item.Item().blueprintData ? Vector2(0, screen.y + 200)
                   : item.Item().skillData   ? Vector2(screen.x + 150, -screen.y - 330)
                                             : Vector2(screen.x + 400, -screen.y - 100);
    Transform& transform = item.GetTransform();
    transform.SetParent(&loose->GetTransform(), true);
    auto* group = item.GetObject().Add<CanvasGroup>();
    Vector3 place = loose->GetTransform().TransformPoint(Vector3(home, 0));
    Tween::Move(transform, place, 0.45f).Ease(Easing::InCubic).Delay(delay).InRealTime().Play();
    Tween::Scale(transform, Vector3(0.2f), 0.45f).Ease(Easing::InQuad).Delay(delay).InRealTime().Play();
    Fade(*group, 0, 0.15f).Delay(delay + 0.3f).Play();
}

}  // namespace keepfront
