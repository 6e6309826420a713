#pragma once

#include "game/board/biome/PropSpawner.h"
#include "game/board/biome/SectionBuilder.h"
#include "game/data/ids/BaseId.h"

namespace keepfront {

class ZoneBasement;

// Land that nobody has explored, on an empty cell. The fog hides it until a zone lies beside it.
class UnchartedZone : public Component {
public:
    keepfront::UnchartedId UnchartedId{""};
    Ref<SectionBuilder> sectionBuilder;
    Ref<PropSpawner> propSpawner;  // only in biomes where things lie about there,
    Ref<SceneObject> fakeFloor;    // and the hills give way to even ground where a zone may come
    FIELDS(sectionBuilder, propSpawner, fakeFloor)

    void SetBiome(Biome& biome);
    void Rebuild() { sectionBuilder->Rebuild(false); }
    void SetActive(bool active) { GetObject().SetActive(active); }
    void ToggleValidZone(bool hasHills);

protected:
    void OnWake() override;

private:
    void EmergeBeside(const ZoneBasement& placed);
};

}  // namespace keepfront
