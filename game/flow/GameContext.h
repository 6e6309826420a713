#pragma once

#include "engine/core/Object.h"
#include "engine/core/Routine.h"

#include <functional>
#include <memory>
#include <optional>

namespace keepfront {

// What a context is given, and what it answers. Most need nothing.
struct GameContextData {};

// One unit of the game's flow: the whole run, the title, a zone to place, a wave. It takes typed data, goes
// on as a routine, and answers with typed data when it ends. Whoever starts it keeps it in a shared pointer,
// so that he can stop it:
//
//     co_await RunContext(waveEnd = std::make_shared<WaveEndContext>());       // waits until it has ended
//     running = Routines::Start(RunContext(placing));                          // goes on beside the caller
//     placing->Stop(), running.Stop();                                  // it answers nobody
template <class TIn = GameContextData, class TOut = GameContextData>
class GameContext : public Object {
public:
    using Callback = std::function<void(const std::optional<TOut>&)>;

    std::optional<TIn> TypedDataIn;
    std::optional<TOut> TypedDataOut;

    explicit GameContext(std::optional<TIn> dataIn = {}, Callback onComplete = {})
        : TypedDataIn(std::move(dataIn)), onComplete(std::move(onComplete)) {}

    // Whoever has children stops them first.
    virtual void Stop() {
        TypedDataIn.reset();
        TypedDataOut.reset();
    }

    virtual Routine Start() {
        co_await ExecuteCode();
        Complete();
    }
    virtual Routine ExecuteCode() = 0;

    void Complete() {
        if (onComplete) onComplete(TypedDataOut);
    }

protected:
    // For those who answer the context: a view that is on its way out may do so when nobody waits any more.
    template <class Call>
    auto IfStillHere(Call call) {
        return [self = Ref<GameContext>(this), call = std::move(call)](const auto&... answer) {
            if (self) call(answer...);
        };
    }

private:
    Callback onComplete;
};

// Runs a context, which stays alive for as long, also when its owner drops it from within.
template <class Context>
Routine RunContext(std::shared_ptr<Context> context) {
    co_await context->Start();
}

}  // namespace keepfront
