#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

struct HarvesterConfig;

enum class HuntableVisualState { SpawnSequence, Idle, Ready, HuntSequence, DespawnSequence, Selected };

// Scenery beside a harvester that acts out what it gathers.
class HarvestViewBehavior : public BuildingViewBehaviour {
 public:
  using Part = engine::Ref<engine::SceneObject>;

  void SetBuildingData(const std::shared_ptr<BuildingData>& building) override;
  virtual void SetState(HuntableVisualState newState) = 0;
  HuntableVisualState State() const { return state; }

 protected:
  void AddTemporaryObject(const Part& prefab, const engine::Quaternion& rotation = engine::kNoRotation);
  void ClearLegacyObjs();  // removes what `AddTemporaryObject` added
  void SetAnimatorState(HuntableVisualState state);
  engine::Animator* FindAnimator() const { return Owner().GetInChildren<engine::Animator>(engine::Inactive::Included); }

  std::shared_ptr<BuildingData> buildingData;
  const HarvesterConfig* harvesterConfig = nullptr;
  HuntableVisualState state = HuntableVisualState::SpawnSequence;

 private:
  std::vector<Part> m_gameObjectsInScene;
};

// Scenery that disappears when the player collects, and returns shortly before the next harvest is ready.
class HarvestHuntable : public HarvestViewBehavior {
 public:
  void SetState(HuntableVisualState newState) override;

 protected:
  static constexpr float k_HuntAnimTime = 8;  // seconds

  void OnCreate() override;
  void OnStart() override { SetState(HuntableVisualState::DespawnSequence); }
  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;

  virtual float RespawnDelay() const = 0;  // seconds by which it returns before the next harvest is ready
  virtual engine::Routine Spawn() = 0;
  virtual engine::Routine Hunt() = 0;
  virtual void Despawn() {}

 private:
  void OnHarvest(const std::shared_ptr<BuildingData>& harvested);
  bool IsIn(const std::string& areaId) const;
  void OnGiveCameraFocus(const std::string& areaId);
  void OnReleaseCameraFocus(const std::string& areaId);

  std::optional<std::int64_t> respawnTime;  // in milliseconds; set while it is gone
  std::string focusKey;                     // key of the quest camera's focus on it
};

// A plant that is felled.
class HarvestBurnFiber : public HarvestHuntable {
 public:
  Part WoodDebrisVFX;
  Part BurnFiberBasePrefab;  // the stump that remains; shared by several plants
  Part WalkerGatherPrefab;   // the villager who fells it

  void OnTreeFall();

  static void describe(auto& type) {
    Fields<&HarvestBurnFiber::WoodDebrisVFX, &HarvestBurnFiber::BurnFiberBasePrefab,
           &HarvestBurnFiber::WalkerGatherPrefab>(type);
    type.method("OnTreeFall", &HarvestBurnFiber::OnTreeFall);
  }

 protected:
  void OnStart() override;
  float RespawnDelay() const override { return 1; }
  engine::Routine Spawn() override;
  engine::Routine Hunt() override;
};

// A creature that is hit by an arrow.
class HarvestTrundler : public HarvestHuntable {
 public:
  Part ArrowPrefab, ArcherPrefab;
  Part Arrow;            // the arrow in its back; optional
  float ArrowDelay = 1;  // seconds until the arrow hits
  float FadeTime = 1;    // seconds in which the creature vanishes at the end
  Part TrundlerShadow, TrundlerModel;

  static void describe(auto& type) {
    Fields<&HarvestTrundler::ArrowPrefab, &HarvestTrundler::ArcherPrefab, &HarvestTrundler::Arrow,
           &HarvestTrundler::ArrowDelay, &HarvestTrundler::FadeTime, &HarvestTrundler::TrundlerShadow,
           &HarvestTrundler::TrundlerModel>(type);
  }

 protected:
  float RespawnDelay() const override { return 2; }
  engine::Routine Spawn() override;
  engine::Routine Hunt() override;
  void Despawn() override;

 private:
  void Show(bool isVisible);
};

// Fish have no behavior of their own: the animator shows each state.
class HarvestFish : public HarvestViewBehavior {
 public:
  void SetState(HuntableVisualState newState) override;
};

// The archer of a hunt.
class HarvestArcherController : public engine::Component {
 public:
  void SetAnimStatus(int status);
  void Rotate(const engine::Vector3& degrees);
  engine::SceneObject* ArcherRotator() const { return m_archerAnimator ? &m_archerAnimator->Owner() : nullptr; }

 protected:
  void OnEnable() override { m_archerAnimator = Owner().GetInChildren<engine::Animator>(engine::Inactive::Included); }

 private:
  engine::Ref<engine::Animator> m_archerAnimator;
};
