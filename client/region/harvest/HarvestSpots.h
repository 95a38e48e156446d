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
  void AddForNow(const Part& prefab, const engine::Quaternion& rotation = engine::kNoRotation);
  void ClearLegacyObjs();  // what was added for now goes
  void TellAnimator(HuntableVisualState shown);
  engine::Animator* FindAnimator() const { return Owner().GetInChildren<engine::Animator>(true); }

  std::shared_ptr<BuildingData> buildingData;
  const HarvesterConfig* harvesterConfig = nullptr;
  HuntableVisualState state = HuntableVisualState::SpawnSequence;

 private:
  std::vector<Part> m_gameObjectsInScene;
};

// It goes when the player collects, and is there again shortly before there is more to collect.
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

  virtual float RespawnDelay() const = 0;  // seconds that it comes before
  virtual engine::Routine Spawn() = 0;
  virtual engine::Routine Hunt() = 0;
  virtual void Despawn() {}

 private:
  void OnHarvest(const std::shared_ptr<BuildingData>& harvested);
  bool IsIn(const std::string& areaId) const;
  void OnGiveCameraFocus(const std::string& areaId);
  void OnReleaseCameraFocus(const std::string& areaId);

  std::optional<std::int64_t> respawnTime;  // while it is gone, once that was counted
  std::string focusKey;  // of the camera's look at it
};

// A plant that is felled.
class HarvestBurnFiber : public HarvestHuntable {
 public:
  Part WoodDebrisVFX;
  Part BurnFiberBasePrefab;  // what stays of it; several share one
  Part WalkerGatherPrefab;   // who does it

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
  Part Arrow;                          // in its back; may be left out
  float ArrowDelay = 1, FadeTime = 1;  // seconds until it strikes, and in which the creature goes at the end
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
  void Show(bool isThere);

  std::optional<engine::Vector3> m_size;  // of the model, while it is hunted
};

// Fish do what they are told.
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
  void OnEnable() override { m_archerAnimator = Owner().GetInChildren<engine::Animator>(true); }

 private:
  engine::Ref<engine::Animator> m_archerAnimator;
};
