#pragma once

#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"
#include "game/entities/units/CharacterSpawner.h"

namespace keepfront {

// Runs the wave: frame by frame it moves all entities, and takes away what has died. Nothing is destroyed in
// the middle of a frame's pass. EntityRegistry has the questions about who is there, CharacterSpawner lets
// characters come, GameSpeed knows how fast the game runs.
class EntityManager : public MonoSingleton<EntityManager>, public CharacterSpawner, public IMessageObserver {
public:
    // Start and stop continue and hold the whole wave. What a pause lasts is never made up for.
    void StartTheEntityUpdater();
    void StopTheEntityUpdater();
    bool IsPaused() const override { return !updater.IsRunning(); }
    // The time in which entities have moved, in seconds: what a pause or a frame that hangs lasts is no part
    // of it.
    double GameTime() const { return gameTime; }
    // Ends 1.5 s after the last living foe was seen, or 1 s after the headquarters fell.
    Routine WaitEndOfWave();

    // Makes as many bullets ahead as the coming wave needs.
    void UpdateBulletPools();

    // The entity leaves at the end of the pass; and is destroyed a little later. Entities have operations of
    // the same names, which know whether it has happened already.
    void MarkForRemoval(GameEntity& entity);
    void MarkForDeletion(GameEntity& entity);

    // Calls back when the time of dying is over, unless the entity leaves before.
    void AddToDeadRoutine(GameEntity& entity, float dieTimeout, std::function<void()> onTimeoutComplete);
    void RemoveFromDeadRoutine(GameEntity& entity);

    void KillLaetissaEntities();  // each LaethissaEntity, when a wave begins
    void RemoveAndDestroy(GameEntity& entity);
    void RemoveAndDestroyAllCharactersEntity();
    void BlockCurrentBuildingsCancelOption();             // all that stands now stands for good
    void PurgeRoundEntities();                            // after each wave: only what is built stays
    bool IsRoundPurged() const { return isRoundPurged; }  // until the next wave; who is late stays away
    void PurgeLaetissaEntities();
    void Clear();  // the end of a run

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnInitialize() override;
    void OnDestroy() override;

private:
    friend class GameEntity;

    RoutineHandle updater;
    OrderedSet<GameEntity*> entitiesToRemove;
    OrderedMap<GameEntity*, double> entitiesToDelete;  // and when
    Ref<SceneObject> deletedWorldAnchor;               // where they wait for it, out of sight
    double gameTime = 0;
    bool isRoundPurged = false;
    std::vector<GameEntity*> moving;  // in this pass

    struct DeadRoutineItem {
        float dieTimeout = 0;
        std::function<void()> onTimeoutComplete;
    };
    OrderedMap<int32_t, DeadRoutineItem> deadRoutineItems;  // by selfId

    Routine UpdateEntities();
    void Pass(float seconds);
    void SortFoes();
    void CompleteDeaths(float seconds);
    void DestroyDeleted(float seconds);
    void MoveEntities(float seconds);
    void Forget(GameEntity& entity);
    void TakeOut(GameEntity& entity) override;
};

}  // namespace keepfront
