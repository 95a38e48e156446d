#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

struct Missile;

// Fires salvos of missiles that home in on a point near the parent object. All launchers share one pool of missile
// objects, so a reused one looks like the missiles of the launcher that created it.
class MissileManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> FireBone;         // where the missiles start
  engine::Ref<engine::SceneObject> MissileTemplate;  // copies stay after their explosion until their trail has faded
  std::string ExplosionTemplate;                     // an effect's path
  float MissileSpeed = 1;                            // units a second
  int NumMissiles = 1;                               // in a salvo; fewer at lower quality
  float MissileFireDelay = 1;         // seconds before the second missile; twice that before the third, and so on
  float MissileCorrectionAmount = 1;  // turn rate in degrees per second
  float MissileMaxLifeTime = 5;       // seconds until a missile explodes even without a hit
  engine::Vector3 TargetOffset{0};
  engine::Vector3 TargetRandom{1};  // maximum random deviation along each axis

  void AnimEvent();  // begins a salvo

  static void describe(auto& type) {
    Fields<&MissileManager::FireBone, &MissileManager::MissileTemplate, &MissileManager::ExplosionTemplate,
           &MissileManager::MissileSpeed, &MissileManager::NumMissiles, &MissileManager::MissileFireDelay,
           &MissileManager::MissileCorrectionAmount, &MissileManager::MissileMaxLifeTime, &MissileManager::TargetOffset,
           &MissileManager::TargetRandom>(type);
    type.method("AnimEvent", &MissileManager::AnimEvent);
  }

  MissileManager();
  ~MissileManager() override;

 protected:
  void OnStart() override;
  void OnDisable() override;

 private:
  void OnUpdate() override;
  void Fire();  // launches the next missile if it is due
  void FireMissile();
  bool Step(Missile& missile) const;
  static void Retire(std::unique_ptr<Missile>& missile);

  std::vector<std::unique_ptr<Missile>> m_active;
  float m_retireDelay = 0;
  float m_timer = 0;  // seconds since the last launch
  bool m_firing = false;
  int m_numMissilesFired = 0;
};

// Starts a salvo whenever its object is enabled.
class MissileAnimEvent : public engine::Component {
 public:
  engine::Ref<class MissileManager> MissileManager;

  static void describe(auto& type) { Fields<&MissileAnimEvent::MissileManager>(type); }

 protected:
  void OnEnable() override;
};
