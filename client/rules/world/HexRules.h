#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// What armies do on the hexes that they enter.
struct HexRules {
  // When an order is judged: before the march or on arrival.
  enum class HexOutcomeLocation { MoveStart, MoveComplete };

  static EntityEnteredHexOutcome GetEnteredHexOutcome(const ContinentContext& context, EntityData& entity,
                                                      HexPos enteredPos, HexOutcomeLocation location);
  static bool IsOpenForBattle(const EntityData& site);  // whether a sacred site or control point can be fought over now
  static bool IsCombatOutcome(EntityEnteredHexOutcome outcome);
  // Whether another group of the entity's alliance is on the hex.
  static bool IsAllianceInvolvedAt(const ContinentContext& context, const EntityData& arrivingEntity, HexPos targetPos);
  // Whether a player is on both sides.
  static bool HasOverlappingParticipants(const EntityData& entityA, const EntityData& entityB);
  static bool IsOrHasUID(const EntityData& entity, std::int64_t uid);

  static void GetMoveTargetId(const ContinentContext& context, const EntityData& entity, HexPos targetPos,
                              std::string& id, MoveTargetType& type);

  // Returns the first defender of the hex: the base if there is one. Null if nobody defends it.
  static std::shared_ptr<EntityData> GetFirstDefendingEntity(const ContinentContext& context,
                                                             const EntityData& attacker, HexPos targetHex);
  static std::shared_ptr<EntityData> GetFirstDefendingEntity(const ContinentContext& context, std::int64_t attackerUID,
                                                             std::int64_t attackerAID, HexPos targetHex);
  static std::shared_ptr<EntityData> GetBestDefendingArmy(const ContinentContext& context, const EntityData& attacker,
                                                          HexPos targetHex);

  // Returns the action that a commander must be capable of on the hex: "Attack", "Encamp", or the faction's type of
  // harvest. `toIgnore` is the arriving entity, which may already be on the hex.
  static std::string GetAction(const ContinentContext& context, HexPos targetPos, EntityFaction faction,
                               const EntityData* toIgnore = nullptr);
  static bool CanCommanderPerformAction(std::string_view commanderId, std::string_view action);
};

}  // namespace WorldShared
