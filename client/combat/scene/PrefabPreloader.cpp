/*
 * Gathers the names of the templates and effects that a battle's entities may need, then loads
 * them ahead of time. The Add methods fill sets: an entity is recorded once, its links are
 * followed to further entities, and the names found go into m_prefabs and m_vfx. Process() loads
 * the prefabs one after another and creates a copy of each, which may add more names to m_vfx, so
 * it turns to the effects last. Entities should be added before Process() starts, because it walks
 * these sets over many frames and would miss names that sort before its position.
 */
#include "client/combat/scene/PrefabPreloader.h"

#include <vector>

#include "client/assets/BundleManager.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/core/data/StringUtil.h"
#include "client/fx/VFXManager.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/RemoteLogger.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using WylCommon::HashUtils;

static const engine::Vector3 kOutOfSight{0, -10, 0};

static WylCommon::WylLogger& PreloaderLog() { return WylCommon::WylLogger::GetLogger<PrefabPreloader>(); }

// ---- Collecting templates and effects

void PrefabPreloader::AddEntityList(std::string_view entityList) {
  if (entityList.empty()) return;
  for (const std::string& entry : Hux::StringUtil::Split(entityList, ',')) {
    if (entry.empty()) {
      PreloaderLog().Error("empty entity, entityList=" + std::string(entityList));
    } else {
      // Keeps the part before the bar: "knight|3" is hashed as "knight". Without a bar, find()
      // returns npos and substr() keeps the whole entry.
      AddEntity(HashUtils::sGenHash(entry.substr(0, entry.find('|'))));
    }
  }
}

void PrefabPreloader::AddEntity(HashUtils::UniqId entityId) {
  // An id that has no config is skipped without a message.
  if (const EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(entityId)) AddEntity(*config);
}

void PrefabPreloader::AddEntity(const EntityConfig& config) {
  const Rules& rules = *RulesFacade::Instance().rules;
  // Recorded before its links are followed, so a cycle ends: if A spawns B and B spawns A, the
  // second visit to A returns here. Entities are told apart by the address of their config.
  if (!m_entities.insert(&config).second) return;
  if (const EntitySetupConfig* setup = rules.EntitySetupConfigs.Find(config.id)) {
    if (!setup->PrefabName.empty()) m_prefabs.insert(setup->PrefabName);
    if (const EntityFXConfig* effects = rules.EntityFXConfigs.Find(setup->FXConfig)) AddEffects(*effects);
  }
  const AttackConfig* attack = EntityLinks::Attack(config);
  // Goes through the id rather than EntityLinks::Created(), which throws on an unknown reference,
  // whereas AddEntity() skips it.
  if (attack && !attack->ProjectileEntityConfig.empty()) AddEntity(HashUtils::sGenHash(attack->ProjectileEntityConfig));
  if (attack && !attack->CreateEntityConfig.empty()) AddEntity(HashUtils::sGenHash(attack->CreateEntityConfig));
  for (const std::string& child : config.ChildrenArray()) {
    if (!child.empty()) AddEntity(HashUtils::sGenHash(child));
  }
  const SpawnConfig* spawnOnBirth = rules.SpawnConfigs.Find(config.SpawnOnBirth);
  for (const EntityConfig* spawned : {EntityLinks::Spawned(config), EntityLinks::SpawnedOnDeath(config),
                                      spawnOnBirth ? EntityLinks::Spawned(*spawnOnBirth) : nullptr}) {
    if (spawned) AddEntity(*spawned);
  }
}

void PrefabPreloader::AddEffects(const EntityFXConfig& effects) {
  for (const std::string* name : {&effects.DeathVFX, &effects.DeployVFX, &effects.FireMuzzleVFX, &effects.FireProjVFX,
                                  &effects.FireTrailVFX, &effects.FireParticlesVFX}) {
    if (!name->empty()) m_vfx.insert(*name);
  }
  // Kept out of the loop above, because this field may hold a list of pairs instead of a single
  // name.
  if (!effects.HitFX.empty()) AddHitEffects(effects.HitFX);
}

// `list` is either one effect for all targets, or pairs of target and effect: "Air:flash,Default:dust".
void PrefabPreloader::AddHitEffects(const std::string& list) {
  if (list.find(':') == std::string::npos) {
    m_vfx.insert(list);
    return;
  }
  int index = 0;
  for (const std::string& pair : Hux::StringUtil::Split(list, ',')) {
    const std::vector<std::string> parts = Hux::StringUtil::Split(pair, ':');
    // In "Air:flash,dust" the second entry has no colon, so it is logged with index 1 and only
    // "flash" is added.
    if (parts.size() < 2) {
      PreloaderLog().Error(fmt::format("Error! Bad HitFX pair: [{}] index = {}", pair, index));
    } else {
      m_vfx.insert(parts[1]);
    }
    ++index;
  }
}

// ---- Loading

engine::Routine PrefabPreloader::Process() {
  for (const std::string& name : m_prefabs) {
    struct LoadResult {
      bool hasArrived = false;
      engine::Ref<SceneObject> prefab;
    };
    // Shared with the callback, so the result stays valid even if the routine is gone when the
    // load finishes. hasArrived is separate from the pointer because a failed load also arrives,
    // with a null prefab.
    const auto result = std::make_shared<LoadResult>();
    BundleManager::LoadAsync<SceneObject>(name, [result](SceneObject* prefab) {
      *result = {/*hasArrived=*/true, prefab};
    });
    while (!result->hasArrived) co_await engine::NextFrame();
    if (result->prefab) {
      WarmUp(*result->prefab, name);
    } else {
      RemoteLogger::LogFormat("PrefabPreloader.Process() Error, can't load prefab file={0}", name);
    }
  }
  for (const std::string& name : m_vfx) {
    constexpr int kMaxCopies = 1000;
    SceneObject* effect =
        VFXManager::CreateFX(name, kOutOfSight, engine::kNoRotation, engine::Vector3(1), {}, kMaxCopies);
    if (effect) VFXManager::SetVFXExpired(name, effect);
  }
}

// Creates a first copy out of sight, which loads everything that the template refers to.
void PrefabPreloader::WarmUp(const SceneObject& prefab, const std::string& name) {
  SceneObject* copy = prefab.Instantiate(kOutOfSight, engine::kNoRotation);
  copy->SetName("Preloaded_" + name);
  if (SceneObject* shadow = copy->Find("Shadow")) shadow->SetActive(false);
  // The effects that the copy refers to join m_vfx, which Process() reads only after its last
  // prefab, so they are still loaded in the same run.
  std::vector<VFXInstance*> effects;
  copy->GetAllInChildren(effects);
  for (const VFXInstance* effect : effects) {
    if (!effect->m_VFXPrefab) continue;
    if (effect->m_VFXPrefab->Name().empty()) {
      PreloaderLog().Error("empty m_VFXPrefab name on=" + prefab.Name());
    } else {
      m_vfx.insert(effect->m_VFXPrefab->Name());
    }
  }
  engine::Destroy(copy, 0.5f);
}
