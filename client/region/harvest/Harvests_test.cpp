/*
 * Checks that harvests stop at the storage cap and raise the matching events, and that a
 * harvester's model shows the parts that fit the time gathered. The tests share a grove whose
 * gathering time the fixture fakes by moving its last harvest into the past, so no test has to
 * wait.
 */
#include "client/region/harvest/Harvester.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/HomeBaseTest.h"
#include "engine/render/Renderer.h"

namespace {

using engine::SceneObject;

struct HarvestsTest : HomeBaseTest {
  void SetUp() override {
    Login();
    GatherFor(0);
  }
  void GatherFor(int seconds) {  // one unit per 10 seconds, at most 40
    // Replaces the whole record, so an uncollected rest is dropped too. 400 seconds puts the last
    // harvest 400,000 ms back.
    At("grove")->harvestData = RegionHarvestData{.lastHarvestTime = Hux::Time::NowMS() - seconds * 1000LL};
  }
};

TEST_F(HarvestsTest, HarvestFillsStorageUpToItsCap) {
  std::string reports;
  HarvestingManager& harvests = HarvestingManager::Instance();
  const Hux::Action<const HarvestingManager::Building&> onHarvest = [&](const auto&) { reports += "taken "; };
  const Hux::Action<const HarvestingManager::Building&> onFull = [&](const auto&) { reports += "full "; };
  harvests.OnHarvest += onHarvest;
  harvests.OnHarvestStorageFull += onFull;

  EXPECT_FALSE(harvests.Collect(At("hall")));
  EXPECT_FALSE(harvests.Collect(At("grove"))) << "an empty grove must yield no harvest";
  GatherFor(400);
  EXPECT_TRUE(harvests.Collect(At("grove")));
  GatherFor(400);
  EXPECT_TRUE(harvests.Collect(At("grove")));
  // The first harvest adds 40 units. The second adds only 10 and leaves 30, so the stock went from
  // 50 to 90 to 100.
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), 100);
  EXPECT_EQ(At("grove")->harvestData->uncollected, 30);
  EXPECT_FALSE(harvests.Collect(At("grove")));
  EXPECT_EQ(reports, "taken taken full ");

  // The manager is shared and the handlers write to the local `reports`, so they must be removed
  // before it goes out of scope.
  harvests.OnHarvest -= onHarvest;
  harvests.OnHarvestStorageFull -= onFull;
}

TEST_F(HarvestsTest, HarvesterModelFillsInStages) {
  SceneObject* model = SceneObject::Create("Model");
  auto* harvester = model->Add<Harvester>();
  const auto stage = [&](const char* name) {
    return &SceneObject::Create(name, model)->Add<engine::MeshRenderer>()->Owner();
  };
  harvester->FillStateLow = stage("Low");
  harvester->FillStateHalfFull = stage("Half");
  harvester->FillStateFull = stage("Full");
  harvester->ActiveEffects = SceneObject::Create("Smoke", model);
  const auto visibleParts = [&] {
    std::string names;
    for (const auto& child : model->Children()) names += child->IsActive() ? child->Name() + " " : "";
    return names;
  };
  struct Case {
    int seconds;
    const char* stages;
  };
  // 9 seconds is short of one unit, 10 gives the first, 200 gives 20 of 40, and 400 reaches the
  // limit, where the smoke stops.
  for (const Case& it : {Case{9, "Smoke "}, {10, "Low Smoke "}, {200, "Low Half Smoke "}, {400, "Low Half Full "}}) {
    GatherFor(it.seconds);
    harvester->SetBuildingData(At("grove"));
    EXPECT_EQ(visibleParts(), it.stages) << it.seconds;
  }
  HarvestingManager::Instance().Collect(At("grove"));
  EXPECT_EQ(visibleParts(), "Smoke ") << "the model must look empty right after the harvest";
  harvester->ShowAllSlots();
  EXPECT_EQ(visibleParts(), "Low Half Full Smoke ");
}

}  // namespace
