/*
 * Checks how small tile maps become sections, how patterns are looked up by zone id, and whether
 * zone files keep their rules. The first tests parse maps written in the code and look at single
 * nodes. The last two run CheckZones on a folder: on the real content, which must yield no
 * message, and on a damaged copy of it, which must yield exactly the listed ones. A mistake in the
 * real content would therefore show up in the damaged copy as well.
 */
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "game/data/zones/ZoneCheck.h"
#include "game/data/zones/ZonePatternsEnum.h"
#include "game/data/zones/ZoneRootData.h"
#include "tests/Stage.h"

#include <concepts>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace keepfront {

// Ids of different kinds are never the same, whatever their names.
static_assert(std::equality_comparable<ZoneId> && !std::equality_comparable_with<ZoneId, HQId>);

static Section Read(std::string_view map) {
    Section section;
    ReadText(map, section);
    return section;
}

TEST(Section, IsReadFromAMap) {
    // Rows run from north to south and columns from west to east, so roads reach the middle of all
    // four sides here.
    Section section = Read(R"(["11.22", "13.42", "..*..", "11111", "22.22"])");
    ASSERT_TRUE(section.Initialized());
    // Five by five tiles and a ring one node wide make 7 x 7 = 49 nodes, with coordinates from 0
    // to 6.
    EXPECT_EQ(section.NodeCount(), 49);
    EXPECT_EQ(section.exitPoints, (std::array{1, 1, 1, 1})) << "north, west, south, east";

    // Tile counts from the middle node (3, 0, 3), so Tile(1, -1) is node (4, 0, 2), the '4' in the
    // second row.
    const SectionNode& hill = *section.Tile(1, -1);
    EXPECT_EQ(hill.position, glm::ivec3(4, 0, 2));
    EXPECT_EQ(hill.height, 4);
    EXPECT_FALSE(hill.isPath);
    EXPECT_TRUE(section.Tile(0, 0)->isPath && section.Tile(0, 0)->isEntryPoint);

    // The ring continues the land, but is no tile.
    EXPECT_EQ(section.Tile(3, 0), nullptr);
    // East of the first row, so it takes the height of that row's last tile, 2. The corner next to
    // it stays at 1.
    const SectionNode& east = *section[{6, 0, 1}];
    EXPECT_EQ(east.state, NodeState::Border);
    EXPECT_EQ(east.height, 2);
    EXPECT_EQ((*section[{6, 0, 0}]).height, 1);
    auto corners = section.GetCornerNodes({6, 0, 6});
    EXPECT_EQ(corners[0], &section.nodes.back());
    EXPECT_EQ(corners[2], nullptr);
}

TEST(Section, CopyKeepsRoadsOnlyOnTheGround) {
    Section section = Read(R"(["11.11", "11.11", "11.11", "11.11", "11.11"])");
    // Node (3, 0, 1) is Tile(0, -2), where the road meets the north side. Raised to 2 it is no
    // road in the copy, whose exits then count only the south.
    section[{3, 0, 1}]->height = 2;
    Section copy = section;
    EXPECT_FALSE(copy.Tile(0, -2)->isPath);
    EXPECT_EQ(copy.exitPoints, (std::array{0, 0, 1, 0}));
}

TEST(ZoneRootData, FindsPatternsById) {
    Stage stage;
    ZoneRootData& zones = ZoneRootData::Load();
    const ZoneId bend("ZoneC1_001"), nest("NestZoneT1_002"), unknown("ZoneP1_002");
    EXPECT_EQ(zones.GetZoneShape(bend), ZoneShape::L);
    EXPECT_EQ(zones.GetZoneSectionPattern(bend)->name, "ZoneC1_001");
    EXPECT_EQ(SectionPattern::ResourceLoadZone(bend), zones.GetZoneSectionPattern(bend));

    EXPECT_EQ(zones.GetNestZoneShape(nest), ZoneShape::T);
    EXPECT_EQ(zones.GetZoneSectionPattern(nest)->name, "NestZoneT1_002");
    // The wrong lookup throws without a message, while an unknown id gives null and one message.
    // The exact comparison of errors below holds both.
    EXPECT_THROW(zones.GetZoneShape(nest), std::out_of_range) << "only zones without a nest";

    EXPECT_EQ(zones.GetZoneSectionPattern(unknown), nullptr);
    EXPECT_EQ(stage.errors, std::vector<std::string>{"ZoneId ZoneP1_002 not found"});
}

TEST(ZoneContent, IsSound) { EXPECT_THAT(CheckZones(Folders::Content() / "zones"), testing::IsEmpty()); }

// Whatever can be wrong is named in one line each, and all of it in one go.
TEST(ZoneContent, MistakesAreNamed) {
    struct Break {
        std::string file, id, rows, mistake;
    };
    // Each entry may break one rule only, as a second message would fail the comparison at the
    // end. An index in brackets counts from 0, but rows and columns count from 1: '1.111' as the
    // fourth row gives row 4, column 2.
    const std::vector<Break> breaks = {
        {"zones", "ZoneC1_001", "11.11 11.11 11... 11511 11111",
         ".sectionPattern[3]: '11511' is no row of five tiles: 1 to 4, '.' or '*'"},
        {"zones", "ZoneC1_002", "11.11", ".sectionPattern: expected five rows"},
        {"zones", "ZoneC1_003", "", ": no sectionPattern"},
        {"zones", "ZoneC1_004", "11.11 11.11 11.11 11.11 11.11",
         ": its roads make the shape StraigthLine, its id says L"},
        {"zones", "ZoneL1_001", "11111 11111 ..... 1.111 11111", ": row 4, column 2: the road leads nowhere"},
        {"zones", "ZoneL1_002", "11111 1..11 ..... 11111 11111",
         ": row 2, column 2: the road is two tiles wide"},
        {"zones", "ZoneL1_003", "11111 11111 ..... .1111 11111",
         ": row 4, column 1: a road may leave only at the middle of a side"},
        {"zones", "ZoneL1_004", "13111 11111 ..... 11111 11111",
         ": row 1, column 2: the edge may be no higher than 2"},
        {"zones", "ZoneL1_005", "11111 11111 ..... 1*111 11111", ": it has a nest"},
        {"zones", "ZoneT1_001", "11.11 11111 ..... 11111 11111",
         ": row 1, column 3: the road reaches no other side"},
        {"zones", "ZoneT1_013", "11111 11111 ..... 11.11 11.11", ": no such id"},
        {"nest-zones", "NestZoneL1_001", "11111 11111 ..*.. 11111 11111",
         ": row 3, column 3: a nest must lie at the end of a side road"},
        {"nest-zones", "NestZoneL1_002", "11111 11111 ..... 11111 11111", ": it has no nest"},
        {"hq-zones", "HQ01_N", "11.11 11.11 11..1 11111 11111", ": row 3, column 4: expected no road"},
        {"uncharted-zones", "UnchartedZone_001", "11111 11111 11.11 11111 11111",
         ": row 3, column 3: nobody has built a road here yet"},
    };

    Stage stage;
    std::map<std::string, Json> files;
    for (std::string name : {"zones", "nest-zones", "hq-zones", "uncharted-zones"})
        files[name] = ParseJson(*ReadFile(Folders::Content() / "zones" / (name + ".json")));

    std::vector<std::string> expected;
    for (auto& [file, id, rows, mistake] : breaks) {
        // Indexing adds an id that isn't there, which is how ZoneT1_013 gets in. The first
        // push_back turns the null into an array; without rows it stays null.
        Json& pattern = files[file][id]["sectionPattern"] = nullptr;
        // Five characters and a space make steps of 6.
        for (size_t at = 0; at < rows.size(); at += 6) pattern.push_back(rows.substr(at, 5));
        expected.push_back(fmt::format("{}.json: {}{}", file, id, mistake));
    }
    files["hq-zones"]["HQ01_NS"]["pathType"] = "Four";
    expected.push_back("hq-zones.json: HQ01_NS: pathType is Four, its id names 2 sides");
    files["uncharted-zones"]["UnchartedZone_002"]["weigth"] = 3;
    expected.push_back("uncharted-zones.json: UnchartedZone_002.weigth: no such field");
    files["uncharted-zones"].erase("UnchartedZone_010");
    expected.push_back("uncharted-zones.json: UnchartedZone_010: missing");
    // Erased and added again, the entry moves behind the others, so the check meets NestZoneC1_002
    // in its place.
    Json first = files["nest-zones"]["NestZoneC1_001"];
    files["nest-zones"].erase("NestZoneC1_001");
    files["nest-zones"]["NestZoneC1_001"] = first;
    expected.push_back("nest-zones.json: NestZoneC1_002: expected NestZoneC1_001 here");

    for (auto& [name, json] : files) WriteFile(stage.folder / (name + ".json"), JsonText(json));
    EXPECT_THAT(CheckZones(stage.folder), testing::UnorderedElementsAreArray(expected));
}

}  // namespace keepfront
