#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/Table.h"

// Anything that takes part in battles: a unit, a building, a special power, a projectile. Attributes are words such as
// "Unit.Ground".
struct EntityConfig {
  std::string id;
  float DeployCost = 0;  // in energy
  float MaxHealth = 0;
  float Damage = 0;           // per hit
  float FireRate = 0;         // seconds between two hits
  std::int32_t ClipSize = 0;  // shots per burst
  float AttackRange = 0;
  float MinAttackRange = 0;
  float ChooseTargetRange = 0;
  float Speed = 0;
  float ShieldHealth = 0;
  std::int32_t SquadSize = 0;
  float LogicRadius = 0;
  float BattleLineStrength = 0;
  float Lifespan = 0;  // in seconds; 0: unlimited
  float DeployDelay = 0;
  float DeathDuration = 0;
  std::string AttackConfig;
  std::string Attributes;
  std::string TargetAttributes;
  std::string IgnoreAttributes;
  std::string CoverAttributes;  // attributes of the cover that it may enter
  std::string MoveConfig;
  std::string SpawnOnDeath;  // id of an EntityConfig or a SpawnConfig
  std::string SpawnOnBirth;
  std::string DeathDamage;  // id of an AttackConfig
  std::string SpawnConfig;
  float IntentRadius = 0;     // radius of the circle drawn around it; 0: none
  float ActionRadius = 0;     // distance at which it enters cover
  std::int32_t Capacity = 0;  // number of units that fit into a cover
  std::int32_t EnergyAwardedOnDeath = 0;
  std::string Children;  // entities, separated by commas

  std::string FlavorName() const;
  std::string FlavorInfo() const;
  bool HasAttribute(std::string_view attribute) const;
  bool IntersectsAttribute(std::span<const std::string> attributes) const;
  const std::vector<std::string>& TargetAttributesArray() const { return targetAttributes_; }
  const std::vector<std::string>& CoverAttributesArray() const { return coverAttributes_; }
  const std::vector<std::string>& ChildrenArray() const { return children_; }

  void OnRead();

  static void describe(auto& type) {
    Fields<&EntityConfig::id, &EntityConfig::DeployCost, &EntityConfig::MaxHealth, &EntityConfig::Damage,
           &EntityConfig::FireRate, &EntityConfig::ClipSize, &EntityConfig::AttackRange, &EntityConfig::MinAttackRange,
           &EntityConfig::ChooseTargetRange, &EntityConfig::Speed, &EntityConfig::ShieldHealth,
           &EntityConfig::SquadSize, &EntityConfig::LogicRadius, &EntityConfig::BattleLineStrength,
           &EntityConfig::Lifespan, &EntityConfig::DeployDelay, &EntityConfig::DeathDuration,
           &EntityConfig::AttackConfig, &EntityConfig::Attributes, &EntityConfig::TargetAttributes,
           &EntityConfig::IgnoreAttributes, &EntityConfig::CoverAttributes, &EntityConfig::MoveConfig,
           &EntityConfig::SpawnOnDeath, &EntityConfig::SpawnOnBirth, &EntityConfig::DeathDamage,
           &EntityConfig::SpawnConfig, &EntityConfig::IntentRadius, &EntityConfig::ActionRadius,
           &EntityConfig::Capacity, &EntityConfig::EnergyAwardedOnDeath, &EntityConfig::Children>(type);
  }

 private:
  std::vector<std::string> attributes_;
  std::vector<std::string> targetAttributes_;
  std::vector<std::string> coverAttributes_;
  std::vector<std::string> children_;
};

// The effects around an entity.
struct EntityFXConfig {
  std::string Material;
  float Width = 0;
  float Length = 0;
  float Rotation = 0;
  std::string id;
  std::string DeployVFX;
  std::string DeployVFXBone;
  std::string DeathVFX;
  std::string DeathVFXBone;
  std::string FireProjVFX;  // the projectile of a shot
  std::string FireBone;     // bone from which the projectile is fired
  std::string FireMuzzleVFX;
  std::string FireTrailVFX;
  std::string FireParticlesVFX;
  std::int32_t Amount = 0;   // projectiles per shot; below 1: one
  float Speed = 0;           // of a projectile
  float RandOffset = 0;      // maximum vertical miss, at the full attack range
  float Frequency = 0;       // seconds between the projectiles of a shot
  float XZRandOffset = 0;    // maximum horizontal miss, at the full attack range
  std::int32_t Arc = 0;      // not 0: the projectile flies in an arc
  float ArcHeightMult = 0;   // 0 counts as 1
  std::int32_t ExpLerp = 0;  // not 0: the projectile speeds up
  std::int32_t DoNotUseFireBoneTransform = 0;
  std::int32_t HitFX_UseDamageRadius = 0;  // 1: scales the hit effect to the attack's area
  float HitFX_CameraShake = 0;
  std::string HitFX;  // one effect for all targets, or effects by target attribute: "Air:flash,Default:dust"

  // Returns the effect of a hit on a target with these attributes; empty: none.
  std::string_view GetHitFX(std::string_view attributes) const;

  void OnRead() { ParseHitFX(); }
  void ParseHitFX();

  static void describe(auto& type) {
    Fields<&EntityFXConfig::Material, &EntityFXConfig::Width, &EntityFXConfig::Length, &EntityFXConfig::Rotation,
           &EntityFXConfig::id, &EntityFXConfig::DeployVFX, &EntityFXConfig::DeployVFXBone, &EntityFXConfig::DeathVFX,
           &EntityFXConfig::DeathVFXBone, &EntityFXConfig::FireProjVFX, &EntityFXConfig::FireBone,
           &EntityFXConfig::FireMuzzleVFX, &EntityFXConfig::FireTrailVFX, &EntityFXConfig::FireParticlesVFX,
           &EntityFXConfig::Amount, &EntityFXConfig::Speed, &EntityFXConfig::RandOffset, &EntityFXConfig::Frequency,
           &EntityFXConfig::XZRandOffset, &EntityFXConfig::Arc, &EntityFXConfig::ArcHeightMult,
           &EntityFXConfig::ExpLerp, &EntityFXConfig::DoNotUseFireBoneTransform, &EntityFXConfig::HitFX_UseDamageRadius,
           &EntityFXConfig::HitFX_CameraShake, &EntityFXConfig::HitFX>(type);
  }

 private:
  Table<std::string> m_hitFXMap;
};

// How an entity looks. The key is the entity's id.
struct EntitySetupConfig {
  std::string Release;
  std::string PrefabName;
  float Scale = 0;
  std::int32_t Mirror = 0;
  std::string PortraitUrl;
  std::string FXConfig;
  float HealthBarHeight = 0;  // above the model
  std::string AudioSet;
  std::int32_t DeathRewardsStars = 0;
  std::string DeathPrefab;  // object that remains after the entity's death

  static void describe(auto& type) {
    Fields<&EntitySetupConfig::Release, &EntitySetupConfig::PrefabName, &EntitySetupConfig::Scale,
           &EntitySetupConfig::Mirror, &EntitySetupConfig::PortraitUrl, &EntitySetupConfig::FXConfig,
           &EntitySetupConfig::HealthBarHeight, &EntitySetupConfig::AudioSet, &EntitySetupConfig::DeathRewardsStars,
           &EntitySetupConfig::DeathPrefab>(type);
  }
};

struct AttackConfig {
  std::string id;
  std::string ProjectileEntityConfig;
  std::string CreateEntityConfig;  // entity that appears where the attack lands
  std::string Behavior;            // "DirectAtTarget", "DirectAtPosition"
  std::string Type;                // shape of the area: "Rect" or "None"; otherwise a circle
  std::string PersistentEffectConfig;
  std::string SourceOffset;  // "0,1.5,0"
  float PreFire = 0;         // seconds before the first shot
  float PreBurst = 0;
  float PostBurst = 0;
  float PostFire = 0;
  float PreChargeAttack = 0;
  float PostChargeAttack = 0;
  std::int32_t IsMelee = 0;
  float ConeDegrees = 0;  // the width of a "Rect"
  float RadiusAoE = 0;    // radius of a circle, or length of a "Rect"; 0: hits only one target
  float ChargeDamageMult = 0;

  static void describe(auto& type) {
    Fields<&AttackConfig::id, &AttackConfig::ProjectileEntityConfig, &AttackConfig::CreateEntityConfig,
           &AttackConfig::Behavior, &AttackConfig::Type, &AttackConfig::PersistentEffectConfig,
           &AttackConfig::SourceOffset, &AttackConfig::PreFire, &AttackConfig::PreBurst, &AttackConfig::PostBurst,
           &AttackConfig::PostFire, &AttackConfig::PreChargeAttack, &AttackConfig::PostChargeAttack,
           &AttackConfig::IsMelee, &AttackConfig::ConeDegrees, &AttackConfig::RadiusAoE,
           &AttackConfig::ChargeDamageMult>(type);
  }
};

// The entities that another one spawns, and where.
struct SpawnConfig {
  std::string id;
  float DelaySeconds = 0;      // between two entities
  std::string EntitySequence;  // "guard,guard,captain"
  std::string SpawnCounts;     // number of each entity: "2,2,1"
  std::string RelativeLevels;  // levels above the spawner's own
  std::string Offset;          // "0,0,-2.5"
  std::string OffsetType;      // "World" or "RelativeClip"; otherwise relative to the spawner
  std::int32_t IsCoverSpawn = 0;

  // Returns the entity at `index` of EntitySequence; empty without a sequence. Throws if the sequence is too short.
  const std::string& GetSpawnEntity(int index) const;
  // Returns the count at `index`; -1 without counts. Throws if the list is too short or the entry is not a number.
  int GetSpawnCount(int index) const;
  // Returns the level at `index`; -1 without levels. Throws if the list is too short or the entry is not a number.
  int GetRelativeLevels(int index) const;
  std::optional<std::array<float, 3>> GetOffsetArray() const;
  bool IsWorldOffset() const { return OffsetType == "World"; }

  void OnRead();

  static void describe(auto& type) {
    Fields<&SpawnConfig::id, &SpawnConfig::DelaySeconds, &SpawnConfig::EntitySequence, &SpawnConfig::SpawnCounts,
           &SpawnConfig::RelativeLevels, &SpawnConfig::Offset, &SpawnConfig::OffsetType, &SpawnConfig::IsCoverSpawn>(
        type);
  }

 private:
  std::vector<std::string> m_EntitySequence;
  std::vector<std::string> m_SpawnCounts;
  std::vector<std::string> m_RelativeLevels;
  std::vector<std::string> m_Offset;
};

struct PersistentEffectConfig {
  std::string id;
  float Duration = 0;  // in seconds
  float Interval = 0;  // seconds between two losses of health
  std::string Flags;   // "Stun", "ForcedMove"
  float Damage = 0;    // per interval
  float MoveSpeedModifier = 0;
  float WeaponSpeedModifier = 0;

  static void describe(auto& type) {
    Fields<&PersistentEffectConfig::id, &PersistentEffectConfig::Duration, &PersistentEffectConfig::Interval,
           &PersistentEffectConfig::Flags, &PersistentEffectConfig::Damage, &PersistentEffectConfig::MoveSpeedModifier,
           &PersistentEffectConfig::WeaponSpeedModifier>(type);
  }
};

// Selects entities by name and attributes. They must have all of HasAttributes, any of HasAttributesAny, and none of
// ForbiddenAttributes. Empty fields are ignored.
struct ObjectFilterConfig {
  std::string id;
  std::string HasEntityName;
  std::string HasAttributes;
  std::string HasAttributesAny;
  std::string ForbiddenAttributes;

  static void describe(auto& type) {
    Fields<&ObjectFilterConfig::id, &ObjectFilterConfig::HasEntityName, &ObjectFilterConfig::HasAttributes,
           &ObjectFilterConfig::HasAttributesAny, &ObjectFilterConfig::ForbiddenAttributes>(type);
  }
};

struct MovementConfig {
  std::string id;
  float logicalHeight = 0;  // above the ground
  float fallTime = 0;       // duration of its fall after death, in seconds

  static void describe(auto& type) {
    Fields<&MovementConfig::id, &MovementConfig::logicalHeight, &MovementConfig::fallTime>(type);
  }
};
