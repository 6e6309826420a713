#pragma once

namespace keepfront {

struct ProgressSaveData;

// A run may have been saved by another version of the game, and its file may have been changed by hand.
struct SavedRun {
    // Takes out what this game can't restore, with a line in the log for each, and puts in what no run can do
    // without. Whoever restores the run can rely on the rest.
    static void Mend(ProgressSaveData& run);
};

}  // namespace keepfront
