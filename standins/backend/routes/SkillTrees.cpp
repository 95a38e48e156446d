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

class LoreBook : public Service {
 public:
  void Load(Call& call) override {
    if (!list.IsNull()) return;  // the file never changes
    list = ReadTable(call.package, "text/standins/skilltrees.json");
    trees_.AddSkillTrees(list);
  }

  // Returns the trees with a player's progress, which they show until the next call.
  const Hux::Zentro::SkillTreesDB& TreesFor(const Json& progress) {
    trees_.FullProgressionUpdate(progress);
    return trees_;
  }

  Json list;  // as sent to clients

 private:
  Hux::Zentro::SkillTreesDB trees_;
};

Json TreeProgressOf(const Call& call) { return TableAt(call.player, "account.skilltrees.progression"); }
Json ResearchOf(const Call& call) { return TableAt(call.player, "account.noxskilltrees"); }

std::vector<RedeemerObject> ToGoods(const std::vector<RedeemerItem>& items) {
  std::vector<RedeemerObject> goods;
  for (const RedeemerItem& item : items) goods.push_back({item.Type, item.Data, item.Quantity});
  return goods;
}

// A level of a node, as named in requests, with the player's progress.
struct ResearchLevel {
  std::string tree, node;
  std::int32_t number = 0;
  const SkillTreeNodeLevel* level = nullptr;   // null if there is no such level
  const SkillTreeNodeLevel* before = nullptr;  // the previous level of the same node
};

ResearchLevel FindLesson(Call& call, std::string tree, std::string node, std::int32_t number) {
  const Hux::Zentro::SkillTreesDB& trees = call.Get<LoreBook>().TreesFor(TreeProgressOf(call));
  ResearchLevel lesson{.tree = std::move(tree), .node = std::move(node), .number = number};
  const auto found = trees.GetSkillTree(lesson.tree);
  const auto matches = [&](const auto& each) { return each->id == lesson.node; };
  if (!found || std::ranges::none_of(found->nodes, matches)) return lesson;
  lesson.level = trees.GetNodeLevelDetails(lesson.node, number);
  lesson.before = trees.GetNodeLevelDetails(lesson.node, number - 1);
  return lesson;
}

ResearchLevel AskedFor(Call& call) {
  const std::vector<std::string> parts = Hux::StringUtil::Split(call.rest, '/');
  return parts.size() == 3
             ? FindLesson(call, parts[0], parts[1], engine::TextToInteger<std::int32_t>(parts[2]).value_or(0))
             : ResearchLevel();
}

// Returns the research that is running.
ResearchLevel Running(Call& call) {
  const Json timer = ResearchOf(call)["finalize_timer"];
  return FindLesson(call, Dot::String("treeId", timer), Dot::String("nodeId", timer), Dot::Integer("level", timer));
}

std::int64_t SecondsLeft(Call& call, const ResearchLevel& lesson) {
  const std::int32_t duration = ResearchRules::Duration(lesson.level->duration, Facts(call), call.NowMS());
  return Dot::Long("finalize_timer.ts", ResearchOf(call)) + duration - call.Now();
}

void SendResearch(Call& call) {
  Json research = Json::Table();
  if (const Json& timer = ResearchOf(call)["finalize_timer"]; !timer.IsNull()) research.Set("finalize_timer", timer);
  call.result = Json::Table({{"progression", TreeProgressOf(call)}, {"skilltrees", research}}).DeepCopy();
}

// ---- Research

bool HasHall(Call& call, std::int32_t level) {
  const Facts player(call);
  return std::ranges::any_of(player.Buildings(), [&](const PlayerFacts::Building& each) {
    return each.config->BuildingClass == BuildingConfig::TECH && each.config->Level >= std::max(level, 1);
  });
}

// With `buyMissing`, pearls pay for missing coins if coins are for sale. The player must have all other goods.
bool PayFor(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing) {
  const auto hasIt = [&](const RedeemerObject& cost) {
    return cost.data == "sc" || CountGoods(call, cost.data) >= cost.quantity;
  };
  return (!buyMissing || std::ranges::all_of(costs, hasIt)) && Pay(call, costs, buyMissing);
}

void BeginResearch(Call& call) {
  const ResearchLevel lesson = AskedFor(call);
  const SkillTreeNodeLevel* level = lesson.level;
  const bool canBegin = level && !level->unlocked && (lesson.number == 1 || (lesson.before && lesson.before->active)) &&
                        !level->IsMissingRequiredNodeLevels(call.Get<LoreBook>().TreesFor(TreeProgressOf(call))) &&
                        ResearchOf(call)["finalize_timer"].IsNull() && HasHall(call, level->buildingLevel);
  if (!canBegin || !PayFor(call, ToGoods(level->unlockCost), Dot::Bool("buyMissingSC", call.data))) {
    return call.Refuse();
  }
  TableAt(call.player, "account.skilltrees.progression.unlocked." + lesson.node + ".levels")
      .Set(std::to_string(lesson.number), true);
  ResearchOf(call).Set(
      "finalize_timer",
      Json::Table({{"treeId", lesson.tree}, {"nodeId", lesson.node}, {"level", lesson.number}, {"ts", call.Now()}}));
  SendResearch(call);
}

bool IsRunning(Call& call, const ResearchLevel& lesson) {
  const ResearchLevel runningLevel = Running(call);
  return lesson.level && lesson.level == runningLevel.level && lesson.tree == runningLevel.tree;
}

void Finish(Call& call, const ResearchLevel& lesson) {
  TableAt(call.player, "account.skilltrees.progression.treeStates." + lesson.tree + ".nodes." + lesson.node + "." +
                           std::to_string(lesson.number))
      .Set("a", true);
  ResearchOf(call).Remove("finalize_timer");
  GiveBuffs(call, ToGoods(lesson.level->grants), 0, lesson.node);
  SendResearch(call);
}

void PutToUse(Call& call) {
  const ResearchLevel lesson = AskedFor(call);
  if (lesson.level && lesson.level->active) return SendResearch(call);  // the second of two quick taps
  if (!IsRunning(call, lesson) || SecondsLeft(call, lesson) > kMaxClockDifference / 1000) return call.Refuse();
  Finish(call, lesson);
}

void Rush(Call& call) {
  const ResearchLevel lesson = AskedFor(call);
  if (!IsRunning(call, lesson)) return call.Refuse();
  const auto secondsLeft = static_cast<std::int32_t>(std::max<std::int64_t>(SecondsLeft(call, lesson), 0));
  const std::int32_t price =
      Prices::OfSpeedup(secondsLeft, RushCost::RushCostType::LearningTech, Facts(call), call.NowMS());
  if (!Pay(call, {{"res", "hc", price}})) return call.Refuse();
  Finish(call, lesson);
}

void Shorten(Call& call) {
  const std::vector<std::string> parts = Hux::StringUtil::Split(call.rest, '/');
  const ResearchLevel runningLevel = Running(call);
  if (parts.size() != 2 || !runningLevel.level || parts[0] != runningLevel.node) return call.Refuse();
  const ConsumableConfigData* item = WorldRulesFacade::Instance().GetConsumableConfigData(parts[1]);
  const std::int32_t skipped = item ? ResearchRules::SkippedBy(*item) : 0;
  const Json order = Json::Table({{"itemId", parts[1]}, {"needsBuy", Dot::Bool("needsBuy", call.data)}});
  if (skipped < 1 || SecondsLeft(call, runningLevel) <= 0 || !PayForItem(call, order)) return call.Refuse();
  Json timer = ResearchOf(call)["finalize_timer"];
  timer.Set("ts", Dot::Long("ts", timer) - skipped);
  SendResearch(call);
}

// ---- Queries

void ListTrees(Call& call) {
  call.result = call.Get<LoreBook>().list.DeepCopy();
  call.result.Set("progression", TreeProgressOf(call).DeepCopy());
}

const Routes routes({{"DATA skilltrees",
                      [](Call& call) {
                        call.result.Set("skilltrees", Json::Table({{"st_status", 1}}));
                      }},
                     {"GET /skilltrees/skilltrees-list", ListTrees},
                     {"GET /noxskilltrees/fetch", [](Call& call) { call.result = ResearchOf(call).DeepCopy(); }},
                     {"POST /noxskilltrees/unlock-node-level/*", BeginResearch},
                     {"POST /noxskilltrees/activate-node-level/*", PutToUse},
                     {"POST /noxskilltrees/rush-finalize/*", Rush},
                     {"POST /noxskilltrees/reduce-finalize/*", Shorten}});

}  // namespace
}  // namespace standins
