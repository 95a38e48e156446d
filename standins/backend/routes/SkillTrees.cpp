// Research: the skill trees, the player's progress in them, and the one research that can run at a time.

#include <algorithm>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/core/data/StringUtil.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/ResearchRules.h"
#include "client/rules/goods/Prices.h"
#include "client/sdk/rewards/SkillTreesDB.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Hux::Zentro::RedeemerItem;
using Hux::Zentro::SkillTreeNodeLevel;

// Holds one set of trees for all players. `TreesFor` writes a player's progress into it, so flags
// such as `unlocked` and `active` are those of the player who was applied last. Pointers to levels
// are kept across calls and compared by `IsRunning`, so updating progress must not move the
// levels.
class ResearchCatalog : public Service {
 public:
  void Load(Call& call) override {
    if (!list.IsNull()) return;  // the file never changes
    list = ReadTable(call.package, "text/standins/skilltrees.json");
    trees_.AddSkillTrees(list);
  }

  // Returns the trees with a player's progress. The next call replaces this progress.
  const Hux::Zentro::SkillTreesDB& TreesFor(const Json& progress) {
    trees_.FullProgressionUpdate(progress);
    return trees_;
  }

  Json list;  // as sent to clients

 private:
  Hux::Zentro::SkillTreesDB trees_;
};

// This and `ResearchOf` return the table inside the player's account and add it if it is missing.
// Setting a value on the result changes the account, so anything sent to clients is copied first.
Json TreeProgressOf(const Call& call) { return FindOrAddTable(call.player, "account.skilltrees.progression"); }
Json ResearchOf(const Call& call) { return FindOrAddTable(call.player, "account.noxskilltrees"); }

std::vector<RedeemerObject> ToGoods(const std::vector<RedeemerItem>& items) {
  std::vector<RedeemerObject> goods;
  for (const RedeemerItem& item : items) goods.push_back({item.Type, item.Data, item.Quantity});
  return goods;
}

// A level of a node, as named in requests, with the player's progress.
struct ResearchLevel {
  // Requests can name anything, so check `level` before using it. The names and number are kept
  // even if the level doesn't exist.
  std::string tree, node;
  std::int32_t number = 0;
  const SkillTreeNodeLevel* level = nullptr;     // null if there is no such level
  const SkillTreeNodeLevel* previous = nullptr;  // the previous level of the same node
};

ResearchLevel FindResearch(Call& call, std::string tree, std::string node, std::int32_t number) {
  const Hux::Zentro::SkillTreesDB& trees = call.Get<ResearchCatalog>().TreesFor(TreeProgressOf(call));
  // The parameters are moved from here; use the fields of `research` below.
  ResearchLevel research{.tree = std::move(tree), .node = std::move(node), .number = number};
  const auto found = trees.GetSkillTree(research.tree);
  const auto matches = [&](const auto& each) { return each->id == research.node; };
  // Levels are looked up by node alone, so a node of another tree would be found too. This check
  // makes sure that the node belongs to the named tree, since progress is stored under the tree's
  // name.
  if (!found || std::ranges::none_of(found->nodes, matches)) return research;
  research.level = trees.GetNodeLevelDetails(research.node, number);
  research.previous = trees.GetNodeLevelDetails(research.node, number - 1);
  return research;
}

// Expects `tree/node/level`. A level that isn't a number becomes 0, and any other count of parts
// gives an empty result whose null `level` makes the callers refuse.
ResearchLevel RequestedResearch(Call& call) {
  const std::vector<std::string> parts = Hux::StringUtil::Split(call.pathSuffix, '/');
  return parts.size() == 3
             ? FindResearch(call, parts[0], parts[1], engine::TextToInteger<std::int32_t>(parts[2]).value_or(0))
             : ResearchLevel();
}

// Returns the research that is running.
ResearchLevel RunningResearch(Call& call) {
  const Json timer = ResearchOf(call)["finalize_timer"];
  return FindResearch(call, Dot::String("treeId", timer), Dot::String("nodeId", timer), Dot::Integer("level", timer));
}

// `ts` is the start, so a start at 1000 with a duration of 600 leaves 150 seconds at 1450. The
// result is negative once the time is over. Buffs are applied anew at each call, so a change in
// them also affects research that is already running. `research.level` must not be null.
std::int64_t SecondsLeft(Call& call, const ResearchLevel& research) {
  const std::int32_t duration = ResearchRules::DurationWithBuffs(research.level->duration, Facts(call), call.NowMS());
  return Dot::Long("finalize_timer.ts", ResearchOf(call)) + duration - call.Now();
}

void SendResearch(Call& call) {
  Json research = Json::Table();
  // Without running research the key is left out rather than sent as null.
  if (const Json& timer = ResearchOf(call)["finalize_timer"]; !timer.IsNull()) research.Set("finalize_timer", timer);
  call.result = Json::Table({{"progression", TreeProgressOf(call)}, {"skilltrees", research}}).DeepCopy();
}

// ---- Research

bool HasTechBuilding(Call& call, std::int32_t level) {
  const Facts player(call);
  return std::ranges::any_of(player.Buildings(), [&](const PlayerFacts::Building& each) {
    // A required level of 0 still demands one such building, because the minimum is 1.
    return each.config->BuildingClass == BuildingConfig::TECH && each.config->Level >= std::max(level, 1);
  });
}

// With `buyMissing`, pearls pay for missing coins if coins are for sale. The player must have all other goods.
bool PayFor(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing) {
  // Coins are skipped because pearls can cover them. All else is checked before `Pay`, so a cost
  // of 100 coins and 50 wood is refused with 40 wood, and nothing is taken.
  const auto hasIt = [&](const RedeemerObject& cost) {
    return cost.data == "sc" || CountGoods(call, cost.data) >= cost.quantity;
  };
  return (!buyMissing || std::ranges::all_of(costs, hasIt)) && Pay(call, costs, buyMissing);
}

void BeginResearch(Call& call) {
  const ResearchLevel research = RequestedResearch(call);
  const SkillTreeNodeLevel* level = research.level;
  // Level 1 has no predecessor; a higher level needs the previous one to be finished, not just
  // started. A timer that is already set refuses the request, which keeps research to one at a
  // time.
  const bool canBegin =
      level && !level->unlocked && (research.number == 1 || (research.previous && research.previous->active)) &&
      !level->IsMissingRequiredNodeLevels(call.Get<ResearchCatalog>().TreesFor(TreeProgressOf(call))) &&
      ResearchOf(call)["finalize_timer"].IsNull() && HasTechBuilding(call, level->buildingLevel);
  // Payment comes last because it takes goods: after it, nothing may refuse. The order also keeps
  // `level` from being used while null.
  if (!canBegin || !PayFor(call, ToGoods(level->unlockCost), Dot::Bool("buyMissingSC", call.data))) {
    return call.Refuse();
  }
  // A level is marked as unlocked when its research starts and as active only in `FinishResearch`.
  // Until then, the mark prevents paying for it twice.
  FindOrAddTable(call.player, "account.skilltrees.progression.unlocked." + research.node + ".levels")
      .Set(std::to_string(research.number), /*value=*/true);
  ResearchOf(call).Set(
      "finalize_timer",
      Json::Table(
          {{"treeId", research.tree}, {"nodeId", research.node}, {"level", research.number}, {"ts", call.Now()}}));
  SendResearch(call);
}

bool IsRunning(Call& call, const ResearchLevel& research) {
  const ResearchLevel runningLevel = RunningResearch(call);
  // Both lookups point into the same catalog, so equal pointers mean the same node and level.
  return research.level && research.level == runningLevel.level && research.tree == runningLevel.tree;
}

// Callers must have checked that this research is running and that its time is over or paid for.
// Removing the timer is what lets the next research begin.
void FinishResearch(Call& call, const ResearchLevel& research) {
  FindOrAddTable(call.player, "account.skilltrees.progression.treeStates." + research.tree + ".nodes." + research.node +
                                  "." + std::to_string(research.number))
      .Set("a", /*value=*/true);
  ResearchOf(call).Remove("finalize_timer");
  GiveBuffs(call, ToGoods(research.level->grants), 0, research.node);
  SendResearch(call);
}

void ActivateResearch(Call& call) {
  const ResearchLevel research = RequestedResearch(call);
  if (research.level && research.level->active) return SendResearch(call);  // the second of two quick taps
  // Clients may be slightly ahead of the server's clock, so a small remainder is accepted.
  // `IsRunning` must come first, since `SecondsLeft` needs a level.
  if (!IsRunning(call, research) || SecondsLeft(call, research) > kMaxClockDifferenceMS / 1000) return call.Refuse();
  FinishResearch(call, research);
}

void RushResearch(Call& call) {
  const ResearchLevel research = RequestedResearch(call);
  if (!IsRunning(call, research)) return call.Refuse();
  // Overdue research has a negative remainder, which must not reach the price calculation.
  const auto secondsLeft = static_cast<std::int32_t>(std::max<std::int64_t>(SecondsLeft(call, research), 0));
  const std::int32_t price =
      Prices::OfSpeedup(secondsLeft, RushCost::RushCostType::LearningTech, Facts(call), call.NowMS());
  if (!Pay(call, {{"res", "hc", price}})) return call.Refuse();
  FinishResearch(call, research);
}

void ShortenResearch(Call& call) {
  const std::vector<std::string> parts = Hux::StringUtil::Split(call.pathSuffix, '/');
  const ResearchLevel runningLevel = RunningResearch(call);
  // The path is `node/item` here, without a tree. This check must come before `parts[1]` is used.
  if (parts.size() != 2 || !runningLevel.level || parts[0] != runningLevel.node) return call.Refuse();
  const ConsumableConfigData* item = WorldRulesFacade::Instance().GetConsumableConfigData(parts[1]);
  const std::int32_t skipped = item ? ResearchRules::SpeedupSeconds(*item) : 0;
  const Json order = Json::Table({{"itemId", parts[1]}, {"needsBuy", Dot::Bool("needsBuy", call.data)}});
  // The item is paid for last, so none is lost if it is unknown, skips no time or the research is
  // already done.
  if (skipped < 1 || SecondsLeft(call, runningLevel) <= 0 || !PayForItem(call, order)) return call.Refuse();
  Json timer = ResearchOf(call)["finalize_timer"];
  // Moving the start back shortens the wait: with a start at 1000 and 300 seconds skipped, it
  // becomes 700. The start may move so far that the remainder is negative, which just means ready.
  timer.Set("ts", Dot::Long("ts", timer) - skipped);
  SendResearch(call);
}

// ---- Queries

void ListTrees(Call& call) {
  // The copy keeps this player's progress out of the catalog, which all players share.
  call.result = call.Get<ResearchCatalog>().list.DeepCopy();
  call.result.Set("progression", TreeProgressOf(call).DeepCopy());
}

const Routes routes({{"DATA skilltrees",
                      [](Call& call) {
                        call.result.Set("skilltrees", Json::Table({{"st_status", 1}}));
                      }},
                     {"GET /skilltrees/skilltrees-list", ListTrees},
                     {"GET /noxskilltrees/fetch", [](Call& call) { call.result = ResearchOf(call).DeepCopy(); }},
                     {"POST /noxskilltrees/unlock-node-level/*", BeginResearch},
                     {"POST /noxskilltrees/activate-node-level/*", ActivateResearch},
                     {"POST /noxskilltrees/rush-finalize/*", RushResearch},
                     {"POST /noxskilltrees/reduce-finalize/*", ShortenResearch}});

}  // namespace
}  // namespace standins
