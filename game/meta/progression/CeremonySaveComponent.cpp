/*
 * Holds the queued ceremonies as groups that share one id, and converts them to and from the save
 * data. Adding and removing change only these groups and mark the save dirty; ObjectToJSON copies
 * them into the save data just before it is written, and RebuildQueue makes live ceremonies of it
 * again. Both directions need the factory, which may come before or after loading.
 */
#include "game/meta/progression/CeremonySaveComponent.h"

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

#include <map>

namespace keepfront {

// The map is made on the first call, so even a caller that runs during static initialisation finds
// it ready.
static std::map<std::string, ICeremonyData::Maker>& Classes() {
    static std::map<std::string, ICeremonyData::Maker> classes;
    return classes;
}

// False if the type is already known; emplace then keeps the first maker.
bool ICeremonyData::Announce(const std::type_info& type, Maker maker) {
    return Classes().emplace(FullTypeName(type), maker).second;
}

std::shared_ptr<ICeremonyData> ICeremonyData::Make(const std::string& type) {
    auto found = Classes().find(type);
    return found == Classes().end() ? nullptr : found->second();
}

int32_t CeremonyPriorityData::GetCeremonyWeight(const std::string& id) const {
    auto found = std::ranges::find(ceremonyWeightDatas, id, &CeremonyWeightData::ceremonyId);
    return found == ceremonyWeightDatas.end() ? 0 : found->weight;
}

// Needs a group with at least one ceremony, which is why RemoveCeremony and RebuildQueue leave no
// empty group in the queue.
static const std::string& IdOf(const CeremonySaveComponent::Group& group) { return group[0]->CeremonyId; }

void CeremonySaveComponent::AddCeremony(std::shared_ptr<BaseCeremony> ceremony) {
    auto group = std::ranges::find(ceremonies, ceremony->CeremonyId, IdOf);
    if (group == ceremonies.end()) {
        ceremonies.push_back({std::move(ceremony)});
        auto weight = [&](const Group& one) {
            return priorities ? priorities->GetCeremonyWeight(IdOf(one)) : 0;
        };
        // Heaviest first. The sort is stable, so equal weights keep their order of arrival: a new
        // 5 behind 5 and 0 lands between them. Joining an existing group changes no weight and
        // needs no sort.
        std::ranges::stable_sort(ceremonies, std::greater(), weight);
    } else if (ceremony->Unique()) {
        // A unique ceremony is dropped when its id is already queued; nothing changed, so the save
        // isn't marked dirty.
        return;
    } else {
        group->push_back(std::move(ceremony));
    }
    SetDirty();
}

void CeremonySaveComponent::RemoveCeremony(const BaseCeremony& ceremony) {
    for (Group& group : ceremonies) {
        // Compares addresses, so another ceremony of the same id and data stays.
        auto found = std::ranges::find(group, &ceremony, &std::shared_ptr<BaseCeremony>::get);
        if (found == group.end()) continue;
        group.erase(found);
        SetDirty();
        break;
    }
    std::erase_if(ceremonies, [](const Group& group) { return group.empty(); });
}

std::shared_ptr<BaseCeremony> CeremonySaveComponent::FindCeremony(const std::string& id,
                                                                  const ICeremonyData* data) const {
    for (const Group& group : ceremonies) {
        if (IdOf(group) != id) continue;
        for (const auto& ceremony : group) {
            // When data is asked for, a ceremony without any can't match.
            if (!data || (ceremony->Data && ceremony->Data->Equals(*data))) return ceremony;
        }
    }
    return nullptr;
}

void CeremonySaveComponent::SetCeremonyFactory(std::shared_ptr<ICeremonyFactory> factory) {
    ceremonyFactory = std::move(factory);
    // RebuildQueue clears the queue first, so it runs only if there is nothing in it to lose.
    if (ceremonies.empty()) RebuildQueue();
}

JsonDocument CeremonySaveComponent::ObjectToJSON() {
    // Without a factory the loaded entries may never have become ceremonies. Filling the list from
    // the queue would then erase them, so it's written back as it is.
    if (ceremonyFactory) {
        auto& saved = SaveData().Ceremonies;
        saved.clear();
        for (const Group& group : ceremonies) {
            std::vector<CeremonySaveDataInstance> instances;
            for (const auto& one : group) {
                if (!one->MustSave() || !one->Data) continue;
                const ICeremonyData& data = *one->Data;
                // The class name comes from the same FullTypeName that Announce uses for its key,
                // so Make can find the maker on loading.
                instances.push_back({one->CeremonyId, FullTypeName(typeid(data)), data.Serialize()});
            }
            if (!instances.empty()) saved.push_back(std::move(instances));
        }
    }
    return SaveComponentTemplate::ObjectToJSON();
}

bool CeremonySaveComponent::LoadFromJSON(std::string_view json, bool forceAccept,
                                         std::vector<std::string>* mistakes) {
    // The base call comes first because RebuildQueue reads the save data.
    bool hadData = SaveComponentTemplate::LoadFromJSON(json, forceAccept, mistakes);
    if (ceremonyFactory) RebuildQueue();
    return hadData;
}

void CeremonySaveComponent::RebuildQueue() {
    ceremonies.clear();
    if (!ceremonyFactory) return;
    for (const auto& instances : SaveData().Ceremonies) {
        Group group;
        for (const CeremonySaveDataInstance& saved : instances) {
            if (auto data = ICeremonyData::Make(saved.type)) {
                data->Deserialize(saved.data);
                group.push_back(ceremonyFactory->CreateCeremony(saved.ceremonyId, std::move(data)));
            } else {
                Log::Error("The ceremony {} is about a '{}', which nobody knows.", saved.ceremonyId,
                           saved.type);
            }
        }
        if (!group.empty()) ceremonies.push_back(std::move(group));
    }
}

}  // namespace keepfront
