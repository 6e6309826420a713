#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace keepfront {

struct IGameEventListener {
    virtual ~IGameEventListener() = default;
    virtual void OnEventRaised() = 0;
};

// An event that templates name by its path, so that its publishers and listeners need not know each other.
class GameEvent : public Asset {
public:
    static std::unique_ptr<GameEvent> LoadAsset(const std::string&) { return std::make_unique<GameEvent>(); }

    void RegisterListener(IGameEventListener* listener);
    void UnregisterListener(IGameEventListener* listener);
    // The last to come hears it first. A listener may leave while it is called.
    void Raise();

private:
    std::vector<Ref<IGameEventListener>> listeners;
};

// Answers an event with what its template binds.
class GameEventListener : public Component, public IGameEventListener {
public:
    Ref<GameEvent> gameEvent;
    float waitDuration = 0;  // seconds of real time
    Event<> response;
    FIELDS(gameEvent, waitDuration, response)

    void OnEventRaised() override { Start(PlaySequence()); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine PlaySequence();
};

class GameEventPublisher : public Component {
public:
    Ref<GameEvent> gameEvent;
    FIELDS(gameEvent)

    void Publish();
    ACTIONS(Publish)
};

}  // namespace keepfront
