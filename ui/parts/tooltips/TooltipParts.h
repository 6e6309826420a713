#pragma once

#include <array>
#include <string>

namespace keepfront {

class Label;
class RectTransform;
class RunData;

// What several tooltips tell in the same way.

void AddPropertyLine(const RectTransform& container, const std::string& line);
// With how much supply, reconnaissance and tech the run begins.
void ShowStart(const RunData& run, const std::array<Label*, 3>& labels);

}  // namespace keepfront
