/*
 * Checks islands, vines, tents, effects and travelers on the map by rendering their views and
 * inspecting the resulting scene objects. The fixture writes minimal templates into its own
 * content and logs a player in. Tests then describe islands with Add and render them with Show;
 * showing an island again under the same parent updates its view, which the test of the victory
 * effect relies on. The fade of AvEMaterialPicker is tested directly, without a view.
 */
#include "client/modes-extra/ave/map/AvEMaterialPicker.h"
#include "client/modes-extra/ave/map/AvENodeView.h"
#include "client/modes-extra/ave/map/AvETravelerView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"

namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using engine::SceneObject;
using ReactiveViewLayer::ViewContext;

struct AvEMapTest : PlayerTest, engine::OwnContentForTest {
  void SetUp() override {
    Write("text/preferences_key.txt", "key");
    // Each template is an object with nothing but a picker, which is enough to count and find what
    // the views create.
    for (const char* name : {"island", "camp", "vfx_AvE_fogClear_pre", "pce_AvE_kovant_playerTent_01_pre",
                             "pce_tl_baseCommanderVehicle_01_pre"}) {
      Write("templates/" + std::string(name) + ".json", R"({"AvEMaterialPicker": {}})");
    }
    Write("templates/env_ave_sky_vine_01_pre.json", R"({"AvEMaterialPicker": {}})");
    // Has to follow the writes, so that the new templates are found, and precedes the login.
    engine::resources::Reload();
    Login();
  }

  AvE::NodeData& Add(HexPos pos, std::int32_t adjMask, NodeStatus status = NodeStatus::Actionable) {
    // The id is the index that the node is about to get, so it must be computed before the
    // insertion.
    const auto id = static_cast<std::int32_t>(instance->nodes.size());
    return instance->nodes.emplace_back(AvE::NodeData{
        .type = NodeType::Combat, .tier = 1, .nodeId = id, .pos = pos, .status = status, .adjMask = adjMask});
  }
  // The view receives a pointer into `nodes`. Add all islands before the first Show, because a
  // growing list could move them.
  SceneObject* Show(std::size_t index, SceneObject* parent) {
    ViewContext::RenderHierarchy(ViewContext::Element<AvENodeView>("Node",
                                                                   {.instanceData = instance,
                                                                    .node = {instance, &instance->nodes[index]},
                                                                    .participantData = participant,
                                                                    .isVisible = true},
                                                                   ViewContext::Flags::LoadPrefabSync),
                                 parent);
    return parent->Find("Node");
  }
  // Counts effects among the roots of the active scene, since they are not children of the island.
  // It sees those of the whole scene, so a test compares counts before and after.
  static int CountEffects() {
    int count = 0;
    for (const auto& root : engine::World::Instance().ActiveScene()->Roots())
      count += root->Name().starts_with("vfx_AvE");
    return count;
  }

  const DataForTest data{{"AvENodeTypes.json", R"({"Combat": {"id": "Combat", "islandPrefabs": [["island"]],
                                                           "nodePrefabs": {"Kovant": ["camp"], "Tehlani": ["camp"]}}})"}};
  const AvE::InstanceParticipantData* participant = nullptr;  // the player on the islands; null: nobody
  const std::shared_ptr<AvE::InstanceData> instance = std::make_shared<AvE::InstanceData>();
};

// Directions are numbered clockwise from the northwest: 2 is east, 5 is west.
TEST_F(AvEMapTest, TwoIslandsHaveOneVine) {
  instance->nodes.reserve(2);
  Add({3, 2}, 1 << 2 | 1 << 5);  // one vine to the other island, one into a gap in the west
  Add({4, 2}, 1 << 5);
  const SceneObject* western = Show(0, SceneObject::Create("A"));
  const SceneObject* eastern = Show(1, SceneObject::Create("B"));
  // The western island draws its vine 5 although no island lies there, because nobody else would.
  // The eastern island leaves its own vine 5 out, as it is the same connection as the western
  // island's vine 2.
  EXPECT_TRUE(western->Find("2") && western->Find("5"));
  EXPECT_FALSE(eastern->Find("5")) << "two connected islands must share a single vine";
}

// Vines are named by the number of their direction. The uids of computer players are just as small, so a tent could get
// the name of a vine.
TEST_F(AvEMapTest, TentsAndVinesHaveTheirOwnObjects) {
  Add({3, 2}, 63);
  // The uid is 3 on purpose, equal to the name of one of the six vines. If the tent took over that
  // vine's object, 8 children would remain instead of 9.
  instance->participants[3] = {.uid = 3, .pos = {3, 2}};
  participant = &instance->participants[3];
  EXPECT_EQ(Show(0, SceneObject::Create("Map"))->ChildCount(), 1 + 1 + 6 + 1) << "expected island, camp, 6 vines, tent";
}

// The store changes the island's record in place, so the old and the new record cannot be compared.
TEST_F(AvEMapTest, CelebratesWonIslandOnce) {
  AvE::NodeData& node = Add({3, 2}, 0);
  SceneObject* parent = SceneObject::Create("Map");
  Show(0, parent);
  // The first rendering of an island must not celebrate; only a change that the view has witnessed
  // counts.
  EXPECT_EQ(CountEffects(), 0);
  node.status = NodeStatus::Cleared;
  Show(0, parent);
  // The third rendering finds the status unchanged since the second and must not add another
  // effect.
  Show(0, parent);
  EXPECT_EQ(CountEffects(), 1);
}

TEST_F(AvEMapTest, RevealedIslandFadesIn) {
  const engine::time::FixedStep step{0.25f};
  auto* object = SceneObject::Create("Island");
  auto* renderer = object->Add<engine::MeshRenderer>();
  auto* picker = object->Add<AvEMaterialPicker>();
  picker->MeshRenderers = {renderer};
  picker->Obscured = engine::MakeAsset<engine::Material>();
  picker->Revealed = engine::MakeAsset<engine::Material>();
  const auto alphaAfter = [&](int frames) {
    engine::World::Instance().RunFrames(frames);
    // During the fade this reads the renderer's own copy of the material, so the alpha shows the
    // progress. Afterwards it is the shared asset again.
    return renderer->SharedMaterial()->GetColor("_Color").a;
  };
  AvE::NodeData node{.status = NodeStatus::Revealed};
  picker->UpdateState(node, 0.5f, 2);
  // Two frames of 0.25 seconds use up the delay of 0.5, which brings the fade's timer to exactly
  // 0.
  EXPECT_EQ(alphaAfter(2), 0) << "the island must stay invisible during its delay";
  // Four more frames add 1 second of the 2-second fade, hence an alpha of 0.5. The next four
  // complete it, and the shared material returns.
  EXPECT_FLOAT_EQ(alphaAfter(4), 0.5f);
  alphaAfter(4);
  EXPECT_EQ(renderer->SharedMaterial(), picker->Obscured.Get());
  node.status = NodeStatus::Actionable;
  picker->UpdateState(node, 0.5f, 2);
  EXPECT_EQ(renderer->SharedMaterial(), picker->Revealed.Get()) << "an island in reach must change material at once";
}

TEST_F(AvEMapTest, AttackerFliesThereAndBack) {
  const float now = engine::time::Scene();
  // Returns the traveler's position as a fraction of the way: 0 at the camp, 1 at the target. Both
  // legs get the same 2-second span, so the state alone decides which one applies.
  const auto positionOf = [&](AvETravelerState state, float start) {
    SceneObject* parent = SceneObject::Create("Map");
    ViewContext::RenderHierarchy(ViewContext::Element<AvETravelerView>("Traveler",
                                                                       {.travelerData = {.travelStartTime = start,
                                                                                         .travelEndTime = start + 2,
                                                                                         .canpPos = {0, 0},
                                                                                         .targetPos = {4, 0},
                                                                                         .returnStartTime = start,
                                                                                         .returnEndTime = start + 2,
                                                                                         .state = state}},
                                                                       ViewContext::Flags::LoadPrefabSync),
                                 parent);
    return parent->Find("Traveler")->Position().x / AvEUtils::HexToWorld({4, 0}).x;
  };
  // The flight began 0.5 seconds ago and takes 2, so a quarter of the way is done.
  EXPECT_NEAR(positionOf(AvETravelerState::Enroute, now - 0.5f), 0.25f, 0.01f);
  // This flight ended 7 seconds ago; the traveler must wait at the target and not fly past it.
  EXPECT_EQ(positionOf(AvETravelerState::Enroute, now - 9), 1);
  EXPECT_EQ(positionOf(AvETravelerState::Combat, now), 1);
  // A quarter of the way back leaves three quarters of the distance to the camp.
  EXPECT_NEAR(positionOf(AvETravelerState::Returning, now - 0.5f), 0.75f, 0.01f);
}

}  // namespace
