#pragma once

#include "engine/scene/Component.h"

struct EntityConfig;
namespace WylCombatSim {
struct EntityInfo;
}

// Base of the components in an entity's template.
class ConfigurableEntityComponent : public engine::Component {};

// Receives the simulation's records of the entity that it belongs to.
class IEntityInfoListener {
 public:
  virtual void Initialize(const EntityConfig& entityConfig, const WylCombatSim::EntityInfo& entityInfo) = 0;
  virtual void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) = 0;  // called in each simulation frame
  // For tools that show one animation after the other.
  virtual void ResetCurrentAnimationState() {}
  virtual void PostResetIdle() {}
  virtual void SetLooping(bool /*bLooping*/) {}

 protected:
  ~IEntityInfoListener() = default;
};

class IEntityMotionListener {
 public:
  virtual void RegisterDistanceMoved(float scale, float currentDist) = 0;
  virtual void RegisterAngleTurned(float scale, float angleDelta) = 0;

 protected:
  ~IEntityMotionListener() = default;
};

// Is called when the entity is shown as a preview, before it is deployed.
class IEntityDisplayListener {
 public:
  virtual void DisplayDeployPreview() = 0;

 protected:
  ~IEntityDisplayListener() = default;
};
