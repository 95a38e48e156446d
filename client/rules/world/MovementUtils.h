#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// How entities march from hex to hex.
struct MovementUtils {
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
};

}  // namespace WorldShared
