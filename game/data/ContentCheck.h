#pragma once

#include <string>
#include <vector>

namespace keepfront {

// Reads all content, follows every reference and looks up every text in every language. Answers one line for
// each mistake: file, entry, field, and what is wrong. Where a file can't be read, only that.
std::vector<std::string> CheckContent();

// English texts that another language lacks. English stands in for them, so that a new text can be tried; for
// a release all must be there.
std::vector<std::string> MissingTranslations();

// Of these, what would keep the program from playing: files that can't be read, and mistakes in what a run is
// made of: definitions, zones, and who and what stands on the board.
// What a run doesn't find would be lost from its save, or end the game in the middle of a wave.
std::vector<std::string> BrokenContent();

}  // namespace keepfront
