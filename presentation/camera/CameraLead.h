#pragma once

#include "engine/render/OrbitRig.h"
#include "presentation/camera/BoardFit.h"

#include <array>

namespace keepfront {

// Leads the player's view: it finds out from where he sees the whole board, as near as what stands over it
// leaves room.
class CameraLead {
public:
    // He is moved only when a part of the board is hidden, or also when it can be seen from nearer, or even
    // from another side.
    enum class Due { No, WhenHidden, WhenBetter, FromAnySide, Anyway };
    // What he sees when all lists are closed, and beside those that are open.
    struct Views {
        BoardView board, beside;
    };

    static constexpr float ZoneSide = 5;     // tiles
    static constexpr float Hovering = 2.6f;  // so high reaches land in hand

    explicit CameraLead(OrbitRig* rig = nullptr) : rig(rig) {}

    // What stands over the board, without or with the lists that the player has opened, in the whole screen
    // or in so many pixels from its left; and the board as well.
    BoardFit Screen(bool withLists = true, float width = 1e9f) const;
    BoardFit Board(bool withLists = true) const;

    BoardView Begin(const BoardView& usual, bool isContinued);
    Views Find(Due why, const BoardView& from, const BoardView& now);

    // Something has changed, and the view follows once: when the keys stand where they will, and the player's
    // hands are free.
    void Ask(Due why);
    void Rest() { due = Due::No; }
    bool IsDue() const { return due != Due::No; }
    Due TakeWhenCalm(bool isResting);

private:
    static constexpr float Nearest = 9;  // a small board needn't fill the screen

    Ref<OrbitRig> rig;
    Due due = Due::No;
    std::vector<Rect> keys;              // over the board, when it looked last,
    float calm = 0;                      // and how long they have stood there
    std::array<BoardView, 4> earlier{};  // to which it has led him, the latest first

    static BoardView BetterSide(const BoardView& view, const BoardFit& board);
};

}  // namespace keepfront
