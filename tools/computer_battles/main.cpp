// Fights battles, to see whether they are fair, long enough, as hard as they should be, and the same on every machine.

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <limits>
#include <random>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/kernel/HashUtils.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesHelper.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/progression/CampaignEnemy.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Text.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/RulesSets.h"
#include "standins/simulation/Rules.h"

namespace {

using Units = std::vector<std::string>;
using Player = CombatInstanceData::Player;

constexpr const char* kUsage =
    "Usage: battles [SWITCH...] [COUNT] [SIDE] [SIDE] [LEVEL] [MAP]\n"
    "       battles --table [COUNT]\n"
    "       battles --troops [COUNT]\n\n"
    "  COUNT      number of battles; default: 100\n"
    "  SIDE       one of these; default: tl against kovant\n"
    "               tl or kovant, with eight of their troops\n"
    "               a row of WorldNPCs or AvENPCs, such as npc_ashmane_1 or ave_1_kovant_camp_1\n"
    "               a battle of the campaign, such as ef_1: its enemy and map; it may set the first side's army\n"
    "               a town of content/text/standins, with the army of a player who begins there\n"
    "             The computer plays, unless a prefix names another kind of player:\n"
    "               beginner:town  plays any card that it can pay for, anywhere on its ground, every 6 to 12 seconds\n"
    "               learner:town   is twice as fast, and plays cards where enemies attack, or else opposite their\n"
    "                              weakest building\n"
    "               rusher:town    plays each card as soon as it can pay for it, opposite the weakest enemy building\n"
    "               watcher:town   plays nothing\n"
    "  LEVEL      of the troops and towers of tl, kovant and towns; default: 1\n"
    "  MAP        a file of content/rules/combat/maps; default: where players meet the second side, or PlainsA\n"
    "  --skill N  levels that the commander of the first side adds to its troops\n"
    "  --gate N   the second side fights from its base, behind a gate of that level\n"
    "  --squads   three against three, as in lobbies: two computer players with the same army join each side\n"
    "  --other    fights different battles: use them to check what you have adjusted with the usual ones\n"
    "  --row      prints only the results for the table: the wins of both sides, and the median duration\n"
    "  --time     also prints how long the frames of the first few battles take\n"
    "  --table    fights all battles of the table in tools/computer_battles/README.md again, and updates it\n"
    "  --troops   for each troop, prints how often an army wins in which three of the eight cards are that troop\n";

constexpr const char* kRules = "content/rules";

// What fights on one side. ReadSide makes it from a name, and MakePlan may still replace its
// loadout. Fight copies `army` for each player of the side and sets Side, Type and Buffs in the
// copy, so their values here do not matter.
struct Side {
  Player army;
  // Fight shuffles the hands if this is true for at least one of the sides.
  bool isHandShuffled = true;
  std::string combatStateId = {};        // the row of CombatStateConfig for battles against this side
  const CampaignConfig* node = nullptr;  // the campaign battle in which this side is the enemy, or null
  int skill = 0;                         // levels that the commander adds to the troops
  std::vector<std::string> maps = {};    // maps of successive battles against this side
  enum Behavior { Computer, Beginner, Learner, Rusher, Watcher } behavior = Computer;
};

// What all battles of a series have in common. Fight changes nothing in it, so one plan serves for
// any number of battles.
struct Plan {
  Side sides[2];
  // Must not be empty, because Fight takes the number of the battle modulo the size: with two
  // maps, battle 3 is on the second.
  std::vector<std::string> maps = {"PlainsA"};
  int gate = 0;  // level of the second side's gate; 0: it fights from a camp
  // Six players fight instead of two. Those with even indices belong to the first side, those with
  // odd indices to the second.
  bool isForSquads = false;
};

// The default values are also the result of a battle that could not be prepared: a tie after 0
// seconds.
struct Outcome {
  int winner = -1;  // index of the side; -1: a tie
  int seconds = 0;
  std::uint64_t hash = 0;  // of the final state; the same on every machine
};

// ---- Players

class SimulatedPlayer {
 public:
  SimulatedPlayer(int player, Side::Behavior behavior, std::uint32_t seed)
      : player_(player), behavior_(behavior), random_(seed) {
    // The first card has to wait too. A beginner plays it in frame 180 at the earliest and 359 at
    // the latest, if the combat phase has begun and a card is ready.
    WaitAfter(0);
  }

  // Must be called before each step of the battle. Plays at most one card per call, and in most
  // frames returns at the first check, before the state of the battle is written out.
  void Play(Simulation::Battle& battle) {
    if (battle.Frame() < nextFrame_ || battle.Phase() < SimBridge::kCP_Combat1) return;
    WylCombatSim::SimLogicStruct state;
    battle.Write(state);
    const WylCombatSim::LoadoutInfo& hand = state.playerFrameDataInfo.m_loadouts[player_];
    std::vector<int> readySlots;
    for (int slot = 0; slot < hand.m_numDeploySlotInfos; ++slot) {
      if (hand.m_deploySlotInfos[slot].m_prepFraction == 0) readySlots.push_back(slot);
    }
    // Without a new wait, the next frame tries again, so a card is played in the first frame in
    // which one is ready.
    if (readySlots.empty()) return;
    const int slot = readySlots[random_() % readySlots.size()];
    const auto [x, z] =
        behavior_ == Side::Beginner ? RandomPosition(*battle.GetGrid()) : UsefulPosition(state.entitiesSnapshot);
    // Positions are computed as if the player's own side had positive x. That is so for player 1;
    // for player 0 the sign changes. The card is ordered for a later frame, as it would be for a
    // client.
    battle.Deploy(player_, slot, {player_ == 0 ? -x : x, 0, z}, battle.Frame() + kDelayFrames);
    WaitAfter(battle.Frame());
  }

 private:
  struct Position {
    float x, z;  // x: distance from the middle of the field toward the player's own side
  };

  Position RandomPosition(const Simulation::Battle::Grid& grid) {
    // Covers the player's own half: a width of 40 with a precision of 0.5 gives distances from 0
    // to just under 10.
    const float x = RandomUpTo(static_cast<float>(grid.width) * grid.precision / 2);
    return {x, grid.offsetZ + RandomUpTo(static_cast<float>(grid.height) * grid.precision)};
  }

  // Returns a position opposite the enemy's weakest building. But if an enemy has crossed the middle, a learner defends
  // at a position between the most advanced enemy and their own base.
  Position UsefulPosition(const WylCombatSim::EntitiesSnapshot& snapshot) const {
    constexpr float kDistanceToAttacker = 3, kDistanceToMiddle = 3;
    // The attacker starts on the middle line, so only an enemy beyond it can take its place, and x
    // stays 0 if there is none. Without any enemy building, the position opposite the weakest is
    // at z = 0.
    Position attacker{0, 0}, oppositeWeakest{kDistanceToMiddle, 0};
    float lowestHealth = std::numeric_limits<float>::max();
    for (const auto& entity :
         std::span(snapshot.m_entityInfos).first(static_cast<std::size_t>(snapshot.m_numEntityInfos))) {
      // With six players, 0, 2 and 4 are on one side. The modulo gives the side, which equals
      // `player_` because only the first player of each side is simulated.
      if (entity.playerIdx % 2 == player_ || entity.health <= 0) continue;
      // The same view as in Position: for player 0, an enemy at x = -4 has come 4 beyond the
      // middle.
      const float x = player_ == 0 ? -entity.position.x : entity.position.x;
      // Entities with a persistent id count as buildings to attack, the others as possible
      // attackers.
      const bool isOfBase = entity.persistentId != 0;
      if (!isOfBase && x > attacker.x) attacker = {x, entity.position.z};
      if (isOfBase && entity.health < lowestHealth) {
        lowestHealth = entity.health;
        oppositeWeakest.z = entity.position.z;
      }
    }
    const bool defends = behavior_ == Side::Learner && attacker.x > 0;
    // For an attacker at 5, the card goes to 8, which is 3 closer to the player's own base.
    // Rushers get here too, but never defend.
    return defends ? Position{attacker.x + kDistanceToAttacker, attacker.z} : oppositeWeakest;
  }

  // The result is one of 1000 even steps from 0 to just below the limit. It uses the generator
  // directly, since the distributions of the standard library may give different numbers on
  // different platforms.
  float RandomUpTo(float limit) { return limit * static_cast<float>(random_() % 1000) / 1000; }

  // Chooses when to play the next card, after one that was played in `frame`.
  void WaitAfter(int frame) {
    int minWaitFrames = 0;
    if (behavior_ == Side::Beginner) minWaitFrames = 180;
    if (behavior_ == Side::Learner) minWaitFrames = 90;
    // For a rusher: a card played in frame 100 reaches the field in frame 115, and the next can be
    // played from frame 116.
    nextFrame_ = frame + kDelayFrames + 1;
    // The wait is between the minimum and just under twice the minimum. For a learner that is 90
    // to 179 frames, or 3 to 6 seconds.
    if (minWaitFrames > 0)
      nextFrame_ = frame + minWaitFrames + static_cast<int>(random_() % static_cast<std::uint32_t>(minWaitFrames));
  }

  static constexpr int kDelayFrames = 15;  // from playing a card until it is on the field, the same as for clients

  const int player_;
  const Side::Behavior behavior_;
  std::mt19937 random_;  // gives the same numbers on every machine
  int nextFrame_ = 0;
};

// Returns the processor time that this program has used.
double Milliseconds() {
  timespec time{};
  // Unlike the time of day, this clock stands still while the process waits or other programs run.
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Fights one battle. Adds the processor time of each frame, in milliseconds, to `times`.
Outcome Fight(const Plan& plan, const std::string& seed, int number, std::vector<double>* times = nullptr) {
  // 18000 frames are ten minutes. A battle that reaches this limit ends the loop without a
  // victory.
  constexpr int kMaxFrames = 30 * 60 * 10;  // no battle lasts that long
  standins::BattleSetup setup{.battle = {}, .rules = kRules};
  // Names the battle, such as "battle 7", and seeds the simulated players. The same seed text and
  // number therefore give the same battle again.
  const std::string id = fmt::format("{} {}", seed, number);
  setup.battle.BattleKnobId = id;
  setup.battle.CombatStateConfigId = plan.isForSquads ? "fray" : "default";
  setup.battle.MapName = plan.maps[static_cast<std::size_t>(number) % plan.maps.size()];
  std::vector<SimulatedPlayer> simulatedPlayers;
  for (int i = 0; i < (plan.isForSquads ? 6 : 2); ++i) {
    const Side& side = plan.sides[i % 2];
    // The players who join in a battle of squads are always played by the computer, even beside a
    // beginner.
    const Side::Behavior behavior = i < 2 ? side.behavior : Side::Computer;
    // The reference is good only until the next emplace_back, which may move the players.
    Player& player = setup.battle.Players.emplace_back(side.army);
    player.Side = i % 2;
    // A watcher counts as human but gets no SimulatedPlayer below, so nobody plays its cards.
    player.Type = static_cast<int>(behavior == Side::Computer ? CombatPlayerType::PLAYER_TYPE_AI
                                                              : CombatPlayerType::PLAYER_TYPE_HUMAN);
    if (i >= 2) player.Layout.clear();  // only the first player of each side has a base
    Table<std::int32_t> buffs;
    // The levels of the commander reach the troops as a buff, so the levels in the loadout stay as
    // they are.
    buffs["all_units"] = side.skill;
    player.Buffs = BattleBuffs::Write(buffs);
    if (behavior != Side::Computer && behavior != Side::Watcher) {
      simulatedPlayers.emplace_back(i, behavior, WylCommon::HashUtils::sGenHash(id));
    }
    // Replaces the default from above. If both sides name a row, that of the second side counts,
    // because it comes last in the loop.
    if (!side.combatStateId.empty()) setup.battle.CombatStateConfigId = side.combatStateId;
    setup.isHandShuffled |= side.isHandShuffled;
  }
  if (plan.gate > 0) {
    // Taken after the loop, when the list no longer grows. Index 1 is the first player of the
    // second side, the one who has a base.
    Player& defender = setup.battle.Players[1];
    // The base follows the faction of the camp; any layout other than the kovant camp gets the
    // Tehlani base.
    defender.BaseLayout = defender.Layout == "lay_kovant_camp" ? "Kovant_Base_0" : "Tehlani_Base_0";
    defender.GateLevel = plan.gate;
  }
  Simulation::Battle battle;
  if (!setup.Prepare(battle)) return {};
  while (battle.Victory() == SimBridge::kVS_None && battle.Frame() < kMaxFrames) {
    // Cards are played before the step and always in the same order, so that a repeated battle
    // goes the same way.
    for (SimulatedPlayer& simulatedPlayer : simulatedPlayers) simulatedPlayer.Play(battle);
    // Only the step is measured, not the decisions of the simulated players. Without `times`, the
    // clock is not read at all.
    const double start = times ? Milliseconds() : 0;
    battle.Step();
    if (times) times->push_back(Milliseconds() - start);
  }
  // The modulo turns the index of a player into that of a side: a winner of 4 belongs to side 0.
  return {battle.Winner() < 0 ? -1 : battle.Winner() % 2, battle.Frame() / 30, battle.Hash()};
}

// ---- Armies

Side SideWithTroops(const Units& units, int level, const char* layout) {
  Side side;
  // Builds a list such as "tl_unit_reedbow|3,tl_unit_mossback|3,", with a comma after each troop.
  for (const std::string& unit : units) side.army.Loadout += fmt::format("{}|{},", unit, level);
  side.army.Layout = layout;
  side.army.CommanderLevel = level;
  return side;
}

Side SideOfFaction(bool isKovant, int level) {
  return isKovant ? SideWithTroops(
                        {"kovant_unit_rigger", "kovant_unit_stoker", "kovant_unit_boltgun", "kovant_unit_harpooner",
                         "kovant_unit_gnat", "kovant_unit_hauler", "kovant_unit_kite", "kovant_unit_flaregun"},
                        level, "lay_kovant_camp")
                  : SideWithTroops({"tl_unit_thornspear", "tl_unit_mudskipper", "tl_unit_reedbow", "tl_unit_netcaster",
                                    "tl_unit_dartwasp", "tl_unit_mossback", "tl_unit_gustwing", "tl_unit_emberbow"},
                                   level, "lay_tl_camp");
}

Side::Behavior ReadBehavior(std::string_view name) {
  if (name == "beginner") return Side::Beginner;
  if (name == "learner") return Side::Learner;
  if (name == "rusher") return Side::Rusher;
  if (name == "watcher") return Side::Watcher;
  // The exception ends in `main`, which prints the message and returns 1.
  throw std::invalid_argument(fmt::format("unknown kind of player {}", name));
}

// Throws if there is no such side.
Side ReadSide(std::string_view name, int level) {
  std::string_view sideName = name;
  // TakeUntil also shortens `sideName`: "beginner:town" gives the behavior "beginner" and leaves
  // "town". Without a colon, the whole name is that of the side.
  const Side::Behavior behavior =
      name.find(':') != name.npos ? ReadBehavior(engine::TakeUntil(':', sideName)) : Side::Computer;
  Side side;
  // The first match counts: a faction, then a row of WorldNPCs, of AvENPCs, a battle of the
  // campaign, and last the file of a town.
  if (sideName == "tl" || sideName == "kovant") {
    side = SideOfFaction(sideName == "kovant", level);
  } else if (const auto* camp = WorldRulesFacade::Instance().worldRules->WorldNPCs.Find(sideName)) {
    side.isHandShuffled = false;
    side.combatStateId = camp->combatStateConfig;
    standins::SetUpParticipant(side.army, *camp);
    const auto* maps = BalanceDataFacade::Instance().Section(&BalanceData::biomes).BiomeMapping.Find(camp->commanderId);
    // Without an entry, `maps` stays empty, and MakePlan falls back on its default.
    if (maps) side.maps = *maps;
  } else if (const auto* island = WorldRulesFacade::Instance().worldRules->AvENPCs.Find(sideName)) {
    side.isHandShuffled = false;
    side.combatStateId = island->combatStateConfig;
    standins::SetUpParticipant(side.army, *island);
    side.maps = {island->mapOverride};
  } else if (const auto* node = RulesFacade::Instance().rules->CampaignConfig.Find(sideName)) {
    side.isHandShuffled = false;
    side.node = node;
    side.combatStateId = CampaignEnemy::CombatStateConfigId(*node);
    side.army = CampaignEnemy::MakePlayer(*node);
    side.maps = {CampaignEnemy::MapName(*node)};
  } else {
    side.isHandShuffled = false;
    const std::string file = fmt::format("text/standins/{}.json", sideName);
    standins::SetUpParticipant(side.army, engine::ReadJson(engine::AsText(engine::Folder("content").Read(file))).value);
    // LEVEL raises a town's own levels instead of replacing them: 1 changes nothing, and 4 turns a
    // commander of level 3 into one of level 6.
    side.army.CommanderLevel += level - 1;
    std::string troops;
    for (std::string_view troop : engine::Split(side.army.Loadout, ',')) {
      std::string_view ownLevel = troop;
      const std::string_view id = engine::TakeUntil('|', ownLevel);
      // With LEVEL 4, a troop "x|3" becomes "x|6,". A troop without a readable level counts as
      // level 1.
      troops += fmt::format("{}|{},", id, engine::TextToInteger(ownLevel).value_or(1) + level - 1);
    }
    // Replaced only now, because the loop still reads the old loadout.
    side.army.Loadout = troops;
  }
  // Set at the end, because the branch for factions replaces the whole `side`.
  side.behavior = behavior;
  return side;
}

// The map comes from the argument if there is one, else from the second side, else it is PlainsA.
// Maps of the first side are not used.
Plan MakePlan(const std::string& first, const std::string& second, int level, std::string map) {
  Plan plan{{ReadSide(first, level), ReadSide(second, level)}};
  const CampaignConfig* node = plan.sides[1].node;
  // A campaign battle can prescribe the troops of the player. Only the loadout changes; the first
  // side keeps its layout and commander.
  if (node && !node->playerLoadout.empty()) plan.sides[0].army.Loadout = node->playerLoadout;
  if (!plan.sides[1].maps.empty()) plan.maps = plan.sides[1].maps;
  if (!map.empty()) plan.maps = {std::move(map)};
  return plan;
}

std::int32_t PowerOf(const Side& side, int gate) {
  Units troops;
  std::vector<std::int32_t> levels;
  WorldShared::ArmyPowerUtils::GetTroops(side.army.Loadout, 8, troops, levels);
  // Fight applies the skill as a buff, which the loadout does not show, so it has to be added
  // here.
  for (std::int32_t& level : levels) level += side.skill;
  return WorldShared::ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, troops, levels,
                                                         side.army.CommanderLevel, side.army.CommanderLevel, gate);
}

// Fills one kind of rules, the `Root`, from all files of a set. The name of each file goes along
// with its text to PopulateTable.
template <class Root>
std::shared_ptr<const Root> ReadSet(std::string_view set) {
  const auto root = std::make_shared<Root>();
  RulesHelper::Findings findings;  // ignored; tools/check reports them
  for (const auto& [name, text] : standins::JoinSet(engine::Folder("content"), set).files) {
    RulesHelper::PopulateTable(*root, text, name, &findings);
  }
  return root;
}

// ---- Comparisons

// Returns the times of all frames of some battles, sorted. Each battle is fought several times, and the shortest time
// of each frame counts, because other programs can slow a frame down.
std::vector<double> MeasureFrameTimes(const Plan& plan, int count, const std::string& seed) {
  // At most 25 battles are fought here, in addition to those that CompareSides counts.
  constexpr int kBattles = 5, kRepetitions = 5;
  std::vector<double> allTimes;
  for (int i = 0; i < std::min(count, kBattles); ++i) {
    std::vector<double> shortest;
    for (int time = 0; time < kRepetitions; ++time) {
      std::vector<double> times;
      Fight(plan, seed, i, &times);
      if (shortest.empty()) shortest = times;
      // Compares frame by frame, which works because repetitions of a battle have the same seed
      // and so the same number of frames. Times of 0.4, 0.3 and 0.9 for a frame leave 0.3.
      std::ranges::transform(shortest, times, shortest.begin(), [](double a, double b) { return std::min(a, b); });
    }
    allTimes.insert(allTimes.end(), shortest.begin(), shortest.end());
  }
  std::ranges::sort(allTimes);
  return allTimes;
}

void CompareSides(const Plan& plan, int count, const std::string& seed, bool isTimed, bool printsOnlyRow,
                  const std::string& first, const std::string& second) {
  int wins[2] = {}, ties = 0;
  std::vector<int> seconds;
  std::uint64_t hash = 0;
  for (int i = 0; i < count; ++i) {
    const Outcome outcome = Fight(plan, seed, i);
    if (outcome.winner < 0) {
      ++ties;
    } else {
      ++wins[outcome.winner];
    }
    seconds.push_back(outcome.seconds);
    // The order of the battles counts too, so the hash can only be compared between runs with the
    // same count.
    hash = hash * 31 + outcome.hash;
  }
  std::ranges::sort(seconds);
  // For 100 battles, decile(5) is element 49 of the sorted durations. Needs at least one battle,
  // which `main` ensures.
  const auto decile = [&seconds](std::size_t tenths) { return seconds[(seconds.size() - 1) * tenths / 10]; };
  const std::int32_t ownPower = PowerOf(plan.sides[0], 0);
  // Only the second side can have a gate, which adds to its power.
  const std::int32_t enemyPower = PowerOf(plan.sides[1], plan.gate);
  // The ratio is above 1 if the first side is stronger. The result may be null, and then the
  // difficulty is printed as empty text.
  const auto* difficulty =
      WorldShared::CombatUtils::GetArmyPowerDifficulty(static_cast<float>(ownPower) / static_cast<float>(enemyPower));
  // Leaves before the frames are measured, so --row makes --time pointless.
  if (printsOnlyRow) return fmt::print("{} : {} | {} s\n", wins[0], wins[1], decile(5));
  fmt::print("{} wins {}, {} wins {}, ties {}\n", first, wins[0], second, wins[1], ties);
  fmt::print("power {} against {}: {}\n", ownPower, enemyPower, difficulty ? difficulty->Id : "");
  fmt::print("seconds: shortest {}, a tenth below {}, half below {}, nine tenths below {}, longest {}\n", decile(0),
             decile(1), decile(5), decile(9), decile(10));
  if (isTimed) {
    const std::vector<double> times = MeasureFrameTimes(plan, count, seed);
    // The times are sorted: of 2000 frames, element 1980 is the one that 99 of 100 do not exceed.
    fmt::print("milliseconds of a frame: half below {:.3f}, 99 of 100 below {:.2f}, longest {:.2f}\n",
               times[times.size() / 2], times[times.size() / 100 * 99], times.back());
  }
  fmt::print("hash {:016x}\n", hash);
}

// For each troop, lets an army with three of it fight a mixed army, and prints how often it wins. The armies swap sides
// after each battle.
void CompareTroops(int count) {
  const Side mixed =
      SideWithTroops({"tl_unit_thornspear", "tl_unit_reedbow", "tl_unit_dartwasp", "tl_unit_mossback",
                      "kovant_unit_rigger", "kovant_unit_boltgun", "kovant_unit_kite", "kovant_unit_hauler"},
                     1, "lay_tl_camp");
  for (const Simulation::Kind& kind : Simulation::Rules::Read(kRules)->kinds) {
    if (!kind.Has("Unit")) continue;
    const Side testedSide = SideWithTroops({kind.id, kind.id, kind.id, "tl_unit_thornspear", "tl_unit_reedbow",
                                            "tl_unit_dartwasp", "kovant_unit_rigger", "kovant_unit_boltgun"},
                                           1, "lay_tl_camp");
    int wins = 0, decided = 0;
    for (int i = 0; i < count; ++i) {
      // Even battles put the tested army on the first side, odd ones on the second, so that an
      // advantage of one side does not count as strength of the troop.
      const int testedIndex = i % 2;
      const Plan plan = testedIndex == 0 ? Plan{{testedSide, mixed}} : Plan{{mixed, testedSide}};
      const int winner = Fight(plan, kind.id, i).winner;
      wins += winner == testedIndex;
      // Ties are left out of the total: 100 battles with 10 ties are printed as "of 90".
      decided += winner >= 0;
    }
    fmt::print("{:24} wins {} of {}\n", kind.id, wins, decided);
  }
}

}  // namespace

int main(int argumentCount, char** arguments) {
  std::vector<std::string> remainingArguments(arguments + 1, arguments + argumentCount);
  // Removes the switch wherever it stands, so that only the arguments with fixed positions remain
  // for `argument`.
  const auto takeSwitch = [&remainingArguments](std::string_view name) {
    return std::erase(remainingArguments, name) > 0;
  };
  const bool isForTroops = takeSwitch("--troops");
  const bool isForSquads = takeSwitch("--squads");
  const bool usesOtherSeed = takeSwitch("--other");
  const bool isTimed = takeSwitch("--time");
  const bool printsOnlyRow = takeSwitch("--row");
  const auto takeNumber = [&remainingArguments](std::string_view name) {
    const auto at = std::ranges::find(remainingArguments, name);
    if (at == remainingArguments.end() || at + 1 == remainingArguments.end()) return 0;
    // Read before the erasure, which invalidates `at`. Both the name and its number go: "--gate 3
    // 50 tl" leaves "50 tl".
    const int number = engine::TextToInteger(at[1]).value_or(0);
    remainingArguments.erase(at, at + 2);
    return number;
  };
  const int gate = takeNumber("--gate");
  const int skill = takeNumber("--skill");
  const auto argument = [&remainingArguments](std::size_t at, const char* defaultText) {
    return at < remainingArguments.size() ? remainingArguments[at] : defaultText;
  };
  // Text that is no number becomes 0 and so fails the check below, like a count of 0.
  const int count = engine::TextToInteger(argument(0, "100")).value_or(0);
  const int level = engine::TextToInteger(argument(3, "1")).value_or(0);
  if (count < 1 || level < 1) {
    fmt::print("{}", kUsage);
    return 2;
  }
  if (!Simulation::Rules::Read(kRules)) return 1;
  // These armies consist of fixed ids and troops from the simulation's rules, so none of the
  // tables below are read for them.
  if (isForTroops) {
    CompareTroops(count);
    return 0;
  }
  const std::string first = argument(1, "tl");
  const std::string second = argument(2, "kovant");
  try {
    // Comes before MakePlan, because ReadSide and PowerOf look into these tables through the
    // facades.
    const GameData data(ReadSet<Rules>("rules"), ReadSet<WorldRules>("world"), ReadSet<BalanceData>("balancedata"));
    // Declared after `data`, so it is destroyed first, and both last until the battles are over.
    const GameData::Use use(data);
    // Empty text lets MakePlan choose. A gate or squads need a map of their own, which then also
    // goes before the maps of the second side; with both switches, the map for squads is used.
    const char* defaultMap = "";
    if (gate > 0) defaultMap = "GroundBase_tl";
    if (isForSquads) defaultMap = "GroundFray";
    Plan plan = MakePlan(first, second, level, argument(4, defaultMap));
    plan.isForSquads = isForSquads;
    plan.gate = gate;
    plan.sides[0].skill = skill;
    // The word becomes part of each battle's id, so --other gives all battles different seeds, yet
    // the same ones in each run.
    CompareSides(plan, count, usesOtherSeed ? "other" : "battle", isTimed, printsOnlyRow, first, second);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
