/*
 * Checks the answers of LocalPlayerUtils against a small test player, from the identity and home
 * base to costs, buildings, slots and the world. Most tests call Login() first, because the
 * player's data is missing before that, and then change the data in place to reach the next case.
 * Later expectations in a test therefore depend on the changes above them. Several numbers sit
 * right at a boundary, such as 99 and 100 hc, so that an off-by-one error shows up.
 */
#include "client/session/LocalPlayerUtils.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/world/ContinentForTest.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/platform/Preferences.h"

namespace {

using testing::ElementsAre;
using BuildCheck = LocalPlayerUtils::BuildCheck;
using Spends = std::vector<RedeemerObject>;

struct LocalPlayerTest : PlayerTest {};

// The type stays empty, because the cost checks go by id and quantity alone.
RedeemerObject Spend(const char* id, std::int64_t quantity) { return {.type = {}, .data = id, .quantity = quantity}; }

TEST_F(LocalPlayerTest, IdentityIsKeptAfterLogout) {
  // Player data must throw before the login, while the identity can be read at any time.
  EXPECT_THROW(LocalPlayerUtils::HighestCommanderLevel(), std::exception);
  EXPECT_THROW(LocalPlayerUtils::HomeBase(), std::exception);
  Login();
  EXPECT_EQ(LocalPlayerUtils::uid(), 7);
  EXPECT_EQ(LocalPlayerUtils::Name(), "7") << "a player without a name must be called by their id";
  EXPECT_TRUE(LocalPlayerUtils::IsFactionless());
  // Feeds in a user reply by hand, so the fallback name "7" gives way to "Ann" and the faction is
  // set.
  Hub::Instance()->UserManager->GetUser(
      Hux::JSON::Parse(R"({"uid": 7, "name": "Ann", "faction": "Kovant", "tz": 60})"));
  EXPECT_TRUE(LocalPlayerUtils::IsKovant());
  EXPECT_EQ(LocalPlayerUtils::Name(), "Ann");
  EXPECT_EQ(LocalPlayerUtils::Timezone(), 60);
  Hub::Instance()->Logout();
  // Lets two frames pass, so that a delayed effect of the logout would show in the checks below.
  world.RunFrames(2);
  EXPECT_EQ(LocalPlayerUtils::uid(), 7);
  EXPECT_EQ(LocalPlayerUtils::Name(), "Ann");
}

TEST_F(LocalPlayerTest, ReadsTheHomeBaseAndTheDecks) {
  Login();
  EXPECT_EQ(LocalPlayerUtils::GetCommonsLevel(), 3);
  EXPECT_EQ(LocalPlayerUtils::GetHomeBaseStrongholdLevel(), 3);
  EXPECT_EQ(LocalPlayerUtils::GetBuildingScore(), 12);
  EXPECT_EQ(LocalPlayerUtils::GateArmyId(), "0");
  EXPECT_THROW(LocalPlayerUtils::GetStrongholdLevel("b2"), std::exception);
  // The last building is the commons. Without it the two getters differ: the commons level falls
  // back to 1, the stronghold level to 0.
  LocalPlayerUtils::HomeBase()->buildingData.pop_back();
  EXPECT_EQ(LocalPlayerUtils::GetCommonsLevel(), 1);
  EXPECT_EQ(LocalPlayerUtils::GetHomeBaseStrongholdLevel(), 0);
  EXPECT_EQ(LocalPlayerUtils::GetCommonsConfig(), nullptr);

  EXPECT_THAT(*LocalPlayerUtils::GetDeck("scout", "0"), ElementsAre("bow", "bow"));
  // An index without a deck and an id that isn't a number both give null rather than an exception.
  EXPECT_EQ(LocalPlayerUtils::GetDeck("scout", "2"), nullptr);
  EXPECT_EQ(LocalPlayerUtils::GetDeck("scout", "x"), nullptr);
  LocalPlayerUtils::SetArmySlotId("scout", "0", 1, "axe");
  // The deck has two places, so index 2 is out of range. The write must be ignored and must not
  // lengthen the deck.
  LocalPlayerUtils::SetArmySlotId("scout", "0", 2, "axe");
  EXPECT_THAT(*LocalPlayerUtils::GetDeck("scout", "0"), ElementsAre("bow", "axe"));
  EXPECT_THAT(LocalPlayerUtils::GetUnitUnlocks(), ElementsAre("bow"));

  // Preferences are stored on the device and could still hold "evt_1" from an earlier run.
  engine::preferences::DeleteAll();
  EXPECT_FALSE(LocalPlayerUtils::HasSeen("evt_1"));
  LocalPlayerUtils::MarkSeen("evt_1");
  EXPECT_TRUE(LocalPlayerUtils::HasSeen("evt_1"));
  // The key is the id followed by the uid: "evt_1" and 7 give "evt_17". Players who share a device
  // thus keep separate marks.
  EXPECT_EQ(engine::preferences::Integer("evt_17"), 1);
}

TEST_F(LocalPlayerTest, SpendsOfTheSameIdAreAddedUp) {
  Login();
  // The player has 50 wood. Each cost fits by itself, but the sum of 70 is 20 short.
  const Spends both = {Spend("wood", 30), Spend("wood", 40)};
  EXPECT_TRUE(LocalPlayerUtils::CanAffordCost(both)) << "CanAffordCost must check each cost by itself";
  EXPECT_FALSE(LocalPlayerUtils::CanApplySpends(both, /*ignoreBuyable=*/false));
  Table<std::int64_t> missing;
  missing["hc"] = 1;
  LocalPlayerUtils::GetMissingSpends(both, missing);
  EXPECT_EQ(missing.At("wood"), 20);
  EXPECT_EQ(missing.At("hc"), 1) << "an amount that the caller passed in must stay";

  // The player has 99 hc, 50 wood and no nails, and only nails can be bought. A buyable nail
  // doesn't excuse the missing wood in the fifth case. In the last case the sum must stop at
  // INT64_MAX, since a wrapped total would be negative and pass.
  const struct {
    Spends spends;
    bool canPay, canBuyTheRest;
  } cases[] = {{{}, true, true},
               {{Spend("hc", 99), Spend("sc", 50)}, true, true},
               {{Spend("hc", 100)}, false, false},
               {{Spend("nail", 1)}, false, true},
               {{Spend("nail", 1), Spend("wood", 51)}, false, false},
               {{Spend("wood", INT64_MAX), Spend("wood", INT64_MAX)}, false, false}};
  for (const auto& [spends, canPay, canBuyTheRest] : cases) {
    EXPECT_EQ(LocalPlayerUtils::CanApplySpends(spends, /*ignoreBuyable=*/false), canPay)
        << RedeemerObject::ToRedeemerString(spends);
    EXPECT_EQ(LocalPlayerUtils::CanApplySpends(spends, /*ignoreBuyable=*/true), canBuyTheRest);
  }
  // An unknown id must throw instead of counting as an item that the player has none of.
  EXPECT_THROW(LocalPlayerUtils::CanApplySpend(Spend("moon", 1)), std::exception);
}

TEST_F(LocalPlayerTest, SaysWhyABuildingCannotBeBuilt) {
  Login();
  // The base id is left empty, because the building checks ignore it.
  const auto check = [](const char* id) { return LocalPlayerUtils::CanBuildBuilding({}, id); };
  EXPECT_EQ(check(""), BuildCheck::NoConfig);
  EXPECT_EQ(check("wood_02"), BuildCheck::AtBuildingLimit);
  EXPECT_EQ(check("forge_01"), BuildCheck::InsufficientPrereq);
  EXPECT_EQ(check("mill_01"), BuildCheck::Success);
  EXPECT_EQ(LocalPlayerUtils::CanUpgradeBuilding({}, "wood_02"), BuildCheck::Success);
  std::vector<std::string> buildings;
  std::vector<std::int32_t> levels;
  LocalPlayerUtils::GetMissingBuildingReqs(
      {}, *RulesFacade::Instance().GetBuildingConfig("forge_01", /*allowInvalid=*/false), buildings, levels);
  // The forge needs a commons of level 4 and a mill of level 1. Both are reported, in the same
  // order in both lists, rather than just the first.
  EXPECT_THAT(buildings, ElementsAre("Commons", "Mill"));
  EXPECT_THAT(levels, ElementsAre(4, 1));

  Of<Hux::Zentro::LevelRewardsManager>().Level = 3;
  EXPECT_EQ(check("mill_01"), BuildCheck::InsufficientLevel);
  Of<Hux::Zentro::LevelRewardsManager>().Level = 4;
  // A building with a `ts` set occupies the build queue. The player level is back at 4, so the
  // full queue is the only obstacle left for the mill.
  LocalPlayerUtils::HomeBase()->buildingData[0]->ts = 1;
  EXPECT_EQ(check("mill_01"), BuildCheck::BuildQueuesFull);
  // Leaves 50 - 30 = 20 wood, too little for the mill. The queue is still full, so this shows that
  // building reports the cost first and upgrading the queue.
  Of<Hux::Zentro::InventoryManager>().UseInGame("wood", 30);
  EXPECT_EQ(check("mill_01"), BuildCheck::CannotAffordCost);
  EXPECT_EQ(LocalPlayerUtils::CanUpgradeBuilding({}, "wood_02"), BuildCheck::BuildQueuesFull)
      << "a full queue must be reported before the cost";
}

TEST_F(LocalPlayerTest, UnlocksDependOnBuildingsAndOtherUnlocks) {
  Login();
  EXPECT_TRUE(LocalPlayerUtils::IsUnlocked("gate"));
  EXPECT_FALSE(LocalPlayerUtils::CanUnlock("tower")) << "the tower must stay locked until the wall is unlocked";
  EXPECT_TRUE(LocalPlayerUtils::CanUnlock("bell"));
  EXPECT_FALSE(LocalPlayerUtils::Unlocked("AvE"));
  EXPECT_TRUE(LocalPlayerUtils::Unlocked("mast")) << "a building that the player lacks must not lock the mast";
  // CanUnlock accepts the bell, so its config exists, but it doesn't name exactly one building and
  // level, which Unlocked requires.
  EXPECT_THROW(LocalPlayerUtils::Unlocked("bell"), std::exception);
}

TEST_F(LocalPlayerTest, BoughtSlotsOutliveTheirItems) {
  const int now = Hux::Time::Now();
  ConsumableBuffData slots;
  // No login is needed up to the cleanup, because these functions read only the slots passed to
  // them. The price is 50 with no bought slot and 200 with the five entries below.
  EXPECT_EQ(LocalPlayerUtils::GetCurrentHcSlotCost(slots), 50);
  EXPECT_FALSE(LocalPlayerUtils::CanInsertConsumable(0, true, slots)) << "a slot that was not bought must refuse items";
  EXPECT_TRUE(LocalPlayerUtils::CanInsertConsumable(0, false, slots));
  slots.hc.resize(5);
  slots.hc[0].slotExpiry = now + 100;
  EXPECT_TRUE(LocalPlayerUtils::IsSlotActive(slots.hc[0]));
  EXPECT_TRUE(LocalPlayerUtils::CanInsertConsumable(0, true, slots));
  EXPECT_FALSE(LocalPlayerUtils::CanBuySlot(0, slots));
  EXPECT_EQ(LocalPlayerUtils::GetCurrentHcSlotCost(slots), 200);

  Login();  // this player has two free slots, and one that can be bought
  // Each entry covers one case. "speed" stays, the free "old" has expired, and both "beyond" items
  // sit in a slot number that this player doesn't have. The bought slot 0 is paid for another 600,
  // so it must stay but lose its expired item.
  LocalPlayerUtils::SetActiveConsumableBuffs(
      {.free = {{0, "speed", 60, now + 60}, {1, "old", 60, now - 1}, {2, "beyond", 60, now + 60}},
       .hc = {{{0, "old", 60, now - 1}, 600, now + 600}, {{1, "beyond", 60, now + 60}, 600, now + 600}}});
  const ConsumableBuffData left = LocalPlayerUtils::CleanupConsumableData();
  ASSERT_EQ(left.free.size(), 1u);
  EXPECT_EQ(left.free[0].id, "speed");
  ASSERT_EQ(left.hc.size(), 1u);
  EXPECT_FALSE(LocalPlayerUtils::HasConsumableData(left.hc[0]));
}

TEST_F(LocalPlayerTest, ReadsShieldsAndGroupsFromTheContinent) {
  // The two managers are added before the login, and Of<> fetches them further down.
  config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
  config.GameComponents.push_back(Hux::Zentro::CreateManager<Hux::Zentro::AlliancesManager>);
  Login();
  EXPECT_EQ(LocalPlayerUtils::GetShieldRemainingTimeMS(), 0) << "without a map, the player must have no shield";
  const auto continent = ClientContinentForTest();
  Of<WorldManager>().SetPrimaryContinentContext(continent);
  // The base carries the player's uid, which ties its shields to the player.
  const auto base = EntityForTest(WorldShared::EntityType::Base, "home", {3, 4}, LocalPlayerUtils::uid());
  continent->caches().AddOrUpdate(base);
  const auto shield = [&](const char* type, std::int64_t seconds) {
    WorldShared::EntityAttribute attribute;
    attribute.type = type;
    // The continent's clock counts in milliseconds, so 90 seconds become 90'000.
    attribute.expireTS = continent->clock().GetTime() + seconds * 1000;
    WorldShared::EntityAttributeUtils::AddAttribute(*base, attribute);
  };
  shield("has_nue_shield", 90);
  EXPECT_EQ(LocalPlayerUtils::GetShieldRemainingTimeMS(), 90'000);
  // This shield ends sooner than the other one, so the result shows that the type decides and not
  // the longer time.
  shield("attack_shield", 60);
  EXPECT_EQ(LocalPlayerUtils::GetShieldRemainingTimeMS(), 60'000)
      << "an attack shield must count before the tutorial's";
  using WorldShared::RallyJoinOutcome;
  // Hides the fixture's `world` for the rest of the test.
  WorldShared::ContinentForTest world;
  const auto alliance = std::make_shared<Hux::Zentro::Alliance>();
  // Puts the player into the alliance that owns the base and the army below.
  alliance->aid = world.ally.aid;
  Of<Hux::Zentro::AlliancesManager>().DB.currentAlliance = alliance;
  auto& allied = world.AddBase({8, 8}, world.ally);
  auto& army = world.AddArmy({9, 9}, world.ally);
  EXPECT_EQ(LocalPlayerUtils::ShouldAllowJoinGroup(world, allied), RallyJoinOutcome::Success);
  // A base without a group can be joined, but an army without one can't.
  EXPECT_EQ(LocalPlayerUtils::ShouldAllowJoinGroup(world, army), RallyJoinOutcome::Failed_NoGroup);
  // Making the player a participant turns the earlier Success for the same base into a refusal.
  world.AddGroup(allied, {&army}).participants[0].uid = uid;
  EXPECT_EQ(LocalPlayerUtils::ShouldAllowJoinGroup(world, allied), RallyJoinOutcome::Failed_UserInvolved);
}

}  // namespace
