/*
 * Plays through marches as a player would: a request sends an army out, the backend's clock moves
 * forward until an expected state appears, and the account, map and log are compared with values
 * noted earlier. Direct access to the world goes through `Transact`, where tests change an entity
 * by editing a copy and handing it to `Put`. The helpers look up the base, the army and account
 * values anew at each call, so a value needed for a later comparison has to be saved before the
 * step that changes it. Entity timestamps are in milliseconds, but the clock counts seconds, hence
 * the divisions by 1000.
 */
#include "standins/backend/routes/Marches.h"

#include <gmock/gmock.h>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::EntityAttributeUtils;

// A player whose base stands at 30,30, near a wood at 26,30 and a camp at 27,25.
struct MarchesTest : RoutesTest {
  // Returns why the request failed; empty on success.
  std::string SendWorldRequest(const char* route, const std::string& fields) {
    // `fields` holds the bare members of a JSON object; the braces are added here, so callers must
    // not include them.
    return RoutesTest::SendAndGetError(std::string("POST /world/") + route + "/c1",
                                       Hux::JSON::Parse("{" + fields + "}"));
  }
  // Uses the same commander each time, so a second call can succeed only once the previous army is
  // home again.
  std::string SendArmyTo(int q, int r) {
    return SendWorldRequest(
        "assembleAndSendArmy",
        fmt::format(R"("commanderId": "cmdr_tl_sahri", "armyId": "0", "dest_q": {}, "dest_r": {})", q, r));
  }
  // `OwnBase` looks for the base of the call's player, so the player has to be set on the call
  // first. The result is null if the base is not on the map.
  World::Entity Base() {
    World::Entity base;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      base = OwnBase(call);
    });
    return base;
  }
  // The army must be on the map, because its `eid` is read without a null check.
  void Use(const char* item) { Use(item, Army()); }
  void Use(const char* item, const World::Entity& whose) {
    // The command travels as a string that itself contains JSON. The first `ToText` writes the
    // table as text, and the second quotes and escapes that text so that it fits into the request
    // as one string value.
    const Json command = Json::Table({{"eid", whose->eid}, {"itemId", item}});
    SendWorldRequest("buyAndUseItem", R"("cmdData": )" + Json(command.ToText()).ToText());
  }
  // Gives 0 both for a wood without any quantity left and for an empty position, so tests can wait
  // for 0 without caring whether the object is still there.
  std::int32_t Wood() {  // amount of wood left on the map
    std::int32_t left = 0;
    backend.Transact([&](Call& call) {
      if (const auto wood = World::Of(call).Context().continent().GetObjectAt({26, 30})) left = wood->quantity;
    });
    return left;
  }
  void RemoveForAnHour(HexPos pos) {
    backend.Transact(
        [&](Call& call) { RemoveTemporarily(call, World::Of(call).Context().continent().GetObjectAt(pos), 3600); });
  }
  bool ShowsLoad() {  // whether others see on the map that the army carries something
    return EntityAttributeUtils::ContainsType(*Army(), WorldShared::EntityAttribute::LOOT_QUALITY);
  }
  // The cost is stored in the balance data as text, which has to be parsed into a good before its
  // quantity can be read.
  std::int64_t PriceOfAttack() {  // in stamina; the same for camps and players
    std::int64_t price = 0;
    backend.Transact([&](Call&) {
      const std::string& cost = BalanceDataFacade::Instance().Section(&BalanceData::army).NPCAttackCost;
      price = WorldShared::MovementUtils::GetMoveRedeemer(cost)->quantity;
    });
    return price;
  }
  std::int64_t AccountValue(const char* path) { return Hux::Dot::Find(path, backend.State(uid)["account"]).Integer(); }
};

TEST_F(MarchesTest, ItemShortensAHarvest) {
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Army()->harvestData.has_value(); }));
  // Returns the harvest's end after the attempt, or 0 if the army no longer harvests. An item that
  // is refused leaves the end as it was.
  const auto use = [&](const char* item) {
    const Json command = Json::Table({{"eid", Army()->eid}, {"itemId", item}});
    SendWorldRequest("useItem", R"("cmdData": )" + Json(command.ToText()).ToText());
    return Army()->harvestData ? Army()->harvestData->endTS : 0;
  };
  const std::int64_t end = Army()->harvestData->endTS;
  EXPECT_EQ(use("quick_hands_rally"), end) << "a rally's item must not help an army that gathers alone";
  EXPECT_EQ(use("quick_hands"), end - 120'000);
  EXPECT_EQ(AccountValue("inventory.quick_hands"), 2);
  // Advances by the whole original duration less the two minutes saved. For a harvest of 600
  // seconds that is 480. Time that has already passed since the start comes on top, so the clock
  // reaches the new end but not necessarily the old one.
  backend.AddTime((end - Army()->harvestData->startTS) / 1000 - 120);
  EXPECT_FALSE(Army()->harvestData);
}

// The refused march must leave the commander at home, otherwise the valid march after it would
// fail.
TEST_F(MarchesTest, OnlyCommandersAtHomeSetOutAndOnlyToPositionsOnTheMap) {
  EXPECT_NE(SendArmyTo(-1, 5), "");
  ASSERT_EQ(SendArmyTo(26, 30), "");
  EXPECT_NE(SendArmyTo(26, 30), "") << "a commander who is away must not be sent out again";
}

TEST_F(MarchesTest, ArmyBringsItsHarvestHome) {
  const std::int64_t wood = AccountValue("inventory.base_wood");
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Army() && Army()->harvestData; }));
  // Goods reach the account when the army gets home, not while it gathers, so the balance must
  // still be unchanged here.
  EXPECT_EQ(AccountValue("inventory.base_wood"), wood);
  EXPECT_TRUE(Army()->harvestData->bonusQuantities.empty()) << "the poorest woods must bring no bonus";
  EXPECT_FALSE(ShowsLoad());
  // The condition reads the army without a null check, so the end of the harvest has to be noticed
  // while the army is still on its way home.
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !Army()->harvestData; }));
  EXPECT_TRUE(ShowsLoad());
  ASSERT_TRUE(AddTimeUntil(60, [&] { return !Army(); }));
  EXPECT_GT(AccountValue("inventory.base_wood"), wood);
  const Json latest = LatestLog();
  EXPECT_EQ(latest["rewards"].Items()[0]["quantity"].Integer(), AccountValue("inventory.base_wood") - wood)
      << "the log must show the harvest";
  EXPECT_EQ(latest["harvestData"]["harvestableId"], "wmh_timber");
  // The wood was gathered completely, so its position must now be empty.
  backend.Transact([](Call& call) { EXPECT_FALSE(World::Of(call).Context().continent().GetObjectAt({26, 30})); });
}

TEST_F(MarchesTest, FightCostsStaminaAndBringsLoot) {
  const std::int64_t coins = AccountValue("inventory.sc");
  const std::int64_t stamina = AccountValue("res.pve.v");
  std::vector<RedeemerObject> loot;  // as shown to players before they attack
  backend.Transact([&](Call& call) {
    loot = World::Of(call).Context().continent().GetObjectAt({27, 25})->lootData->At("Tehlani");
  });
  ASSERT_FALSE(loot.empty());
  const auto count = [this](const RedeemerObject& good) { return AccountValue(("inventory." + good.data).c_str()); };
  // Turns each quantity from the loot promised into the total expected afterwards: with 50 owned
  // and 20 promised, it becomes 70. This must happen before the march, while the account does not
  // yet contain the loot.
  for (RedeemerObject& good : loot) good.quantity += count(good);
  ASSERT_EQ(SendArmyTo(27, 25), "");
  EXPECT_EQ(AccountValue("res.pve.v"), stamina - PriceOfAttack());
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Battles().Size() > 0; }));
  EndBattle(CombatOutcome::Victory);
  ASSERT_TRUE(AddTimeUntil(60, [&] { return !Army(); }));
  EXPECT_GT(AccountValue("inventory.sc"), coins);
  for (const RedeemerObject& good : loot) EXPECT_GE(count(good), good.quantity) << good.data;
}

TEST_F(MarchesTest, ItemsSpeedUpAnArmyAndCallItHome) {
  ASSERT_EQ(SendArmyTo(27, 25), "");
  const std::int64_t arrives = Army()->pos.nextTS;
  // Noted after departure, so the price is already paid. With 100 at first and a price of 10, this
  // is 90; the recall brings it back to 100, the second march lowers it to 90 again, and after the
  // fight it must stay there.
  const std::int64_t stamina = AccountValue("res.pve.v");
  Use("boost_march");
  EXPECT_LT(Army()->pos.nextTS, arrives);
  Use("call_home");
  EXPECT_FALSE(Army());
  EXPECT_EQ(AccountValue("res.pve.v"), stamina + PriceOfAttack())
      << "an army called home on its way must get its stamina back";

  ASSERT_EQ(SendArmyTo(27, 25), "");
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Battles().Size() > 0; }));
  EndBattle(CombatOutcome::Victory);
  ASSERT_TRUE(Army()->lootData);
  Use("call_home");
  EXPECT_FALSE(Army());
  EXPECT_EQ(AccountValue("res.pve.v"), stamina) << "stamina spent on a fight must not come back";
}

// Covers three cases in turn: an attack on a camp keeps the shield, an attack on a player replaces
// it with a cooldown, and a new shield is refused while that attack lasts.
TEST_F(MarchesTest, AShieldLastsUntilItsOwnerAttacks) {
  const auto hasAttribute = [this](std::string_view attribute) {
    return std::ranges::any_of(Base()->attributes, [&](const auto& each) { return each.type == attribute; });
  };
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    FindOrAddTable(call.player, "account.res.pvp").Set("v", 1);
  });
  Use("calm_8h", Base());
  ASSERT_EQ(SendArmyTo(27, 25), "");
  ASSERT_TRUE(hasAttribute("attack_shield")) << "an attack on a camp must not end the shield";
  EXPECT_FALSE(hasAttribute("shield_cooldown"));
  // Frees the commander for the next march, which goes to another player.
  Use("call_home");
  ASSERT_EQ(SendArmyTo(21, 21), "");
  EXPECT_FALSE(hasAttribute("attack_shield"));
  EXPECT_TRUE(hasAttribute("shield_cooldown")) << "an attack on a player must start the shield's cooldown";
  // Takes the cooldown off the base, so that the refusal below can only be due to the attack
  // underway. The edit is made on a copy and has no effect on the map until `Put`.
  WorldShared::EntityData restedBase = *Base();
  std::erase_if(restedBase.attributes, [](const auto& each) { return each.type == "shield_cooldown"; });
  backend.Transact([&](Call& call) { World::Of(call).Put(call, restedBase); });
  Use("calm_8h", Base());
  EXPECT_FALSE(hasAttribute("attack_shield")) << "no shield may start while an attack is underway";
}

// The camp disappears after the army has set out, so the march itself is valid and the missing
// target is first noticed on arrival.
TEST_F(MarchesTest, ArmyComesHomeIfItsTargetIsGone) {
  ASSERT_EQ(SendArmyTo(27, 25), "");
  backend.Transact([](Call& call) {
    World& world = World::Of(call);
    world.Remove(call, world.Context().continent().GetObjectAt({27, 25}));
  });
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Army(); }));
}

TEST_F(MarchesTest, PatrolsWaitForTheirAttackersAndContinueAfterTheFight) {
  Connect();
  const char* const eid = "A-3-cmdr_kovant_ilsabet";
  const auto patrol = [&] {
    World::Entity army;
    backend.Transact([&](Call& call) { army = World::Of(call).FindEntity(eid); });
    return army;
  };
  backend.Transact([&](Call& call) {
    World& world = World::Of(call);
    const std::int32_t sectors = WorldShared::ContinentUtils::GetSectorCount(world.Context());
    // Watches all sectors of the continent, so the patrol stays within the player's view wherever
    // it goes.
    for (std::int32_t index = 0; index < sectors; ++index) world.Watch(uid, index);
    // Lowers the patrol's power to 1 on a copy. After `Put`, the patrol is looked up again, so
    // that scheduling works with the stored state and not with the one read earlier.
    WorldShared::EntityData weak = *world.FindEntity(eid);
    WorldShared::ArmyPowerUtils::WriteArmyPower(weak, 1);
    world.Put(call, weak);
    SchedulePatrol(call, world.FindEntity(eid));
  });
  backend.AddTime(35);
  const HexPos first = patrol()->pos.next;
  ASSERT_EQ(SendArmyTo(first.q, first.r), "");
  // A march of more than 45 seconds makes the test meaningful: with a shorter one, the army could
  // meet the patrol even if it did not wait for its attacker.
  ASSERT_GT(Army()->pos.nextTS / 1000, backend.Now() + 45) << "the patrol must usually have left by then";
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !Army(); }));
  EXPECT_EQ(LatestLog()["combatData"]["theirUid"], 3);
  // Follows the patrol through three stops after the fight. Each round first waits for it to stand
  // still and notes the arrival, then waits for it to move and reads the departure from `prevTS`.
  // A patrol that arrives at 100'000 may leave at 140'000 at the earliest.
  for (int stops = 0; stops < 3; ++stops) {
    const auto isMoving = [&] { return WorldShared::MovementUtils::IsMoving(*patrol()); };
    ASSERT_TRUE(AddTimeUntil(1, [&] { return !isMoving(); }));
    const std::int64_t arrival = patrol()->pos.nextTS;
    ASSERT_TRUE(AddTimeUntil(1, isMoving));
    EXPECT_GE(patrol()->pos.prevTS, arrival + 40'000) << "players must have time to attack it again";
  }
}

TEST_F(MarchesTest, AttackIsRefundedIfSomebodyElseFightsThere) {
  const std::int64_t stamina = AccountValue("res.pve.v");
  ASSERT_EQ(SendArmyTo(27, 25), "");
  ASSERT_TRUE(
      SendRequest("SCRIPT world", Hux::JSON::Parse(R"({"eid": "rival", "at": [27, 25], "record": {"kid": "x"}})")));
  // The army must turn around without a battle. The price was paid at departure, so a full refund
  // brings stamina back to the amount noted before the march.
  ASSERT_TRUE(
      AddTimeUntil(1, [&] { return Army()->moveIntent == WorldShared::EntityEnteredHexOutcome::ArrivedAtBase; }));
  EXPECT_EQ(AccountValue("res.pve.v"), stamina);
  EXPECT_EQ(Army()->moveTargetId, Base()->eid) << "the picture of the army must show where it is going now";
}

TEST_F(MarchesTest, AttackIsRefundedIfItBecomesAHarvest) {
  const std::int64_t stamina = AccountValue("res.pve.v");
  // The camp has to leave before the rival takes its position. The march then starts as an attack
  // and is charged as one, although a wood will be waiting at its end.
  RemoveForAnHour({27, 25});
  ASSERT_TRUE(SendRequest("SCRIPT world", Hux::JSON::Parse(R"({"eid": "rival", "at": [27, 25]})")));
  ASSERT_EQ(SendArmyTo(27, 25), "");
  EXPECT_EQ(AccountValue("res.pve.v"), stamina - PriceOfAttack());
  backend.Transact([](Call& call) {
    World& world = World::Of(call);
    world.Remove(call, world.FindEntity("rival"));
    WorldShared::ObjectData wood = *world.Context().continent().GetObjectAt({26, 30});
    // The original wood stays at 26,30, so the copy needs an `oid` and a position of its own.
    wood.oid = "another";
    wood.pos = {27, 25};
    world.Put(call, wood);
  });
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Army()->harvestData.has_value(); }));
  EXPECT_EQ(AccountValue("res.pve.v"), stamina);
}

TEST_F(MarchesTest, UnplannedFightsCostStaminaButNoShield) {
  const std::int64_t stamina = AccountValue("res.pve.v");
  // The position is empty at departure, so the march starts without an opponent. The outcome is
  // decided once the army is either gone, which means it went home, or has a `combatId`. The last
  // state seen tells the two apart.
  const auto fightsRival = [&] {  // whether the army fights a rival that arrives during its march
    EXPECT_EQ(SendArmyTo(27, 25), "");
    EXPECT_TRUE(SendRequest("SCRIPT world", Hux::JSON::Parse(R"({"eid": "rival", "at": [27, 25]})")));
    World::Entity army;
    const auto isDecided = [&] {
      army = Army();
      return !army || !army->combatId.empty();
    };
    EXPECT_TRUE(AddTimeUntil(1, isDecided));
    return army != nullptr;
  };
  RemoveForAnHour({27, 25});
  Use("calm_8h", Base());
  EXPECT_FALSE(fightsRival()) << "the army of a player with a shield must come home";
  EXPECT_TRUE(std::ranges::any_of(Base()->attributes, [](const auto& each) { return each.type == "attack_shield"; }));
  EXPECT_EQ(AccountValue("res.pve.v"), stamina);

  // The rival has to go before the second run, or the army would set out against a known opponent
  // and the fight would no longer be unplanned.
  ASSERT_TRUE(SendRequest("SCRIPT world", Hux::JSON::Parse(R"({"eid": "rival", "remove": true})")));
  backend.Transact([&](Call& call) { SetShield(call, *Base(), 0); });
  EXPECT_TRUE(fightsRival());
  EXPECT_EQ(AccountValue("res.pve.v"), stamina - PriceOfAttack());
}

TEST_F(MarchesTest, FightWithACampThatReturnsDuringTheMarchCostsStamina) {
  World::Object camp;
  backend.Transact([&](Call& call) { camp = World::Of(call).Context().continent().GetObjectAt({27, 25}); });
  // The round without stamina comes first because its army goes home and frees the commander for
  // the second round. In that one, stamina covers exactly one fight, so both rounds end at 0: one
  // had nothing to pay with, the other paid everything.
  for (const std::int64_t stamina : {std::int64_t{0}, PriceOfAttack()}) {
    backend.Transact([&](Call& call) { World::Of(call).Remove(call, World::Of(call).FindObject(camp->oid)); });
    ASSERT_EQ(SendArmyTo(27, 25), "");
    // Set after departure, so that the amount available on arrival is exact whatever the account
    // held before.
    backend.SetState(uid, "account.res.pve", Json::Table({{"v", stamina}}));  // does not regenerate
    backend.Transact([&](Call& call) { World::Of(call).Put(call, *camp); });
    ASSERT_TRUE(AddTimeUntil(1, [&] { return !Army() || Battles().Size() > 0; }));
    EXPECT_EQ(Battles().Size(), stamina > 0 ? 1u : 0u) << "an army without stamina must come home";
    EXPECT_EQ(AccountValue("res.pve.v"), 0);
  }
}

TEST_F(MarchesTest, MarchToTheSamePositionDoesNotEndAHarvest) {
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Army()->harvestData.has_value(); }));
  EXPECT_NE(SendWorldRequest("moveArmy", fmt::format(R"("eid": "{}", "dest_q": 26, "dest_r": 30)", Army()->eid)), "");
  EXPECT_TRUE(Army()->harvestData) << "a march to where the army is must not end the harvest";
}

TEST_F(MarchesTest, WoodGrowsBackCompletely) {
  const std::int32_t initialWood = Wood();
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Army()->harvestData.has_value(); }));
  // Dividing by 2000 converts milliseconds to seconds and halves them: 600'000 becomes 300
  // seconds, about half of the harvest.
  backend.AddTime((Army()->harvestData->endTS - Army()->harvestData->startTS) / 2000);
  ASSERT_EQ(SendWorldRequest("sendArmyHome", fmt::format(R"("eid": "{}")", Army()->eid)), "");
  EXPECT_LT(Wood(), initialWood);
  EXPECT_TRUE(ShowsLoad()) << "an army that is called home must show what it has gathered so far";
  ASSERT_TRUE(AddTimeUntil(10, [&] { return !Army(); }));
  // The second trip takes what the first one left. The wood must then return with its initial
  // quantity, not with the reduced one that this trip found.
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(60, [&] { return Wood() == 0; }));
  ASSERT_TRUE(AddTimeUntil(3600, [&] { return Wood() > 0; }));
  EXPECT_EQ(Wood(), initialWood);
}

TEST_F(MarchesTest, ACommandersExtraYieldIsNotTakenFromTheWood) {
  const std::int32_t initialWood = Wood();
  backend.SetState(uid, "account.commanders.0.level", 5);
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Army()->harvestData.has_value(); }));
  ASSERT_GT(Army()->harvestData->initialQuantity, initialWood);
  // The middle of the harvest as a point in time, so the seconds already gathered count towards
  // the half. If a wood of 1000 yields 1100 to this commander, the army holds 550 by then, but the
  // wood must have lost only 500. The tolerance of 1 allows for rounding.
  const std::int64_t halfTime = (Army()->harvestData->startTS + Army()->harvestData->endTS) / 2;
  backend.AddTime(halfTime / 1000 - backend.Now());
  ASSERT_EQ(SendWorldRequest("sendArmyHome", fmt::format(R"("eid": "{}")", Army()->eid)), "");
  EXPECT_NEAR(Wood(), initialWood / 2, 1);
}

// The newcomer's first request for world data gives them a base while the wood is away. One second
// after the hour is over, the wood's position must still accept a march.
TEST_F(MarchesTest, NobodySettlesBesideAWoodThatIsAway) {
  RemoveForAnHour({33, 29});
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "neighbor");
    Routes::Find("GET /world/data")->handler(call);
  });
  backend.AddTime(3601);
  EXPECT_EQ(SendArmyTo(33, 29), "");
}

TEST_F(MarchesTest, OnlyArmiesMakeRoomForAWoodThatReturns) {
  RemoveForAnHour({26, 30});
  // With the wood away there is nothing to gather, so the army stays at the position and is in the
  // way when the wood returns.
  ASSERT_EQ(SendArmyTo(26, 30), "");
  backend.AddTime(3601);
  EXPECT_GT(Wood(), 0);
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Army(); }));

  const HexPos wood = {29, 34};
  RemoveForAnHour(wood);
  WorldShared::EntityData base = *Base();
  // The same position twice and zero times make the base stand still on the wood's position
  // instead of travelling there.
  base.pos = {wood, wood, 0, 0};
  backend.Transact([&](Call& call) { World::Of(call).Put(call, base); });
  backend.AddTime(3601);
  ASSERT_TRUE(Base()) << "a base must stay, unlike an army";
  EXPECT_EQ(Base()->pos.next, wood);
}

TEST_F(MarchesTest, ArmyReturnsToABaseThatHasMoved) {
  ASSERT_EQ(SendArmyTo(26, 30), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Army()->harvestData.has_value(); }));
  // The army has to be on its way before the base moves, because the point is that a march begun
  // towards the old position still ends at the new one.
  ASSERT_EQ(SendWorldRequest("sendArmyHome", fmt::format(R"("eid": "{}")", Army()->eid)), "");
  ASSERT_EQ(SendWorldRequest("teleportBase", R"("destType": 0, "posq": 33, "posr": 33)"), "");
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Army(); }));
}

TEST_F(MarchesTest, OnlyUnprotectedGoodsOfTheRequestedPlayerCanBeStolen) {
  // Leaves `call.player` unset, so the goods have to be those of the player named in the request.
  // The quantities keep the order of the reply, which the expectations below rely on.
  const auto stealable = [&] {
    std::vector<std::int64_t> counts;
    backend.Transact([&](Call& call) {
      call.data = Json::Table({{"uid", std::to_string(uid)}});  // a string, as from a query
      Routes::Find("GET /world/fetchTargetInfo/c1")->handler(call);
      for (const Json& good : call.result["stealableResources"].Items()) counts.push_back(good["quantity"].Integer());
    });
    return counts;
  };
  backend.SetState(uid, "account.inventory.base_wood", 80);
  backend.SetState(uid, "account.inventory.sc", 1900);
  // A quarter can be stolen: 475 of 1900 and 20 of 80. With the storage, 1500 are deducted first,
  // which leaves a quarter of 400, or 100, while the wood still gives 20. At exactly 1500 nothing
  // is left to steal, and the good must be missing from the list instead of appearing with 0.
  EXPECT_THAT(stealable(), testing::ElementsAre(475, 20)) << "nothing must be protected without a storage";
  backend.SetState(uid, "account.bases.0.buildingData.3", Json::Table({{"buildingConfigId", "tl_store_01"}}));
  EXPECT_THAT(stealable(), testing::ElementsAre(100, 20)) << "the storage must protect 1500";
  backend.SetState(uid, "account.inventory.sc", 1500);
  EXPECT_THAT(stealable(), testing::ElementsAre(20));
}

}  // namespace
}  // namespace standins
