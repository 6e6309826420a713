#pragma once

#include "bench/balance/RunReport.h"

#include <map>

namespace keepfront {

using Runs = std::vector<RunReport>;
using RunsOfLevel = std::map<PlayerKind, Runs>;
using AllRuns = std::map<int32_t, RunsOfLevel>;  // by their level

float PercentWon(const Runs& runs);
// Of each kind, by how much it did of what its price asks for. Those that only help others aren't among them.
std::map<std::string, float> WorthOfTowers(const Runs& runs);
// The same on high ground, with all upgrades.
std::map<std::string, float> WorthOfGrownTowers(const Runs& runs);

// All that Targets.h wants, beside what was measured.
void PrintTable(const AllRuns& runs);
// How much health the headquarters lose in each fifth of a run, and how much supply lies idle.
void PrintStories(int32_t level, const RunsOfLevel& runs);
// What each kind did, and what its price and its upgrades ask for.
void PrintTowers(const Runs& runs);
// How the runs of a level went, wave by wave, and who did what.
void PrintDetails(const RunsOfLevel& runs);

}  // namespace keepfront
