#pragma once

#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

// What shows something of a character, on the same template. It listens to the character while it is enabled.
class CharacterEntityAnimation : public Component {
public:
    Ref<CharacterEntity> characterEntity;
    FIELDS(characterEntity)

protected:
    // In place of what it was playing.
    void Play(Routine routine) {
        playing.Stop();
        playing = Start(std::move(routine));
    }
    void Stop() { playing.Stop(); }

private:
    RoutineHandle playing;
};

}  // namespace keepfront
