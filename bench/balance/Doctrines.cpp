/*
 * Measures how much health each doctrine or tower, or several joined by a plus sign, saves the
 * headquarters on the saved boards. Doctrines::Print first checks the names, then lets the workers
 * fight every board once without help and once with each candidate. The reports pass through files
 * named by candidate and board, and a missing file means that the candidate could not be had
 * there. At the end the savings are added up and printed beside the wanted range of their tier.
 * The program is open for the checks and again for the printing, but closed in between, because
 * Boards::On opens it itself.
 */
#include "bench/balance/Doctrines.h"

#include "bench/balance/Boards.h"
#include "bench/balance/SimplePlayer.h"
#include "bench/balance/Workers.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/rewards/SkillService.h"

#include <array>
#include <fmt/format.h>
#include <sstream>

namespace keepfront {

// Money, crates, and the health that the headquarters begin with have no part in it.
static bool IsFelt(const GameEffectData& effect) {
    using enum GameEffectType;
    // Of the effects on the player only this one changes a fight. Those on the headquarters count
    // unless they merely add or restore health, and those on other targets always do.
    if (effect.gameEffectTarget == GameEffectTarget::Player)
        return effect.gameEffectType == GrenadierProduction;
    return effect.gameEffectTarget != GameEffectTarget::HQ ||
           (effect.gameEffectType != HpBonus && effect.gameEffectType != HpRepair);
}

static std::vector<std::string> AllThatFight() {
    std::vector<std::string> ids;
    for (const SkillData* one : Database::All<SkillData>()) {
        if (one->skillType == SkillType::Regular && one->availableInBundles && !one->IsBuildingDoctrine() &&
            std::ranges::any_of(one->effects, [](auto& effect) { return IsFelt(*effect); }))
            ids.push_back(one->name);
    }
    return ids;
}

static std::vector<std::string> Each(const std::string& id) {
    std::vector<std::string> all;
    std::istringstream text(id);
    // "A+B" gives A and B. An empty id gives no words at all, which is what makes it the fight
    // without help.
    for (std::string one; std::getline(text, one, '+');) all.push_back(one);
    return all;
}

static const BlueprintData* TowerOf(const std::string& id) { return BlueprintData::ResourceLoad("BP" + id); }

// What a doctrine that suits any board should save, in percent, for each tier. What suits only some may be
// worth nothing on others.
struct Wanted {
    float least, most;
};
// Looked up by tier - 1, so a doctrine of tier 2 should save 6 to 16 percent.
static constexpr std::array<Wanted, 3> wanted{{{3, 10}, {6, 16}, {12, 28}}};

struct Worth {
    float without = 0, saved = 0;  // health, of all boards
    float squares = 0;             // of what each board saves
    int boards = 0;                // whose crates would offer it
};

static void PrintLine(const std::string& id, const Worth& worth, float all, size_t boards) {
    std::string title;
    // A combination is judged by its highest tier, while the prices of its towers add up.
    int32_t tier = 1;
    int64_t price = 0;
    for (const std::string& one : Each(id)) {
        if (!title.empty()) title += " + ";
        if (const BlueprintData* tower = TowerOf(one)) {
            title += tower->GetBuildingData().buildingNameLocString.Text();
            price += tower->cost;
            continue;
        }
        const SkillData& data = SkillData::ResourceLoad(one);
        title += data.skillTitleLocString.Text();
        tier = std::max(tier, data.rarityIndex);
    }
    // Both are shares of what all boards lose without help. Boards that save 30 and -40 out of
    // 1000 give -1% ± 5%: the gains cancel out, but their squares do not, so the second figure
    // shows how far single boards scatter.
    const float saved = 100 * worth.saved / all, chance = 100 * std::sqrt(worth.squares) / all;
    // As soon as a tower with a price is among them, the price is the measure instead of the tier:
    // 4% saved for 200 gives 2% for each 100.
    if (price > 0) {
        fmt::print("{:14}{:36}{:6.1f}% ±{:4.1f}{:9.1f}% for each 100 of its price\n", id, title, saved,
                   chance, 100 * saved / static_cast<float>(price));
        return;
    }
    const auto [least, most] = wanted[tier - 1];
    fmt::print("{:14}{:36}{:6.1f}% ±{:4.1f}{:3}{:8.1f}%{:8.0f}%\n", id, title, saved, chance,
               saved < least  ? "-"
               : saved > most ? "+"
                              : "",
               100 * worth.saved / std::max(worth.without, 1.0f),
               100 * static_cast<float>(worth.boards) / static_cast<float>(boards));
}

// False when no crate would offer them all, or a tower finds no place.
static bool Gain(SimplePlayer& player, const std::string& id) {
    SkillService& skills = Services::SkillService();
    // Goes from left to right and stops at the first that fails. Each doctrine is checked after
    // the earlier ones were gained, so one that depends on another has to stand behind it.
    return std::ranges::all_of(Each(id), [&](const std::string& one) {
        if (const BlueprintData* tower = TowerOf(one)) return player.BuildForNothing(*tower);
        const SkillData& doctrine = SkillData::ResourceLoad(one);
        if (!skills.IsAvailableInBundle(doctrine, doctrine.skillType)) return false;
        skills.GainDoctrine(doctrine);
        return true;
    });
}

// The first word that names neither a doctrine nor a tower.
static std::string FindUnknown(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) {
        for (const std::string& one : Each(id)) {
            if (!TowerOf(one) && !Database::Find<SkillData>(one)) return one;
        }
    }
    return {};
}

bool Doctrines::Print(std::vector<std::string> ids) {
    Program::Begin();
    if (ids.empty()) ids = AllThatFight();
    // Checked before any fight, so that a mistyped name is reported at once and not after all the
    // boards.
    const std::string unknown = FindUnknown(ids);
    Program::End();
    if (!unknown.empty()) {
        fmt::print(stderr, "There is no doctrine or tower '{}': balance doctrines [ID...]\n", unknown);
        return false;
    }
    const std::vector<std::filesystem::path> boards = Boards::All();
    // Takes index 0, which everything below compares with. The printing therefore starts at 1.
    ids.insert(ids.begin(), "");  // without any
    auto file = [&](size_t id, size_t board) { return Workers::Results() / fmt::format("{}-{}", id, board); };
    Workers::Share(boards.size(), [&](size_t board) {
        Boards::On(boards[board], [&](SimplePlayer& player) {
            for (size_t id = 0; id < ids.size(); id++) {
                Workers::Try([&] {
                    // No report is written when something cannot be had, and that gap is how the
                    // sums below know to leave the board out.
                    if (Gain(player, ids[id]))
                        WriteFile(file(id, board), WriteText(player.FightSavedBoard(0)));
                });
            }
        });
    });

    Program::Begin();
    auto lost = [&](size_t id, size_t board) -> std::optional<float> {
        auto text = ReadFile(file(id, board));
        if (!text) return {};
        RunReport report;
        ReadText(*text, report);
        return report.HealthLost();
    };
    float all = 0;
    // The fight without help must have left a report on every board, or value() throws.
    for (size_t board = 0; board < boards.size(); board++) all += lost(0, board).value();
    fmt::print("{:50}{:14}   there   boards\n", "doctrine", "health saved");
    for (size_t id = 1; id < ids.size(); id++) {
        Worth worth;
        for (size_t board = 0; board < boards.size(); board++) {
            const std::optional<float> with = lost(id, board);
            if (!with) continue;
            // Negative when the board went worse with it. Only boards that offered it are added
            // up, so worth.without is what was lost on those, not on all.
            const float without = lost(0, board).value(), saved = without - *with;
            worth.boards++;
            worth.without += without;
            worth.saved += saved;
            worth.squares += saved * saved;
        }
        PrintLine(ids[id], worth, all, boards.size());
    }
    Program::End();
    std::filesystem::remove_all(Workers::Results());
    return true;
}

}  // namespace keepfront
