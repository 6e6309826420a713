/*
 * Hooks into the conditions of one content and calls back when a trigger finds it open. The
 * handlers capture this object, so the destructor unhooks them; the content is held by reference
 * and must outlive it. Whether it is open is never stored but asked of the conditions each time.
 */
#include "game/meta/progression/ContentUnlock.h"

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace keepfront {

ContentUnlock::ContentUnlock(const IUnlockableContent& content, OnContentUnlocked onContentUnlocked)
    : content(content), onContentUnlocked(std::move(onContentUnlocked)) {
    for (auto& condition : content.UnlockConditions()) {
        condition->OnProgressUpdated = nullptr;
        // Set before Initialize, so a condition that triggers while it initialises is already
        // heard.
        condition->OnContextTriggered = [this](auto&) {
            // One trigger may not be enough, so the whole content is asked again. The callback can
            // come more than once.
            if (IsContentUnlocked() && this->onContentUnlocked) this->onContentUnlocked(*this);
        };
        try {
            condition->Initialize();
        } catch (const std::exception& error) {
            Log::Warning("{}", error.what());  // the content stays closed, but known
        }
    }
}

ContentUnlock::~ContentUnlock() {
    for (auto& condition : content.UnlockConditions()) {
        condition->Dispose();
        condition->OnContextTriggered = nullptr;
    }
}

std::string ContentUnlock::ContentTypeName() const { return TypeName(typeid(content)); }

bool ContentUnlock::IsContentUnlocked() const {
    const auto& conditions = content.UnlockConditions();
    auto isFulfilled = [](auto& condition) { return condition->IsFulfilled(); };
    // Needed for the any_of below, which is false for an empty list.
    if (!HasConditions()) return true;
    return content.MultiConditionsOption() == MultiConditionsOption::Permutative
               ? std::ranges::any_of(conditions, isFulfilled)
               : std::ranges::all_of(conditions, isFulfilled);
}

bool ContentUnlock::UnlocksWithContextTriggerAndValues(std::type_index type,
                                                       const std::vector<int32_t>& values) const {
    return std::ranges::any_of(content.UnlockConditions(), [&](auto& condition) {
        const ContextTriggerData& one = *condition;
        // The class must be exactly this one, and the values equal in number and order.
        return typeid(one) == type && one.Values == values;
    });
}

}  // namespace keepfront
