#pragma once

// The game opens nothing here, so this save stays empty. Its unlocks stand in game/meta/unlockables.

#include "engine/core/Enum.h"
#include "framework/messaging/Signal.h"
#include "framework/services/IService.h"
#include "framework/triggers/ContextTriggerData.h"

#include <typeindex>

namespace keepfront {

// Something that opens when its conditions are met. Without conditions it is always open.
class IUnlockableContent {
public:
    using Conditions = std::vector<std::unique_ptr<ContextTriggerData>>;

    virtual ~IUnlockableContent() = default;
    virtual const std::string& UniqueId() const = 0;
    virtual const Conditions& UnlockConditions() const = 0;
    virtual keepfront::MultiConditionsOption MultiConditionsOption() const = 0;
};

struct IUnlockableContentRegistry : IDependency {
    virtual std::vector<const IUnlockableContent*> GetAllIUnlockableContent() const = 0;
};

class ContentUnlock;

ENUM(ContentUnlockEvent, ContentUnlocked)
SIGNAL(ContentUnlockEvent::ContentUnlocked, ContentUnlock* content)

// Watches the conditions of one content.
class ContentUnlock : public Object {
public:
    using OnContentUnlocked = std::function<void(ContentUnlock&)>;

    ContentUnlock(const IUnlockableContent& content, OnContentUnlocked onContentUnlocked);
    ~ContentUnlock() override;

    const std::string& UniqueContentId() const { return content.UniqueId(); }
    std::type_index IUnlockableContentDataType() const { return typeid(content); }
    std::string ContentTypeName() const;

    bool HasConditions() const { return !content.UnlockConditions().empty(); }
    bool IsContentUnlocked() const;
    // Whether one of its conditions is of this class and has just these values.
    bool UnlocksWithContextTriggerAndValues(std::type_index condition,
                                            const std::vector<int32_t>& values) const;

private:
    const IUnlockableContent& content;
    OnContentUnlocked onContentUnlocked;
};

}  // namespace keepfront
