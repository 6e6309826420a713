// Finds the roads of all zone patterns and writes them to content/ZonePathsDefinitions.json: make-zone-paths

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "game/board/SectionPatternPathsManager.h"

using namespace keepfront;

int main() {
    Program::Begin();
    Time::Hold();
    SectionPatternPathsManager& roads = *SectionPatternPathsManager::Instance();
    RoutineHandle finding = Routines::Start(roads.CPC_CreateTilePathsPerZone());
    while (finding.IsRunning()) Program::Frame();
    WriteFile(SectionPatternPathsManager::SaveFile(), roads.ToText());
    Program::End();
}
