// Lets the computer fight itself, to see whether battles are fair, long enough, and the same on every machine.

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "client/kernel/HashUtils.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Text.h"
#include "standins/simulation/Battle.h"
#include "standins/simulation/Rules.h"

namespace {

using Units = std::vector<std::string>;

constexpr const char* kUsage =
    "Usage: battles [COUNT] [FACTION] [FACTION] [LEVEL] [MAP]\n"
    "       battles --troops [COUNT]\n\n"
    "  COUNT      of battles; 100 otherwise\n"
    "  FACTION    of each side: tl or kovant; tl against kovant otherwise\n"
    "  LEVEL      of all who fight; 1 otherwise\n"
    "  MAP        a file of content/rules/combat/maps; PlainsA otherwise\n"
    "  --troops   how often an army wins in which three of eight cards are one troop, for each of them\n";

constexpr const char* kRules = "content/rules";

struct Side {
  Units units;
  std::string layout;
};

struct Plan {
  Side sides[2];
  int level = 1;
  std::string map = "PlainsA";
};

struct Outcome {
  int winner = -1;  // none: a tie
  int seconds = 0;
  std::uint64_t hash = 0;
};

Outcome Fight(const Plan& plan, std::string_view seed) {
  constexpr int kLongest = 30 * 60 * 10;  // frames; no battle lasts so long
  Simulation::Battle battle;
  if (!battle.LoadRules(kRules)) return {};
  battle.SetRandomSeed(WylCommon::HashUtils::sGenHash(seed));
  battle.SetMapName(plan.map);
  for (const int side : {0, 1}) battle.AddPlayer(static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI), side);
  for (const int side : {0, 1}) {
    std::string loadout;
    for (const std::string& unit : plan.sides[side].units) loadout += fmt::format("{}|{},", unit, plan.level);
    battle.InitLoadout(side, 4, loadout, true);
    battle.SetCommander(side, plan.sides[side].layout, "", plan.level, 0);
  }
  while (battle.Victory() == SimBridge::kVS_None && battle.Frame() < kLongest) battle.Step();
  return {battle.Winner(), battle.Frame() / 30, battle.Hash()};
}

Side SideOf(const std::string& faction) {
  const Units names =
      faction == "tl"
          ? Units{"thornspear", "mudskipper", "reedbow", "netcaster", "dartwasp", "mossback", "gustwing", "emberbow"}
          : Units{"rigger", "stoker", "boltgun", "harpooner", "gnat", "hauler", "kite", "flaregun"};
  Side side{{}, fmt::format("lay_{}_camp", faction)};
  for (const std::string& name : names) side.units.push_back(fmt::format("{}_unit_{}", faction, name));
  return side;
}

void CompareSides(const Plan& plan, int count, const std::string& first, const std::string& second) {
  int wins[2] = {}, ties = 0;
  std::vector<int> seconds;
  std::uint64_t hash = 0;
  for (int i = 0; i < count; ++i) {
    const Outcome outcome = Fight(plan, fmt::format("battle {}", i));
    outcome.winner < 0 ? ++ties : ++wins[outcome.winner];
    seconds.push_back(outcome.seconds);
    hash = hash * 31 + outcome.hash;
  }
  std::ranges::sort(seconds);
  const auto part = [&seconds](std::size_t tenths) { return seconds[(seconds.size() - 1) * tenths / 10]; };
  fmt::print("{} wins {}, {} wins {}, ties {}\n", first, wins[0], second, wins[1], ties);
  fmt::print("seconds: shortest {}, a tenth below {}, half below {}, nine tenths below {}, longest {}\n", part(0),
             part(1), part(5), part(9), part(10));
  fmt::print("hash {:016x}\n", hash);
}

// Each against the same mixed army, from both sides in turn.
void CompareTroops(int count) {
  const Side mixed = {{"tl_unit_thornspear", "tl_unit_reedbow", "tl_unit_dartwasp", "tl_unit_mossback",
                       "kovant_unit_rigger", "kovant_unit_boltgun", "kovant_unit_kite", "kovant_unit_hauler"},
                      "lay_tl_camp"};
  for (const Simulation::Kind& kind : Simulation::Rules::Read(kRules)->kinds) {
    if (!kind.Has("Unit")) continue;
    const Side own = {{kind.id, kind.id, kind.id, "tl_unit_thornspear", "tl_unit_reedbow", "tl_unit_dartwasp",
                       "kovant_unit_rigger", "kovant_unit_boltgun"},
                      "lay_tl_camp"};
    int wins = 0, decided = 0;
    for (int i = 0; i < count; ++i) {
      const Plan plan = i % 2 ? Plan{{mixed, own}} : Plan{{own, mixed}};
      const int winner = Fight(plan, fmt::format("{} {}", kind.id, i)).winner;
      wins += winner == i % 2;
      decided += winner >= 0;
    }
    fmt::print("{:24} wins {} of {}\n", kind.id, wins, decided);
  }
}

}  // namespace

int main(int argumentCount, char** arguments) {
  Units given(arguments + 1, arguments + argumentCount);
  const bool isForTroops = !given.empty() && given[0] == "--troops";
  if (isForTroops) given.erase(given.begin());
  const auto text = [&given](std::size_t at, const char* usual) { return at < given.size() ? given[at] : usual; };
  const int count = engine::TextToInteger(text(0, "100")).value_or(0);
  const int level = engine::TextToInteger(text(3, "1")).value_or(0);
  if (count < 1 || level < 1) return fmt::print("{}", kUsage), 2;
  if (!Simulation::Rules::Read(kRules)) return 1;
  if (isForTroops) return CompareTroops(count), 0;
  const std::string first = text(1, "tl"), second = text(2, "kovant");
  CompareSides({{SideOf(first), SideOf(second)}, level, text(4, "PlainsA")}, count, first, second);
}
