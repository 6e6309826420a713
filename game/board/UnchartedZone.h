#pragma once

#include "game/board/SectionBuilder.h"
#include "game/data/BaseId.h"

namespace keepfront {

// Land that nobody has explored, on an empty cell.
class UnchartedZone : public Component {
public:
    keepfront::UnchartedId UnchartedId{""};
    Ref<SectionBuilder> sectionBuilder;
    FIELDS(sectionBuilder)

    void Rebuild() { sectionBuilder->Rebuild(false); }
    void SetActive(bool active) { GetObject().SetActive(active); }
};

}  // namespace keepfront
