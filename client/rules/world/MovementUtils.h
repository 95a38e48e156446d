#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// How entities march from hex to hex.
struct MovementUtils {
  // Whether a base may be moved.
  enum class ValidateTeleportResult { Success, ArmyAway, Combat, RallyWaiting };

  // Durations of the departure and arrival animations of a march, in seconds.
  static constexpr float preMoveAnimDuration = 0.01f;
  static constexpr float postMoveAnimDuration = 0.01f;

  static bool IsMoving(const EntityData& entity) { return entity.pos.prev != entity.pos.next; }
  static bool IsMoving(const ContinentContext&, const EntityData& entity) { return IsMoving(entity); }
  static bool IsAtPos(const EntityData& entity, HexPos pos) { return !IsMoving(entity) && entity.pos.next == pos; }
  static bool IsMovingTo(const EntityData& entity, HexPos pos) { return IsMoving(entity) && entity.pos.next == pos; }

  // ---- The current march
  static float GetSecondsElapsed(const ContinentContext& context, const EntityData& entity);    // 0: standing still
  static float GetSecondsRemaining(const ContinentContext& context, const EntityData& entity);  // 0: standing still
  // Returns the seconds between the departure and arrival animations.
  static float GetVisualMovementDuration(const ContinentContext& context, const EntityData& entity);
  static bool IsVisuallyMoving(const ContinentContext& context, const EntityData& entity);
  // Returns the displayed progress of a march, from 0 to 1, `timeOffsetMS` from now.
  static float GetProgress(const ContinentContext& context, const EntityData& entity, std::int64_t timeOffsetMS = 0);

  // ---- Marching
  static constexpr float kMinutesPerSecond = 0.016666668f;  // the speeds of commanders are in hexes per minute
  static bool CanMove(const ContinentContext& context, EntityData& entity);
  static float GetSpeed(const ContinentContext& context, EntityData& entity);  // hexes per second; 0: not an army
  // Returns how long a march takes; long marches slow down towards their end. `speed` is in hexes per second,
  // `distance` in hexes.
  static float GetTravelTimeSeconds(float speed, float distance);
  // Sends an entity to a hex, even if it is already marching to another one.
  static void MoveTo(const ContinentContext& context, EntityData& entity, HexPos dest, float moveSpeed);
  // Makes the displayed position of a marching entity the start of its march.
  static void CalculateStartOffset(const ContinentContext& context, EntityData& entity);

  // ---- Costs
  // Returns what a march to the hex costs the player; empty unless it is an attack.
  static std::string GetMoveCost(const ContinentContext& context, HexPos dest, std::int64_t uid, std::int64_t aid);
  static std::optional<RedeemerObject> GetMoveRedeemer(std::string_view cost);  // throws if `cost` has several items
  static std::optional<RedeemerObject> GetMoveRedeemer(const ContinentContext& context, HexPos dest, std::int64_t uid,
                                                       std::int64_t aid);
  static std::optional<RedeemerObject> GetMoveRedeemer(const ContinentContext& context, const EntityData& entity,
                                                       HexPos dest);

  // ---- Moving a base
  static bool AreAllArmiesAtHome(const ContinentContext& context, const EntityData& baseEntity);
  static bool HasOwnRallyWaiting(const ContinentContext& context, const EntityData& baseEntity);
  static ValidateTeleportResult CanTeleport(const ContinentContext& context, EntityData& baseEntity,
                                            std::int32_t destinationType);
  // Returns where an item moves a base to: 0 a hex of the player's choice, 1 near the alliance's home, 2 a random hex;
  // -1 for other items.
  static std::int32_t GetDestinationType(std::string_view itemId);
};

}  // namespace WorldShared
