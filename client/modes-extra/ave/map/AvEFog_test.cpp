/*
 * Checks how fog and island icons react to a squad's progress, with a real AvEFogController driven
 * by AvEFogHelper on a small map. A test fills `map` through Add and calls Update, which derives
 * the open-node grid from the map and hands both to the helper. At then reads the status a hex is
 * heading for, while ThicknessAfterFrames runs the world and reads the color actually reached.
 */
#include "client/modes-extra/ave/map/AvEFogHelper.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/DataForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using enum AvE::NodeStatus;

// A map of 10 by 10 hexes, whose fog completes a quarter of its transition per frame.
struct AvEFogTest : testing::Test {
  AvEFogTest() {
    map.mapWidth = map.mapHeight = 10;
    // The four colors differ in red alone, so ThicknessAfterFrames can tell from one number how
    // far the fog has thinned: 1, 0.5, 0.25, 0.
    fog.ColorHidden = {1, 0, 0, 1};
    fog.ColorRevealed = {0.5f, 0, 0, 1};
    fog.ColorActionable = {0.25f, 0, 0, 1};
    fog.ColorCleared = {0, 0, 0, 1};
    fog.Init(10, 10);
  }

  AvE::NodeData& Add(NodeType type, HexPos pos, NodeStatus status) {
    AvE::NodeData& node = map.nodes.emplace_back();
    node.type = type;
    // The id equals the node's index in `map.nodes`. Later Adds can move the nodes, so fetch a
    // node by index instead of keeping the returned reference.
    node.nodeId = static_cast<std::int32_t>(map.nodes.size()) - 1;
    node.pos = pos;
    node.status = status;
    return node;
  }
  void Update(bool animate = false) {
    WorldShared::HexGrid<std::uint8_t> open(10, 10);
    AvEUtils::UpdateOpenNodeMap(map, open);
    helper.UpdateFog(&map, open, animate);
  }
  NodeStatus At(int q, int r) { return fog.GetHex(q, r).m_statusPreferred; }
  float ThicknessAfterFrames(int frames, int q, int r) {
    world.RunFrames(frames);
    return fog.GetHex(q, r).m_currentColor.r;
  }

  // Members are constructed in this order: the rules and the world must exist before `fog` creates
  // its scene object, and `fog` before the helper that refers to it.
  const DataForTest data{{"ave.json", R"({"partialRevealRadius": 2, "towerRevealRadius": 2})"}};
  engine::World world;
  AvE::InstanceData map;
  AvEFogController& fog = *engine::SceneObject::Create("Fog")->Add<AvEFogController>();
  AvEFogHelper helper{fog};
  const engine::time::FixedStep step{0.25f};
};

TEST_F(AvEFogTest, FogLiftsFromGapsNextToClearedIslands) {
  Add(NodeType::Combat, {2, 2}, Cleared);
  Add(NodeType::Combat, {3, 2}, Actionable);
  Add(NodeType::Tower, {7, 7}, Revealed);
  Update();
  EXPECT_EQ(At(2, 2), Cleared);
  EXPECT_EQ(At(3, 2), Actionable) << "an island's own status must override its neighbors'";
  EXPECT_EQ(At(1, 2), Cleared) << "a gap next to a cleared island must be cleared";
  EXPECT_EQ(At(0, 2), Revealed);
  // This hex is three steps from the cleared island, beyond the radius of 2. It is only two from
  // the actionable one, which lifts no fog around itself.
  EXPECT_EQ(At(5, 2), Hidden);
  EXPECT_EQ(At(7, 7), Cleared) << "a tower's own hex must always be free of fog";
  EXPECT_EQ(At(7, 5), Hidden) << "a tower must not lift the fog around it before it is taken";
  map.nodes[2].status = Cleared;
  Update();
  EXPECT_EQ(At(7, 5), Revealed);
}

TEST_F(AvEFogTest, TowerLiftsFogAndRevealsIconsRingByRing) {
  Add(NodeType::Tower, {5, 5}, Cleared);
  Add(NodeType::Combat, {7, 5}, Revealed);
  Add(NodeType::Combat, {3, 5}, Hidden);
  Update();
  AvEStratMapNodeStatusHelper marks;
  EXPECT_EQ(marks.GetStatusDelay({7, 5}), 0) << "without a map there must be no delay";
  marks.Update(&map);
  // The island is two steps from the tower, so it lies in the outer ring. The helper for icons
  // works from the map alone and must arrive at the same delay.
  const float delay = helper.GetRevealDelay({7, 5});
  EXPECT_GE(delay, 0.5f) << "the second of two rings must lift in the second half";
  EXPECT_LE(delay, 1);
  EXPECT_EQ(marks.GetStatusDelay({7, 5}), delay);
  EXPECT_EQ(marks.GetStatusDelay({3, 5}), 0);
}

TEST_F(AvEFogTest, FogChangesThroughAllColorsBothWays) {
  Update();
  AvEFogController::HexInfo& hex = fog.GetHex(4, 4);
  fog.UpdateHex(hex, Cleared, /*animate=*/true, 0.25f);
  EXPECT_EQ(ThicknessAfterFrames(1, 4, 4), 1) << "the fog must not thin out during its delay";
  // One frame went into the delay and two into the transition, so it is half done. Three color
  // steps make that 1.5 steps: midway between 0.5 and 0.25, which is 0.375.
  EXPECT_FLOAT_EQ(ThicknessAfterFrames(2, 4, 4), 0.375f)
      << "the fog must be halfway between its second and third color";
  EXPECT_EQ(ThicknessAfterFrames(2, 4, 4), 0);
  EXPECT_EQ(hex.m_statusCurrent, Cleared);
  EXPECT_FALSE(fog.UpdateHex(hex, Cleared, true, 0));
  fog.UpdateHex(hex, Hidden, /*animate=*/true, 0);
  EXPECT_EQ(ThicknessAfterFrames(1, 4, 4), 0);
  EXPECT_EQ(ThicknessAfterFrames(1, 4, 4), 0.25f);
  EXPECT_EQ(ThicknessAfterFrames(2, 4, 4), 1);
}

}  // namespace
