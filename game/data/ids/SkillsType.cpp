/*
 * Builds the list of skill ids in code, since most of them are numbered series. AllSkills fills
 * one vector from front to back, partly by pattern and partly from names written out, and its
 * result initialises SkillsType::Keys once at program start. A new id put in the middle shifts the
 * place of those behind it, and with that what is drawn.
 */
#include "game/data/ids/SkillsType.h"

namespace keepfront {

// The order is part of the game: doctrines are drawn in this order.
static std::vector<std::string> AllSkills() {
    std::vector<std::string> all{"AllFoesLessHP3Pct",
                                 "AllFoesLessHP6Pct",
                                 "AllFoesMoreHP12Pct",
                                 "AllFoesMoreHP3Pct",
                                 "AllFoesMoreHP6Pct",
                                 "BSF101",
                                 "BSF102",
                                 "BSF201",
                                 "BSF202",
                                 "BSF301",
                                 "BSF302"};
    auto add = [&](std::initializer_list<const char*> ids) { all.insert(all.end(), ids.begin(), ids.end()); };
    // Numbers run from 1 to last and have at least two digits: D1_ with 43 gives D1_01 to D1_43.
    auto series = [&](std::string_view name, int last) {
        for (int i = 1; i <= last; i++) all.push_back(fmt::format("{}{:02}", name, i));
    };

    series("D1_", 43);
    series("D2_", 40);
    series("D3_", 29);
    add({"EndlessAllFoesEachWaveMoreHPDiff1", "EndlessAllFoesEachWaveMoreHPDiff2",
         "EndlessAllFoesEachWaveMoreHPDiff3", "EndlessAllFoesEachWaveMoreHPDiff4",
         "EndlessBundleWeightAdjustment", "FirstCrates"});
    for (int faction = 1; faction <= 3; faction++) {
        // Two skills for each hero, from F1H01S01 and F1H01S02 up to F3H10S02, 60 in all.
        for (int hero = 1; hero <= 10; hero++) series(fmt::format("F{}H{:02}S", faction, hero), 2);
    }
    series("FH", 17);
    series("FM", 14);
    add({"FtueBlockAllBuilding", "FtueReinforcementTutorial", "FtueRerollTutorial", "FtueUpgradeTutorial"});
    series("ND", 24);
    add({"ShowHelpReward", "SwarmGrows"});
    // CB12 is not among them. Unlike in series, the number has no leading zero: TBCB01D1 to
    // TBF101D7, 21 towers with 7 each, 147 ids.
    for (const char* tower :
         {"CB01", "CB02", "CB03", "CB04", "CB05", "CB06", "CB07", "CB08", "CB09", "CB10", "CB11",
          "CB13", "CB14", "CB15", "CB16", "CB17", "CB18", "CB19", "CB20", "CB21", "F101"}) {
        for (int i = 1; i <= 7; i++) all.push_back(fmt::format("TB{}D{}", tower, i));
    }
    // Sorted as text, so Wave5 comes after Wave30.
    add({"TriggerNestZonePlacementWave10", "TriggerNestZonePlacementWave20", "TriggerNestZonePlacementWave30",
         "TriggerNestZonePlacementWave5", "XXCheat"});
    return all;
}

const std::vector<std::string> SkillsType::Keys = AllSkills();

}  // namespace keepfront
