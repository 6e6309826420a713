/*
 * Defines events, their parameters and the two interfaces that Telemetry joins: handlers that
 * send, and a provider of shared parameters. Setup installs both on the singleton, and the static
 * SendEvent reaches them from anywhere.
 */
#pragma once

#include "engine/core/Ordered.h"
#include "framework/util/BaseSingleton.h"

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

struct TelemetryEvent {
    std::string internalConstant;  // its name
};

struct TelemetryParameter {
    std::string internalConstant;
    bool operator==(const TelemetryParameter&) const = default;
    // Hashes the same string that equality compares, so equal parameters get equal hashes, as a
    // hashed lookup requires.
    size_t Hash() const { return std::hash<std::string>()(internalConstant); }
};
using TelemetryParameters = OrderedMap<TelemetryParameter, std::string>;

struct ITelemetryHandler {
    virtual ~ITelemetryHandler() = default;
    virtual bool IsEventValid(const TelemetryEvent& event) const = 0;
    virtual void SendEvent(const TelemetryEvent& event, const TelemetryParameters& parameters) = 0;
};

// Knows what every event tells.
struct ISuperParameterHandler {
    virtual ~ISuperParameterHandler() = default;
    // Returned by reference; SendEvent works on a copy, so one event's parameters do not leak into
    // the next.
    virtual const TelemetryParameters& GetSuperParameter() const = 0;
};

// Passes each event on to all handlers, with the super parameters, which win over the event's own.
class Telemetry : public BaseSingleton<Telemetry> {
public:
    // Replaces the earlier handlers and provider instead of adding to them.
    void Setup(std::vector<std::shared_ptr<ITelemetryHandler>> handlers,
               std::shared_ptr<ISuperParameterHandler> provider);
    static void SendEvent(const TelemetryEvent& event, const TelemetryParameters& data = {});

private:
    std::vector<std::shared_ptr<ITelemetryHandler>> telemetryHandlers;
    std::shared_ptr<ISuperParameterHandler> superParameterHandler;

    void OnInitialize() override {}
};

}  // namespace keepfront
