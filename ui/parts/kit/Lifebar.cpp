/*
 * Shows the health of the headquarters as two bars: one at the present share, and one that trails
 * behind it after a hit. Each frame compares the entity with the values last shown, and refreshes
 * label, bar and colour when they differ. During a wave the trailing bar waits and then sinks;
 * outside one it follows at once. Enabling it, or finding another headquarters than the remembered
 * one, starts both bars afresh.
 */
#include "ui/parts/kit/Lifebar.h"

#include "engine/core/Colors.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(Lifebar)

void Lifebar::OnWake() {
    if (!tooltipTrigger) return;
    tooltipTrigger->getTooltipData = [] {
        return TooltipData{.title = Texts::Find("UI.HQHealth"),
                           .description = Texts::Find("UI.HQHealthText")};
    };
}

void Lifebar::Initialize() {
    EntityManager* entities = EntityManager::Instance();
    hQEntity = entities ? entities->GetHQEntity() : nullptr;
    UpdateDisplay();
    SetFillAmount(*lateFill, lateAmount = amount);
}

std::string Lifebar::Text(float hp, float maximum) {
    // Health of 0.3 rounds to 0 but is written as 1; exactly 0 stays 0.
    return fmt::format("{}/{}", std::max(std::lrint(hp), hp > 0 ? 1L : 0L), std::lrint(maximum));
}

void Lifebar::SetFillAmount(RectTransform& bar, float value) {
    bar.SetAnchorMax({value, 1});
    bar.GetObject().SetActive(value > 0);
}

void Lifebar::UpdateDisplay() {
    // Kept from going below zero, because std::clamp needs an upper bound that isn't less than the
    // lower one.
    maximum = hQEntity ? std::max(hQEntity->MaxHp(), 0.0f) : 0;
    hp = hQEntity ? std::clamp(hQEntity->hp, 0.0f, maximum) : 0;
    label->SetText(Text(hp, maximum));
    amount = maximum > 0 ? hp / maximum : 0;
    SetFillAmount(*fill, amount);
    // Danger() reads the amount set above: a share of 0.5 already takes colour 1, and 0.25 takes
    // colour 2.
    if (auto* plate = fill->Get<Plate>(); plate && colors.size() == 3) plate->SetColor(colors[Danger()]);
}

// A new run has a headquarters of its own. Doctrines that change its frame are no hits, and neither are the
// wounds with which a saved run comes back.
void Lifebar::OnUpdate() {
    EntityManager* entities = EntityManager::Instance();
    if (!entities || entities->GetHQEntity() != hQEntity.Get()) return Initialize();
    if (!hQEntity) return;
    // Has to be asked before UpdateDisplay overwrites the shown values that it compares with.
    bool isHit = hQEntity->hp < hp && hQEntity->MaxHp() == maximum;
    if (hQEntity->hp != hp || hQEntity->MaxHp() != maximum) {
        size_t before = Danger();
        UpdateDisplay();
        if (!Services::GameRoundService().isWaveInProgress) {
            SetFillAmount(*lateFill, lateAmount = amount);
        } else if (isHit) {
            AnswerHit(before);
        }
    }
    SinkLateFill();
}

void Lifebar::AnswerHit(size_t before) {
    punch.Play(label->GetTransform(), 0.12f, 0.35f, 4);
    flash.Kill();
    if (auto* plate = Get<Plate>()) {
        flash = Tween::Value(plate, 1, 0, 0.8f,
                             [plate, loss = *NamedColor("loss")](float share) {
                                 plate->SetRing({loss.r, loss.g, loss.b, share});
                             })
                    .InRealTime()
                    .Play();
    }
    if (Danger() > before && !alarm.empty()) PlaySound(alarm);
}

void Lifebar::SinkLateFill() {
    // Healing past the trailing bar pulls it up at once, without any delay.
    if (lateAmount <= amount) {
        timer = 0;  // for the next hit
        if (lateAmount == amount) return;
        lateAmount = amount;
    } else if (timer <= delay) {
        timer += Time::Delta();
        return;
    } else {
        // At the default speed a frame of 0.02 s takes off 0.1 of the bar. The lower bound lands
        // it exactly on the amount, so the next frame resets the timer.
        lateAmount = std::max(lateAmount - Time::Delta() * lateFillSpeed, amount);
    }
    SetFillAmount(*lateFill, lateAmount);
}

}  // namespace keepfront
