#include "client/rules/world/MovementUtils.h"

#include <algorithm>

#include "client/rules/world/Clock.h"

namespace WorldShared {
namespace {

float ToSeconds(std::int64_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }

}  // namespace

float MovementUtils::GetSecondsElapsed(const ContinentContext& context, const EntityData& entity) {
  return IsMoving(entity) ? ToSeconds(context.clock().GetTime() - entity.pos.prevTS) : 0;
}

float MovementUtils::GetSecondsRemaining(const ContinentContext& context, const EntityData& entity) {
  return IsMoving(entity) ? std::max(0.0f, ToSeconds(entity.pos.nextTS - context.clock().GetTime())) : 0;
}

float MovementUtils::GetVisualMovementDuration(const ContinentContext&, const EntityData& entity) {
  const float duration = ToSeconds(entity.pos.nextTS - entity.pos.prevTS);
  return std::max(0.0f, duration - (preMoveAnimDuration + postMoveAnimDuration));
}

bool MovementUtils::IsVisuallyMoving(const ContinentContext& context, const EntityData& entity) {
  const float elapsed = GetSecondsElapsed(context, entity) - preMoveAnimDuration;
  return elapsed >= 0 && elapsed <= GetVisualMovementDuration(context, entity);
}

float MovementUtils::GetProgress(const ContinentContext& context, const EntityData& entity, std::int64_t timeOffsetMS) {
  constexpr float kLeaving = 0.001f;
  constexpr float kArriving = 0.999f;
  const std::int64_t time = context.clock().GetTime() + timeOffsetMS;
  const float elapsed = ToSeconds(time - entity.pos.prevTS);
  const float duration = ToSeconds(entity.pos.nextTS - entity.pos.prevTS);
  if (time >= entity.pos.nextTS) return 1;
  if (elapsed < 0) return 0;
  if (duration <= 0) return 1;
  if (elapsed < preMoveAnimDuration) return kLeaving;
  if (duration - elapsed < postMoveAnimDuration) return kArriving;
  const float shown = (elapsed - preMoveAnimDuration) / GetVisualMovementDuration(context, entity);
  return std::clamp(shown, kLeaving, kArriving);
}

}  // namespace WorldShared
