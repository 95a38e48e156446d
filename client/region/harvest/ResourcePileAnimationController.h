#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/harvest/BaseGatherer.h"
#include "client/region/harvest/PhysicsStickBundle.h"
#include "engine/render/ParticleSystem.h"

struct BuildingData;
struct HarvesterConfig;

// The pile of a harvester. Bundles accumulate while gatherers come and go; once the harvest is ready, each swipe across
// the pile sends one flying. This is only the animation: its owner says when there is a harvest, and collects it.
class ResourcePileAnimationController : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  enum class SpawnMode { Neat, Throw, Middle };  // into its slot, thrown from the side, or dropped from above
  static constexpr int MAX_BUNDLES = 6;

  // ---- Set in the template
  Vector3 GravityOverride{0, -9.8f, 0};
  Part StickBundlePrefab;      // has a PhysicsStickBundle
  Part FakeStickBundlePrefab;  // thrown by gatherers, only for show
  Part GathererPrefab, GathererSpawn;
  int NumGatherers = 1;
  std::vector<Part> StickPositions;                // bundle slots, filled in turn
  Part ThrowPosition, ThrowForceP0, ThrowForceP1;  // bundles are thrown from P0 to P1
  Vector3 ThrowForceP0Variation{0}, ThrowForceP1Variation{0}, ThrowTorqueVariation{0};
  std::vector<engine::Ref<PhysicsStickBundle>> Debris;
  Part StickContainer;
  float SmackFactor = 1, MinSmackForce = 5, MaxSmackForce = 30;  // strength of a swipe
  float SmackForce = 100, SmackForceUp = 10;                     // force on bundles that stay
  float HarvestForce = 100, HarvestForceUp = 100;                // force on the bundle that is collected
  float DestroyDelay = 0.5f, IgniteForwardOffset = 4;
  float MiddleSpawnElevation = 5, MaxForceUpElevation = 4;
  engine::Ref<engine::ParticleSystem> StreakParticles, SmackParticles;
  float DebrisSmackForce = 10, DebrisSmackForceUp = 10;
  bool GathererInfiniteCycle = false;  // gatherers repeat trips of `GathererInfiniteCycleTripTime` seconds
  float GathererInfiniteCycleTripTime = 60;
  float LaneWidth = 0.87f;
  bool GatherAlways = true;  // gatherers also work while a harvest is ready
  SpawnMode m_spawnMode = SpawnMode::Neat;

  Hux::Function<bool> CanHarvestYield;  // if not set, always true
  Hux::Action<> OnHitPile;
  engine::Plane DragPlane;  // the ground

  void Initialize(const std::shared_ptr<BuildingData>& buildingData);  // starts with a harvest that is ready
  // Starts with a harvest that takes `totalDuration` seconds, of which `remainingDuration` are left. A total of 0: the
  // harvester's own duration.
  void Initialize(float remainingDuration, float totalDuration);
  float HarvestCooldown() const { return m_harvestCooldown; }
  std::size_t BundleCount() const { return m_sticks.size(); }

  // Whether a swipe starts on the pile, or next to it and towards it.
  bool IsSwipeAtPile(Vector2 startPos, Vector2 curPos) const;
  // Handles a swipe, in screen coordinates. Returns the previous and the current position on the ground; zeros if the
  // finger has not moved.
  std::pair<Vector3, Vector3> DragStart(Vector2 startPos, Vector2 curPos);
  // Continues the swipe. Returns the same as DragStart.
  std::pair<Vector3, Vector3> DragInput(Vector2 prevPos, Vector2 curPos);

  void LockHarvesting() { m_collectionLocked = true; }
  void UnlockHarvesting();
  void CollectAllBundles();

  static void describe(auto& type) {
    using Pile = ResourcePileAnimationController;
    Fields<&Pile::GravityOverride, &Pile::StickBundlePrefab, &Pile::FakeStickBundlePrefab, &Pile::GathererPrefab,
           &Pile::GathererSpawn, &Pile::NumGatherers, &Pile::StickPositions, &Pile::ThrowPosition, &Pile::ThrowForceP0,
           &Pile::ThrowForceP1, &Pile::ThrowForceP0Variation, &Pile::ThrowForceP1Variation, &Pile::ThrowTorqueVariation,
           &Pile::Debris, &Pile::StickContainer, &Pile::SmackFactor, &Pile::MinSmackForce, &Pile::MaxSmackForce,
           &Pile::SmackForce, &Pile::SmackForceUp, &Pile::HarvestForce, &Pile::HarvestForceUp, &Pile::DestroyDelay,
           &Pile::IgniteForwardOffset, &Pile::MiddleSpawnElevation, &Pile::MaxForceUpElevation, &Pile::StreakParticles,
           &Pile::SmackParticles, &Pile::DebrisSmackForce, &Pile::DebrisSmackForceUp, &Pile::GathererInfiniteCycle,
           &Pile::GathererInfiniteCycleTripTime, &Pile::LaneWidth, &Pile::GatherAlways, &Pile::m_spawnMode>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  using Stick = engine::Ref<PhysicsStickBundle>;

  void MakeGatherers();
  void InitGatherers(float elapsed);
  void AnimateGatherers(float elapsed);
  void EndGatherers();
  void ResetCycle();

  int BundlesEarned() const;
  void AddPendingBundles(int count);
  engine::Routine SpawnPendingBundles();
  void OnGathererThrow(engine::Component& gatherer);
  void ThrowFakeBundle(const BaseGatherer& gatherer);
  void SpawnBundles(int count, SpawnMode mode, bool onTop);
  void SpawnBundle(SpawnMode mode, bool onTop);
  Stick MakeBundle(const Part& prefab);
  void SetBundleColor(engine::SceneObject& bundle) const;
  float Height() const;  // height of the highest bundle above the ground
  void ThrowBundle(PhysicsStickBundle& stick, const Vector3& from, const Vector3& force) const;

  Vector3 ToGround(Vector2 screenPos) const;
  void Smack(const Vector3& from, const Vector3& swipe, const Vector3& hitPoint);
  engine::Routine Streak(Vector3 start, Vector3 direction, float speed);
  void SmackDebris(const Vector3& smack, const Vector3& from);
  void SmackBundles(const Vector3& smack, const Vector3& from);

  std::shared_ptr<BuildingData> buildingData;
  const HarvesterConfig* harvesterConfig = nullptr;  // null until initialized
  engine::Ref<engine::Collider> m_mainCollider;
  std::vector<engine::Ref<BaseGatherer>> m_gatherers;
  std::vector<Stick> m_sticks;  // bundles on the pile, in the order in which they came
  std::size_t m_slotIndex = 0;
  int m_pendingSticks = 0;  // earned bundles that are not on the pile yet
  engine::RoutineHandle m_pending, m_streak;
  float m_nextHarvestTimestamp = 0, m_harvestCooldown = 0;
  bool m_harvestOnCooldown = false, m_collectionLocked = false;
  bool m_smacked = false;  // the finger is on the pile, and has already pushed it
};
