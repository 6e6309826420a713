#pragma once

#include "device/devtools/CheatParameter.h"

#include <functional>
#include <memory>
#include <tuple>

namespace keepfront {

// What those who build the game change in it while it runs. A trigger acts when it is asked to, a setting
// whenever one of its values changes, and once more at each start.
class BaseCheat {
public:
    BaseCheat(std::string name, bool isTrigger) : name(std::move(name)), isTrigger(isTrigger) {}
    virtual ~BaseCheat() = default;
    BaseCheat(const BaseCheat&) = delete;
    BaseCheat& operator=(const BaseCheat&) = delete;

    const std::string& Name() const { return name; }
    std::string DisplayName() const;  // "GIVE_CARD" is shown as "Give Card"
    bool IsTrigger() const { return isTrigger; }

    virtual void ForceCallback() = 0;
    virtual std::vector<CheatParameter*> Parameters() = 0;

private:
    std::string name;
    bool isTrigger;
};

// Cheat<IntParameter>("Add Supply", [](auto& amount) { ... }, {0, 50})
template <class... P>
class Cheat final : public BaseCheat {
public:
    using Callback = std::function<void(const P&...)>;

    Cheat(std::string name, Callback callback, P... values, bool isTrigger = true)
        : BaseCheat(std::move(name), isTrigger),
          callback(std::move(callback)),
          parameters(std::move(values)...) {
        const std::vector<CheatParameter*> all = Parameters();
        for (CheatParameter* one : all) {
            if (!isTrigger) one->OnChange += [this] { ForceCallback(); };
        }
        for (size_t i = 0; i < all.size(); i++)
            all[i]->SetDefaultValue(all.size() == 1 ? Name() : Name() + std::to_string(i + 1), isTrigger);
    }

    void ForceCallback() override {
        if (callback) std::apply(callback, parameters);
    }
    std::vector<CheatParameter*> Parameters() override {
        return std::apply([](auto&... one) { return std::vector<CheatParameter*>{&one...}; }, parameters);
    }

private:
    Callback callback;
    std::tuple<P...> parameters;
};

struct ICheatCategory {
    virtual ~ICheatCategory() = default;
    virtual std::string Name() const = 0;
    std::vector<std::unique_ptr<BaseCheat>> Cheats;
};

}  // namespace keepfront
