/*
 * Tests which marks a sector shows and the rules around them. The fixture supplies small rule
 * tables, a context and a sector; Put fills the context's caches and the sector, and Marked
 * renders the sector's overlay and returns the names of the resulting objects. The remaining tests
 * call static functions for the offset of armies, the choice of a tapped mark and the sound of a
 * jump.
 */
#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/OffScreenTarget.h"
#include "client/world/map/strategy/OverviewTerrainView.h"
#include "client/world/map/strategy/SectorStrategyOverlay.h"
#include "engine/assets/ContentTest.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using testing::UnorderedElementsAre;
using WorldShared::EntityType;
using WorldShared::ObjectType;

constexpr std::int64_t kSomebody = 55, kOther = 56, kComputer = 1;

struct StrategyTest : engine::ContentTest {
  // The pip infos below name no prefab, so the marks use kDefaultPip. Its template has to exist
  // before Marked renders anything.
  StrategyTest() { Write("templates/UI/SharedComponents/Widgets/ui_strategyObj_01_pre.json", R"({"Sprite": ""})"); }

  // Adds the entity in two places: the overlay is given the sector, while GetArmyOffset gets only
  // the context and can't see the sector's lists through its arguments.
  void Put(EntityType type, const char* eid, HexPos pos, std::int64_t uid) {
    const auto entity = EntityForTest(type, eid, pos, uid);
    context->caches().AddOrUpdate(entity);
    sector->entities.Add(eid, entity);
  }
  void Put(ObjectType type, const char* oid, HexPos pos, const char* row) {
    const auto object = ObjectForTest(type, oid, pos);
    // The row is a key of WorldHarvestables for harvestables, so it decides which rules apply to
    // the object.
    object->configId = row;
    context->caches().AddOrUpdate(object);
    sector->objects.Add(oid, object);
  }
  std::vector<std::string> Marked(const StrategyState& layers = {}) {
    // A new parent for each call keeps the marks of earlier calls out of the result. One camera
    // can serve as both world and UI camera, since only names are read and no positions.
    SceneObject* parent = SceneObject::Create("HUD");
    ViewContext::RenderHierarchy(
        ViewContext::Element<SectorStrategyOverlay>("Sector", {.sectorData = sector, .layers = layers},
                                                    ViewContext::Flags::LoadPrefabSync),
        parent,
        {{"continentContext", context}, {"worldCamera", engine::Ref(camera)}, {"uiCamera", engine::Ref(camera)}});
    std::vector<std::string> names;
    for (const auto& mark : parent->Find("Sector")->Children()) names.push_back(mark->Name());
    return names;
  }

  // Members are initialized in the order of their declaration, so the rules are in place before
  // the context is created. "grove" differs from "wood" by its activity, and its mark is the one
  // expected to belong to HarvestableRally.
  const DataForTest rules{{"WorldHarvestables.json", R"({
          "wood": {"factionData": {"Tehlani": {"reward": {}, "type": "Wood"}, "Kovant": {"reward": {}, "type": "Wood"}, "Neutral": {"reward": {}, "type": "Wood"}}},
          "grove": {"activity": 2,
                "factionData": {"Tehlani": {"reward": {}, "type": "Wood"}, "Kovant": {"reward": {}, "type": "Wood"}, "Neutral": {"reward": {}, "type": "Wood"}}}})"},
                          {"audio.json", R"({"WorldGotoDistances": {"near": 0, "far": 25, "middle": 10}})"},
                          {"global_values.json", R"({
          "EntityStrategyPipInfos": [{"type": 0, "player": true, "scale": 1}, {"type": 0, "scale": 1},
                                     {"type": 1, "player": true, "scale": 1}, {"type": 2, "scale": 1, "player": true}],
          "ObjectStrategyPipInfos": [{"type": 0, "subtype": "wood", "scale": 1}, {"type": 1, "scale": 1},
                                     {"type": 0, "subtype": "WOOD", "rally": true, "scale": 1}]})"}};
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  std::shared_ptr<WorldShared::SectorData> sector = std::make_shared<WorldShared::SectorData>();
  engine::Camera* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
};

TEST_F(StrategyTest, EachKindOfMarkCanBeHidden) {
  Put(EntityType::Base, "base", {2, 2}, kSomebody);
  // This has the same type as "base"; only the uid makes it a mark of the NPCBases layer.
  Put(EntityType::Base, "outpost", {6, 2}, kComputer);
  Put(EntityType::Army, "army", {9, 9}, kSomebody);
  Put(EntityType::AllianceHome, "home", {12, 2}, kSomebody);
  Put(ObjectType::Attackable, "camp", {2, 12}, "bandit");
  Put(ObjectType::Harvestable, "tree", {6, 12}, "wood");
  Put(ObjectType::Harvestable, "trees", {9, 12}, "grove");
  // WorldHarvestables has no row "none", so this object must not get a mark and is missing from
  // the expected names.
  Put(ObjectType::Harvestable, "unknown", {12, 12}, "none");
  // In the order of StrategyLayer.
  const std::vector<std::string> all{"base", "army", "home", "camp", "outpost", "tree", "trees"};
  EXPECT_THAT(Marked(), testing::UnorderedElementsAreArray(all));
  // The position in `all` doubles as the index of the layer. With `off` at 4, NPCBases is hidden
  // and only "outpost" may disappear. A new layer needs an entry here at its own position.
  for (std::size_t off = 0; off < all.size(); ++off) {
    StrategyState layers;
    layers.strategyLayers[off] = false;
    std::vector<std::string> rest = all;
    rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(off));
    EXPECT_THAT(Marked(layers), testing::UnorderedElementsAreArray(rest)) << off;
  }
}

// The army belongs to kSomebody, so the first base is its own and the second is foreign. A foreign
// base or a harvestable moves the mark by 10, and a free hex leaves it in the center.
TEST_F(StrategyTest, ArmyMarkStandsBesideOtherMarksOnItsHex) {
  Put(EntityType::Base, "own", {2, 2}, kSomebody);
  Put(EntityType::Base, "other", {6, 2}, kOther);
  Put(ObjectType::Harvestable, "tree", {6, 12}, "wood");
  const auto offset = [&](HexPos hex) {
    return SectorStrategyOverlay::GetArmyOffset(*context, *EntityForTest(EntityType::Army, "army", hex, kSomebody));
  };
  EXPECT_EQ(offset({2, 2}), std::nullopt) << "an army in its own base must have no mark";
  EXPECT_EQ(offset({6, 2}), 10);
  EXPECT_EQ(offset({6, 12}), 10);
  EXPECT_EQ(offset({9, 9}), 0);
}

TEST_F(StrategyTest, TapOnThePictureSelectsTheNearestMark) {
  const OverviewTerrainView::Entities marks{EntityForTest(EntityType::Base, "a", {2, 2}, kSomebody),
                                            EntityForTest(EntityType::Base, "b", {5, 2}, kSomebody)};
  const auto closest = [&](HexPos tapped) { return OverviewTerrainView::GetClosest(tapped, marks, {8, 8}, 2); };
  // (3, 2) is one hex from "a" and two from "b"; for (4, 2) it is the other way around.
  EXPECT_EQ(closest({3, 2}), HexPos(2, 2));
  EXPECT_EQ(closest({4, 2}), HexPos(5, 2));
  EXPECT_EQ(closest({8, 7}), HexPos(8, 8)) << "a tap near the camera's hex must select that hex";
  // Neither a mark nor the camera's hex is close, so the tapped hex itself is returned.
  EXPECT_EQ(closest({12, 12}), HexPos(12, 12));
}

TEST_F(StrategyTest, GotoSoundDependsOnDistance) {
  // The distances in audio.json start at 0, 10 and 25, and the highest one that is reached counts:
  // 9 is below 10, 12 lies between 10 and 25, and 40 is beyond 25.
  EXPECT_EQ(OffScreenTarget::GotoSound(9), "near");
  EXPECT_EQ(OffScreenTarget::GotoSound(12), "middle");
  EXPECT_EQ(OffScreenTarget::GotoSound(40), "far");
}

}  // namespace
