/*
 * Checks that a group's pieces change state together and that the shader animator writes the
 * harvested look once, to its own materials. The first test builds a tree from JSON templates and
 * takes it through a long cooldown, a forced end and a short cooldown. The second watches one
 * material number over successive frames.
 */
#include "client/army/harvest/HarvestableObject.h"

#include <gmock/gmock.h>

#include "client/army/harvest/HarvestableShaderAnimator.h"
#include "client/core/runtime/Time.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Class.h"
#include "engine/core/Time.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;

// Minimal piece whose own state is just isRipe, so a test can read which of the two calls came
// last. It ripens 2 seconds before the cooldown ends.
struct Fruit : Harvestable {
  bool isRipe = true;
  bool TryHarvest(engine::Vector3) override { return isRipe; }
  void SetAsHarvestable() override { isRipe = true; }
  void SetAsUnharvestable(bool) override { isRipe = false; }
  int GetPreCooldownDuration() const override { return 2; }
  void SetState(HuntableVisualState) override {}
};

struct HarvestableObjectTest : engine::ContentTest {
  // Static because a fixture is built for each test, while the class is to be registered once.
  HarvestableObjectTest() { static const engine::Registration<Fruit, Harvestable> registration("Fruit"); }

  const engine::time::FixedStep step{0.1f};
};

TEST_F(HarvestableObjectTest, AllPiecesRipenTogether) {
  Write("templates/Apple.json", R"({"Fruit": {}})");
  Write("templates/Tree.json", R"({
      "HarvestableObject": {"HarvestableObjPrefab": "Apple", "HarvestablePreloaded": ["Low"],
                            "HarvestableObjectSpots": ["Left", "Right"]},
      "kids": {"Low": {"Fruit": {}}, "Left": {}, "Right": {}}})");
  auto* tree = engine::resources::Load<SceneObject>("Tree")->Instantiate()->Get<HarvestableObject>();
  const auto ripe = [&] {
    std::vector<bool> pieces;
    for (const auto& piece : tree->HarvestableObjs()) pieces.push_back(static_cast<Fruit&>(*piece).isRipe);
    return pieces;
  };
  ASSERT_EQ(tree->HarvestableObjs().size(), 3u);
  EXPECT_EQ(tree->HarvestableObjs()[2]->Index, 2);
  EXPECT_TRUE(tree->IsReady());

  tree->SetAsUnharvestable(Hux::Time::NowMS() + 60'000, /*isReload=*/false);
  world.RunFrame();
  EXPECT_THAT(ripe(), ElementsAre(false, false, false));
  tree->ForceSetAsHarvestable();
  EXPECT_THAT(ripe(), ElementsAre(true, true, true));
  // Due in 1 s with a lead of 2 s puts the ripening 1 s in the past, so the pieces are ripe again
  // before the call returns, without a frame.
  tree->SetAsUnharvestable(Hux::Time::NowMS() + 1'000, /*isReload=*/false);
  EXPECT_THAT(ripe(), ElementsAre(true, true, true)) << "fruit that is due within a second must not look harvested";
}

TEST_F(HarvestableObjectTest, ModelIsGrayWhileUnharvestable) {
  SceneObject* object = SceneObject::Create("Tree");
  auto* mesh = object->Add<engine::MeshRenderer>();
  const auto bark = engine::MakeAsset<engine::Material>();
  mesh->SetSharedMaterial(bark);
  auto* animator = object->Add<HarvestableShaderAnimator>();
  animator->Meshes = {mesh};
  // Equal ends make the pulse constant, so the expected 0.7 does not depend on the time of the
  // frame.
  animator->RimMinEnd = animator->RimMinStart = 0.7f;
  const auto rim = [&] { return mesh->OwnMaterial()->GetFloat("_RimMin"); };
  world.RunFrame();
  EXPECT_FLOAT_EQ(rim(), 0.7f);
  animator->Harvestable = false;
  world.RunFrame();
  EXPECT_FLOAT_EQ(rim(), 0.5f);
  // A marker that a further write of the harvested value, 0.5, would replace.
  mesh->OwnMaterial()->SetFloat("_RimMin", 0.1f);
  world.RunFrame();
  EXPECT_FLOAT_EQ(rim(), 0.1f) << "an animator that is done must stop writing to the material";
  EXPECT_NE(bark->GetFloat("_RimMin"), 0.1f);
}

}  // namespace
