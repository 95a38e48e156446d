/*
 * Loads one model, chosen by the player's faction, and places copies of it at random points around
 * its own object. The steps run in sequence: OnStart requests the model, InitVillagers starts the
 * routine once it has arrived, and PlaceVillagers waits for the map of free ground before it
 * creates, configures and registers the villagers. A player without a base, a failed load or an
 * absent villager manager leaves the place empty.
 */
#include "client/region/life/CreateVillagers.h"

#include "client/assets/BundleManager.h"
#include "client/region/life/VillagerNav.h"
#include "client/region/life/VillagerNavManager.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Random.h"
#include "engine/scene/Routine.h"

namespace Wyl::Region::Nav {

REGISTER_CLASS(CreateVillagers, engine::Component);

using engine::Vector3;

void CreateVillagers::OnStart() {
  if (!LocalPlayerUtils::HasBase()) return;  // previewed outside the game
  BundleManager::LoadAsync<engine::SceneObject>(
      LocalPlayerUtils::IsKovant() ? "chr_kovant_supplyTruck_01_pre" : "chr_tl_gatherer_02_pre",
      {this, &CreateVillagers::InitVillagers});
}

void CreateVillagers::InitVillagers(engine::SceneObject* source) {
  // Held by the routine's own parameter, so the model outlasts the wait inside it.
  if (source) StartRoutine(PlaceVillagers(engine::Held(source)));
}

engine::Routine CreateVillagers::PlaceVillagers(engine::Held<engine::SceneObject> source) {
  co_await engine::Until([] {  // waits until the free ground is known
    const auto* blockers = BuildingBlockerManager::Instance();
    // Without a blocker manager there is nothing to wait for.
    return !blockers || blockers->buildableAreaStencil();
  });
  auto* manager = VillagerNavManager::villagerManager();
  if (!manager) co_return;
  const engine::Bounds sight = LocalPlayerUtils::IsKovant() ? engine::Bounds{{0, 0, 4}, {3, 5, 8}}
                                                            : engine::Bounds{{0, 0, 1.28f}, {0.76f, 5, 1.85f}};
  const int count = static_cast<int>(::PerformanceManager::Instance().EnvironmentInfo().villagerCount);
  for (int i = 0; i < count; ++i) {
    // RandomPoint zeroes its result on failure, so it writes to a separate variable. The villager
    // then shares the previous one's spot, or the origin if none was found yet.
    if (Vector3 point; RandomPoint(Owner().Position(), range, point)) villagerSpawnLoc = point;
    engine::SceneObject* villagerObject = source->Instantiate(villagerSpawnLoc, engine::kNoRotation, &Owner());
    auto* villager = villagerObject->Get<VillagerNav>();
    if (!villager) {
      engine::log::Error("{} is not a villager", source->Name());
      // The copies all come from the same source, so the rest would fail too.
      co_return;
    }
    villager->sight = sight;
    if (villager->agent) {
      villager->agent->avoidancePriority = i;
      villager->agent->TeleportNear(villagerSpawnLoc);
    }
    manager->AddVillager(*villager);
  }
}

bool CreateVillagers::RandomPoint(const Vector3& center, float range, Vector3& result) {
  result = Vector3(0);
  constexpr int kTries = 30;
  constexpr float kNear = 8;
  const auto ground = NavGround::Current();
  for (int i = 0; i < kTries; ++i) {
    // The random offset has a height as well, so the sample is moved to the nearest stop on the
    // ground. After 30 misses the search gives up, which does not prove that no free ground
    // exists.
    if (const auto point = ground->FindNearestStop(center + engine::random::InUnitSphere() * range, kNear)) {
      result = *point;
      return true;
    }
  }
  return false;
}

}  // namespace Wyl::Region::Nav
