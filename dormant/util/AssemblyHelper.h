#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Finds the classes of components by their names, in alphabetical order. With a parent, those count that
// derive from it.
class AssemblyHelper {
public:
    // Nothing when there is none.
    template <class TParentType = Component>
    static const ComponentType* GetTypeFromAnyAssembly(std::string_view name) {
        const ComponentType* type = FindComponentType(name);
        return type && Is<TParentType>(*type) ? type : nullptr;
    }
    // An empty text fits every name.
    template <class TParentType = Component>
    static const ComponentType* GetTypeMatchingAnyAssembly(std::string_view startWith,
                                                           std::string_view endWith) {
        auto all = GetAllTypesMatchingAnyAssembly<TParentType>(startWith, endWith);
        return all.empty() ? nullptr : all.front();
    }
    template <class TParentType = Component>
    static std::vector<const ComponentType*> GetAllTypesMatchingAnyAssembly(std::string_view startWith = {},
                                                                            std::string_view endWith = {}) {
        auto all = Matching(startWith, endWith);
        std::erase_if(all, [](const ComponentType* type) { return !Is<TParentType>(*type); });
        return all;
    }

private:
    static std::vector<const ComponentType*> Matching(std::string_view startWith, std::string_view endWith);
    // Only a component knows its parents: asks one that never wakes.
    static bool Fits(const ComponentType& type, bool (*isMeant)(Component&));

    template <class TParentType>
    static bool Is([[maybe_unused]] const ComponentType& type) {
        if constexpr (std::is_same_v<TParentType, Component>) {
            return true;
        } else {
            return Fits(type, [](Component& one) { return dynamic_cast<TParentType*>(&one) != nullptr; });
        }
    }
};

}  // namespace keepfront
