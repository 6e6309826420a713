/*
 * Moves a sign by scale tweens: it springs up from nothing, widens a fading halo at intervals, and
 * shrinks away before its object is switched off. Appearing, leaving and pulsing share one tween
 * handle, so that a pulse can tell that another movement is still running and leave itself out.
 */
#include "ui/hud/threat/ThreatReportMarker.h"

#include "engine/core/Gradient.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(ThreatReportMarker)

constexpr float HaloAtRest = 0.5f, Jump = 1.25f;

void ThreatReportMarker::SetActive(bool active) {
    if (!active) return Hide();
    // This goes through OnDisable, which kills the tween; a Hide under way could otherwise finish
    // later and switch off the sign just shown.
    Disable();  // whatever it was doing
    GetObject().SetActive(true);
    Initialize();
    Show();
    if (IsWorking()) Start(PulseRepeatedly());
}

void ThreatReportMarker::Initialize() {
    rootTransform->GetTransform().SetLocalScale(Vector3(0));
    haloTransform->GetTransform().SetLocalScale(Vector3(HaloAtRest));
    haloImage->SetColor(endColor);
}

void ThreatReportMarker::Show() {
    Transform& root = rootTransform->GetTransform();
    moving = Tween::Sequence()
                 .Append(Tween::Scale(root, Vector3(Jump), 0.2f).Ease(Easing::OutCubic))
                 .Append(Tween::Scale(root, Vector3(1), 0.1f).Ease(Easing::InCubic))
                 .InRealTime()
                 .Play();
}

void ThreatReportMarker::Hide() {
    if (!GetObject().IsActive()) return;
    // Two tweens would otherwise pull at the same scale, and the handle would know only the newer
    // one.
    moving.Kill();
    Transform& root = rootTransform->GetTransform();
    moving = Tween::Sequence()
                 .Append(Tween::Scale(root, Vector3(Jump), 0.1f).Ease(Easing::OutCubic))
                 .Append(Tween::Scale(root, Vector3(0), 0.2f).Ease(Easing::InCubic))
                 .InRealTime()
                 .OnComplete([this] { Disable(); })
                 .Play();
}

Routine ThreatReportMarker::PulseRepeatedly() {
    // With the default values rings start about 2, 4, 6, 8 and 10 seconds after the sign appears.
    for (int32_t i = 0; i < repetition; i++) {
        co_await RealSeconds(delay);
        Pulse();
    }
}

void ThreatReportMarker::Pulse() {
    if (moving.IsPlaying()) return;  // it is leaving
    auto widen = [this](float share) {
        // The halo grows from 0.5 through 1.25 at half the share to 2.
        haloTransform->GetTransform().SetLocalScale(Vector3(glm::mix(HaloAtRest, 2.0f, share)));
        haloImage->SetColor(Mixed(startColor, endColor, share));
    };
    moving = Tween::Sequence()
                 .Append(Tween::PunchScale(rootTransform->GetTransform(), Vector3(0.1f), 0.5f, 5))
                 .Join(Tween::Value(this, 0, 1, 1, widen).Ease(Easing::OutCubic))
                 .InRealTime()
                 .Play();
}

}  // namespace keepfront
