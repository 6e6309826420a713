#pragma once

#include "game/board/SectionBuilder.h"
#include "game/data/BaseId.h"

namespace keepfront {

class ZoneBasement;

// Land that nobody has explored, on an empty cell. The fog hides it until a zone lies beside it.
class UnchartedZone : public Component {
public:
    keepfront::UnchartedId UnchartedId{""};
    Ref<SectionBuilder> sectionBuilder;
    FIELDS(sectionBuilder)

    void Rebuild() { sectionBuilder->Rebuild(false); }
    void SetActive(bool active) { GetObject().SetActive(active); }

protected:
    void OnWake() override;

private:
    void EmergeBeside(const ZoneBasement& placed);
};

}  // namespace keepfront
