/*
 * Keeps the points of interest in lists by id and owns the queue of free arrows. Points enter and
 * remove themselves, and lessons look them up by id. An arrow leaves the queue when a point
 * borrows it and comes back when that point gives it up, so the queue never shows which arrows are
 * in use.
 */
#include "ui/toolkit/lessons/PointOfInterestService.h"

#include "engine/scene/NeededTemplate.h"
#include "engine/ui/Canvas.h"
#include "framework/logging/LoggingExtensions.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

Routine PointOfInterestService::Initialize(const Dependencies&) {
    for (int i = 0; i < DEFAULT_POOL_COUNT; i++) SpawnArrow();
    co_await NextFrame{};
}

// -- the points ---------------------------------------------------------------------------------

void PointOfInterestService::AddPointOfInterest(PointOfInterest& point) {
    if (point.id.empty())
        LogWarning(*this,
                   "[PointOfInterestService] Add failed - Null or empty ID on: " + point.GetObject().name);
    pointsCollection[point.id].push_back(&point);
    // Comes after the point is stored, so that listeners can already find it by its id.
    OnAdded(point);
}

void PointOfInterestService::RemovePointOfInterest(PointOfInterest& point) {
    if (point.id.empty())
        LogWarning(*this,
                   "[PointOfInterestService] Remove failed - Null or empty ID on: " + point.GetObject().name);
    // The point is looked up by its present id, so the id must not change between adding and
    // removing. An emptied list stays in the map, and Find then gives the same empty result as for
    // an unknown id.
    if (auto* points = pointsCollection.Find(point.id)) std::erase(*points, &point);
}

std::vector<PointOfInterest*> PointOfInterestService::Find(const std::string& id) const {
    const auto* points = pointsCollection.Find(id);
    // Callers get a copy of the list, so they can go through it while points come and go. The
    // pointers in it are still not owned.
    return points ? *points : std::vector<PointOfInterest*>();
}

std::vector<PointOfInterest*> PointOfInterestService::GetPointsOfInterestByID(const std::string& id) const {
    std::vector<PointOfInterest*> points = Find(id);
    if (points.empty()) LogWarning(*this, "[PointOfInterestService] No collection of ID: " + id + " found!");
    return points;
}

PointOfInterest* PointOfInterestService::GetFirstPointOfInterestByID(const std::string& id) const {
    std::vector<PointOfInterest*> points = GetPointsOfInterestByID(id);
    return points.empty() ? nullptr : points.front();
}

std::vector<PointOfInterest*> PointOfInterestService::PointedAt() const {
    std::vector<PointOfInterest*> pointed, framed;
    for (auto& [id, points] : pointsCollection) {
        for (PointOfInterest* one : points) {
            if (one->POIArrow() && one->POIArrow()->GetObject().IsActive()) pointed.push_back(one);
            if (one->IsHighlighted()) framed.push_back(one);
        }
    }
    // Frames count only when no arrow is visible: with one point under an arrow and two others
    // framed, only the first is returned.
    return pointed.empty() ? framed : pointed;
}

void PointOfInterestService::RetrieveAllPointOfInterests() {
    for (auto& [id, points] : pointsCollection) {
        // Each point hands its arrow back through RetrieveArrow; the lists of points stay as they
        // are.
        for (PointOfInterest* one : points) one->DeactivateArrow();
    }
}

// -- the arrows ----------------------------------------------------------------------------------

SceneObject& PointOfInterestService::ArrowsContainer() {
    // The main canvas must have a child of this name, since the result is used without a check.
    return ViewManager::Instance().MainUICanvas().GetTransform().Find("FTUEArrows")->object;
}

void PointOfInterestService::ShowArrows(bool visible) { ArrowsContainer().SetActive(visible); }

void PointOfInterestService::SpawnArrow() {
    // All arrows share this parent, so ShowArrows can hide them together without touching the
    // state of each.
    SceneObject* made = NeededTemplate::Get<"lessons/Arrow">().Instantiate(&ArrowsContainer().transform);
    made->SetActive(false);
    arrowsPool.emplace_back(made->Get<PointOfInterestArrow>());
    arrowsPool.back()->InitArrow();
}

PointOfInterestArrow* PointOfInterestService::GetPOIArrow() {
    // With the four arrows of the start all lent, a fifth request makes a new one. It joins the
    // queue when returned, so the pool grows to the highest number in use at once.
    if (arrowsPool.empty()) SpawnArrow();
    PointOfInterestArrow* arrow = arrowsPool.front();
    arrowsPool.pop_front();
    return arrow;
}

}  // namespace keepfront
