/*
 * Runs the pile as a cycle of two states. During the cooldown, OnUpdate turns the growing yield
 * into pending bundles, which reach the pile through a gatherer's throw or, after a wait, through
 * SpawnPendingBundles. Once the cooldown is over, DragInput detects a swipe that enters the pile,
 * and SmackBundles pushes the bundles and sends the nearest one off; when none are left or
 * pending, ResetCycle starts the next cooldown. Pending bundles and those on the pile both count
 * as earned, so a bundle must be in exactly one of the two. Initialize has to find a harvester
 * config before OnUpdate does anything.
 */
#include "client/region/harvest/ResourcePileAnimationController.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/life/TehlaniHarvester.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/BuildingRows.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

REGISTER_CLASS(ResourcePileAnimationController, engine::Component);

using engine::ForceMode;
using engine::Vector3;

static constexpr Vector3 kUp{0, 1, 0};

// Scales 2 up to 5 for limits of 5 and 30, and keeps the direction. A zero vector has no direction
// and stays zero, even below the minimum.
static Vector3 ClampLength(const Vector3& vector, float minLength, float maxLength) {
  const float length = glm::length(vector);
  return length > 0 ? vector * (std::clamp(length, minLength, maxLength) / length) : vector;
}
static Vector3 DirectionTo(const Vector3& from, const Vector3& to) { return ClampLength(to - from, 1, 1); }
static Vector3 RandomOffset(const Vector3& extent) {
  return {engine::random::Range(-extent.x, extent.x), engine::random::Range(-extent.y, extent.y),
          engine::random::Range(-extent.z, extent.z)};
}

void ResourcePileAnimationController::OnCreate() {
  m_mainCollider = Owner().Get<engine::Collider>();
  // Without a collider the pile still fills, but swipes no longer push it.
  if (!m_mainCollider) engine::log::Error("No collider!");
}

// Restarts the routine that stopped when the model was hidden, such as while the player looked at another building.
void ResourcePileAnimationController::OnEnable() {
  if (StreakParticles) StreakParticles->Stop();
  // Adding 0 leaves the count alone and only starts the wait again.
  if (m_pendingSticks > 0) AddPendingBundles(0);
}

// Called on first use, so that the models on the cards of the build menu get no gatherers.
void ResourcePileAnimationController::MakeGatherers() {
  for (int i = 0; i < NumGatherers && GathererPrefab; ++i) {
    auto* gatherer = Hux::Util::AddChild(GathererSpawn, GathererPrefab)->Get<BaseGatherer>();
    gatherer->InfiniteCycle = GathererInfiniteCycle;
    const auto index = static_cast<float>(i), gathererCount = static_cast<float>(NumGatherers);
    // Centers the lanes around 0: three gatherers stand at -0.87, 0 and 0.87 with the default
    // width. Their angles are 5 apart around 10, here 5, 10 and 15.
    gatherer->LanePos = LaneWidth * (index + 0.5f - gathererCount * 0.5f);
    gatherer->LaneAngleOffset = 5 * index - 2.5f * gathererCount + 12.5f;
    gatherer->Hide();
    if (auto* events = gatherer->AnimationEventHandler()) {
      events->EventThrowObject += {this, &ResourcePileAnimationController::OnGathererThrow};
    }
    m_gatherers.push_back(gatherer);
  }
}

// ---- The harvest

void ResourcePileAnimationController::Initialize(const std::shared_ptr<BuildingData>& building) {
  // Must be set first, since the other overload looks up the config from it.
  buildingData = building;
  Initialize(0, 0);
}

void ResourcePileAnimationController::Initialize(float remainingDuration, float totalDuration) {
  harvesterConfig = RegionHarvestUtils::GetHarvesterConfig(buildingData.get());
  if (!harvesterConfig) return;
  if (m_gatherers.empty()) MakeGatherers();
  // The time to fill up from empty: a maximum of 40 at a rate of 2 takes 20 seconds.
  const auto ownDuration = static_cast<float>(harvesterConfig->GetMaxYield()) / harvesterConfig->GetRate();
  m_harvestCooldown = totalDuration > 0 ? totalDuration : ownDuration;
  m_harvestOnCooldown = remainingDuration > 0;
  m_nextHarvestTimestamp = m_harvestOnCooldown ? engine::time::Game() + remainingDuration : 0;
  if (m_harvestOnCooldown || GatherAlways) {
    // The elapsed time is kept at 0 or more, because the remaining time can exceed the harvester's
    // own duration when no total is given.
    InitGatherers(m_harvestOnCooldown ? std::max(m_harvestCooldown - remainingDuration, 0.0f) : 0);
  } else {
    for (const auto& gatherer : m_gatherers) gatherer->Hide();
  }
  // Bundles earned earlier go straight into their slots and stay asleep. BundlesEarned leaves out
  // those already there, so a second call adds no duplicates.
  SpawnBundles(BundlesEarned(), SpawnMode::Neat, /*onTop=*/false);
}

void ResourcePileAnimationController::InitGatherers(float elapsed) {
  const float trip = GathererInfiniteCycleTripTime;
  const float gathererCount = static_cast<float>(m_gatherers.size());
  for (std::size_t i = 0; i < m_gatherers.size(); ++i) {
    BaseGatherer& gatherer = *m_gatherers[i];
    if (GathererInfiniteCycle) {
      // Staggers the trips: with three gatherers and 60 seconds, they start after 0, 15 and 30
      // seconds, plus up to 5 at random. Otherwise the gatherers all follow the progress of the
      // harvest itself.
      const float delay = trip / gathererCount * 0.75f * static_cast<float>(i) + engine::random::Range(0.0f, 5.0f);
      gatherer.InitializeFromHarvestable(1, trip, elapsed, delay, gatherer.EnterFromOffScreen ? trip * 0.55f : 0);
    } else {
      gatherer.InitializeFromHarvestable(harvesterConfig->GetMaxYield(), m_harvestCooldown, elapsed, 0, 0);
    }
  }
}

void ResourcePileAnimationController::AnimateGatherers(float elapsed) {
  for (const auto& gatherer : m_gatherers) gatherer->AnimateProgress(elapsed, gatherer->AnimationMode());
}

void ResourcePileAnimationController::EndGatherers() {
  if (GatherAlways) return;
  for (const auto& gatherer : m_gatherers) gatherer->PlayEndAnimation();
}

void ResourcePileAnimationController::OnUpdate() {
  if (!harvesterConfig) return;
  const float remaining = std::max(m_nextHarvestTimestamp - engine::time::Game(), 0.0f);
  if (m_harvestOnCooldown) {
    if (remaining <= 0) {
      m_harvestOnCooldown = false;
      EndGatherers();
    }
    if (remaining > 0 || GatherAlways) AnimateGatherers(m_harvestCooldown - remaining);
    // Still runs in the frame that ends the cooldown, so the last bundles are not missed. Only a
    // positive count may pass, since each call to AddPendingBundles restarts the wait.
    if (const int earned = BundlesEarned(); earned > 0) AddPendingBundles(earned);
  } else {
    // Pending bundles hold back the new cycle until they have landed and been collected.
    if (m_sticks.empty() && m_pendingSticks == 0) ResetCycle();
    if (GatherAlways) AnimateGatherers(m_harvestCooldown - remaining);
  }
}

void ResourcePileAnimationController::ResetCycle() {
  engine::log::Info("ResetCycle Called");
  // The routine may still be waiting although gatherers have thrown everything that was pending.
  StopRoutine(m_pending);
  m_harvestOnCooldown = true;
  m_nextHarvestTimestamp = engine::time::Game() + m_harvestCooldown;
  InitGatherers(0);
}

void ResourcePileAnimationController::UnlockHarvesting() {
  m_collectionLocked = false;
  // Outside a cooldown, unlocking is all there is to do. Otherwise the cooldown is cut short and
  // its pending bundles are dropped; if the pile is empty, the next OnUpdate starts a new cycle.
  if (!std::exchange(m_harvestOnCooldown, false)) return;
  StopRoutine(m_pending);
  EndGatherers();
  m_pendingSticks = 0;
  m_nextHarvestTimestamp = 0;
}

void ResourcePileAnimationController::CollectAllBundles() {
  for (const Stick& stick : m_sticks) {
    if (stick) engine::Destroy(&stick->Owner());
  }
  // Once the list is empty and nothing is pending, the next OnUpdate calls ResetCycle.
  m_sticks.clear();
  m_harvestOnCooldown = false;
}

// ---- Bundles

int ResourcePileAnimationController::BundlesEarned() const {
  const float yield = RegionHarvestUtils::GetYield(*buildingData, *harvesterConfig, Hux::Time::NowMS());
  return std::min(static_cast<int>(yield), MAX_BUNDLES) - m_pendingSticks - static_cast<int>(m_sticks.size());
}

void ResourcePileAnimationController::AddPendingBundles(int count) {
  m_pendingSticks += count;
  // Keeps a single wait running for everything that is pending; a second routine would end the
  // first one's wait too early.
  StopRoutine(m_pending);
  m_pending = StartRoutine(SpawnPendingBundles());
}

// Gives a gatherer time to throw the pending bundles, then adds the remaining ones without a throw.
engine::Routine ResourcePileAnimationController::SpawnPendingBundles() {
  // In the infinite cycle the throws are only for show, so there is nothing to wait for.
  if (!GathererInfiniteCycle && !m_gatherers.empty()) {
    co_await engine::Seconds(m_gatherers.front()->UnloadPhaseDuration());
  }
  // OnGathererThrow lowers the count during the wait. If 3 were pending and 2 were thrown, only 1
  // is added here.
  SpawnBundles(std::exchange(m_pendingSticks, 0), SpawnMode::Neat, /*onTop=*/true);
}

void ResourcePileAnimationController::OnGathererThrow(engine::Component& gatherer) {
  if (GathererInfiniteCycle) return ThrowFakeBundle(dynamic_cast<BaseGatherer&>(gatherer));
  if (m_pendingSticks == 0) return;
  // Taken off the count here, so that SpawnPendingBundles doesn't add the same bundle again.
  --m_pendingSticks;
  SpawnBundle(m_spawnMode, /*onTop=*/true);
}

void ResourcePileAnimationController::SpawnBundles(int count, SpawnMode mode, bool onTop) {
  for (int i = 0; i < std::min(count, MAX_BUNDLES); ++i) SpawnBundle(mode, onTop);
}

ResourcePileAnimationController::Stick ResourcePileAnimationController::MakeBundle(const Part& prefab) {
  auto* stick = prefab->Instantiate(StickContainer.Get())->Get<PhysicsStickBundle>();
  stick->LocalGravity = GravityOverride;
  SetBundleColor(stick->Owner());
  return stick;
}

// Gives the bundle its harvester's color, if the harvester has one.
void ResourcePileAnimationController::SetBundleColor(engine::SceneObject& bundle) const {
  const engine::SceneObject* model = RegionGameObjectStore::Instance().Get(buildingData->entityId);
  const auto* harvester = model ? model->Get<TehlaniHarvesterController>() : nullptr;
  auto* mesh = harvester ? Hux::Util::FindComponent<engine::Renderer>(&bundle, "Bundle_geo") : nullptr;
  const BuildingConfig* config = buildingData->Config();
  engine::Material* material = mesh && config ? harvester->MaterialFor(config->BuildingType) : nullptr;
  // A missing model, controller, mesh, config or material leaves the prefab's look as it is. The
  // color goes into the second material, so the mesh needs at least two.
  if (!material || mesh->SharedMaterials().size() < 2) return;
  auto materials = mesh->SharedMaterials();
  materials[1] = material;
  mesh->SetSharedMaterials(std::move(materials));
}

float ResourcePileAnimationController::Height() const {
  float height = 0;
  for (const Stick& stick : m_sticks) {
    // A bundle may have been destroyed while it is still listed. Measured from the container, and
    // never below 0.
    if (stick) height = std::max(height, stick->Owner().Position().y - StickContainer->Position().y);
  }
  return height;
}

// Adds one bundle in the next slot, unless the pile is full or the template lacks a prefab or
// slots. The slots repeat: with four of them, the fifth bundle uses the first slot again, and
// `onTop` then lifts it above the pile.
void ResourcePileAnimationController::SpawnBundle(SpawnMode mode, bool onTop) {
  if (m_sticks.size() >= MAX_BUNDLES || !StickBundlePrefab || StickPositions.empty()) return;
  const engine::SceneObject& slot = *StickPositions[m_slotIndex];
  const Stick stick = MakeBundle(StickBundlePrefab);
  engine::SceneObject& bundle = stick->Owner();
  bundle.SetName(fmt::format("{}_index:{}", bundle.Name(), m_slotIndex));
  m_slotIndex = (m_slotIndex + 1) % StickPositions.size();
  bundle.SetLocalRotation(slot.LocalRotation());
  if (mode == SpawnMode::Throw) {
    const Vector3 from = ThrowForceP0->Position() + RandomOffset(ThrowForceP0Variation);
    const Vector3 to = ThrowForceP1->Position() + RandomOffset(ThrowForceP1Variation);
    bundle.SetLocalPosition(ThrowPosition->LocalPosition());
    bundle.SetLocalRotation(ThrowPosition->LocalRotation());
    ThrowBundle(*stick, ThrowForceP0->Position(), (to - from) * engine::random::Range(0.5f, 1.0f));
  } else if (mode == SpawnMode::Middle) {
    bundle.SetLocalPosition({0, MiddleSpawnElevation + Height(), 0});
    stick->WakeUp();
  } else {
    // Height doesn't include the new bundle, which joins the list only at the end. A bundle placed
    // on top starts above the highest one and must be woken to fall, because new bundles sleep.
    bundle.SetLocalPosition(slot.LocalPosition() + (onTop ? kUp * Height() : Vector3(0)));
    if (onTop) stick->WakeUp();
  }
  m_sticks.push_back(stick);
}

void ResourcePileAnimationController::ThrowBundle(PhysicsStickBundle& stick, const Vector3& from,
                                                  const Vector3& force) const {
  stick.AddForceAtPosition(force, from, ForceMode::Impulse);
  stick.AddRelativeTorque(RandomOffset(ThrowTorqueVariation));
}

// Throws a bundle that is only for show and disappears after a few seconds.
void ResourcePileAnimationController::ThrowFakeBundle(const BaseGatherer& gatherer) {
  const engine::SceneObject* hand = gatherer.ThrowStickTransform();
  if (!FakeStickBundlePrefab || !hand) return;
  const Stick stick = MakeBundle(FakeStickBundlePrefab);
  engine::SceneObject& bundle = stick->Owner();
  const Vector3 from = hand->Position() + RandomOffset(ThrowForceP0Variation);
  const Vector3 pile = Owner().Position();
  const Vector3 to = Vector3(pile.x, ThrowForceP1->Position().y, pile.z) + RandomOffset(ThrowForceP1Variation);
  bundle.SetPosition(hand->Position());
  bundle.SetRotation(hand->Rotation());
  bundle.SetLocalScale(GathererSpawn->LocalScale());
  ThrowBundle(*stick, from,
              (to - from) * engine::random::Range(0.5f, 1.0f) + hand->Up() * engine::random::Range(2.0f, 4.0f));
  engine::Destroy(&bundle, engine::random::Range(6.0f, 10.0f));
}

// ---- Touch input

Vector3 ResourcePileAnimationController::ToGround(Vector2 screenPos) const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return Vector3(0);
  const engine::Ray ray = camera->ScreenToRay(screenPos);
  const auto intersection = DragPlane.Intersect(ray);
  constexpr float kFallbackDistance = 10;
  // A ray that misses the ground gives a point 10 units in front of the camera.
  return intersection.hit ? ray.At(intersection.distance)
                          : camera->Owner().Position() + camera->Owner().Forward() * kFallbackDistance;
}

bool ResourcePileAnimationController::IsSwipeAtPile(Vector2 startPos, Vector2 curPos) const {
  constexpr float kMaxDistance = 8;
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera || !m_mainCollider) return false;
  // A start on the pile is enough. Next to it, the swipe's path along the ground must meet the
  // collider within 8 units, so a finger that hasn't moved doesn't count.
  if (m_mainCollider->Hit(camera->ScreenToRay(startPos))) return true;
  const Vector3 from = ToGround(startPos);
  const Vector3 movement = ToGround(curPos) - from;
  return movement != Vector3(0) && m_mainCollider->Hit({from, movement}, kMaxDistance);
}

std::pair<Vector3, Vector3> ResourcePileAnimationController::DragStart(Vector2 startPos, Vector2 curPos) {
  const std::pair ground(ToGround(startPos), ToGround(curPos));
  if (StreakParticles) {
    StreakParticles->Owner().SetPosition(ground.second + kUp);
    StreakParticles->Play();
  }
  return ground;
}

// Pushes the pile once each time the finger enters it. The ray between the two ground points
// catches a fast swipe that crosses the pile within one frame; the distance check catches a finger
// that ends up near the center. On, on, off, on gives two pushes.
std::pair<Vector3, Vector3> ResourcePileAnimationController::DragInput(Vector2 prevPos, Vector2 curPos) {
  if (prevPos == curPos) return {Vector3(0), Vector3(0)};
  const std::pair ground(ToGround(prevPos), ToGround(curPos));
  if (!m_mainCollider) return ground;
  const Vector3 swipe = ground.second - ground.first;
  const float length = glm::length(swipe);
  const auto hit = length > 0 ? m_mainCollider->Hit({ground.first, swipe}, length) : std::nullopt;
  const bool isOnPile =
      hit || glm::distance(ground.second, Owner().Position()) < m_mainCollider->WorldBounds().size.x * 0.5f;
  const bool wasSmacked = std::exchange(m_smacked, isOnPile);
  if (wasSmacked || !isOnPile) return ground;
  Smack(ground.first, swipe, hit ? hit->point : ground.first);
  // Comes after Smack, so listeners already see BundleCount without the collected bundle.
  engine::NotifyAll("ResourcePileAnimationController.OnHitPile", OnHitPile);
  return ground;
}

void ResourcePileAnimationController::Smack(const Vector3& from, const Vector3& swipe, const Vector3& hitPoint) {
  constexpr float kMinSpeed = 60, kMaxDustSpeed = 10;
  const float frameTime = engine::time::FrameTime();
  if (StreakParticles) {
    // Two routines would move the same particles back and forth.
    StopRoutine(m_streak);
    m_streak = StartRoutine(Streak(hitPoint + kUp, DirectionTo(Vector3(0), swipe),
                                   std::max(frameTime > 0 ? glm::length(swipe) / frameTime : 0, kMinSpeed)));
  }
  if (SmackParticles) {
    const Vector3 dustVelocity = ClampLength(swipe, 1, kMaxDustSpeed);
    SmackParticles->speed = engine::Vector2(glm::length(dustVelocity));
    SmackParticles->Owner().SetPosition(hitPoint);
    SmackParticles->Owner().SetRotation(engine::FromToRotation(kUp, dustVelocity));
    SmackParticles->Play();
  }
  // Turns the swipe into a speed: 0.5 units in 0.02 seconds give about 25, within the default
  // limits of 5 and 30. The small addend avoids a division by zero.
  const Vector3 smack = ClampLength(swipe / (frameTime + 0.0001f) * SmackFactor, MinSmackForce, MaxSmackForce);
  SmackDebris(smack, from);
  SmackBundles(smack, from);
}

// Raises dust along the swipe.
engine::Routine ResourcePileAnimationController::Streak(Vector3 start, Vector3 direction, float speed) {
  constexpr float kLength = 12;
  StreakParticles->Stop();
  StreakParticles->Owner().SetPosition(start);
  co_await engine::NextFrame();
  StreakParticles->Play();
  for (float distance = 0; distance < kLength;) {
    distance = std::min(distance + engine::time::FrameTime() * speed, kLength);
    StreakParticles->Owner().SetPosition(start + direction * distance);
    co_await engine::NextFrame();
  }
  StreakParticles->Stop();
}

void ResourcePileAnimationController::SmackDebris(const Vector3& smack, const Vector3& from) {
  const float force = glm::length(smack) * DebrisSmackForce;
  for (const Stick& stick : Debris) {
    if (!stick) continue;
    const Vector3 position = stick->Owner().Position();
    // Only the strength comes from the swipe; the direction leads from its start to the piece, so
    // debris scatters outwards.
    const Vector3 push = DirectionTo(from, position) * force;
    stick->LocalGravity = GravityOverride;
    // Pieces that are already high get no more lift, so repeated swipes don't drive them up
    // without limit.
    const float upwardForce = position.y > MaxForceUpElevation ? 0 : DebrisSmackForceUp;
    stick->AddForceAtPosition({push.x, upwardForce, push.z}, from + RandomOffset({0.5f, 0, 0.5f}), ForceMode::Impulse);
  }
}

// Pushes all bundles, and sends off the nearest one if it can be collected.
void ResourcePileAnimationController::SmackBundles(const Vector3& smack, const Vector3& from) {
  // The harvest is ready, so bundles still waiting for a throw land at once and this swipe can
  // reach them.
  if (!m_harvestOnCooldown && m_pendingSticks > 0) {
    StopRoutine(m_pending);
    SpawnBundles(std::exchange(m_pendingSticks, 0), m_spawnMode, /*onTop=*/true);
  }
  // The distances below use every entry, so destroyed bundles must go first.
  std::erase(m_sticks, nullptr);
  const auto distance = [&](const Stick& stick) { return glm::distance(stick->Owner().Position(), from); };
  const auto nearest = std::ranges::min_element(m_sticks, {}, distance);
  if (nearest == m_sticks.end()) return;
  const bool canCollect = !m_collectionLocked && !m_harvestOnCooldown && (!CanHarvestYield || CanHarvestYield());
  // A copy, not a reference into the list, since it is compared while entries are erased at the
  // end. It stays null if collecting is locked, the cooldown runs or CanHarvestYield refuses; then
  // the nearest bundle is pushed like the rest.
  const Stick collected = canCollect ? *nearest : nullptr;
  for (const Stick& stick : m_sticks) {
    stick->LocalGravity = GravityOverride;
    engine::SceneObject& bundle = stick->Owner();
    if (stick != collected) {
      const Vector3 push = DirectionTo(from, bundle.Position()) * glm::length(smack) * SmackForce;
      stick->AddForceAtPosition({push.x, SmackForceUp, push.z}, from, ForceMode::Impulse);
      continue;
    }
    engine::log::Info("Remove the hit stick");
    // Follows the swipe, while the others are pushed away from its start.
    stick->AddForceAtPosition({smack.x * HarvestForce, HarvestForceUp, smack.z * HarvestForce},
                              bundle.Position() + bundle.Forward() * IgniteForwardOffset, ForceMode::Impulse);
    // Lets it pass through the other bundles, and the next line spares it the damping near the
    // ground, so it flies off at full speed.
    stick->DisableColliders();
    stick->EnableDrag = false;
    engine::Destroy(&bundle, DestroyDelay);
  }
  // Erasing inside the loop would invalidate its iterators. The bundle stays visible until
  // DestroyDelay is over but no longer counts, so taking the last one lets OnUpdate start the next
  // cycle.
  if (collected) std::erase(m_sticks, collected);
}
