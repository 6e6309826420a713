/*
 * Combines an event's parameters with the shared ones and hands the result to the handlers in
 * order. Setup must come first.
 */
#include "dormant/services/Telemetry.h"

#include "engine/core/Log.h"

namespace keepfront {

void Telemetry::Setup(std::vector<std::shared_ptr<ITelemetryHandler>> handlers,
                      std::shared_ptr<ISuperParameterHandler> provider) {
    telemetryHandlers = std::move(handlers);
    superParameterHandler = std::move(provider);
}

void Telemetry::SendEvent(const TelemetryEvent& event, const TelemetryParameters& data) {
    const Telemetry& telemetry = Instance();
    try {
        // Without a provider nothing is sent; the catch below turns this into a warning.
        if (!telemetry.superParameterHandler) throw std::runtime_error("nobody knows the super parameters");
        TelemetryParameters parameters = telemetry.superParameterHandler->GetSuperParameter();
        for (auto& [name, value] : data) parameters.Add(name, value);
        // A handler that throws ends the round, so those after it miss this event.
        for (auto& handler : telemetry.telemetryHandlers) handler->SendEvent(event, parameters);
    } catch (const std::exception& error) {
        Log::Warning("Telemetry event failed for : {} --> {}", event.internalConstant, error.what());
    }
}

}  // namespace keepfront
