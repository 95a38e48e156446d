/*
 * Lets a turret turn toward a target and fire volleys of projectiles that fly in an arc. OnUpdate
 * turns the turret, counts down the reload time and calls Fire, which moves projectiles from pool_
 * to active_ and creates one only if the pool is empty. Step then moves each active projectile,
 * and those that are done return to the pool. Each shot also picks the next aim, so the turret
 * turns toward it while reloading. The recoil runs beside this as a small state machine with its
 * own clock.
 */
#include "client/world/sacred-sites/SacredSiteProjectileManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/fx/VFXManager.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/World.h"

REGISTER_CLASS(SacredSiteProjectileManager, engine::Component);

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr int kMaxEffects = 1000;

// Appends the bones at which projectiles start. Does not search below them.
void FindFireBones(SceneObject& object, std::vector<Ref<SceneObject>>& bones) {
  if (engine::ContainsText(object.Name(), "FireBone")) {
    bones.emplace_back(&object);
    return;
  }
  for (const auto& child : object.Children()) FindFireBones(*child, bones);
}

// The spread counts to both sides: a center of 2 and a spread of 0.5 give 1.5 to 2.5.
float RandomAround(float center, float spread) { return engine::random::Range(center - spread, center + spread); }

}  // namespace

struct SacredSiteProjectileManager::Projectile {
  // A projectile owns its scene object, so clearing active_ or pool_ also removes the objects from
  // the world.
  ~Projectile() { engine::Destroy(object.Get()); }

  Ref<SceneObject> object, body;  // the body disappears on impact
  Ref<engine::TrailRenderer> trail;
  Vector3 start{0}, target{0};
  // `seconds` counts from the shot to the impact, and from then on anew, to time the fading of the
  // trail.
  float seconds = 0, flightSeconds = 0;
  bool hasHit = false;
};

// Defined here, where Projectile is complete; the vectors of unique_ptr could not destroy it in a
// place that sees only its declaration.
SacredSiteProjectileManager::SacredSiteProjectileManager() = default;
SacredSiteProjectileManager::~SacredSiteProjectileManager() = default;

void SacredSiteProjectileManager::OnCreate() {
  FindFireBones(Owner(), bones_);
  // A random first wait keeps several turrets from firing in unison.
  reload_ = engine::random::Value() * ReloadTime + InitialReloadOffset;
  PickNewTargetPosition();
}

void SacredSiteProjectileManager::OnDisable() {
  active_.clear();
  pool_.clear();
}

void SacredSiteProjectileManager::PickNewTargetPosition() {
  if (!Target) return;
  const Vector3 randomOffset{RandomAround(0, RandomTargetOffset.x), RandomAround(0, RandomTargetOffset.y),
                             RandomAround(0, RandomTargetOffset.z)};
  aim_ = Target->Position() + randomOffset + Vector3(0, TargetHeightOffset, 0);
  // The tilt is multiplied on the right, so it turns around the turret's own x axis after the
  // turret has been pointed at the aim. The aim is not updated between shots, even if the target
  // moves.
  aimRotation_ = engine::LookRotation(aim_ - Owner().Position()) * engine::AngleAxis(TurretOffsetAngle, {1, 0, 0});
}

void SacredSiteProjectileManager::OnUpdate() {
  // Fire relies on this check: without bones its modulo would divide by zero.
  if (bones_.empty() || !Target || !ProjectileTemplate) return;
  // Covers a fixed share of the remaining angle per update, so the turn slows toward the end: at
  // 0.1, 50 degrees become 45, then 40.5.
  Owner().SetRotation(engine::Slerp(Owner().Rotation(), aimRotation_, TurretTurnSpeed));
  if (TehlaniEnabled && RecoilTransform) UpdateRecoil();
  reload_ -= engine::time::FrameTime();
  if (reload_ <= 0) {
    recoilSeconds_ = 0;
    // In Init the rest position is not yet recorded, so recoil has to wait until UpdateRecoil has
    // done that.
    if (recoil_ != RecoilState::Init) recoil_ = RecoilState::Firing;
    for (int i = 0; i < NumProjectilesToFire; ++i) Fire();
  }
  const auto stepProjectile = [&](std::unique_ptr<Projectile>& projectile) { return Step(*projectile); };
  // Steps each projectile exactly once and sorts at the same time: those still in use stay in
  // front in their order, and the returned range holds the finished ones. They are moved to the
  // pool before erase removes the emptied pointers.
  const auto landed = std::ranges::stable_partition(active_, stepProjectile);
  std::ranges::move(landed, std::back_inserter(pool_));
  active_.erase(landed.begin(), landed.end());
}

void SacredSiteProjectileManager::Fire() {
  if (pool_.empty()) {
    auto projectile = std::make_unique<Projectile>();
    projectile->object = ProjectileTemplate->Instantiate();
    projectile->object->SetLocalScale(Vector3(ProjectileScale));
    projectile->trail = projectile->object->GetInChildren<engine::TrailRenderer>(engine::Inactive::Included);
    if (projectile->object->ChildCount() > 0) projectile->body = projectile->object->Child(0);
    pool_.push_back(std::move(projectile));
  }
  Projectile& next = *active_.emplace_back(std::move(pool_.back()));
  pool_.pop_back();
  // Takes the bones in turn: with three of them, 2 is followed by 0.
  lastBone_ = (lastBone_ + 1) % bones_.size();
  const SceneObject& bone = *bones_[lastBone_];
  next.start = bone.Position();
  next.target = aim_;
  next.seconds = 0;
  next.flightSeconds = RandomAround(TimeToHit, TimeToHitRandomness);
  next.hasHit = false;
  next.object->SetPosition(next.start);
  next.object->SetRotation(bone.Rotation());
  if (next.body) next.body->SetActive(true);
  next.object->SetActive(true);
  // Cleared only after the move to the bone; otherwise a reused trail would draw a streak from the
  // last impact to here.
  if (next.trail) next.trail->Clear();
  VFXManager::CreateFX(FireFX, next.start, bone.Rotation(), Vector3(FireFXScale), {}, kMaxEffects);
  PickNewTargetPosition();
  reload_ = RandomAround(ReloadTime, ReloadTimeRandomness);
}

bool SacredSiteProjectileManager::Step(Projectile& projectile) const {
  projectile.seconds += engine::time::FrameTime();
  SceneObject& object = *projectile.object;
  // After the impact the object stays in place until its trail has faded. Returning false then
  // hands it back to the pool.
  if (projectile.hasHit) {
    const bool isTrailVisible = projectile.trail && projectile.seconds < projectile.trail->time;
    if (!isTrailVisible) object.SetActive(false);
    return isTrailVisible;
  }
  // A flight time of zero or less yields 1 at once, without a division.
  const float fraction =
      projectile.seconds < projectile.flightSeconds ? projectile.seconds / projectile.flightSeconds : 1;
  if (fraction == 1) {
    if (projectile.body) projectile.body->SetActive(false);
    VFXManager::CreateFX(HitFX, projectile.target, object.Rotation(), Vector3(HitFXScale), {}, kMaxEffects);
    projectile.seconds = 0;
    projectile.hasHit = true;
  }
  // The sine lifts the straight path into an arc: with an ArcHeight of 6 it adds nothing at the
  // start, 6 at half the way and practically nothing at the target.
  const Vector3 position =
      engine::Lerp(projectile.start, projectile.target, fraction) + Vector3(0, std::sin(fraction * kPi) * ArcHeight, 0);
  // Points the projectile along its movement, so the old position must still be in place. Without
  // movement there is no direction to look in.
  if (position != object.Position()) object.SetRotation(engine::LookRotation(position - object.Position()));
  object.SetPosition(position);
  return true;
}

// ---- Recoil

void SacredSiteProjectileManager::SetRecoil(float distance) {
  // Measured from the rest position and not from the current one, so that errors cannot add up.
  RecoilTransform->SetPosition(recoilRestPosition_ - recoilAxis_ * distance);
}

void SacredSiteProjectileManager::UpdateRecoil() {
  recoilSeconds_ += engine::time::FrameTime();
  const auto enter = [&](RecoilState state) {
    recoil_ = state;
    recoilSeconds_ = 0;
  };
  // Passes once through Init, then cycles through Reloading, Idle, Firing and PostFiringIdle. Idle
  // is left only when OnUpdate fires.
  switch (recoil_) {
    case RecoilState::Init:
      recoilRestPosition_ = RecoilTransform->Position();
      recoilAxis_ = RecoilTransform->Right();
      return enter(RecoilState::Reloading);
    case RecoilState::Reloading:
      // A quarter of a sine wave, which slows toward the end: about 0.71 of RecoilDistance is
      // reached at half the time, and the full distance is kept during Idle.
      SetRecoil(std::sin(std::min(recoilSeconds_ / RecoilReloadTime, 1.0f) * kPi / 2) * RecoilDistance);
      if (recoilSeconds_ >= RecoilReloadTime) enter(RecoilState::Idle);
      return;
    case RecoilState::Idle: return;
    case RecoilState::Firing: {
      const float timeLeftFraction = std::max(1 - recoilSeconds_ / RecoilFiringDampeningTime, 0.0f);
      // The cosine starts at 1, so the swing begins at the full distance where Reloading ended. It
      // then dies down: with an exponent of 2, a quarter of the swing is left after half the time.
      SetRecoil(std::cos(recoilSeconds_ * RecoilFiringFrequency) * RecoilDistance *
                std::pow(timeLeftFraction, RecoilFiringDampeningExponent));
      if (recoilSeconds_ <= RecoilFiringDampeningTime) return;
      SetRecoil(0);
      return enter(RecoilState::PostFiringIdle);
    }
    case RecoilState::PostFiringIdle:
      if (recoilSeconds_ >= RecoilPostFiringIdleTime) enter(RecoilState::Reloading);
      return;
  }
}
