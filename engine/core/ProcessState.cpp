/*
 * Lists states as they are created and resets them from the back.
 */
#include "engine/core/ProcessState.h"

#include <vector>

namespace keepfront {

static std::vector<ProcessStateBase*>& Used() {
    static auto* used = new std::vector<ProcessStateBase*>();
    return *used;
}

void ProcessStateBase::Remember() { Used().push_back(this); }

void ProcessStateBase::ResetAll() {
    while (!Used().empty()) {
        ProcessStateBase* last = Used().back();
        // Taken off before its Reset, so that a state created meanwhile is found at the back next.
        Used().pop_back();
        last->Reset();
    }
}

}  // namespace keepfront
