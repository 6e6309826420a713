#pragma once

#include <string>
#include <vector>

namespace keepfront {

// Reads all content, follows every reference and looks up every text in every language. Answers one line for
// each mistake: file, entry, field, and what is wrong.
std::vector<std::string> CheckContent();

// Of these, the mistakes in definitions and zones. A run needs them all: what it doesn't find would be lost
// from its save.
std::vector<std::string> BrokenContent();

}  // namespace keepfront
