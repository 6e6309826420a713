#pragma once

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class GameEffect;

// Who creates effects and takes them back: a skill, a swarm, an entity, or an effect that has effects of its
// own. Effects may outlive their owner.
class IGameEffectOwner {
public:
    virtual ~IGameEffectOwner() = default;

    void AddEffectToTheService(std::shared_ptr<GameEffect> effect);
    void RemoveEffectToTheService(GameEffect& effect);
    void RemoveAllEffectCreated();

    // Saves know an effect by this name of its owner.
    virtual std::string GetGameEffectOwnerId() const = 0;

protected:
    std::vector<std::shared_ptr<GameEffect>> effectsCreated;
};

}  // namespace keepfront
