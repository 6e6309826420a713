#pragma once

// The game has no ceremonies, so this save stays empty.

#include "framework/save/SaveComponentTemplate.h"
#include "game/meta/progression/Ceremony.h"

namespace keepfront {

struct CeremonySaveDataInstance {
    std::string ceremonyId, type, data;  // the class of what it is about, and that as JSON
    FIELDS(ceremonyId, type, data)
};

struct CeremonySaveData : BaseSaveData {
    std::vector<std::vector<CeremonySaveDataInstance>> Ceremonies;
    FIELDS_OF(BaseSaveData, Ceremonies)
};

// The queue of ceremonies, in groups of one id each. It can be rebuilt from the file as soon as there is a
// factory; until then the file's stays as it is.
class CeremonySaveComponent : public SaveComponentTemplate<CeremonySaveData> {
public:
    using Group = std::vector<std::shared_ptr<BaseCeremony>>;

    std::string SaveFileName() const override { return "Ceremony.gd"; }
    uint32_t TargetVersion() const override { return 1; }
    JsonDocument ObjectToJSON() override;
    bool LoadFromJSON(std::string_view json, bool forceAccept, std::vector<std::string>* mistakes) override;

    const std::vector<Group>& Ceremonies() const { return ceremonies; }
    void AddCeremony(std::shared_ptr<BaseCeremony> ceremony);
    void RemoveCeremony(const BaseCeremony& ceremony);
    // Without data, the first of this id.
    std::shared_ptr<BaseCeremony> FindCeremony(const std::string& id, const ICeremonyData* data) const;

    const std::shared_ptr<ICeremonyFactory>& CeremonyFactory() const { return ceremonyFactory; }
    void SetCeremonyFactory(std::shared_ptr<ICeremonyFactory> factory);
    const CeremonyPriorityData* priorities = nullptr;

private:
    std::vector<Group> ceremonies;
    std::shared_ptr<ICeremonyFactory> ceremonyFactory;

    void RebuildQueue();
};

}  // namespace keepfront
