/*
 * Keeps one arrow under this component's object for each exit the PathsManager reports, rebuilding
 * them all when OnPathUpdated arrives. Other messages are ignored. Zone placement switches the
 * whole object off and on again, and leaving a run clears the arrows.
 */
#include "presentation/world/SwarmArrows.h"

#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/run/RunDisplay.h"

namespace keepfront {

COMPONENT(SwarmArrows)

constexpr float Away = 1.4f;  // from the last tile of the road

void SwarmArrows::OnWake() {
    MessageRelay::Register<GameplayEvent>(this);
    ZoneManager& board = *ZoneManager::Instance();
    board.onZonePlacementPhaseBegin.Add(this, [this] { GetObject().SetActive(false); });
    board.onZonePlacementPhaseEnd.Add(this, [this] { GetObject().SetActive(true); });
    RunDisplay::Instance().onRunLeft.Add(this, [this] { Clear(); });
}

void SwarmArrows::Clear() {
    for (Transform* old : GetTransform().Children()) Destroy(&old->object);
}

void SwarmArrows::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message != GameplayEvent::OnPathUpdated) return;
    Clear();
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true)) {
        // The flat Y of a path point becomes the world's Z. With an exit at (5, 0) after (4, 0),
        // the arrow stands at x = 5 + 1 * 1.4 = 6.4, beyond the end.
        Vector3 end(exit.ExitPoint.X, 0, exit.ExitPoint.Y),
            before(exit.PreviousPoint.X, 0, exit.PreviousPoint.Y);
        NeededTemplate::Get<"board/SwarmArrows">()
            .Instantiate(&GetTransform())
            ->transform.SetPositionAndRotation(end + (end - before) * Away, LookRotation(-Up, before - end));
    }
}

}  // namespace keepfront
