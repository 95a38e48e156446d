#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// How entities march from hex to hex.
struct MovementUtils {
  // Whether a base may be moved.
  enum class ValidateTeleportResult { Success, ArmyAway, Combat, RallyWaiting };

  // The first and the last seconds of a march, in which it is shown to leave and to arrive.
  static constexpr float preMoveAnimDuration = 0.01f;
  static constexpr float postMoveAnimDuration = 0.01f;

  static bool IsMoving(const EntityData& entity) { return entity.pos.prev != entity.pos.next; }
  static bool IsMoving(const ContinentContext&, const EntityData& entity) { return IsMoving(entity); }
  static bool IsAtPos(const EntityData& entity, HexPos pos) { return !IsMoving(entity) && entity.pos.next == pos; }
  static bool IsMovingTo(const EntityData& entity, HexPos pos) { return IsMoving(entity) && entity.pos.next == pos; }

  // Of its march; 0 for one that stands.
  static float GetSecondsElapsed(const ContinentContext& context, const EntityData& entity);
  static float GetSecondsRemaining(const ContinentContext& context, const EntityData& entity);

  // While it is shown on its way, neither leaving nor arriving.
  static float GetVisualMovementDuration(const ContinentContext& context, const EntityData& entity);
  static bool IsVisuallyMoving(const ContinentContext& context, const EntityData& entity);
  // How much of the way it is shown to have covered, from 0 to 1, so many milliseconds from now.
  static float GetProgress(const ContinentContext& context, const EntityData& entity, std::int64_t timeOffsetMS = 0);

  static bool CanMove(const ContinentContext& context, EntityData& entity);
  static float GetSpeed(const ContinentContext& context, EntityData& entity);  // an army's, in hexes per second
  // Long ways are slower towards their end. `speed` is in hexes per second, `distance` in hexes.
  static float GetTravelTimeSeconds(float speed, float distance);
  // Sends an entity to a hex, also one that is on its way to another.
  static void MoveTo(const ContinentContext& context, EntityData& entity, HexPos dest, float moveSpeed);
  // Makes the place where a marching entity is shown the start of its way.
  static void CalculateStartOffset(const ContinentContext& context, EntityData& entity);

  // What a march to the hex costs the player: something where it is an attack.
  static std::string GetMoveCost(const ContinentContext& context, HexPos dest, std::int64_t uid, std::int64_t aid);
  static std::optional<RedeemerObject> GetMoveRedeemer(std::string_view cost);  // throws for more than one
  static std::optional<RedeemerObject> GetMoveRedeemer(const ContinentContext& context, HexPos dest, std::int64_t uid,
                                                       std::int64_t aid);
  static std::optional<RedeemerObject> GetMoveRedeemer(const ContinentContext& context, const EntityData& entity,
                                                       HexPos dest);

  static bool AreAllArmiesAtHome(const ContinentContext& context, const EntityData& baseEntity);
  static bool HasOwnRallyWaiting(const ContinentContext& context, const EntityData& baseEntity);
  static ValidateTeleportResult CanTeleport(const ContinentContext& context, EntityData& baseEntity,
                                            std::int32_t destinationType);
  // Where an item moves a base to: 0 a hex of the player's choice, 1 back home, 2 anywhere; -1 for other items.
  static std::int32_t GetDestinationType(std::string_view itemId);
};

}  // namespace WorldShared
