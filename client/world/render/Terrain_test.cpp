/*
 * Checks how patterns of neighbors select terrain templates, how a whole map is resolved into
 * pieces, and how the pool reuses copies. The first two tests build small rule tables in memory
 * with TerrainRows, so they depend on no game data. The pool test needs a World for its objects
 * and counts visible copies through the list of renderers.
 */
#include <gtest/gtest.h>

#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/world/render/HexLookup.h"
#include "client/world/render/TerrainPrefabPool.h"
#include "client/world/render/WorldGenData.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/World.h"

using WorldShared::eHexType;

namespace {

Table<WorldGenConfig> TerrainRows(std::initializer_list<WorldGenConfig> rows) {
  Table<WorldGenConfig> table;
  for (const WorldGenConfig& row : rows) table.Add(row.id, row);
  return table;
}

TEST(HexLookup, TemplatesMatchInAllSixRotations) {
  const HexLookup lookup(TerrainRows({{"river", "WLLLLL", "Bend", "River"},
                                      {"void", "LLVVVV", "Coast", "Void"},
                                      {"fall", "LLVVVV", "Fall", "Waterfall"},
                                      {"vine", "none", "Vine", "Vine"}}));
  // Returns 1 if nothing is found, which can't be mistaken for a rotation, as those are multiples
  // of 60.
  const auto river = [&](const char* suffix) {
    const HexConfig* found = lookup.GetConfigFor(HexLookup::CreateKey(eHexType::River, suffix));
    return found ? found->rotation : 1;
  };
  // Each turn by -60 degrees moves the first letter to the end: WLLLLL becomes LLLLLW after one
  // turn and LWLLLL after five.
  EXPECT_EQ(river("WLLLLL"), 0);
  EXPECT_EQ(river("LLLLLW"), -60);
  EXPECT_EQ(river("LWLLLL"), -300);
  EXPECT_EQ(river("WWLLLL"), 1) << "a pattern without a row must find no template";
  const std::uint64_t coast = HexLookup::CreateKey(eHexType::Void, "DLVVVV");
  EXPECT_EQ(coast, (std::uint64_t{1} << 48) + (std::uint64_t{1} << 39));
  // The key was made with a D where the rows have an L, and must match all the same. Both rows
  // have the same pattern, so the waterfall must be kept apart from the plain coast.
  EXPECT_EQ(lookup.GetConfigFor(coast)->prefabPath, "Coast");
  EXPECT_EQ(lookup.GetWaterfallConfigFor(coast)->prefabPath, "Fall");

  // One row has five letters instead of six, and two rows share a pattern, of which the first must
  // win.
  const HexLookup withBadRows(TerrainRows({{"short", "WLLLL", "", "River"},
                                           {"first", "WLLLLL", "First", "River"},
                                           {"second", "WLLLLL", "Second", "River"}}));
  const HexConfig* config = withBadRows.GetConfigFor(HexLookup::CreateKey(eHexType::River, "WLLLLL"));
  ASSERT_TRUE(config);
  EXPECT_EQ(config->prefabPath, "First") << "a bad row must not affect the others";
}

TEST(WorldGenData, WaterDependsOnItsNeighbors) {
  WorldGenData::HexTypes types(3, 3);  // a river from the west border into a void; land in the north and south
  for (int q = 0; q < 3; ++q) types.At(q, 0) = types.At(q, 2) = static_cast<int>(eHexType::Plains);
  types.At(0, 1) = types.At(1, 1) = static_cast<int>(eHexType::River);
  types.At(0, 2) = 77;  // a point of interest is land
  const WorldGenData data(
      types, TerrainRows({{"river", "LLWLLW", "Straight", "River"}, {"fall", "LVVVLL", "Fall", "Waterfall"}}));
  // Joins path and rotation, so that one comparison covers both.
  const auto at = [&](int q, int r) {
    const WorldGenHex hex = data.hexes.At(q, r);
    return data.stringLookup.Get(hex.prefabId) + std::to_string(hex.rotation);
  };
  // Compares the path alone: LLWLLW repeats after three letters, so two rotations fit equally
  // well.
  EXPECT_EQ(at(0, 1).substr(0, 8), "Straight") << "a river must flow on beyond the border";
  // This cell has river on one side and void on the other, which the straight pattern doesn't
  // allow.
  EXPECT_EQ(at(1, 1), "Hex_V_VVVVVV0") << "a river without a matching row must fall back to the void";
  EXPECT_EQ(at(2, 1), "Fall0");
  // The path is empty and the rotation 0, so only the digit remains.
  EXPECT_EQ(at(1, 0), "0") << "land must not get a piece of its own";
}

TEST(TerrainPrefabPool, ReturnedCopiesAreHiddenAndReused) {
  engine::World world;
  engine::SceneObject* prefab = engine::SceneObject::CreateTemplate("Tree");
  engine::SceneObject::Create("Part", prefab)->Add<engine::MeshRenderer>();
  auto* pool = engine::SceneObject::Create("Pool")->Add<TerrainPrefabPool>();
  engine::Ref<engine::SceneObject> lentTree = pool->Acquire(*prefab);
  const engine::SceneObject* firstTree = lentTree.Get();
  EXPECT_EQ(engine::Renderer::All().size(), 1u);
  pool->Release(lentTree);
  // The first call has cleared the reference, so the second must do nothing.
  pool->Release(lentTree);
  EXPECT_FALSE(lentTree);
  EXPECT_TRUE(engine::Renderer::All().empty());
  // The returned copy is lent again first; the pool is then empty, so the next call must make
  // another one.
  EXPECT_EQ(pool->Acquire(*prefab), firstTree);
  EXPECT_NE(pool->Acquire(*prefab), firstTree);
  EXPECT_EQ(engine::Renderer::All().size(), 2u);

  engine::Ref<engine::SceneObject> otherObject = engine::SceneObject::Create("Stranger");
  // An object from elsewhere must be refused with its reference left intact.
  pool->Release(otherObject);
  EXPECT_TRUE(otherObject);
}

}  // namespace
