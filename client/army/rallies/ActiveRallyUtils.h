#pragma once

#include <memory>

#include "client/rules/world/ActiveRallyData.h"
#include "client/world/data/ClientContinentContext.h"

// What a rally of the player's alliance is doing, and what the player can do about it. Its leader is an army, or the
// base or site that is being defended.
struct ActiveRallyUtils {
  using Context = ClientContinentContext;
  using Rally = WorldShared::ActiveRallyData;
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  enum class ActiveRallyState {
    None,
    Moving,
    Harvesting,
    Outpost,
    Combat,
    PendingAttack,   // an enemy rally is gathering against the leader
    IncomingAttack,  // an enemy is on the way to the leader
    Defending,
    Queued,  // waits until other groups have fought
  };
  enum class ActionButtonState { Join, SpeedUp, Leave, Launch, Members, Watch, Reinforce };

  static bool IsBaseDefense(const Rally& rally);
  static bool IsSSNode(const Rally& rally);  // whether it defends a sacred site or a control point
  static bool CanReinforce(const Rally& rally);
  static bool IsAtOutpost(const Context& context, const WorldShared::EntityData& leader);

  // Returns the approaching enemy that will arrive first. Null if there is none, or if `entity` is a caravan.
  static Entity GetIncomingAttacker(const Context& context, const Rally& rally, const WorldShared::EntityData* entity);
  // Returns an enemy whose rally is gathering against the leader, or null.
  static Entity GetPendingAttacker(const Context& context, const Rally& rally);

  static ActiveRallyState GetActiveRallyState(const Context& context, const Rally& rally, Entity& attacker);
  // Returns the action for a rally that has set out. `localEntity`: the player's army in the rally, or null.
  static ActionButtonState GetActiveActionButtonState(const Rally& rally, const Entity& localEntity,
                                                      ActiveRallyState rallyState);
  // Returns the action for a rally that can still be joined. `localEntity`: the player's army in the rally, or null.
  static ActionButtonState GetActionButtonState(const Rally& rally, const Entity& localEntity);
  static void ExplainRefusedLaunch(const Rally& rally);
};
