/*
 * Loads quest giver models on request, keeps one instance per prefab and moves it between an
 * inactive pool object and the screens that borrow it. Init creates the singleton or reloads it;
 * OnStart and Reload then run Preload over the faction's givers. Preload and the screens share
 * GetQuestGiver, which answers from questGiverLookup or goes through BundleManager to OnLoaded.
 * The lookup holds lent models too, so a return changes the parent and not the map.
 */
#include "client/progression/quests/region/AssetCache.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/window/Window.h"
#include "engine/core/Find.h"

REGISTER_CLASS(AssetCache, engine::Component);

using engine::SceneObject;

static engine::Ref<AssetCache> giverCache;

static WylCommon::WylLogger& GiverLog() { return WylCommon::WylLogger::GetLogger<AssetCache>(); }

AssetCache& AssetCache::Instance() {
  if (!giverCache) {
    SceneObject* cacheObject = SceneObject::Create("AssetCache");
    cacheObject->KeepAcrossScenes();
    giverCache = cacheObject->Add<AssetCache>();
  }
  return *giverCache;
}

void AssetCache::Init() {
  // The first call finds no instance here, and the new one loads its givers in OnStart. In a later
  // session, the existing one has to swap its models.
  if (giverCache) giverCache->Reload();
  Instance();
}

void AssetCache::OnStart() {
  questGiverPrefabPool = SceneObject::Create("QuestGiverPool", &Owner());
  questGiverPrefabPool->SetActive(false);
  Reload();
}

// Replaces the pooled models with the quest givers of the player's faction. Borrowed models stay with their borrowers
// until they are returned.
void AssetCache::Reload() {
  if (!questGiverPrefabPool) return;
  questGiverLookup.clear();
  for (const auto& giver : questGiverPrefabPool->Children()) engine::Destroy(giver.get());
  StopRoutine(preload_);
  preload_ = StartRoutine(Preload(RulesFacade::Instance().GetQuestGivers(LocalPlayerUtils::Faction())));
}

engine::Routine AssetCache::Preload(std::vector<const QuestGiversConfig*> givers) {
  constexpr float kPauseSeconds = 0.15f;
  for (const QuestGiversConfig* config : givers) {
    // The empty callback marks a preload: if a screen has already borrowed the model,
    // GetQuestGiver leaves it there instead of pulling it into the pool.
    GetQuestGiver(questGiverPrefabPool, config, {});
    // Spreads the loads over time: ten givers take at least 1.5 seconds.
    co_await engine::Seconds(kPauseSeconds);
  }
}

// ---- Lending

void AssetCache::GetQuestGiver(const Model& parent, const QuestGiversConfig* config,
                               const Hux::Action<SceneObject*>& cb) {
  if (!parent) return GiverLog().Error("Parent is null. Cannot properly load quest giver without parent.");
  if (!config) return GiverLog().Error("QuestGiversConfig is null. Cannot properly load quest giver without config.");
  if (SceneObject* cachedGiver = engine::FindByKey(questGiverLookup, config->prefab)) {
    if (!cb) return;
    cachedGiver->SetParent(parent.Get(), SceneObject::Keep::Local);
    // A cached model is handed over before GetQuestGiver returns, so callers must be ready for
    // their callback by then.
    return cb(cachedGiver);
  }
  if (config->prefab.empty()) {
    return GiverLog().Error("LoadQuestGiver No prefabId found for QuestGiversConfig id= " + config->id);
  }
  // `config` is kept as a bare pointer until the load ends, so its row must live that long.
  BundleManager::LoadAsync<SceneObject>(config->prefab,
                                        [self = engine::Ref(this), config, parent, cb](SceneObject* source) {
                                          if (self) self->OnLoaded(*config, source, parent, cb);
                                        });
}

void AssetCache::OnLoaded(const QuestGiversConfig& config, SceneObject* source, const Model& parent,
                          const Hux::Action<SceneObject*>& cb) {
  if (!source) {
    GiverLog().Error("LoadQuestGiver prefab returned null for prefab id= " + config.prefab +
                     " GuestGiversConfig id= " + config.id);
    if (cb) cb(nullptr);
    return;
  }
  if (!parent) return;  // the screen was closed while the model was loading
  Model& model = questGiverLookup[config.prefab];
  // Two requests for one prefab can be under way at once. The first to finish creates the
  // instance; the second finds it here and moves it to its own parent.
  if (!model) model = source->Instantiate();
  model->SetParent(parent.Get());
  if (cb) cb(model.Get());
}

void AssetCache::ReturnQuestGiverToPool(const Model& giverPrefab) {
  if (!questGiverPrefabPool || !giverPrefab) return;
  Hux::Util::SetLayerRecursive(giverPrefab, Hux::Window::Config.PlayerLayer);
  giverPrefab->SetPosition(engine::Vector3(0));
  giverPrefab->SetParent(questGiverPrefabPool.Get());
}
