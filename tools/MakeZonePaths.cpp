// Finds the roads of all zone patterns and writes them to content/ZonePathsDefinitions.json: make-zone-paths

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "framework/services/ServiceHub.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/rules/GameEffectsService.h"

using namespace keepfront;

// The effects service is awaited before the search for roads is even created, so the search can
// count on a finished service.
static Routine FindRoads() {
    Routine effects = ServiceHub::CreateService<GameEffectsService>();
    co_await effects;
    Routine roads = SectionPatternPathsManager::Instance()->CPC_CreateTilePathsPerZone();
    co_await roads;
}

int main() {
    Program::Begin();
    Time::Hold();
    int errors = 0;
    Log::OnLine() +=
        [&](LogKind kind, const std::string&, const Object*) { errors += kind == LogKind::Error; };
    RoutineHandle finding = Routines::Start(FindRoads());
    while (finding.IsRunning()) Program::Frame();
    // After any error the file is left alone, so the roads from the last good run stay.
    if (errors == 0)
        WriteFile(SectionPatternPathsManager::SaveFile(), SectionPatternPathsManager::Instance()->ToText());
    Program::End();
    // Gives 1 for however many errors: a count of 256 as exit status would wrap to 0 and look like
    // success.
    return errors > 0;
}
