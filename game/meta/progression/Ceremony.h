#pragma once

// The game has no ceremonies, so their save stays empty. See ui/screens/runend/News.cpp for what it tells.

#include "engine/core/Enum.h"
#include "engine/core/Routine.h"
#include "framework/data/ManagedDataRoot.h"
#include "framework/services/IService.h"

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

// What a ceremony is about. Those that shall survive the program announce their class:
//
//     CEREMONY_DATA(GiftData)
class ICeremonyData {
public:
    virtual ~ICeremonyData() = default;
    virtual std::string Serialize() const = 0;
    virtual void Deserialize(const std::string& data) = 0;
    virtual bool Equals(const ICeremonyData& other) const { return this == &other; }

    // Only announced classes are ever made from a file; nothing for any other name.
    using Maker = std::shared_ptr<ICeremonyData> (*)();
    static bool Announce(const std::type_info& type, Maker maker);
    static std::shared_ptr<ICeremonyData> Make(const std::string& type);
};

#define CEREMONY_DATA(Class)                              \
    [[maybe_unused]] static const bool announced##Class = \
        ICeremonyData::Announce(typeid(Class), [] { return std::shared_ptr<ICeremonyData>(new Class()); });

// Something that is presented to the player, one after another.
class BaseCeremony {
public:
    BaseCeremony(std::string id, std::shared_ptr<ICeremonyData> data)
        : CeremonyId(std::move(id)), Data(std::move(data)) {}
    virtual ~BaseCeremony() = default;

    const std::string CeremonyId;
    const std::shared_ptr<ICeremonyData> Data;

    virtual bool MustSave() const { return true; }
    virtual bool Unique() const { return false; }  // then a second one of its id isn't queued
    // Before it ends, it removes the ceremony: one that is still there is played again.
    virtual Routine HandleCeremony() = 0;
};

struct ICeremonyFactory : IDependency {
    virtual std::shared_ptr<BaseCeremony> CreateCeremony(const std::string& id,
                                                         std::shared_ptr<ICeremonyData> data) = 0;
};

struct CeremonyWeightData {
    std::string ceremonyId;
    int32_t weight = 0;
    FIELDS(ceremonyId, weight)
};

// Which ceremonies come first: the heaviest.
class CeremonyPriorityData : public ManagedData<CeremonyPriorityData> {
public:
    std::vector<CeremonyWeightData> ceremonyWeightDatas;
    FIELDS(ceremonyWeightDatas)

    int32_t GetCeremonyWeight(const std::string& id) const;
};

ENUM(CeremonyEvents, CeremonyStarted, CeremonyCompleted, AllCeremoniesActivated)

}  // namespace keepfront
