/*
 * Checks that what a player can pick during a run, be it an upgrade or a doctrine, raises at least
 * one number he cares for. For a tower, GainsOf builds it, takes stock with Possessions, makes the
 * choice and takes stock again; only if nothing rose there does it compare a fight with one played
 * without the choice. Both fights start from the same seed and the same crowd, so a difference
 * comes from the choice. The fixture's list of towers is shared by nearly all helpers, with the
 * tower in question at its front. The last tests turn the question round and ask which doctrines
 * would do nothing.
 */
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/ids/TowersType.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/InVain.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleDataRoot.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/rules/Skill.h"
#include "tests/runs/GrownBoard.h"

namespace keepfront {
namespace {

// Of all that stands here more is better.
using Tally = std::map<std::string, double>;

// Names every value that rose by more than a thousandth of its old size, and returns an empty text
// if none did. From 200 it must pass 200.2, from -50 it must pass -49.95, and from 0 anything
// positive counts. A key that only the later tally has counts as risen from 0; one that only the
// earlier tally has is not looked at.
static std::string More(const Tally& before, const Tally& after) {
    std::string gains;
    for (auto& [what, value] : after) {
        auto known = before.find(what);
        double old = known == before.end() ? 0 : known->second;
        if (value > old + std::abs(old) * 1e-3)
            gains += fmt::format(" {}: {:.5g} to {:.5g}", what, old, value);
    }
    return gains;
}

// Whatever the player may choose changes something for the better: a fight, what he has, or what he can buy.
class Choice : public GrownBoard, public IMessageObserver {
protected:
    // The Gale has no troops of its own, who would fight along.
    explicit Choice(const std::string& hero = "F3H05") : GrownBoard(hero) {
        // From here on HandleMessage hears the gameplay events. The destructor takes the observer
        // off again, so that the relay is not left with a fixture that is gone.
        MessageRelay::Register<GameplayEvent>(this);
        for (const char* one : {"F01", "F04", "F07", "F14", "F10", "FE01", "FW01", "F2V_Tank"})
            Send(one, paths.front(), 9);
        stage.Frames(3);
        // These first foes leave before any tower is built. Crowd stops and strengthens every
        // enemy it finds, so leftovers would join each fight.
        manager.PurgeRoundEntities();
        // Rules that ask the running game get fixed answers: advanced upgrades are open to all, a
        // wave is on, and there are two distinct paths. An effect that depends on one of these
        // would otherwise show nothing.
        RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
        RunningGame::Get().isWaveInProgress = [] { return true; };
        RunningGame::Get().distinctPaths = [] { return 2; };
        // A reward is counted instead of shown. The co_return makes this a coroutine that ends at
        // once, so whoever waits for the reward goes straight on.
        Services::SpecialRewardService().ShowReward = [this](auto&) -> Routine {
            packs++;
            co_return;
        };
        ActivateRuin();
    }
    ~Choice() override { MessageRelay::Unregister<GameplayEvent>(this); }

    void ActivateRuin() {
        // The ruin goes first and needs at least one free tile at its side, for the depot is then
        // placed relative to it. The sum of both offsets must be 1: a tile straight beside gives 1
        // + 0, a diagonal one 1 + 1 and is refused.
        BuildingEntity &ruin = Make("NB01"), &depot = Make("SB06");
        TileBasement& tile = PlaceFor(ruin, [&](const TileBasement& one) {
            return RoomBeside({*ruin.data, one.globalizedTilePos, 0}) > 0;
        });
        Place(ruin, tile);
        Place(depot, PlaceFor(depot, [&](const TileBasement& one) {
                  GlobalizedTilePos way = one.globalizedTilePos - tile.globalizedTilePos;
                  return std::abs(way.X) + std::abs(way.Y) == 1;
              }));
    }

    double discovery = 0, packs = 0;
    // Keeps only the latest discovery value, for Possessions to read; all other events pass by.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message.As<GameplayEvent>() == GameplayEvent::OnDiscoveryChange)
            discovery = Signal<GameplayEvent::OnDiscoveryChange>::Read(data);
    }

    // The tower for which the choices are, and others around it where they matter.
    std::vector<BuildingEntity*> towers;

    // The neighbours are placed first and become the list, then the tower goes to its front, so
    // that towers[0] is the one whose choice is measured. Without neighbours the list is only
    // added to, so it must be empty before: Clear sees to that. A height of 0 stands for any
    // height.
    void Build(const std::string& id, const std::string& neighbours, int32_t height) {
        BuildingEntity& tower = Make(id);
        auto footprint = [&](const TileBasement& tile) {
            return Footprint(*tower.data, tile.globalizedTilePos, tower.rotationAngle);
        };
        // With neighbours wanted, a tower that collides with foes is content with one free tile at
        // its side; any other needs three.
        TileBasement& tile = PlaceFor(tower, [&](const TileBasement& one) {
            return (height == 0 || one.TileHeight() == height) &&
                   (neighbours.empty() || RoomBeside(footprint(one)) >= (tower.CollideWithFoes() ? 1 : 3));
        });
        if (!neighbours.empty()) towers = PlaceRound(footprint(tile), neighbours);
        Place(tower, tile);
        towers.insert(towers.begin(), &tower);
        // With a single hit point left, a choice that repairs the headquarters shows up as a
        // better condition.
        manager.GetHQEntity()->hp = 1;
    }

    // Counts the free raised tiles along the sides of a footprint. A tile must lie in its rows or
    // in its columns but not in both: around a single tile at 5,5 the tile 4,5 counts, the corner
    // 4,4 is in neither and 5,5 itself in both. So one tile has at most four.
    static int32_t RoomBeside(const Footprint& place) {
        int32_t room = 0;
        for (int32_t y = place.start.Y - 1; y <= place.end.Y + 1; y++) {
            for (int32_t x = place.start.X - 1; x <= place.end.X + 1; x++) {
                bool isInRow = y >= place.start.Y && y <= place.end.Y;
                bool isInColumn = x >= place.start.X && x <= place.end.X;
                TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({x, y});
                room += isInRow != isInColumn && tile && tile->IsFree() && tile->TileHeight() > 0;
            }
        }
        return room;
    }

    void Clear() {
        // The list is emptied before the first tower is destroyed, so no pointer to a removed
        // building stays in it for the next Build.
        for (BuildingEntity* one : std::exchange(towers, {})) manager.RemoveAndDestroy(*one);
        stage.Frames(1);
    }

    // Who must stand beside it for the effects to show; nobody, if they don't depend on that.
    static std::string NeighboursFor(const GameEffectList& effects) {
        // The effects are asked in order and the first that cares about neighbours decides. A
        // scale by tile distance with offset 1 ends the search with nobody, even if a later effect
        // would like company; otherwise its first filter names the neighbour, and CB01 serves
        // where there is no filter.
        for (auto& effect : effects) {
            if (effect->gameEffectType == GameEffectType::MaxDistanceRange &&
                effect->gameEffectTarget == GameEffectTarget::AllBuildings && effect->includeFilters.empty())
                return "CB01";  // on each height other tiles come into reach
            const ScaleEffectData* scale = effect->ScaleEffect();
            if (!scale || scale->distanceType != DistanceType::TilePos) continue;
            if (scale->offset == 1) return "";  // it is meant for those who stand alone
            return scale->includeFilters.empty() ? "CB01" : scale->includeFilters[0].towersType;
        }
        return "";
    }

    // What becomes better by the choice: what the player has, and how a round goes.
    std::map<std::string, Tally> usual;
    // The list of effects must not be empty, as its first one decides about height, foes and the
    // headquarters. What is chosen is not undone here: upgrades go with the tower in Clear, but a
    // caller who applies a skill must revert it.
    std::string GainsOf(const std::string& id, const GameEffectList& effects,
                        const std::function<void()>& choose) {
        const std::string neighbours = NeighboursFor(effects);
        const auto& filters = effects[0]->includeFilters;
        const int32_t height = filters.empty() ? 0 : filters[0].elevation;
        const bool isForHQ = effects[0]->gameEffectTarget == GameEffectTarget::HQ;
        // The headquarters shoots only when the effect is meant for it. Otherwise its own hits
        // would be added to the harm in both fights and make the tower's share of it smaller.
        manager.GetHQEntity()->weaponSlots[0]->weapon->enable = isForHQ;
        Foes foes = FoesFor(*effects[0]);
        if (effects[0]->gameEffectTarget == GameEffectTarget::AllCharacters) foes.firstDot = 4;
        // A fight without the choice is played once for each setting and kept, for instance under
        // "CB01  0 F01 3 30 1 false". The reference points into the map, so what is assigned below
        // is stored. Whatever else changes the course of a fight must enter this key, or a wrong
        // one is reused.
        Tally& without = usual[fmt::format("{} {} {} {} {} {} {} {}", id, neighbours, height, foes.id,
                                           foes.onATile, foes.seconds, foes.firstDot, isForHQ)];
        if (without.empty()) {
            Build(id, neighbours, height);
            without = Play(foes);
            Clear();
        }
        // The tower is built anew even if it has just fought, so that it makes the choice without
        // any traces of that fight.
        Build(id, neighbours, height);
        // Taken after building and right before the choice, so that nothing Build did can pass for
        // a gain.
        Tally possessions = Possessions();
        choose();
        std::string gains = More(possessions, Possessions());
        // Fights are slow, so one is played only if the possessions show nothing.
        if (gains.empty()) gains = More(without, Play(foes));
        // A choice that makes the tower prefer certain foes must not make it ignore the rest. So
        // it also fights the default crowd of F01 alone, and if that comes out with a harm of 0,
        // the gain found before is thrown away.
        if (foes.areAmongOthers && Play({})["harm"] == 0) gains = "";  // it spares all others
        Clear();
        return gains;
    }

    // Only effects hear of it.
    static void Tell(GameplayEvent event) { Services::GameEffectsService().HandleMessage(event, {}); }

    // -- a round -----------------------------------------------------------------------

    struct Foes {
        // FoesFor fills these by position, as in {"F10", 1, true}, so their order must stay as it
        // is.
        std::string id = "F01";
        int onATile = 3;              // 0: a single one, near the tower
        bool areAmongOthers = false;  // healthier and plain ones
        int seconds = 30;
        size_t firstDot = 1;  // on their ways; troops need room to begin
    };

    // Against whom such an effect helps.
    static Foes FoesFor(const GameEffectData& effect) {
        using enum GameEffectType;
        // The first match wins: the labels of the event filter come before the kind of scaling,
        // and that before the type of the effect. Only the first filter is looked at.
        if (!effect.gameplayEventFilters.empty() &&
            std::ranges::count(effect.gameplayEventFilters[0].targetByLabels, EntityLabel::FoeTier4))
            return {"F10"};
        if (effect.IsScaleEffect() && effect.ScaleEffect()->scaleType == ScaleType::ByIntensity)
            return {"F01", 0};
        switch (effect.gameEffectType) {
            case ArmorBreak:
                return {"F10"};
            case ReplaceTargetingPriorities:
                return {"F10", 1, true};
            case AntiAir:
            case AirModifier:
            case AntiAirModifier:
                return {"F06"};
            case ShieldModifier:
            case AntiShieldModifier:
                return {"F05"};
            case Detection:
                return {"F08"};
            case RateOfFire:  // in a short fight chance weighs more than one shot in ten
                return {.seconds = 60};
            // An effect that merely hands on another is judged by the first one it brings, however
            // deeply these are nested. That list must not be empty.
            case ExternalGameEffect:
                return FoesFor(*effect.externalGameEffects[0]);
            default:
                // An effect that waits gets a longer fight, so that about 30 seconds remain once
                // it sets in: a delay of 12.5 gives 42 seconds, as the fraction is cut off.
                return {.seconds = 30 + static_cast<int>(effect.customDelayInSeconds)};
        }
    }

    // Compares squared distances, which come in the same order as the distances themselves: from
    // 4,2 to 1,6 it is 9 + 16 = 25. A tower must stand already, since towers[0] is where it
    // measures from.
    size_t NearestDot() const {
        auto distance = [&](const TilePathDot& dot) {
            GlobalizedTilePos way = dot.Pos - towers[0]->GetRootGlobalizedTilePos();
            return way.X * way.X + way.Y * way.Y;
        };
        auto& tiles = paths.front()->Tiles;  // the first one is the headquarters'
        auto nearest = std::ranges::min_element(tiles.begin() + 1, tiles.end(), {}, distance);
        return static_cast<size_t>(nearest - tiles.begin());
    }

    // Along all ways, where they stay and cannot die.
    std::vector<CharacterEntity*> Crowd(const Foes& wanted) {
        // Ways may share tiles. A tile already taken by an earlier way is passed over, so that no
        // tile gets the crowd twice.
        std::set<int32_t> taken;
        if (wanted.onATile == 0) Send(wanted.id, paths.front(), NearestDot());
        for (auto& path : paths) {
            for (size_t dot = wanted.firstDot; dot <= path->Tiles.size(); dot++) {
                if (!taken.insert(path->Tiles[dot - 1].Pos.Key()).second) continue;
                for (int i = 0; i < wanted.onATile; i++) Send(wanted.id, path, dot);
                if (wanted.areAmongOthers) Send("F01", path, dot);
            }
        }
        stage.Frames(3);
        std::vector<CharacterEntity*> foes;
        // Every enemy on the board is held in place and made sturdy, but only the wanted ones are
        // returned, and so only they are tallied.
        for (CharacterEntity* one : manager.EnemyCharacters()) {
            bool isWanted = one->GetEntityType() == wanted.id;
            if (isWanted) foes.push_back(one);
            // Who comes in walks onto the board first.
            float way = one->dotIndex + 1 == std::ssize(one->path->Tiles) ? 0.6f : 0;
            // Each foe carries its own remainder of the way. One that starts on the last tile has
            // 0.6 to go and spends 0.1 in a frame of a tenth of a second, so it stands still after
            // about six frames; all others never move.
            one->getVelocity = [way](double, float seconds) mutable {
                float step = std::min(way, seconds);
                way -= step;
                return step;
            };
            // The harm in Play is reckoned from exactly 1e6 hit points, so the two numbers must
            // change together. The others get twice as much, which makes them the healthier
            // targets.
            one->hp = isWanted ? 1e6f : 2e6f;
            one->maxHp = GameEffectValue(one->hp);
            if (one->shield > 0) one->shield = one->maxShield = 1e6f;
        }
        return foes;
    }

    // The sooner foes are hurt and held up, the better. In the end they fall, and six more rounds begin.
    Tally Play(const Foes& wanted) {
        // Both fights must draw the same chances and begin with the same turns. Otherwise luck
        // alone could pass the margin of a thousandth in More.
        RandomService::SetSeedByType(RandomType::Generic, 7);
        WeaponInstance::ForgetTurns();
        for (BuildingEntity* one : manager.Buildings()) one->OnWaveBeginMessage();
        // Set before the possessions are read, so that the condition owned at the start is 1 in
        // every fight.
        manager.GetHQEntity()->hp = 1;
        Tally tally, owned = Possessions();
        std::vector<CharacterEntity*> foes = Crowd(wanted);
        manager.StartTheEntityUpdater();
        Tell(GameplayEvent::WaveBegin);
        // Ten frames of a tenth of a second make a second, so 30 seconds are 300 frames, and the
        // effects hear of a new second at each tenth one.
        for (int frame = 1; frame <= 10 * wanted.seconds; frame++) {
            Program::Frame(0.1f);
            if (frame % 10 == 0) Tell(GameplayEvent::EachSecondInWavePhase);
            for (CharacterEntity* one : foes) {
                // What is missing is added up in each frame, not just at the end. A loss of 100 in
                // the first of 300 frames adds 30000 in all, the same loss in the last frame only
                // 100, so faster harm counts for more even if the total is equal.
                tally["harm"] += 1e6 + one->maxShield - one->hp - one->shield;
                // The modifier is taken off, so a foe that is slowed down adds less of a negative
                // number and the tally rises.
                tally["delay"] -= one->pinnedSpeedModifier;
            }
        }
        // They fall only now, so that harm is summed over the same number of foes in both fights,
        // while effects that answer to a death still get their chance before the possessions are
        // read.
        for (CharacterEntity* one : foes) one->Dead(nullptr, false);
        manager.StopTheEntityUpdater();
        manager.PurgeRoundEntities();
        // Undoes whatever the fight did to the headquarters. Only repairs at the end of the wave
        // and in the six rounds after it count as earned.
        manager.GetHQEntity()->hp = 1;
        Tell(GameplayEvent::WaveEnd);
        for (int round = 0; round < 6; round++) Tell(GameplayEvent::RoundBegin);
        // Only the difference is kept: a currency that went from 40 to 55 is told as 15. That way
        // two fights can be compared though the second began richer.
        for (auto& [what, value] : Possessions()) tally["earned " + what] = value - owned[what];
        return tally;
    }

    static std::map<std::string, int32_t> Cards() {
        std::map<std::string, int32_t> cards;
        for (auto& [data, card] : Services::BlueprintsService().Blueprints())
            cards[data->name] = card->Count();
        return cards;
    }

    // -- what the player owns, and could buy ---------------------------------------------

    Tally Possessions() const {
        // Costs are entered with a minus, so that a lower price is a higher number like everything
        // else. The list of towers must not be empty, as its front is read below.
        Tally tally;
        for (auto& type : EnumItems<CurrencyType>())
            tally[std::string(type.name)] = RunningGame::Get().currency(type.value);
        for (auto type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            tally["income of " + std::string(NameOf(type))] = static_cast<double>(
                PlayerEntity::GetInstance().GetIncome(GameplayEvent::RoundBegin, type, {}));
        tally["condition of the HQ"] = manager.GetHQEntity()->hp;
        tally["doctrines for towers"] = GlobalSettingsData::Instance().doctrineSettings.TbWeightMultiplier();
        // A price that falls from 30 to 25 goes from -30 to -25 and passes the -29.97 that More
        // asks for.
        tally["cheap rerolls"] = -PlayerEntity::GetInstance().ZoneRerollCost().quantity;
        tally["discovery"] = discovery;
        tally["packs"] = packs;
        tally["warning"] = ZoneManager::Instance()->roundsBeforeThreatWarning;
        ReinforcementData& crates = ReinforcementData::Instance();
        tally["crates"] = crates.NbCardDisplay();
        tally["items"] = crates.NbItemPerCard();
        tally["copies"] = crates.NbBlueprintRewardPerItemPerItem();
        for (auto& [_, card] : Services::BlueprintsService().Blueprints()) {
            tally["blueprints"] += card->Count();
            tally["cheap blueprints"] -= card->Cost();
        }
        // The headquarters is counted along with the tower, so that effects on either show. In the
        // tests of the headquarters both are the same building; it then counts twice, before and
        // after alike.
        for (const BuildingEntity* one :
             {towers.front(), static_cast<BuildingEntity*>(manager.GetHQEntity())}) {
            tally["health"] += one->MaxHp();
            tally["armour"] += one->armor;
            for (auto& level : one->upgrades)
                tally["cheap upgrades"] -= level.upgradeA->Cost() + level.upgradeB->Cost();
        }
        // All towers are asked here, the neighbours too, for a choice may help those around
        // instead of the tower itself.
        for (const BuildingEntity* tower : towers) {
            for (auto& slot : tower->weaponSlots) {
                const Weapon& weapon = *slot->weapon;
                tally["reach"] += Reach(weapon);
                tally["bursts"] += TilesWithin({0, weapon.dummyBullet->dummyAoe->Radius()});
            }
        }
        // For foes less is better, so their numbers are negative: health that drops from 100 to 90
        // goes from -100 to -90.
        for (CharacterEntity* one : EntityFactory::Instance().CharacterByEntity()) {
            tally[one->GetEntityType() + "'s health"] = (one->IsEnemy() ? -1 : 1) * one->MaxHp();
            tally[one->GetEntityType() + "'s speed"] = (one->IsEnemy() ? -1 : 1) * one->Speed();
        }
        return tally;
    }

    // How many tiles; zones, where its range counts them.
    static int32_t Reach(const Weapon& weapon) {
        // Such a weapon is measured by the targets it has on the path, as a circle of tiles would
        // not tell what it can hit.
        if (auto* line = dynamic_cast<const StraightLineWeapon*>(&weapon))
            return static_cast<int32_t>(line->TargetsOnPath().size());
        return TilesWithin(weapon.GetRange());
    }
    // Counts whole tiles around a centre, so a longer range that takes in no new tile is no gain.
    // Up to 1 there are 5 tiles, up to 1.5 the four diagonal ones at 1.414 join and make 9, and up
    // to 1.9 it is still 9. The small margin keeps tiles that lie exactly on the edge. Beyond 20
    // the square cuts the circle off.
    static int32_t TilesWithin(const RangeFloat& range) {
        int32_t tiles = 0;
        for (int32_t x = -20; x <= 20; x++) {
            for (int32_t y = -20; y <= 20; y++) {
                double distance = std::hypot(x, y);
                tiles += range.Min() <= distance && distance <= range.Max() + 1e-4;
            }
        }
        return tiles;
    }
};

TEST_F(Choice, OfAnUpgradeHelps) {
    for (const std::string& id : TowersType::Keys) {
        const BuildingData& data = BuildingData::ResourceLoadRegular(id);
        for (int32_t level = 0; level < std::ssize(data.upgrades); level++) {
            for (int32_t item : {0, 1}) {
                auto& option = item == 0 ? data.upgrades[level].upgradeA : data.upgrades[level].upgradeB;
                // Each option is bought on a fresh tower, higher levels too, without those below
                // them. The choice reads towers[0] only when it is called, after GainsOf has built
                // the tower.
                std::string gains = GainsOf(id, option->effects, [&] { towers[0]->BuyUpgrade(level, item); });
                EXPECT_NE(gains, "") << id << " " << level + 1 << "AB"[item];
            }
        }
    }
}

// Runs the tests below once for each headquarters named, handing its id on to the board.
struct Headquarters : Choice, testing::WithParamInterface<const char*> {
    Headquarters() : Choice(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Choice, Headquarters, testing::Values("F1H02", "F2H03", "F3H05"));

TEST_P(Headquarters, GainByTheirUpgrades) {
    BuildingEntity& headquarters = *manager.GetHQEntity();
    // Possessions and NearestDot need a tower at the front, so the headquarters takes that place.
    // Clear must not be called here, as it would destroy it.
    towers = {&headquarters};
    for (int32_t level = 0; level < std::ssize(headquarters.upgrades); level++) {
        for (int32_t item : {0, 1}) {
            auto& options = headquarters.data->upgrades[level];
            const Foes foes = FoesFor(*(item == 0 ? options.upgradeA : options.upgradeB)->effects[0]);
            // The fight comes first, because the rounds at its end bring income. Possessions read
            // before it would let those earnings pass for a gain of the upgrade. Upgrades stay
            // bought, so each one is measured on top of all before it.
            Tally without = Play(foes), possessions = Possessions();
            headquarters.BuyUpgrade(level, item);
            std::string gains = More(possessions, Possessions());
            EXPECT_NE(gains.empty() ? More(without, Play(foes)) : gains, "") << level + 1 << "AB"[item];
        }
    }
}

// What is offered while a tower stands helps it, or those around it.
TEST_F(Choice, OfATowersDoctrineHelps) {
    for (const SkillData* one : Database::All<SkillData>()) {
        const SkillData& data = *one;
        if (!data.IsBuildingDoctrine()) continue;
        const std::string tower = data.buildingDoctrineDatas[0].towersType;
        // Possessions looks only at cards the player has. With a card of this tower among them, a
        // doctrine that makes it cheaper can show.
        Services::BlueprintsService().AddBlueprint("BP" + tower);
        Skill skill(data);
        std::string gains = GainsOf(tower, data.effects, [&] { skill.ApplyEffects(); });
        EXPECT_NE(gains, "") << data.name;
        // The next doctrine must not be measured on top of this one, and the fights kept in usual
        // were played without it.
        skill.RevertEffects();
    }
}

// A tower whom such a doctrine helps.
static std::string TowerFor(const GameEffectData& effect) {
    using enum GameEffectType;
    // A filter that names a tower settles it. F301A does not stand by itself but belongs to an
    // F301, so that one is built.
    if (!effect.includeFilters.empty() && !effect.includeFilters[0].towersType.empty())
        return effect.includeFilters[0].towersType == "F301A" ? "F301" : effect.includeFilters[0].towersType;
    if (effect.gameEffectTarget == GameEffectTarget::AllCharacters) return "F101";
    switch (effect.gameEffectType) {
        case AreaOfEffectSize:
        case AreaOfEffectMaxTarget:
            return "CB15";
        case ReloadTime:
            return "CB09";
        case AntiAirModifier:
            return "CB07";
        default:
            return "CB01";
    }
}

TEST_F(Choice, OfADoctrineHelps) {
    for (const SkillData* one : Database::All<SkillData>()) {
        const SkillData& data = *one;
        // Leaves out what no crate offers, and the doctrines of single towers, which the test
        // above covers.
        if (!data.availableInBundles || data.IsBuildingDoctrine()) continue;
        Skill skill(data);
        std::string gains = GainsOf(TowerFor(*data.effects[0]), data.effects, [&] { skill.ApplyEffects(); });
        EXPECT_NE(gains, "") << data.name;
        skill.RevertEffects();
    }
}

// The doctrine is in force before the team exists, so this asks whether an effect also reaches
// what a tower brings onto the board later. The team is not in the list of towers and has to be
// destroyed by hand, as Clear does not know of it.
TEST_F(Choice, OfAllTowersReachesTeamsThatAreDropped) {
    Skill antiAir(SkillData::ResourceLoad("D3_17"));
    antiAir.ApplyEffects();
    Build("F301", "", 0);
    BuildingEntity* team = nullptr;
    EntityFactory::Instance().InstantiateRegularTower("F301A", nullptr, true, towers[0],
                                                      [&](BuildingEntity& made) { team = &made; });
    EXPECT_TRUE(team->weaponSlots[0]->weapon->dummyBullet->antiAircraft);
    Destroy(&team->GetObject());
    Clear();
    antiAir.RevertEffects();
}

TEST_F(Choice, OfABalloonComesBackWhenItIsReeledIn) {
    Skill reeledIn(SkillData::ResourceLoad("F3H10S02"));
    reeledIn.ApplyEffects();
    for (const char* id : {"F3H10CB01", "F3H10CB01A"}) {
        // Counted before the tower is built, and exactly one more card of its own is expected in
        // the end. So the test would also notice a card that building takes away, or a second one
        // that selling gives.
        std::map<std::string, int32_t> before = Cards();
        Build(id, "", 0);
        towers[0]->Sell();
        // The tower is sold already; left in the list, it would be destroyed a second time by a
        // later Clear.
        towers.clear();
        stage.Frames(1);
        before["BP" + std::string(id)]++;
        EXPECT_EQ(Cards(), before);
    }
}

TEST_F(Choice, OfWhatAllTowersHaveIsNotOffered) {
    // Every tower counts as placed and everything asked about will come. So a doctrine is useless
    // here only because of what is owned or what it does itself.
    RunningGame::Get().placedTowers = [](auto&) { return 1; };
    WillCome() = [](auto&) { return true; };
    SkillService& doctrines = Services::SkillService();
    int32_t before = doctrines.GetDoctrinesAvailableInBundleCount(SkillType::Negative);
    std::vector<std::unique_ptr<Skill>> owned;
    for (const char* id : {"D3_16", "D3_17", "D3_18"}) {
        owned.push_back(std::make_unique<Skill>(SkillData::ResourceLoad(id)));
        owned.back()->ApplyEffects();
    }
    std::vector<std::string> useless;
    for (const SkillData* one : Database::All<SkillData>()) {
        if (AreInVain(one->effects)) useless.push_back(one->name);
    }
    // The whole list is compared, in the order of the database. A new doctrine that repeats what
    // these three give to all towers must be added here.
    EXPECT_EQ(useless,
              (std::vector<std::string>{"D1_23", "D2_22", "D3_07", "D3_16", "D3_17", "D3_18", "F3H03S01",
                                        "TBCB01D6", "TBCB03D6", "TBCB06D6", "TBCB10D6", "TBCB13D5",
                                        "TBCB15D5", "TBCB17D6", "TBCB19D6", "TBCB21D6"}));
    EXPECT_EQ(doctrines.GetDoctrinesAvailableInBundleCount(SkillType::Negative), before - 2)
        << "of two only the drawback is left";
    for (auto& skill : owned) skill->RevertEffects();
}

// Behind it there are no crates any more. No land comes with it, and what comes in each third or fifth round
// would come too late.
TEST_F(Choice, BeforeTheLastWaveHelpsInIt) {
    int32_t round = GlobalSettingsData::Instance().runData->regularWaveCount - 2;
    bool isEndless = false;
    // Both answers are read through references, so that raising the round or setting isEndless
    // below takes effect at once. With 20 regular waves the round is 18 at first, which leaves one
    // more wave, and then 19.
    RunningGame::Get().roundIndex = RunningGame::Get().nextRound = [&] { return round; };
    RunningGame::Get().isEndless = [&] { return isEndless; };
    auto areInVain = [](std::initializer_list<const char*> ids) {
        return std::ranges::count_if(ids,
                                     [](auto* id) { return AreInVain(SkillData::ResourceLoad(id).effects); });
    };
    std::initializer_list<const char*> late{"D1_16", "D1_40", "D1_42", "D2_17", "D2_19", "D3_08"};
    EXPECT_EQ(areInVain(late), 0);
    EXPECT_EQ(areInVain({"D1_11", "D2_09"}), 2);
    round++;
    EXPECT_EQ(areInVain(late), 6);
    EXPECT_EQ(areInVain({"D1_01", "D1_05", "D1_08"}), 0);
    // Without an end there is always a wave to come, so the same six are useful again in the same
    // round.
    isEndless = true;
    EXPECT_EQ(areInVain(late), 0);
}

TEST_F(Choice, OfferedTogetherIsNeverInVain) {
    SkillService& doctrines = Services::SkillService();
    const SkillData &allSee = SkillData::ResourceLoad("D3_16"),
                    &sweepersSee = SkillData::ResourceLoad("TBCB17D6");
    // The order matters: the first effects are in vain beside the second. Sight for one kind of
    // tower adds nothing to sight for all, but sight for all still adds to that of one kind.
    EXPECT_TRUE(AreInVainBeside(sweepersSee.effects, allSee.effects));
    EXPECT_FALSE(AreInVainBeside(allSee.effects, sweepersSee.effects));
    RunningGame::Get().placedTowers = [](auto&) { return 1; };
    WillCome() = [](auto&) { return true; };
    int32_t before = doctrines.GetDoctrinesAvailableInBundleCount(allSee.skillType);
    for (const SkillData* one : {&allSee, &sweepersSee}) {
        doctrines.AddProposedDoctrine(one);
        // One less would be just the proposed doctrine itself. The count must fall further, so at
        // least one other has to be held back too: from 30 to 28 or lower.
        EXPECT_LT(doctrines.GetDoctrinesAvailableInBundleCount(allSee.skillType), before - 1);
        doctrines.RemoveProposedDoctrine(one);
    }
}

}  // namespace
}  // namespace keepfront
