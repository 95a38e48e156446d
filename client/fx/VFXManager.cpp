/*
 * Plays effects from pools below one manager object. CreateFX finds or builds the VFXBucket for a
 * path or a template name and takes a copy from it; VFXManagerBehaviour ticks the pools so that
 * finished copies return. The pools, the manager object and the quality are static, and CreateFX
 * and Cache do nothing until Initialization has set the manager object. VFXInstance and VFXFollow
 * tie a copy to another object, while WorldVFXUtils works without pools.
 */
#include "client/fx/VFXManager.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/VFXBucket.h"
#include "client/kernel/WylLogger.h"
#include "client/world/data/HexGrid.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

using engine::SceneObject;

std::map<std::string, std::unique_ptr<VFXBucket>, std::less<>> VFXManager::m_bucketPool;
engine::Ref<SceneObject> VFXManager::m_managerObj;
bool VFXManager::m_active = false;
VFXLOD VFXManager::m_lod = VFXLOD::Medium;

namespace {

WylCommon::WylLogger& EffectsLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<VFXManager>();
  return log;
}

// Returns the components on active objects of an effect's template, and on its root, although the root of a template
// never counts as active.
template <class T>
std::vector<T*> FindActive(SceneObject& prefab) {
  auto found = Hux::Util::FindAllComponents<T>(&prefab);
  // Walks up from each component's object and stops at the first inactive one. Only components
  // whose walk reaches the root remain; the root's own state is not asked.
  std::erase_if(found, [&](const T* component) {
    const SceneObject* object = &component->Owner();
    while (object != &prefab && object->IsActive()) object = object->Parent();
    return object != &prefab;
  });
  return found;
}

// Draws additive materials before the other transparent ones.
void DrawAdditiveFirst(SceneObject& prefab) {
  // Queues 3000 to 3549 become 2450 to 2999. The result lies below the range, so a material that
  // several effects share is shifted only once.
  constexpr int kFirstQueue = 3000, kLastQueue = 3549, kQueueShift = 550;
  for (auto* renderer : FindActive<engine::Renderer>(prefab)) {
    engine::Material* material = renderer->SharedMaterial();
    if (!material) {
      EffectsLog().Error("Error: SharedMaterial is null on gameObject: " + prefab.Name());
      continue;
    }
    const int queue = material->RenderQueue();
    const bool isPreset = material->Has("_Preset") && material->GetFloat("_Preset") > 2;
    if (material->IsKeywordEnabled(VFXManager::ADDITIVE_BLENDING) && queue >= kFirstQueue && queue <= kLastQueue &&
        !isPreset) {
      material->SetRenderQueue(queue - kQueueShift);
    }
  }
}

}  // namespace

VFXBucket* VFXManager::FindBucket(std::string_view key) { return engine::FindByKey(m_bucketPool, key); }

SceneObject* VFXManager::CreateFX(std::string_view templateURL, const engine::Vector3& position,
                                  const engine::Quaternion& rotation, const engine::Vector3& scale, std::string_view id,
                                  int /*max*/, bool /*loop*/) {
  if (!m_managerObj || templateURL.empty()) return nullptr;
  // Does nothing if the path already has a pool. A failed load leaves none, so the next call tries
  // again.
  Cache(templateURL, 1, /*loop=*/false);
  if (VFXBucket* bucket = FindBucket(templateURL))
    return bucket->Init(position, rotation, scale, m_managerObj.Get(), id);
  EffectsLog().Error("VFXManager Cache failed with templateURL=" + std::string(templateURL));
  return nullptr;
}

SceneObject* VFXManager::CreateFX(SceneObject* prefab, const engine::Vector3& position,
                                  const engine::Quaternion& rotation, const engine::Vector3& scale, std::string_view id,
                                  int max, bool loop) {
  if (!m_managerObj || !prefab) return nullptr;
  // Two templates with the same name share one pool, including the look, duration and limit of the
  // first. The lookup adds an empty entry for a new name, which is filled just below.
  std::unique_ptr<VFXBucket>& bucket = m_bucketPool[prefab->Name()];
  if (!bucket) {
    bool loops = false;
    const float duration = GetFXDuration(*prefab, loops);
    bucket = std::make_unique<VFXBucket>(*prefab, 1, duration, loop || loops, max);
  }
  if (!id.empty() && bucket->IsActive(id)) return nullptr;
  return bucket->Init(position, rotation, scale, m_managerObj.Get(), id);
}

void VFXManager::Cache(std::string_view templateURL, int initialCount, bool loop) {
  constexpr int kMaxEffects = 50;
  if (templateURL.empty() || !m_managerObj || FindBucket(templateURL)) return;
  SceneObject* prefab = BundleManager::Load(templateURL);
  if (!prefab) {
    EffectsLog().Error("template " + std::string(templateURL) + " not found");
    return;
  }
  DrawAdditiveFirst(*prefab);
  bool loops = false;
  const float duration = GetFXDuration(*prefab, loops);
  m_bucketPool[std::string(templateURL)] =
      std::make_unique<VFXBucket>(*prefab, initialCount, duration, loop || loops, kMaxEffects);
}

// Takes the system that finishes last: its delay or latest burst, whichever is later, plus
// duration and lifetime.y. A delay of 0.5, a burst at 1, a duration of 2 and a lifetime of 3 give
// 6 seconds. The default applies only without particle systems, so shorter effects are not
// stretched to it.
float VFXManager::GetFXDuration(SceneObject& prefab, bool& loop) {
  constexpr float kDefaultSeconds = 2;
  loop = false;
  const auto systems = FindActive<engine::ParticleSystem>(prefab);
  float longest = systems.empty() ? kDefaultSeconds : 0;
  for (const auto* system : systems) {
    float start = system->startDelay;
    for (const auto& burst : system->bursts) start = std::max(start, burst.time);
    loop = system->loop;
    longest = std::max(longest, start + system->duration + system->lifetime.y);
  }
  return longest;
}

void VFXManager::SetVFXDuration(std::string_view key, const SceneObject* vfx, float duration) {
  if (VFXBucket* bucket = FindBucket(key)) bucket->Prolong(vfx, duration);
}

void VFXManager::SetVFXExpired(std::string_view key, SceneObject* vfx) {
  if (!m_wasInitialized) return engine::Destroy(vfx);  // no pool can take it back
  if (key.empty()) return EffectsLog().Error("VFXManager SetVFXExpired null templateURL");
  // Without a pool there is nothing to give back, because the destructor of a pool destroys its
  // active copies too.
  if (VFXBucket* bucket = FindBucket(key)) bucket->SetExpired(vfx);
}

void VFXManager::Dispose(std::string_view key, std::string_view id) {
  if (key.empty()) throw std::invalid_argument("Dispose() needs a prefab path to properly remove VFX.");
  if (VFXBucket* bucket = FindBucket(key)) bucket->SetExpired(id);
}

void VFXManager::SetLOD(VFXLOD lod) {
  if (lod == m_lod) return;
  m_lod = lod;
  // Templates lose their surplus details when they are built, so pools made for the earlier
  // quality cannot be kept.
  m_bucketPool.clear();
}

void VFXManager::Initialization(SceneObject& managerObj) {
  m_bucketPool.clear();
  m_managerObj = &managerObj;
  m_active = m_wasInitialized = true;
}

void VFXManager::Tick(float gameTime) {
  for (const auto& [key, bucket] : m_bucketPool) bucket->Tick(gameTime);
}

void VFXManager::Dispose(const SceneObject* instanceObj) {
  // A second VFXManagerBehaviour, which returned early from OnCreate, also gets here when it is
  // destroyed, and must not end the effects of the first.
  if (instanceObj != m_managerObj.Get()) return;
  m_bucketPool.clear();
  m_active = false;
  m_managerObj = nullptr;
}

// Sets up the manager once, then takes the quality from the device: a particle quality of 2
// becomes 2 - 2 = 0, High, and 0 becomes 2, Low.
void VFXManagerBehaviour::OnCreate() {
  if (VFXManager::GetManagerObject()) return;  // the first scene was loaded again, and the earlier manager still exists
  VFXManager::Initialization(Owner());
  Owner().SetPosition(engine::Vector3(0));  // makes local and world coordinates equal for the effects below it
  Owner().SetRotation(engine::kNoRotation);
  Owner().SetLocalScale(engine::Vector3(1));
  // VFXLOD begins with the highest quality, ePARTICLE_QUALITY with the lowest.
  LOD = static_cast<VFXLOD>(2 - static_cast<int>(PerformanceManager::GetParticlePalQuality()));
  VFXManager::SetLOD(LOD);
}

void VFXManagerBehaviour::OnUpdate() { VFXManager::Tick(engine::time::Game()); }
void VFXManagerBehaviour::OnDestroy() { VFXManager::Dispose(&Owner()); }

void VFXInstance::OnCreate() {
  constexpr int kMaxEffects = 1000;
  m_VFXInstance = VFXManager::CreateFX(m_VFXPrefab.Get(), Owner().Position(), engine::kNoRotation, engine::Vector3(1),
                                       {}, kMaxEffects);
  if (!m_VFXInstance) return;
  // m_VFXManagerRoot is set only for attached effects. Others stay below the manager, and
  // OnDestroy leaves them to run out.
  if (m_attachHere) {
    m_VFXManagerRoot = m_VFXInstance->Parent();
    m_VFXInstance->SetParent(&Owner());
  }
  m_VFXInstance->SetRotation(Owner().Rotation());
}

void VFXInstance::OnDestroy() {
  // If the copy is no longer below this object, the pool has already reused it elsewhere.
  if (!m_VFXInstance || m_VFXInstance->Parent() != &Owner() || !m_VFXManagerRoot || !m_VFXPrefab) return;
  // Move the copy away first, or it would be destroyed as a child of this object. The prefab's
  // name then leads to the pool that CreateFX used.
  m_VFXInstance->SetParent(m_VFXManagerRoot.Get());
  VFXManager::SetVFXExpired(*m_VFXPrefab, m_VFXInstance.Get());
}

void VFXFollow::OnLateUpdate() {
  // If the followed object is destroyed, the reference becomes empty and the effect stays where it
  // was last.
  if (!m_followNode) return;
  Owner().SetPosition(m_followNode->Position());
  Owner().SetRotation(m_followNode->Rotation());
}

void WorldVFXUtils::FireAndForget(const std::string& assetName, const engine::Vector3& position, float lifetime) {
  // The callback may run after this function has returned, so it captures its values by copy. The
  // lifetime changes from seconds to milliseconds: 1.5 gives 1500.
  BundleManager::LoadAsync<SceneObject>(assetName, [position, lifetime](SceneObject* prefab) {
    if (!prefab) return;
    engine::Ref<SceneObject> effect = prefab->Instantiate(position, engine::kNoRotation);
    Hux::Coroutines::SetTimeout([effect] { Hux::Util::Destroy(effect); }, static_cast<int>(lifetime * 1000));
  });
}

void WorldVFXUtils::FireAndForget(const std::string& assetName, const HexPos& hex, float lifetime) {
  FireAndForget(assetName, HexGrid::HexToWorld(hex), lifetime);
}

REGISTER_CLASS(VFXManagerBehaviour, engine::Component);
REGISTER_CLASS(VFXInstance, engine::Component);
REGISTER_CLASS(VFXFollow, engine::Component);
