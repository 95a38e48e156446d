#pragma once

#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class CoverComponent;
class FreeAnimateComponent;
class HealthBar;
class VFXHandler;
class WillCoverComponent;
struct AttackConfig;
struct EntityFXConfig;
struct EntitySetupConfig;
struct MovementConfig;
struct SpawnConfig;
namespace WylCombatSim {
class CombatMaterialEffects;
struct SimContextKnob;
}  // namespace WylCombatSim
namespace WylGameplay {
class AssetCache;
}

// The view of one entity of a battle's simulation: a unit, building, cover, projectile or power. It decides nothing:
// SimEntityManager creates it, and passes it the entity's record with every simulation frame.
//
// Its object contains "visual_root", to which the template's model is moved, and "children_root" with the mount points
// for other entities.
class Entity : public ConfigurableEntityComponent {
 public:
  using EntityId = WylCombatSim::EntityId;
  using EntityInfo = WylCombatSim::EntityInfo;
  using Knob = WylCombatSim::SimContextKnob;
  using Vector3 = engine::Vector3;
  using Quaternion = engine::Quaternion;
  using SceneObject = engine::SceneObject;

  enum class Type { Unknown, Gate, Sentry, MainTower };

  // ---- For SimEntityManager
  void Initialize(std::shared_ptr<Knob> simKnob, const EntityConfig& entityConfig, int frame, const EntityInfo& info,
                  bool hasTemplate, WylGameplay::AssetCache& assets);
  void SetLogicState(int frame, bool deserialized, const EntityInfo& info);
  void DoUpdateFrameLerp();  // moves toward the latest record; called once per record
  void EnsureDead();         // called when the simulation has removed the entity

  // ---- Identity
  EntityId Id() const { return m_lastInfo.id; }
  WylCombatSim::UniqId Kind() const { return m_lastInfo.entityIDHash; }
  bool Matches(const EntityInfo& info) const { return Kind() == info.entityIDHash && m_playerIndex == info.playerIdx; }
  EntityId ParentId() const { return m_lastInfo.parentId; }
  EntityId SpawnerId() const { return m_lastInfo.spawnerId; }
  int PlayerIndex() const { return m_playerIndex; }
  int PersistentId() const { return m_lastInfo.persistentId; }
  int Level() const { return m_level; }
  float MaxHealth() const;  // depends on the level and on the battle's settings
  int CreationFrame() const { return m_creationFrame; }
  Type EntityType() const { return m_type; }
  bool IsLocalPlayer() const { return m_isLocalPlayer; }  // also true for other players on the same side
  bool IsMirrored() const;
  bool IsOutpostEntity() const;
  const std::shared_ptr<Knob>& SimKnob() const { return m_simKnob; }
  const EntityConfig* Config() const { return m_entityConfig; }
  const EntityFXConfig* GetFXConfig() const { return m_entityFXConfig; }  // or null
  const AttackConfig* Attack() const { return m_attackConfig; }           // or null
  const MovementConfig* Movement() const { return m_movementConfig; }     // or null

  // ---- State
  bool Dead() const { return m_isDead; }
  bool Damaged() const { return Has(SimBridge::kEF_Damaged); }
  bool Has(SimBridge::eEntityFlags flag) const { return SimBridge::HasFlag(m_lastInfo.flags, flag); }
  Entity* Parent() const { return FindEntity(ParentId()); }
  Entity* Target() const { return FindEntity(m_lastInfo.targetId); }
  SceneObject* GetVisualRoot() const { return m_visualRoot.Get(); }
  const Vector3& GetNextPos() const { return m_nextPos; }     // position in the latest record
  Vector3 GetActualPosition() const;                          // includes the flight height
  Vector3 GetTargetPosition(const Vector3& sourcePos) const;  // where a shot from `sourcePos` hits it
  float GetScaledRadius() const;

  // Sets `duration` to the seconds that a phase of the attack takes. Returns false, and sets 0, if there is no such
  // phase.
  bool GetAttackStateDuration(float& duration, SimBridge::eEntityAttackStates attackState) const;

  // ---- Sockets, from which shots leave in turn
  bool ReadyForVFX() const { return m_simKnob != nullptr; }
  bool HasSockets() const { return !m_vfxSockets.empty(); }
  // Windows through which units inside it fire.
  const std::vector<engine::Ref<SceneObject>>& VFXWindows() const { return m_vfxWindows; }
  struct Socket {
    Vector3 position;
    Quaternion rotation;
  };
  Socket FireSocket();                                     // fires from the next socket; there must be one
  SceneObject* FindBone(std::string_view namePart) const;  // null if there is none, or if the name is empty

  // ---- Indicators
  void SetHealthBar(const engine::Ref<HealthBar>& healthBar) { m_healthBar = healthBar; }
  void SetThreatIndicator(bool active) { Show(m_threatIndicator, active); }
  void SetCoverIndicator(bool active) { Show(m_coverIndicator, active); }
  void SetPowerHighlight(bool enable);  // shows that a dragged power would hit it
  void DisplayAsPreview(const EntityConfig& config);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  static void Show(const engine::Ref<SceneObject>& object, bool active);
  Entity* FindEntity(EntityId id) const;
  void ResetListeners();

  // ---- Creation
  void FindConfigs();
  void MakeRoots();
  void MountOnParent();
  void LaunchFromSpawner(const Entity& spawner);
  void InitVfxSockets();
  void InitPower(const Entity* spawner);
  void InitReticle();
  void AddIndicators(WylGameplay::AssetCache& assets);
  void AddDeathBehaviours();
  void AddMaterialEffects();
  void AddBib(WylGameplay::AssetCache& assets);
  void AddLayoutModels(WylGameplay::AssetCache& assets);

  // ---- Updates from each record
  void UpdateTargetTransform(bool deserialized, const EntityInfo& info);
  float Turn();
  bool UpdateCover(const EntityInfo& info);  // returns whether it has entered or left a cover
  void TakeCoverPosition(EntityId coverId);
  void UpdateDamageFlash(const EntityInfo& info);
  void UpdateHealthBar(const EntityInfo& info);
  void UpdateFlags(int changed, int flags);
  void UpdateOccupants();
  void UpdateCoverPrompt();
  void UpdateAttackState(SimBridge::eEntityAttackStates attackState);
  void UpdateDead(const EntityInfo& info);
  void FadeOut();
  void UpdateVisibility();
  void SetVisible(bool visible);
  void SetCoverIndicatorVisible(const EntityConfig* dragged, bool visible);
  void ActivateSocket(SceneObject& socket) const;

  std::shared_ptr<Knob> m_simKnob;
  const EntityConfig* m_entityConfig = nullptr;
  const EntitySetupConfig* m_entitySetupConfig = nullptr;
  const EntityFXConfig* m_entityFXConfig = nullptr;
  const MovementConfig* m_movementConfig = nullptr;
  const AttackConfig* m_attackConfig = nullptr;
  const SpawnConfig* m_spawnConfig = nullptr;

  EntityInfo m_lastInfo;
  int m_playerIndex = 0;
  int m_level = 0;
  int m_creationFrame = 0;
  int m_lastUpdateFrame = -1;  // simulation frame; -1: none yet
  Type m_type = Type::Unknown;
  bool m_isLocalPlayer = false;
  bool m_isCover = false;
  bool m_isProjectile = false;
  bool m_isDead = false;
  bool m_isHiddenInCover = false;
  bool m_isTurning = false;

  Vector3 m_nextPos{0};  // m_nextPos, m_nextRot, m_nextScale: from the latest record
  Quaternion m_nextRot = engine::kNoRotation;
  float m_configScale = 1, m_nextScale = 1;
  // After a snapshot, the entity glides from m_simSource to its new position.
  Vector3 m_simSource{0};
  float m_simLerp = 0;     // seconds left
  float m_lerpedTime = 0;  // game time of the last move

  engine::Ref<SceneObject> m_visualRoot, m_childrenRoot;
  engine::Ref<SceneObject> m_intentCircle, m_threatIndicator, m_coverIndicator, m_vfxBurningObj;
  engine::Ref<SceneObject> m_coverTransform;  // marks the entity's position in a cover
  engine::RoutineHandle m_coverTimeout;
  engine::Ref<HealthBar> m_healthBar;
  engine::Ref<CoverComponent> m_coverComponent;
  engine::Ref<WillCoverComponent> m_coverArrow;
  engine::Ref<WylCombatSim::CombatMaterialEffects> m_matEffect;
  std::vector<engine::Ref<FreeAnimateComponent>> m_freeAnims;
  std::vector<engine::Ref<SceneObject>> m_vfxSockets, m_vfxWindows;
  std::size_t m_socketIndex = 0;

  std::vector<engine::Ref<IEntityInfoListener>> m_entityInfoListeners;
  std::vector<engine::Ref<IEntityMotionListener>> m_entityMotionListeners;
};
