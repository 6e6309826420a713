#pragma once

#include "engine/core/Gradient.h"

#include <string>

namespace keepfront {

// The content that an effect comes from, as the player is told of it: a doctrine, an upgrade, a swarm.
class IGameEffectParent {
public:
    virtual ~IGameEffectParent() = default;
    virtual std::string GetGameEffectParentTitle() const = 0;
    virtual std::string GetGameEffectParentDescription() const = 0;
    virtual std::string GetGameEffectParentIcon() const = 0;  // the path of its picture
    virtual std::string GetGameEffectParentCode() const { return {}; }
    virtual Gradient GetGameEffectParentGradient() const { return {}; }
};

// One that is made up on the spot.
class GameEffectParent : public IGameEffectParent {
public:
    GameEffectParent(std::string icon, std::string title, std::string description)
        : icon(std::move(icon)), title(std::move(title)), description(std::move(description)) {}

    std::string GetGameEffectParentTitle() const override { return title; }
    std::string GetGameEffectParentDescription() const override { return description; }
    std::string GetGameEffectParentIcon() const override { return icon; }

private:
    std::string icon, title, description;
};

}  // namespace keepfront
