#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

struct Missile;

// Fires salvos of missiles that home in on a place near the object above it. Their objects are used again by all
// launchers, and look as the one that fired them first.
class MissileManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> FireBone;         // where they begin
  engine::Ref<engine::SceneObject> MissileTemplate;  // how long its trail is seen, it lingers after the end
  std::string ExplosionTemplate;                     // an effect's path
  float MissileSpeed = 1;                            // units a second
  int NumMissiles = 1;                               // in a salvo; fewer at lower quality
  float MissileFireDelay = 1;                        // seconds until the second; the wait grows with each
  float MissileCorrectionAmount = 1;                 // degrees a second by which they turn
  float MissileMaxLifeTime = 5;                      // seconds until they explode anyway
  engine::Vector3 TargetOffset{0};
  engine::Vector3 TargetRandom{1};  // by which they may miss, to each side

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
  void Fire();  // if the next one is due
  void FireMissile();
  bool Step(Missile& missile) const;
  static void Retire(std::unique_ptr<Missile>& missile);

  std::vector<std::unique_ptr<Missile>> m_active;
  float m_retireDelay = 0;
  float m_timer = 0;  // since the last one
  bool m_firing = false;
  int m_numMissilesFired = 0;
};

// Begins a salvo whenever its object is switched on.
class MissileAnimEvent : public engine::Component {
 public:
  engine::Ref<class MissileManager> MissileManager;

  static void describe(auto& type) { Fields<&MissileAnimEvent::MissileManager>(type); }

 protected:
  void OnEnable() override;
};
