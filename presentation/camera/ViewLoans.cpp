/*
 * Keeps the views that borrowers will hand back, latest last; in whatever order they return, the
 * last one gives back the oldest view.
 */
#include "presentation/camera/ViewLoans.h"

#include <algorithm>

namespace keepfront {

bool ViewLoans::Has(To whom) const {
    return std::ranges::any_of(loans, [&](const auto& loan) { return loan.first == whom; });
}

void ViewLoans::Lend(To whom, const BoardView& view) {
    if (!Has(whom)) loans.emplace_back(whom, view);
}

BoardView ViewLoans::Return(To whom, const BoardView& now) {
    const auto loan = std::ranges::find(loans, whom, &std::pair<To, BoardView>::first);
    if (loan == loans.end()) return now;
    const BoardView view = loan->second;
    const auto next = loans.erase(loan);
    if (next == loans.end()) return {view.place, view.zoom, now.heading};
    // The later borrower started from a view that was itself lent, so the older one replaces it.
    next->second = view;
    return now;
}

}  // namespace keepfront
