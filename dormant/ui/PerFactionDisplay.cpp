#include "engine/ui/UiBehaviour.h"
#include "game/Services.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

struct FactionSceneObjectData {
    std::string factionType;
    std::vector<Ref<SceneObject>> gos;
    FIELDS(factionType, gos)
};

// Shows what belongs to the faction of the run, and hides what belongs to the others.
class PerFactionDisplay : public UiBehaviour {
public:
    std::vector<FactionSceneObjectData> perFactionGos;
    FIELDS(perFactionGos)

private:
    void OnStart() override {
        std::string faction = Services::GameRoundService().currentFactionType;
        if (faction == "FtueFaction") faction = "Faction1";  // the Training Company looks like the Line
        for (const FactionSceneObjectData& one : perFactionGos) {
            for (SceneObject* object : one.gos) object->SetActive(one.factionType == faction);
        }
    }
};
COMPONENT(PerFactionDisplay)

}  // namespace keepfront
