#pragma once

#include "engine/core/Gradient.h"
#include "engine/core/Texts.h"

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

// One that is written with the effect.
class GameEffectParent : public IGameEffectParent {
public:
    std::string icon;
    LocalizedString title, description;
    FIELDS(icon, title, description)

    std::string GetGameEffectParentTitle() const override { return title.Text(); }
    std::string GetGameEffectParentDescription() const override { return description.Text(); }
    std::string GetGameEffectParentIcon() const override { return icon; }
};

}  // namespace keepfront
