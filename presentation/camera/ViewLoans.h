#pragma once

#include "presentation/camera/BoardFit.h"

namespace keepfront {

// For a while somebody else needs the player's view to show him something. What he saw before is kept for
// him, also when they come one over the other.
class ViewLoans {
public:
    enum class To { List, Building, Land, Card, Panel };  // a building that he has chosen in a list

    bool Has(To whom) const;
    void Lend(To whom, const BoardView& view);
    // What he sees again, from the side where he is now; or the same as now, while another one has the view.
    BoardView Return(To whom, const BoardView& now);
    // He has moved the view himself: so it is his.
    void Forget() { loans.clear(); }

    // Somebody shows him less, and that larger.
    bool IsNearer(float zoom) const { return !loans.empty() && loans.back().second.zoom > zoom + 0.1f; }

private:
    std::vector<std::pair<To, BoardView>> loans;  // the latest last
};

}  // namespace keepfront
