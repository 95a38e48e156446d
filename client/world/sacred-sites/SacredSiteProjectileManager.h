#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// The gun of a control point that fires at a sacred site. It turns towards its next target and fires bursts of
// projectiles, which fly in an arc. It stands still while it is disabled.
class SacredSiteProjectileManager : public engine::Component {
 public:
  int NumProjectilesToFire = 1;       // per burst
  float ReloadTime = 1;               // seconds
  float ReloadTimeRandomness = 0.2f;  // maximum deviation, in seconds
  float InitialReloadOffset = 0;
  float TurretOffsetAngle = 0;  // downward correction of its aim, in degrees
  float TurretTurnSpeed = 1;    // fraction of the remaining angle, per frame
  float TimeToHit = 1, TimeToHitRandomness = 0;
  float ArcHeight = 1;
  engine::Ref<engine::SceneObject> ProjectileTemplate;  // its first child disappears on impact
  float ProjectileScale = 4;
  engine::Ref<engine::SceneObject> Target;
  engine::Vector3 RandomTargetOffset{0};
  float TargetHeightOffset = 1;
  std::string FireFX, HitFX;  // names of effects
  float FireFXScale = 1, HitFXScale = 1;

  bool TehlaniEnabled = false;  // whether the gun recoils
  engine::Ref<engine::SceneObject> RecoilTransform;
  float RecoilReloadTime = 1, RecoilDistance = 1;
  float RecoilFiringFrequency = 10, RecoilFiringDampeningTime = 2, RecoilFiringDampeningExponent = 1;
  float RecoilPostFiringIdleTime = 0.5f;

  SacredSiteProjectileManager();
  ~SacredSiteProjectileManager() override;

  static void describe(auto& type) {
    using Self = SacredSiteProjectileManager;
    Fields<&Self::NumProjectilesToFire, &Self::ReloadTime, &Self::ReloadTimeRandomness, &Self::InitialReloadOffset,
           &Self::TurretOffsetAngle, &Self::TurretTurnSpeed, &Self::TimeToHit, &Self::TimeToHitRandomness,
           &Self::ArcHeight, &Self::ProjectileTemplate, &Self::ProjectileScale, &Self::Target,
           &Self::RandomTargetOffset, &Self::TargetHeightOffset, &Self::FireFX, &Self::HitFX, &Self::FireFXScale,
           &Self::HitFXScale>(type);
    Fields<&Self::TehlaniEnabled, &Self::RecoilTransform, &Self::RecoilReloadTime, &Self::RecoilDistance,
           &Self::RecoilFiringFrequency, &Self::RecoilFiringDampeningTime, &Self::RecoilFiringDampeningExponent,
           &Self::RecoilPostFiringIdleTime>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  enum class RecoilState { Init, Idle, Reloading, Firing, PostFiringIdle };
  struct Projectile;

  void Fire();
  void PickNewTargetPosition();
  bool Step(Projectile& projectile) const;  // returns false once the projectile can be reused
  void UpdateRecoil();
  void SetRecoil(float distance);

  std::vector<engine::Ref<engine::SceneObject>> bones_;  // start positions of projectiles
  std::size_t lastBone_ = 0;
  std::vector<std::unique_ptr<Projectile>> active_, pool_;
  float reload_ = 0;  // seconds until the next burst
  engine::Vector3 aim_{0};
  engine::Quaternion aimRotation_ = engine::kNoRotation;

  RecoilState recoil_ = RecoilState::Init;
  float recoilSeconds_ = 0;
  engine::Vector3 recoilAxis_{1, 0, 0}, recoilRestPosition_{0};
};
