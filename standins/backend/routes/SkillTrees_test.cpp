/*
 * Plays through research in skill trees by sending requests and then reading the player's account.
 * A research is paid for when it is unlocked, takes time unless an item or pearls shorten it, and
 * has to be activated before another can begin. The steps of a test build on each other, so moving
 * one changes what the later ones find.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct ResearchRoutesTest : RoutesTest {
  // The first test relies on these 100 seaglass: it expects 98 after its two unlocks.
  ResearchRoutesTest() {
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      FindOrAddTable(call.player, "account.inventory").Set("seaglass", 100);
      Json buildings = call.player["account"]["bases"][0]["buildingData"];
      buildings.Append(Json::Table({{"buildingConfigId", "tl_lore_01"}}));
    });
  }
  // `what` names the target: tree, node and level for most requests, but node and item, without
  // the tree, for `reduce-finalize`.
  bool Research(const std::string& does, const std::string& what, const Json& data = Json::Table()) {
    return SendRequest("POST /noxskilltrees/" + does + "/*", data, what);
  }
  // The tree is fixed to `lore_shore`, so `level` is a node with its level, such as
  // `warm_kilns.1`. Nodes of `lore_ford` can't be checked with it.
  bool IsActive(const std::string& level) {
    const Json player = backend.State(uid)["account"];
    return Hux::Dot::Bool("skilltrees.progression.treeStates.lore_shore.nodes." + level + ".a", player);
  }
};

TEST_F(ResearchRoutesTest, LevelsAreResearchedInOrderForGoodsAndTime) {
  const char* first = "lore_shore/warm_kilns/1";
  const std::int64_t coins = static_cast<std::int64_t>(AccountValue("inventory.sc"));
  EXPECT_FALSE(Research("unlock-node-level", "lore_shore/tight_weave/1")) << "tight_weave must need warm_kilns";
  EXPECT_FALSE(Research("unlock-node-level", "lore_ford/warm_kilns/1")) << "warm_kilns must not be in this tree";
  EXPECT_FALSE(Research("unlock-node-level", "lore_shore/warm_kilns/7"));
  EXPECT_FALSE(Research("unlock-node-level", "../warm_kilns"));
  EXPECT_TRUE(Research("unlock-node-level", first));
  // Four refusals and one success lie between the two readings, so a difference of exactly 50 also
  // shows that the refusals cost nothing.
  EXPECT_EQ(AccountValue("inventory.sc"), coins - 50);
  EXPECT_FALSE(Research("unlock-node-level", first)) << "a level must not be paid for twice";
  EXPECT_FALSE(Research("unlock-node-level", "lore_ford/dry_boots/1")) << "a second research must wait";
  EXPECT_FALSE(Research("activate-node-level", first)) << "the research must take 30 seconds";
  backend.AddTime(31);
  EXPECT_FALSE(Research("activate-node-level", "lore_ford/dry_boots/1"));
  EXPECT_TRUE(Research("activate-node-level", first));
  const Json buffs = backend.State(uid)["account"]["buffs"];
  EXPECT_TRUE(Research("activate-node-level", first)) << "the second of two quick taps must not be refused";
  EXPECT_EQ(backend.State(uid)["account"]["buffs"], buffs) << "a second tap must not grant anything again";
  EXPECT_TRUE(IsActive("warm_kilns.1"));
  EXPECT_EQ(Hux::Dot::String("buffs.activeBuffs.0.id", backend.State(uid)["account"]), "lore_crafts");
  // The same request was refused at the start. It works now because `warm_kilns` has been
  // activated, which also ended the wait for a second research.
  EXPECT_TRUE(Research("unlock-node-level", "lore_shore/tight_weave/1"));
  EXPECT_EQ(AccountValue("inventory.seaglass"), 98);
}

TEST_F(ResearchRoutesTest, ItemsAndPearlsShortenResearch) {
  const char* first = "lore_shore/warm_kilns/1";
  const auto setItemCount = [&](const char* item, int count) {
    backend.Transact([&](Call& call) { FindOrAddTable(call.players.Find(uid), "account.inventory").Set(item, count); });
  };
  // 10 coins don't cover the price of 50, so the next two unlocks must fail, with and without the
  // offer to buy the rest.
  setItemCount("sc", 10);
  setItemCount("tech_speedup_5m", 1);
  EXPECT_FALSE(Research("unlock-node-level", first));
  EXPECT_FALSE(Research("unlock-node-level", first, Json::Table({{"buyMissingSC", true}}))) << "coins must not be sold";
  setItemCount("sc", 1000);
  EXPECT_TRUE(Research("unlock-node-level", first));
  EXPECT_FALSE(Research("reduce-finalize", "warm_kilns/build_5m")) << "a builder's item must not shorten research";
  EXPECT_FALSE(Research("reduce-finalize", "dry_boots/tech_speedup_5m"));
  EXPECT_TRUE(Research("reduce-finalize", "warm_kilns/tech_speedup_5m"));
  EXPECT_FALSE(Research("reduce-finalize", "warm_kilns/tech_speedup_5m")) << "finished research must take no item";
  // No time has been added since the unlock, so the item alone must have covered the 30 seconds.
  EXPECT_TRUE(Research("activate-node-level", first));

  const double pearls = AccountValue("res.hc.v");
  EXPECT_TRUE(Research("unlock-node-level", "lore_ford/dry_boots/1"));
  EXPECT_FALSE(Research("rush-finalize", first));
  EXPECT_TRUE(Research("rush-finalize", "lore_ford/dry_boots/1"));
  EXPECT_LT(AccountValue("res.hc.v"), pearls);
}

}  // namespace
}  // namespace standins
