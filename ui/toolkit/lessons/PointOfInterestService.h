#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "framework/services/IService.h"
#include "ui/toolkit/lessons/PointOfInterest.h"

#include <deque>

namespace keepfront {

// Knows all that lessons can point at, and lends the arrows.
class PointOfInterestService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override { pointsCollection.clear(); }

    // In the order in which they came.
    void AddPointOfInterest(PointOfInterest& point);
    void RemovePointOfInterest(PointOfInterest& point);
    Event<PointOfInterest&> OnAdded;

    std::vector<PointOfInterest*> Find(const std::string& id) const;
    // The same for who needs them: it is logged when there is none.
    std::vector<PointOfInterest*> GetPointsOfInterestByID(const std::string& id) const;
    PointOfInterest* GetFirstPointOfInterestByID(const std::string& id) const;
    // Those that a player sees an arrow at, or else a frame round.
    std::vector<PointOfInterest*> PointedAt() const;

    void ShowArrows(bool visible);
    void RetrieveAllPointOfInterests();  // takes all arrows back

    PointOfInterestArrow* GetPOIArrow();
    void RetrieveArrow(PointOfInterestArrow& arrow) { arrowsPool.emplace_back(&arrow); }

private:
    static constexpr int DEFAULT_POOL_COUNT = 4;

    OrderedMap<std::string, std::vector<PointOfInterest*>> pointsCollection;
    std::deque<Ref<PointOfInterestArrow>> arrowsPool;  // the free ones

    static SceneObject& ArrowsContainer();
    void SpawnArrow();
};

}  // namespace keepfront
