#pragma once

// A list of callbacks. Each call goes to those that were there when it began, and skips the dead.

#include "engine/core/Object.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

namespace keepfront {

using Subscription = int64_t;

template <class... Arguments>
class Event {
public:
    using Callback = std::function<void(Arguments...)>;

    Subscription Add(Callback callback) { return Insert({.callback = std::move(callback)}); }

    // Called only as long as `owner` lives.
    Subscription Add(Object* owner, Callback callback) {
        return Insert({.owner = owner, .owned = true, .callback = std::move(callback)});
    }

    // What a template binds stays when the listeners added at run time are removed. `bind` makes the callback
    // for a target: also for the copies of this one.
    using Bind = std::function<Callback(Object*)>;
    void AddAuthored(Object* target, Bind bind) {
        Insert({.owner = target, .owned = true, .callback = bind(target), .bind = std::move(bind)});
    }

    void Remove(Subscription subscription) {
        RemoveIf([&](const Listener& one) { return one.subscription == subscription; });
    }
    void RemoveAll(const Object* owner) {
        RemoveIf([&](const Listener& one) { return one.owner.Get() == owner && !one.bind; });
    }
    void RemoveAll() {
        RemoveIf([](const Listener& one) { return !one.bind; });
    }

    Subscription operator+=(Callback callback) { return Add(std::move(callback)); }
    void operator-=(Subscription subscription) { Remove(subscription); }

    void operator()(Arguments... arguments) const {
        if (!listeners) return;
        auto snapshot = listeners;
        for (const Listener& one : *snapshot) {
            if (!one.owned || one.owner) one.callback(arguments...);
        }
    }

    size_t Count() const { return listeners ? listeners->size() : 0; }
    size_t AuthoredCount() const {
        return listeners ? std::ranges::count_if(*listeners, [](auto& one) { return bool(one.bind); }) : 0;
    }
    explicit operator bool() const { return Count() > 0; }

    // In a copied tree of objects the authored bindings lead to the copies; nobody else listens to a copy
    // yet.
    void RelinkTo(const std::unordered_map<const Object*, Object*>& copies) {
        RemoveAll();
        if (!listeners) return;
        for (Listener& one : Own()) {
            auto copy = copies.find(one.owner.Get());
            if (copy == copies.end()) continue;
            one.owner = copy->second;
            one.callback = one.bind(copy->second);
        }
    }

private:
    struct Listener {
        Subscription subscription = 0;
        Ref<Object> owner;
        bool owned = false;
        Callback callback;
        Bind bind;  // of authored ones
    };
    using List = std::vector<Listener>;

    // Shared with the calls under way: a change goes to a copy as long as somebody walks the list.
    std::shared_ptr<List> listeners;
    Subscription last = 0;

    List& Own() {
        if (!listeners) listeners = std::make_shared<List>();
        if (listeners.use_count() > 1) listeners = std::make_shared<List>(*listeners);
        return *listeners;
    }

    Subscription Insert(Listener listener) {
        listener.subscription = ++last;
        Own().push_back(std::move(listener));
        return last;
    }

    template <class Test>
    void RemoveIf(Test test) {
        if (listeners && std::ranges::any_of(*listeners, test)) std::erase_if(Own(), test);
    }
};

}  // namespace keepfront
