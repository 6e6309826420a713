#pragma once

// State that lives as long as the program runs. A fresh program in the same process finds it fresh again:
//
//     struct Counters { int shots = 0; };
//     static ProcessState<Counters> counters;
//     counters->shots++;

#include <memory>
#include <utility>

namespace keepfront {

class ProcessStateBase {
public:
    // Takes everything down again, what was used last first.
    static void ResetAll();

protected:
    ~ProcessStateBase() = default;
    void Remember();

private:
    virtual void Reset() = 0;
};

template <class T>
class ProcessState final : ProcessStateBase {
public:
    T& operator*() { return value ? *value : Create(); }
    T* operator->() { return &**this; }

private:
    // Not freed at the end of the process: others may still use it while they go.
    T* value = nullptr;

    T& Create() {
        value = new T();
        Remember();
        return *value;
    }

    void Reset() override { delete std::exchange(value, nullptr); }
};

}  // namespace keepfront
