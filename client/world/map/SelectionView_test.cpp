/*
 * Renders the outlines of the map into a scene and checks which pieces appear and how they lie.
 * Show builds a view under a parent object and hands it the continent, and RingAt reduces the ring
 * of a selection to the name of its piece. Those names come from templates that the fixture
 * writes, so the templates must exist before a view is rendered.
 */
#include "client/world/map/SelectionView.h"

#include <gmock/gmock.h>

#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/AreaOutline.h"
#include "engine/assets/ContentTest.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;

struct OutlinesTest : engine::ContentTest {
  OutlinesTest() {
    Write("templates/ui_selectionHex_01_pre.json", R"({"kids": {"Small": {}}})");
    Write("templates/ui_selectionHex_07_pre.json", R"({"kids": {"Large": {}}})");
    Write("templates/RadiusIndicator2Side.json", R"({"kids": {"Side": {}}})");
    Write("templates/RadiusIndicator3Side.json", R"({"kids": {"Corner": {}}})");
  }

  template <class View>
  SceneObject& Show(typename View::Properties props) {
    // The prefab is loaded synchronously, so its pieces can be looked up as soon as this returns.
    // The key of the context must match the one that the view reads.
    ViewContext::RenderHierarchy(ViewContext::Element<View>("View", std::move(props), View::Flags::LoadPrefabSync),
                                 parent, {{"continentContext", context}});
    return *parent->Find("View");
  }
  std::string RingAt(HexPos hex) {
    SelectionState state;
    state.SelectedHexPos = hex;
    const SceneObject& view = Show<SelectionView>({.selectionState = std::make_shared<const SelectionState>(state)});
    const SceneObject* ring = view.Find("SelectedHexOutline/Outline");
    if (!ring) return "";
    EXPECT_LT(glm::distance(ring->Position(), HexGrid::HexToWorld(hex)), 0.1f);
    return ring->Child(0)->Name();
  }

  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  SceneObject* parent = SceneObject::Create("Map");
};

TEST_F(OutlinesTest, RingFitsWhatStandsOnTheSelectedHex) {
  context->caches().AddOrUpdate(EntityForTest(WorldShared::EntityType::Base, "base", {8, 8}, 7));
  context->caches().AddOrUpdate(EntityForTest(WorldShared::EntityType::Army, "army", {3, 3}, 7));
  EXPECT_EQ(RingAt({8, 8}), "Large");
  EXPECT_EQ(RingAt({3, 3}), "Small");
  EXPECT_EQ(RingAt(HexPos::Invalid), "");

  const auto tower = ObjectForTest(WorldShared::ObjectType::Attackable, "tower", {12, 12}, 1);
  context->caches().AddOrUpdate(tower);
  EXPECT_EQ(RingAt({12, 12}), "Large");
  // The tower is changed in place, without another AddOrUpdate, so the caches must share this
  // object. Its radius of 1 still calls for a large ring, but the view returns before it gets to
  // that.
  tower->commanderId = "npc_controlPoint_kovant_nue";
  EXPECT_EQ(RingAt({12, 12}), "") << "the enemy's tower in the tutorial must have no ring";
}

TEST_F(OutlinesTest, AreaOutlineTurnsAtEachCorner) {
  std::vector<std::string> pieces;
  for (const auto& hex : Show<AreaOutline>({.centerHex = {8, 8}, .radius = 2}).Children()) {
    const SceneObject& piece = *hex->Child(0);
    // Rounding comes before the cast, as a yaw of 239.99 would otherwise give 329 instead of 330.
    const int angle = static_cast<int>(std::lround(engine::ToEuler(piece.LocalRotation()).y + 90)) % 360;
    pieces.push_back(fmt::format("{} {}", piece.Child(0)->Name(), angle));
  }
  // At radius 2 the ring has 6 * 2 = 12 hexes, with corners and sides in turn. From side to side
  // the angle grows by 60, and the first corner shares the 330 of the last side, which closes the
  // ring.
  EXPECT_THAT(pieces, ElementsAre("Corner 330", "Side 30", "Corner 30", "Side 90", "Corner 90", "Side 150",
                                  "Corner 150", "Side 210", "Corner 210", "Side 270", "Corner 270", "Side 330"));
}

}  // namespace
