#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Shows a power that flies to its destination and takes effect there. Times are in seconds.
class PowerController : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  virtual Vector3 GetSourcePos() const = 0;
  virtual void SetSourcePos(const Vector3& position) = 0;
  virtual Vector3 GetDestinationPos() const = 0;
  virtual void SetDestinationPos(const Vector3& position) = 0;
  virtual float GetDuration() const = 0;  // duration of the flight
  virtual void SetDuration(float duration) = 0;
  virtual float GetEffectDuration() const = 0;
  virtual void SetEffectDuration(float duration) = 0;
  virtual float GetRadius() const = 0;
  virtual void SetRadius(float radius) = 0;
  virtual void SetTransparency(float /*pct*/) {}
};
