#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// What armies do on the hexes that they enter.
struct HexRules {
  // When an order is judged: before the march or on arrival.
  enum class HexOutcomeLocation { MoveStart, MoveComplete };

  static EntityEnteredHexOutcome GetEnteredHexOutcome(const ContinentContext& context, EntityData& entity,
                                                      HexPos enteredPos, HexOutcomeLocation location);
  static bool IsFoughtFor(const EntityData& site);  // it is open now; its posts have the same state
  static bool IsCombatOutcome(EntityEnteredHexOutcome outcome);
  // Whether another group of its alliance is there.
  static bool IsAllianceInvolvedAt(const ContinentContext& context, const EntityData& arrivingEntity, HexPos targetPos);
  // Whether a player is on both sides.
  static bool HasOverlappingParticipants(const EntityData& entityA, const EntityData& entityB);
  static bool IsOrHasUID(const EntityData& entity, std::int64_t uid);

  static void GetMoveTargetId(const ContinentContext& context, const EntityData& entity, HexPos targetPos,
                              std::string& id, MoveTargetType& type);

  // Who stands against an attack there: bases before others. Null when nobody does.
  static std::shared_ptr<EntityData> GetFirstDefendingEntity(const ContinentContext& context,
                                                             const EntityData& attacker, HexPos targetHex);
  static std::shared_ptr<EntityData> GetFirstDefendingEntity(const ContinentContext& context, std::int64_t attackerUID,
                                                             std::int64_t attackerAID, HexPos targetHex);
  static std::shared_ptr<EntityData> GetBestDefendingArmy(const ContinentContext& context, const EntityData& attacker,
                                                          HexPos targetHex);

  // What a commander must be able to do there: "Attack", "Encamp", or what the faction calls the harvest. `toIgnore` is
  // the one who goes there, if it is there already.
  static std::string GetAction(const ContinentContext& context, HexPos targetPos, EntityFaction faction,
                               const EntityData* toIgnore = nullptr);
  static bool CanCommanderPerformAction(std::string_view commanderId, std::string_view action);
};

}  // namespace WorldShared
