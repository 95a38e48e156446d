/*
 * Tests commanders from the wound to the recovery, and the upgrades, talents and decks that shape
 * their armies. Most tests send the requests and commands of a client to a prepared player and
 * then read the account. Where a rule shows only in an army, OfArmy creates one and measures it.
 * Many steps depend on the ones before, because paid goods, health and the clock carry over within
 * a test.
 */
#include <algorithm>
#include <functional>

#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

// Sahri is wounded, Ombo is well, and Veshka is away; Iruwa can be unlocked.
struct CommandersTest : RoutesTest {
  CommandersTest() : RoutesTest("city") {}

  // Returns a stat of the army that would now set out with that commander.
  using Stat = std::function<double(const WorldShared::ContinentContext&, WorldShared::EntityData&)>;
  // Creates the army as the server does for a march, then lets the given function measure it in
  // the context of the world. If no army can be created, the test fails and the value stays 0.
  double OfArmy(const char* commander, const Stat& stat) {
    double value = 0;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = Json::Table({{"commanderId", commander}});
      const World::Entity army = CreateArmy(call);
      ASSERT_TRUE(army);
      value = stat(World::Of(call).Context(), *army);
    });
    return value;
  }
};

TEST_F(CommandersTest, OnlyWoundedCommandersAtHomeRecover) {
  const auto start = [&](const char* who, int slot) {
    return SendCommand("Commander/StartRecovery", fmt::format(R"("commanderId": "{}", "recoverySlot": {})", who, slot));
  };
  EXPECT_FALSE(start("cmdr_tl_ombo", 1)) << "a healthy commander must not start a recovery";
  EXPECT_FALSE(start("cmdr_tl_veshka", 1)) << "a commander who is away must not start a recovery";
  EXPECT_FALSE(start("cmdr_tl_sahri", 4)) << "there must be no recovery slot 4";
  ASSERT_TRUE(start("cmdr_tl_sahri", 1));
  EXPECT_FALSE(start("cmdr_tl_sahri", 2)) << "a recovery must not be started twice";
  // Sahri is first in the list of commanders, so her index is 0; Ombo has index 1.
  const double end = AccountValue("commanders.0.recoveryEndTS");
  const char* minute = R"("commanderId": "cmdr_tl_sahri", "itemId": "rest_1m")";
  ASSERT_TRUE(SendCommand("Commander/UseItemOnRecoveringCommander", minute));
  EXPECT_EQ(AccountValue("commanders.0.recoveryEndTS"), end - 60'000);
  EXPECT_EQ(AccountValue("inventory.rest_1m"), 2);
  // An hour is longer than the recovery, so its event has run by now and has also freed the slot.
  backend.AddTime(3600);
  EXPECT_EQ(AccountValue("commanders.0.health"), 1);
  EXPECT_EQ(AccountValue("commanders.0.recoverySlot"), 0);
  EXPECT_FALSE(SendCommand("Commander/UseItemOnRecoveringCommander", minute));
  // The count is the same as after the first use: a refused command must not take the item.
  EXPECT_EQ(AccountValue("inventory.rest_1m"), 2);
}

TEST_F(CommandersTest, ItemsHealAtOnce) {
  const char* balm = R"("commanderId": "cmdr_tl_sahri", "optionIndex": 1)";
  ASSERT_TRUE(SendCommand("Commander/HealCommander", balm));
  EXPECT_EQ(AccountValue("commanders.0.health"), 1);
  EXPECT_EQ(AccountValue("inventory.tide_balm"), 3) << "healing a commander without any health must take 4 balms";
  // The first use has already brought the health to 1, and a healthy commander cannot be healed.
  EXPECT_FALSE(SendCommand("Commander/HealCommander", balm));
}

TEST_F(CommandersTest, UpgradesAndUnlocksArePaidFor) {
  // A rank-up names the commander by the id of the player's record, while the unlocking below uses
  // the id in the rules.
  const Json ombo = Json::Table({{"iid", fmt::format("c{}-2", uid)}});
  ASSERT_TRUE(SendRequest("GET /commanders/rankUp", ombo));
  EXPECT_EQ(AccountValue("commanders.1.rank"), 2);
  // Level 3 is the new rank 2 plus one level of training.
  EXPECT_EQ(AccountValue("commanders.1.level"), 3);
  EXPECT_EQ(AccountValue("inventory.shrd_cmdr_tl_ombo"), 10);
  EXPECT_FALSE(SendRequest("GET /commanders/rankUp", ombo)) << "a rank-up must need training and shards";

  const Json iruwa = Json::Table({{"commanderId", "cmdr_tl_iruwa"}});
  ASSERT_TRUE(SendRequest("GET /commanders/unlock", iruwa));
  // Iruwa belongs to the player now, so a second attempt must be refused.
  EXPECT_FALSE(SendRequest("GET /commanders/unlock", iruwa));
  EXPECT_EQ(AccountValue("inventory.shrd_cmdr_tl_iruwa"), 0);
  EXPECT_EQ(AccountValue("commanders.3.rank"), 1) << "the first rank must not be paid for again";
  // The new commander gets copies of the decks of the first one, who has two.
  EXPECT_EQ(backend.State(uid)["account"]["commanders"][3]["decks"].Size(), 2U);

  const char* rootback = R"("unitIds": ["tl_unit_rootback"])";
  ASSERT_TRUE(SendCommand("Unit/UnlockUnits", rootback));
  const auto deck = Hux::Dot::StringList("commanders.0.decks.0", backend.State(uid)["account"]);
  EXPECT_EQ(std::ranges::count(deck, "tl_unit_rootback"), 0)
      << "players on the continent choose their decks themselves";
  EXPECT_FALSE(SendCommand("Unit/UnlockUnits", rootback));
  EXPECT_FALSE(SendCommand("Unit/UnlockUnits", R"("unitIds": ["tl_unit_sunheron"])"));
  // A refused unlock must leave the shards where they are.
  EXPECT_EQ(AccountValue("inventory.shrd_tl_unit_sunheron"), 12);
  const char* rank = R"("unitId": "tl_unit_thornspear", "destinationRank": 3)";
  EXPECT_FALSE(SendCommand("Unit/UpgradeUnitRank", rank)) << "rank 3 must need a higher yard";
  ASSERT_TRUE(
      SendCommand("Unit/UpgradeUnitTraining", R"("unitId": "tl_unit_thornspear", "destinationTrainingLevel": 2)"));
  EXPECT_EQ(AccountValue("playerData.ud.tl_unit_thornspear.upgradeLevel"), 4);
}

TEST_F(CommandersTest, TalentsResearchAndTheYardSpeedUpArmies) {
  constexpr double kYard = 1;  // from level 2 of the town's yard
  // The speed is multiplied by 60 to get from seconds to minutes.
  const auto hexesPerMinute = [&](const char* commander) {
    return OfArmy(commander, &WorldShared::MovementUtils::GetSpeed) * 60;
  };
  // The base speed of 11 gets 10 percent from the talent, and the yard's 1 is added afterwards:
  // 12.1 + 1 = 13.1.
  EXPECT_NEAR(hexesPerMinute("cmdr_tl_ombo"), 11 * 1.1 + kYard, 0.01)
      << "the first rank of a talent comes without being raised";
  const double before = hexesPerMinute("cmdr_tl_sahri");
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    GiveBuffs(call, std::vector<RedeemerObject>{{"buff", "lore_march", 1}}, 0, "tail_wind");
  });
  // The yard's share is taken off before the 10 percent and put back after them, because the
  // percentage must not apply to it. A speed of 12 would become 11 * 1.1 + 1 = 13.1.
  EXPECT_NEAR(hexesPerMinute("cmdr_tl_sahri"), (before - kYard) * 1.1 + kYard, 0.01);
}

TEST_F(CommandersTest, DriftwoodTalentsBringMoreDriftwoodOnly) {
  const auto bonusAt = [&](const char* harvestableId) {  // in percent
    return OfArmy("cmdr_tl_ombo", [&](const auto& context, auto& army) {
      const auto& config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.At(harvestableId);
      return WorldShared::HarvestUtils::GetHarvestQuantityBonus(context, army, config);
    });
  };
  // Compares two kinds of places, so that a bonus which applies to both cancels out and only the
  // 10 percent for driftwood remain.
  EXPECT_EQ(bonusAt("wmh_timber"), bonusAt("wmh_spring") + 10);
}

TEST_F(CommandersTest, ArmySetsOutWithTheHealthOfItsCommander) {
  EXPECT_FLOAT_EQ(OfArmy("cmdr_tl_sahri", &WorldShared::EntityUtils::GetHealth), 0.4);
}

TEST_F(CommandersTest, DefeatedCommanderComesHomeWounded) {
  const Json order = Json::Table({{"commanderId", "cmdr_tl_ombo"}, {"armyId", "0"}, {"dest_q", 27}, {"dest_r", 25}});
  ASSERT_TRUE(SendRequest("POST /world/assembleAndSendArmy/c1", order));
  // The army must be in battle before it is called off, as the commander would otherwise come home
  // unharmed.
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Battles().Size() > 0; }));
  ASSERT_TRUE(SendCommand("Army/StopAllArmies", R"("onlyCombats": 1)")) << "calling an army off must end its battle";
  backend.Transact([&](Call& call) {
    const World& world = World::Of(call);
    const World::Entity army = world.FindEntity(fmt::format("A-{}-cmdr_tl_ombo", uid));
    // Giving up counts as a defeat, which leaves the commander the minimum health of 0.3.
    EXPECT_FLOAT_EQ(WorldShared::EntityUtils::GetHealth(world.Context(), *army), 0.3) << "the map must show it";
  });
  // Gives the army time to get home. The health must not have grown on the way, and the recovery
  // below can start only once no army is led by this commander.
  backend.AddTime(3600);
  EXPECT_EQ(AccountValue("commanders.1.health"), 0.3);
  EXPECT_TRUE(SendCommand("Commander/StartRecovery", R"("commanderId": "cmdr_tl_ombo", "recoverySlot": 1)"))
      << "a defeated commander must be able to recover";
}

TEST_F(CommandersTest, OnlyUnlockedUnitsJoinDecksAndOnlyAtHome) {
  // Tries to put a unit into the third slot of the first deck, so the path "decks.0.2" below leads
  // to the same card.
  const auto put = [&](const char* who, const char* unit) {
    return SendCommand("Army/ReplaceSlotContent",
                       fmt::format(R"("commanderId": "{}", "armyId": "0", "slotIndex": 2, "unitId": "{}")", who, unit));
  };
  EXPECT_FALSE(put("cmdr_tl_veshka", "tl_unit_stormwing")) << "the deck of a commander who is away must not change";
  EXPECT_FALSE(put("cmdr_tl_ombo", "tl_unit_sunheron")) << "a locked unit must not join a deck";
  ASSERT_TRUE(put("cmdr_tl_ombo", "tl_unit_stormwing"));
  const auto slot = Hux::Dot::Find("commanders.1.decks.0.2", backend.State(uid)["account"]);
  EXPECT_EQ(slot.Text(), "tl_unit_stormwing");
}

// Needs a player on the tutorial's island, because new units join the deck by themselves only
// there.
struct IslandDeckTest : RoutesTest {
  IslandDeckTest() : RoutesTest("kovant_island") {}
};

TEST_F(IslandDeckTest, NewUnitReplacesACardThatIsThereThreeTimes) {
  // Provides the shards that unlocking the unit costs.
  backend.SetState(uid, "account.inventory.shrd_kovant_unit_harpooner", 20);
  ASSERT_TRUE(SendCommand("Unit/UnlockUnits", R"("unitIds": ["kovant_unit_harpooner"])"));
  const auto deck = Hux::Dot::StringList("commanders.0.decks.0", backend.State(uid)["account"]);
  ASSERT_EQ(deck.size(), 8u);
  // The deck has three riggers, the first of them in the first slot. That one makes room for the
  // harpooner, so two remain.
  EXPECT_EQ(deck.front(), "kovant_unit_harpooner");
  EXPECT_EQ(std::ranges::count(deck, "kovant_unit_rigger"), 2);
}

}  // namespace
}  // namespace standins
