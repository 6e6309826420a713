/*
 * Plans one notification of a requested type by finding its data and passing it to the caller's
 * function.
 */
#include "device/notifications/NotificationInitializer.h"

#include "engine/core/Time.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"

namespace keepfront {

NotificationInitializer::NotificationInitializer() { MessageRelay::Register<ServicesEvent>(this); }

void NotificationInitializer::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == ServicesEvent::OnAllServicesInitialized) allServicesInitialized = true;
}

void NotificationInitializer::CreateNotifications(const Add& add, const std::string& notificationType) {
    // An early request is dropped, not kept for later.
    if (!allServicesInitialized) return;
    const auto* found = Services::NotificationService().NotificationDatas().Find(notificationType);
    if (!found) return LogError(*this, "Cannot find data for " + notificationType);
    const NotificationLocalTime& delay = (*found)->localTime;
    // Here localTime is a delay from now, not a time of day: hour 1 and minute 30 give 5400
    // seconds. The true exempts it from the threshold.
    add(**found, Time::Local() + TimeSpan::FromSeconds(3600 * delay.hour + 60 * delay.minute), true);
}

}  // namespace keepfront
