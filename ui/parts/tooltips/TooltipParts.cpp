/*
 * Small helpers that write into labels: one adds a property line from a template, the other fills
 * in a run's starting amounts.
 */
#include "ui/parts/tooltips/TooltipParts.h"

#include "engine/scene/NeededTemplate.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/data/settings/RunData.h"

namespace keepfront {

void AddPropertyLine(const RectTransform& container, const std::string& line) {
    NeededTemplate::Get<"kit/PropertyLine">()
        .Instantiate(&container.GetTransform())
        ->Get<Label>()
        ->SetText(line);
}

void ShowStart(const RunData& run, const std::array<Label*, 3>& labels) {
    // Stops at the shorter list, so labels without a transaction keep their text.
    for (size_t i = 0; i < labels.size() && i < run.recurringTransactions.size(); i++)
        labels[i]->SetText(fmt::format("{:.0f}", run.recurringTransactions[i].data.quantity));
}

}  // namespace keepfront
