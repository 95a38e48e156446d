#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

// Something in a scene that a tap harvests, such as one fruit of a tree.
class Harvestable : public engine::Component {
 public:
  enum class HuntableVisualState { SpawnSequence, Idle, Ready, HuntSequence, DespawnSequence, Selected };

  int Index = 0;                 // position in its group
  bool IsReady = false;          // can be harvested
  bool IsCooldownReady = false;  // enough time has passed since the last harvest

  virtual bool TryHarvest(engine::Vector3 hitVelocity) = 0;
  virtual void SetAsHarvestable() = 0;
  virtual void SetAsUnharvestable(bool isReload) = 0;
  virtual int GetPreCooldownDuration() const = 0;  // harvestable again this many seconds before the cooldown ends
  virtual void SetState(HuntableVisualState state) = 0;
  virtual void Initialize() {}
};

// Pieces that are harvested together, and ripen together. Times are on the server's clock, in milliseconds.
class HarvestableObject : public engine::Component {
 public:
  using Pieces = std::vector<engine::Ref<Harvestable>>;

  const Pieces& HarvestableObjs() const { return m_harvestableObjs; }
  void InitHarvestable(Harvestable& piece, int index);
  void SetAsUnharvestable(std::int64_t finishTimestamp, bool isReload);  // `finishTimestamp`: end of the cooldown
  void ForceSetAsHarvestable();
  bool IsReady() const { return First() && First()->IsReady; }
  bool IsCooldownReady() const { return First() && First()->IsCooldownReady; }

  static void describe(auto& type) {
    Fields<&HarvestableObject::HarvestableObjPrefab, &HarvestableObject::HarvestablePreloaded,
           &HarvestableObject::HarvestableObjectSpots>(type);
  }

 protected:
  void OnCreate() override;

 private:
  const Harvestable* First() const { return m_harvestableObjs.empty() ? nullptr : m_harvestableObjs.front().Get(); }
  engine::Routine StartCooldownCor();
  void SetAllAsHarvestable();

  engine::Held<engine::SceneObject> HarvestableObjPrefab;  // the piece to create at each spot
  Pieces HarvestablePreloaded;                             // pieces that are already in the template
  std::vector<engine::Ref<engine::SceneObject>> HarvestableObjectSpots;
  Pieces m_harvestableObjs;
  std::int64_t m_cooldownTime = 0;  // when the pieces become harvestable again
  engine::RoutineHandle m_cooldown;
};
