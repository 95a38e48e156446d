/*
 * Predicts what a trip to a place found by a search would bring the player, and prepares scene
 * models for display among widgets. The commander chosen by GetBestCommanderForTarget can be
 * passed on to the functions for travel time and rewards, which give an empty result when it is
 * null. Fights are described by a TargetInfo that starts out the same for each function and is
 * then adjusted. Apart from the number of the GUI layer, nothing is kept between calls.
 */
#include "client/world/finder/FinderUtils.h"

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/loot/ClientCombatRewardUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/scene/Layers.h"

namespace Finder {

using ArmySelect::TargetInfo;

void FinderUtils::UpdateForUI(engine::SceneObject* anchor) {
  if (!anchor) return;
  // The layer is looked up once, on the first call with an anchor, and reused after that.
  static const int gui = engine::layers::Find("GUI");
  Hux::Util::SetLayerRecursive(anchor, gui);
  UIUtils::SetChildrenShadersToUIMode(*anchor, false);
  UIUtils::SetChildrenWithTagActive(anchor, "WMDirt", /*active=*/false);
}

// Starts as a plain attack on whatever the search found. GetBestCommanderForTarget changes the
// type for a harvest, and GetFightPvPTokenAmount drops the object.
static TargetInfo MakeAttackTarget(const FinderUtils::SearchResult& found) {
  TargetInfo target;
  target.type = ArmySelect::TargetType::Attack;
  target.pos = found.hexPos;
  target.entity = found.entityData;
  target.obj = found.objectData;
  return target;
}

FinderUtils::Commander FinderUtils::GetBestCommanderForTarget(const Context& context, const SearchResult& found) {
  const auto& object = found.objectData;
  // Past this check, a result without an entity must have an object, which the next lines rely on
  // when they read its type and config id.
  if (!object && !found.entityData) return nullptr;
  TargetInfo target = MakeAttackTarget(found);
  // An army at the place turns the visit into a fight, even if the object below it can be
  // harvested.
  const bool isHarvest = !found.entityData && object->type == WorldShared::ObjectType::Harvestable;
  if (isHarvest) target.type = ArmySelect::TargetType::Harvest;
  const auto commanders = isHarvest ? ClientCommanderUtils::GetValidCommandersForTargetId(object->configId)
                                    : ClientCommanderUtils::GetValidCommandersForAction("Attack");
  if (!commanders.empty()) {
    const auto rankedCommanders = ArmySelectUtils::SortAndRecommendCommanders(&context, commanders, target);
    // The ranking puts its recommendation first. The list must not be empty here, hence the check
    // on the candidates above.
    return LocalPlayerUtils::GetCommanderById(rankedCommanders.front().commanderId);
  }
  const GlobalValues::Info& numbers = BalanceDataFacade::Instance().global_values();
  // Only a harvest falls back to the default commander, and only if the rules give both an id and
  // a level. For a fight without a valid commander the result is null, so travel time and rewards
  // stay empty.
  if (!isHarvest || numbers.FinderDefaultCommander.empty() || numbers.FinderDefaultCommanderLv == 0) return nullptr;
  auto defaultCommander = std::make_shared<CommanderData>();
  defaultCommander->commanderId = numbers.FinderDefaultCommander;
  defaultCommander->level = numbers.FinderDefaultCommanderLv;
  return defaultCommander;
}

// The trip is measured from the home base in a straight line, with the commander's buffed speed.
// Without a commander or a home base the text is empty.
std::string FinderUtils::GetTravelTimeText(const Context& context, const SearchResult& found,
                                           const CommanderData* commander) {
  const auto home = context.GetHomeBaseEntity();
  if (!commander || !home) return {};
  const float speed = ClientCommanderUtils::GetBuffedCommanderMoveSpeed(*commander).BuffedValue;
  const float distance = WorldShared::HexUtils::GetStraightLineDistance(home->pos.next, found.hexPos, {0, 0});
  const float seconds = WorldShared::MovementUtils::GetTravelTimeSeconds(speed, distance);
  // Converting a float that doesn't fit into an int32 directly would be undefined behaviour, so
  // the value goes through Saturate first.
  return TimeUtils::GameFormatSeconds(engine::Saturate<std::int32_t>(double{seconds}));
}

// Returns a copy, because the callers pass a temporary list that is gone once their statement
// ends.
static std::optional<RedeemerObject> FindReward(const std::vector<RedeemerObject>& rewards, std::string_view item) {
  const RedeemerObject* reward = engine::Find(rewards, item, &RedeemerObject::data);
  return reward ? std::optional(*reward) : std::nullopt;
}

std::optional<RedeemerObject> FinderUtils::GetCombatMarks(const Context& context, const SearchResult& found,
                                                          const CommanderData* commander) {
  const auto* deck = commander ? LocalPlayerUtils::GetDeck(commander->commanderId, ArmyUtils::DefaultArmyId) : nullptr;
  if (!deck) return std::nullopt;
  return FindReward(ClientCombatRewardUtils::CalcRewards(context, MakeAttackTarget(found), nullptr, commander, *deck),
                    "markWarrior");
}

std::optional<RedeemerObject> FinderUtils::GetFightPvPTokenAmount(const Context& context, const SearchResult& found,
                                                                  const CommanderData* commander) {
  const auto* deck = commander ? LocalPlayerUtils::GetDeck(commander->commanderId, ArmyUtils::DefaultArmyId) : nullptr;
  // A deck is needed to work out the player's own power, and an entity to work out the enemy's.
  if (!deck || !found.entityData) return std::nullopt;
  TargetInfo target = MakeAttackTarget(found);
  target.obj = nullptr;  // the target of the attack is the army, not what it harvests
  const std::int32_t ownPower = ArmySelectUtils::GetLocalArmyPower(*commander, *deck, target);
  const std::int32_t enemyPower =
      WorldShared::ArmyPowerUtils::GetArmyPower(context, *found.entityData, LocalPlayerUtils::EntityFaction());
  const auto towers = ArmySelectUtils::GetTowerLevels(context, target);
  return FindReward(ArmySelectUtils::GetDisplayableCombatRewards(ownPower, enemyPower, towers, /*isNPC=*/false,
                                                                 /*isRally=*/false, nullptr),
                    "cpvp");
}

bool FinderUtils::CanFindStealTargets() {
  // The minimum itself is enough: with a minimum of 10, level 10 passes and level 9 does not.
  return LocalPlayerUtils::GetHomeBaseStrongholdLevel() >=
         BalanceDataFacade::Instance().global_values().MinLevelForStealFinder;
}

bool FinderUtils::HasMultipleDefenders(const WorldShared::EntityData& entity) {
  // An army without group data counts as a single defender, and so does a group with one
  // participant.
  return entity.groupData && entity.groupData->participants.size() > 1;
}

const BuildingConfig* FinderUtils::GetFirstCollectorGrantingItem(const std::string& itemId) {
  // Which buildings grant the item depends on the player's faction. The first one in the list from
  // the rules stands for all of them.
  const auto& makers = RulesFacade::Instance().GetItemHarvestSources(itemId, LocalPlayerUtils::Faction());
  return makers.empty() ? nullptr : makers.front();
}

}  // namespace Finder
