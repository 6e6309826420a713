// Finds the roads of all zone patterns and writes them to content/ZonePathsDefinitions.json: make-zone-paths

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "framework/services/ServiceHub.h"
#include "game/board/SectionPatternPathsManager.h"
#include "game/rules/GameEffectsService.h"

using namespace keepfront;

int main() {
    Program::Begin();
    Time::Hold();
    Routines::Start(ServiceHub::CreateService<GameEffectsService>());
    SectionPatternPathsManager& roads = *SectionPatternPathsManager::Instance();
    RoutineHandle finding = Routines::Start(roads.CPC_CreateTilePathsPerZone());
    while (finding.IsRunning()) Program::Frame();
    WriteFile(SectionPatternPathsManager::SaveFile(), roads.ToText());
    Program::End();
}
