// Lets the computer fight itself, to see whether a battle is fair, long enough, and the same on every machine.

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "client/kernel/HashUtils.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Text.h"
#include "standins/simulation/Battle.h"

namespace {

constexpr const char* kUsage =
    "Usage: battles [COUNT] [FACTION] [FACTION] [LEVEL] [MAP]\n"
    "  COUNT     of battles; 100 otherwise\n"
    "  FACTION   of each side: tl or kovant; tl against kovant otherwise\n"
    "  LEVEL     of all who fight; 1 otherwise\n"
    "  MAP       a file of content/rules/combat/maps; PlainsA otherwise\n"
    "It reads the rules in content/rules.\n";

// 18000 frames are ten minutes, at 30 frames per second.
constexpr int kLongest = 30 * 60 * 10;  // frames; no battle lasts so long

// The units are named without their faction; AddArmy puts it in front.
struct Army {
  std::string faction;
  std::vector<std::string> units;
};

Army ArmyOf(const std::string& faction) {
  if (faction == "tl") {
    return {faction,
            {"thornspear", "mudskipper", "reedbow", "netcaster", "dartwasp", "mossback", "gustwing", "emberbow"}};
  }
  return {faction, {"rigger", "stoker", "boltgun", "harpooner", "gnat", "hauler", "kite", "flaregun"}};
}

void AddArmy(Simulation::Battle& battle, int player, const Army& army, int level) {
  std::string loadout;
  // For tl at level 3, the text begins with "tl_unit_thornspear|3,tl_unit_mudskipper|3," and also
  // ends with a comma.
  for (const std::string& unit : army.units) loadout += fmt::format("{}_unit_{}|{},", army.faction, unit, level);
  battle.InitLoadout(player, 4, loadout, true);
  battle.SetCommander(player, fmt::format("lay_{}_camp", army.faction), "", level, 0);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> given(arguments + 1, arguments + count);
  const auto text = [&given](std::size_t at, const char* usual) { return at < given.size() ? given[at] : usual; };
  const auto battles = engine::TextToInteger(text(0, "100")), level = engine::TextToInteger(text(3, "1"));
  const Army armies[] = {ArmyOf(text(1, "tl")), ArmyOf(text(2, "kovant"))};
  // Only text that is no number leads here. A count of 0 passes, fights nothing, and ends at the
  // check for empty `seconds`.
  if (!battles || !level) {
    fmt::print("{}", kUsage);
    return 2;
  }

  int wins[2] = {}, ties = 0;
  std::vector<int> seconds;
  std::uint64_t hash = 0;
  for (int i = 0; i < *battles; ++i) {
    // Each battle starts from a new object, so nothing carries over from the one before.
    Simulation::Battle battle;
    if (!battle.LoadRules("content/rules")) return 1;
    // The seed depends only on the number of the battle, so battle 7 has the same seed in each run
    // and on each machine.
    battle.SetRandomSeed(WylCommon::HashUtils::sGenHash(fmt::format("battle {}", i)));
    battle.SetMapName(text(4, "PlainsA"));
    for (const int side : {0, 1}) battle.AddPlayer(static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI), side);
    for (const int side : {0, 1}) AddArmy(battle, side, armies[side], *level);
    while (battle.Victory() == SimBridge::kVS_None && battle.Frame() < kLongest) battle.Step();
    // A negative winner means a tie.
    battle.Winner() < 0 ? ++ties : ++wins[battle.Winner()];
    seconds.push_back(battle.Frame() / 30);
    // The factor makes the order of the battles count, not just their sum. Overflow wraps around,
    // which is well defined for unsigned numbers.
    hash = hash * 31 + battle.Hash();
  }
  std::ranges::sort(seconds);
  // `part` subtracts 1 from the size and needs at least one element.
  if (seconds.empty()) return 0;
  // With 100 battles, part(5) is element 99 * 5 / 10 = 49 of the sorted times, and part(10) is the
  // last one, 99.
  const auto part = [&seconds](std::size_t tenths) { return seconds[(seconds.size() - 1) * tenths / 10]; };
  fmt::print("{} wins {}, {} wins {}, ties {}\n", armies[0].faction, wins[0], armies[1].faction, wins[1], ties);
  fmt::print("seconds: shortest {}, a tenth below {}, half below {}, nine tenths below {}, longest {}\n", part(0),
             part(1), part(5), part(9), part(10));
  // Equal arguments and rules should give the same number on two machines; if not, some battle
  // went differently.
  fmt::print("hash {:016x}\n", hash);
}
