/*
 * Keeps one model per finished building for the cards of the build menu. A routine fills the
 * lookup in the background, and a card that asks earlier starts the load itself. Both go through
 * GetBuildPopupBuilding, which answers at once from the lookup or loads the prefab and lets
 * MakeBuildingGeo create the model under an inactive pool object. Models stay in the lookup while
 * a card shows them and go back to the pool afterwards.
 */
#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/region/harvest/Harvester.h"
#include "client/region/RegionManager.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/SidebarConfig.h"
#include "engine/core/Find.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

// Loads the models one by one, so that entering the home base does not stall.
void RegionManager::CreateBuildPopupBuildingList() {
  if (!LocalPlayerUtils::HasBase()) return;  // nothing can be built
  buildPopupBuildingPool = engine::SceneObject::Create("buildPopupBuildingPool", &Owner());
  buildPopupBuildingPool->SetActive(false);
  StartRoutine(PreloadBuildPopupBuildings(BuildPopup::GetBuildOptions()), "PreloadBuildPopupBuildings");
}

// Takes the list by value, because the routine goes on after the caller's list is gone.
engine::Routine RegionManager::PreloadBuildPopupBuildings(std::vector<const BuildingConfig*> configs) {
  // With the pause after each building, 20 buildings take at least 0.2 + 20 * 0.15 = 3.2 seconds.
  co_await engine::Seconds(0.2f);
  for (const BuildingConfig* config : configs) {
    GetBuildPopupBuilding(*config, {});
    co_await engine::Seconds(0.15f);
  }
}

void RegionManager::GetBuildPopupBuilding(const BuildingConfig& config, Hux::Action<const Model&> callback) {
  const BuildingConfig* target = RulesFacade::Instance().GetBuildingConfig(config.UpgradesTo, /*allowInvalid=*/false);
  // The key is the id of the row that `config` upgrades to, not its own. A failed load leaves an
  // empty entry, so the next request tries again.
  const Model cachedModel = target ? buildPopupBuildingLookup[target->id] : Model();
  if (!target || cachedModel) {
    if (callback) callback(cachedModel);
    return;
  }
  // Holds a reference instead of a bare `this`, because the base may be gone when the load ends;
  // the callback then gets null. If the routine and a card load the same prefab at once, the
  // second load finds the first model and both get that one.
  const auto onLoaded = [region = engine::Ref<RegionManager>(this), target,
                         callback = std::move(callback)](const engine::SceneObject* source) {
    if (region) region->MakeBuildingGeo(*target, source);
    if (callback) callback(region ? region->buildPopupBuildingLookup[target->id] : Model());
  };
  Hux::Assets::LoadAsync<engine::SceneObject>(std::string(std::string_view(target->PrefabId)), onLoaded);
}

// Does nothing if another request has already made the model.
void RegionManager::MakeBuildingGeo(const BuildingConfig& config, const engine::SceneObject* source) {
  Model& model = buildPopupBuildingLookup[config.id];
  if (model || !source || !buildPopupBuildingPool) return;
  model = source->Instantiate(buildPopupBuildingPool.Get());
  CleanupBuildingForBuildMenu(*model);
}

void RegionManager::ReturnToBuildingPoolContainer(engine::SceneObject& model) {
  if (!buildPopupBuildingPool) return;
  model.SetPosition(engine::Vector3(0));
  model.SetParent(buildPopupBuildingPool.Get());
}

void RegionManager::CleanupBuildingForBuildMenu(engine::SceneObject& model) {
  constexpr float kParticles = 1 / 15.5f;
  if (const SidebarConfig* config = SidebarConfig::Instance()) {
    for (const auto& child : model.Children()) {
      if (engine::Contains(config->tagsToHide, child->tag)) child->SetActive(false);
    }
  }
  if (auto* harvester = model.Get<Harvester>()) harvester->ShowAllSlots();
  if (engine::SceneObject* bib = Hux::Util::GetObjectExactMatch(&model, "Bib")) bib->SetActive(false);
  static const int kLampLight = engine::layers::Find("DynamicDecals");
  for (auto* renderer : Hux::Util::FindAllComponents<engine::Renderer>(&model)) {
    if (renderer->Owner().Layer() == kLampLight) renderer->Owner().SetActive(false);
  }
  // Multiplies the current size, so this method must run just once per model: a size of 31 becomes
  // 2, and a second run would shrink it again.
  for (auto* particles : Hux::Util::FindAllComponents<engine::ParticleSystem>(&model)) particles->size *= kParticles;
}
