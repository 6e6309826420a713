#pragma once

#include "bench/balance/RunReport.h"
#include "engine/core/Random.h"
#include "framework/messaging/MessageRelay.h"
#include "tools/RunPlayer.h"

namespace keepfront {

class SkillData;

// Fights a run as somebody does who knows the rules and no tricks: builds every card as soon as it can be
// paid, where it reaches most of the way, then buys upgrades; and takes of the reinforcements what looks
// best. The reinforcements are drawn here, by the design's weights, as long as the game has none.
class SimplePlayer : public IMessageObserver {
public:
    SimplePlayer(const std::string& gameId, int32_t difficultyLevel);
    ~SimplePlayer();

    RunReport Play();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    RunPlayer player;
    Random random;
    RunReport report;
    std::vector<const BlueprintData*> cards;
    std::map<const SkillData*, int32_t> doctrines;
    float foeHealth = 0;

    void Spend();
    bool Build(const BlueprintData& blueprint);
    bool Upgrade();
    void Fight();
    void Note(float duration);

    struct Crate {
        std::vector<const BlueprintData*> blueprints;
        std::vector<const SkillData*> doctrines;
        float supply = 0, reconnaissance = 0, worth = 0;
    };
    void Reinforce();
    Crate Draw(int32_t items);
    void Open(const Crate& crate);
};

}  // namespace keepfront
