/*
 * Plays out fights over sacred sites and their posts by sending requests and scripted changes to
 * the fixture's backend, then moving its clock forward until the effects show. `Change` puts a
 * site or post into a wanted state, `MarchTo` sends one of the player's armies there, and
 * `GetEntity`, `Defenders` and `Strength` read back what happened. Effects come with time, so a
 * test has to advance the clock between an order and its check. Where the duration of a march or
 * battle doesn't matter, the tests poll with `AddTimeUntil` instead of relying on an exact second.
 */
#include "standins/backend/routes/Sites.h"

#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/Sieges.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::EntityAttribute;
using WorldShared::SacredSiteState;

// The tests rely on these two belonging together: the level of the post changes the strength of
// the site, and a claimed site also makes the post claimed.
constexpr const char* kSite = "ss_first_root";
constexpr const char* kPost = "ss_first_root-2";

// An officer of an alliance, with three commanders.
struct SitesTest : RoutesTest {
  // Alliance ids are looked up by tag, so no test depends on their numbers. The player starts as a
  // member of REED, which makes `ownAid` the player's own side until a test calls `Join` again.
  SitesTest() : RoutesTest("city") {
    backend.Transact([&](Call& call) {
      ownAid = FindAllianceIdByTag(call, "REED");
      rivalAid = FindAllianceIdByTag(call, "RUST");
    });
    Join("REED");
  }
  // An empty tag takes the player out of the alliance. The rank is the same for each alliance, so
  // tests differ only in whose side the player is on.
  void Join(const char* tag) {
    backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, tag), "officer"); });
  }
  // Returns a copy, which stays usable after the transaction but doesn't follow later changes;
  // call it again after the clock has moved. The entity must exist.
  WorldShared::EntityData GetEntity(const std::string& eid) {
    WorldShared::EntityData entity;
    backend.Transact([&](Call& call) { entity = *World::Of(call).FindEntity(eid); });
    return entity;
  }
  // An entity without group data counts as having no defenders.
  std::size_t Defenders(const std::string& eid) {
    const auto entity = GetEntity(eid);
    return entity.groupData ? entity.groupData->participants.size() : 0;
  }
  // Adds the modifiers to a start value of 0, so the result is the net bonus: positive if the
  // owner's posts outweigh those of others, negative if they don't.
  double Strength() {
    double strength = 0;
    backend.Transact([&](Call& call) {
      auto site = *World::Of(call).FindEntity(kSite);
      WorldShared::EntityAttributeUtils::GetModifiedValue(World::Of(call).Context(), site,
                                                          EntityAttribute::SACRED_SITE_CP_BUFF, strength);
    });
    return strength;
  }
  // Returns the error text, so "" means that the order was accepted, not that the army has
  // arrived. The target is the hex of the entity, because the request takes coordinates rather
  // than an id.
  std::string MarchTo(const std::string& eid, const char* commander = "cmdr_tl_sahri") {
    const HexPos to = GetEntity(eid).pos.next;
    return SendAndGetError(
        "POST /world/assembleAndSendArmy/*",
        Json::Table({{"commanderId", commander}, {"armyId", "0"}, {"dest_q", to.q}, {"dest_r", to.r}}));
  }
  std::size_t CountStoreItems() {  // number of items that the store offers
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      // The handler is called directly instead of through a request, so the player and the
      // request's data must be filled in first.
      call.player = call.players.Find(uid);
      call.data = Json::Table({{"storeId", "item"}});
      Routes::Find("GET /store/fetch")->handler(call);
      count = call.result[0]["items"].Size();
    });
    return count;
  }
  // The clock moves by one second even if the script fails. A timer that is set to 30 seconds here
  // therefore has about 29 left when this returns, which the tests below include in their sums.
  bool Change(const std::string& eid, Json change) {
    change.Set("eid", eid);
    const bool hasSucceeded = SendRequest("SCRIPT site", change);
    backend.AddTime(1);  // lets armies that were sent there arrive
    return hasSucceeded;
  }
  std::int64_t ownAid = 0, rivalAid = 0;
};

TEST_F(SitesTest, OnlyAlliancesTakeOpenSitesAndPosts) {
  Join("");
  EXPECT_NE(MarchTo(kPost), "");
  Join("REED");
  EXPECT_NE(MarchTo("ss_storm_stair"), "") << "a closed site must refuse armies";
  ASSERT_EQ(MarchTo(kPost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return GetEntity(kPost).aid == ownAid; }));
  EXPECT_EQ(Defenders(kPost), 1u);
  EXPECT_EQ(GetEntity(kPost).level, 0);
  // A newly taken post is at level 0 and counts as built only after a while; 61 seconds are enough
  // to reach level 1.
  backend.AddTime(61);
  EXPECT_EQ(GetEntity(kPost).level, 1);
}

TEST_F(SitesTest, WinnerOfAFightStaysAtThePost) {
  ASSERT_TRUE(Change(kPost, Json::Table({{"aid", rivalAid}})));
  ASSERT_EQ(Defenders(kPost), 2u);
  backend.Transact([&](Call& call) {  // makes the defenders weaker than the player's army
    World& world = World::Of(call);
    // Copies the list, because `Put` stores new versions of entities while the loop is still
    // running.
    const auto defenders = world.FindEntity(kPost)->groupData->participants;
    for (const auto& defender : defenders) {
      auto weak = *world.FindEntity(defender.eid);
      WorldShared::ArmyPowerUtils::WriteArmyPower(weak, 1);
      world.Put(call, weak);
    }
  });
  ASSERT_EQ(MarchTo(kPost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return GetEntity(kPost).aid == ownAid; }));
  // Both former defenders are gone and the attacking army has taken their place, hence 1 and not
  // 3.
  EXPECT_EQ(Defenders(kPost), 1u);
  EXPECT_FALSE(GetEntity(kPost).combatId.size());
  EXPECT_EQ(LatestLog()["combatData"]["tags"], "attacking");
  EXPECT_EQ(LatestLog()["rewards"].Size(), 0u) << "only the final owner of a site must be rewarded";
}

TEST_F(SitesTest, PlayersReadWhoBeatTheirArmyAtAPost) {
  ASSERT_EQ(MarchTo(kPost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Defenders(kPost) == 1; }));
  backend.Transact([&](Call& call) {
    // The raider is a copy of the player's own army at the post, so it already stands in the right
    // place and can begin a siege without a march. A new id, player and alliance turn it into an
    // enemy, and its huge power makes the outcome certain.
    WorldShared::EntityData raider = *OtherArmiesOf(call, *World::Of(call).FindEntity(kPost)).front();
    raider.eid = "raider";
    raider.uid = 24;
    raider.aid = rivalAid;
    WorldShared::ArmyPowerUtils::WriteArmyPower(raider, 1'000'000);
    BeginSiege(call, raider);
  });
  ASSERT_TRUE(AddTimeUntil(10, [&] { return LatestLog()["combatData"]["tags"].Text() == "defending"; }));
  const Json battle = LatestLog()["combatData"];
  EXPECT_EQ(battle["myCommander"], "cmdr_tl_sahri");
  EXPECT_EQ(battle["myCommanderHealth"], 0);
  EXPECT_EQ(battle["theirUid"], 24);
}

// Each post counts with its level. The own post gives +2; the rival's post at level 3 makes it 2 -
// 3 = -1. When the site changes hands, the same posts swap signs: 3 - 2 = 1.
TEST_F(SitesTest, PostsStrengthenTheirOwnSiteAndWeakenOthers) {
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", ownAid}})));
  EXPECT_EQ(Defenders(kSite), 2u);
  ASSERT_TRUE(Change(kPost, Json::Table({{"aid", ownAid}, {"level", 2}})));
  EXPECT_EQ(Strength(), 2);
  ASSERT_TRUE(Change("ss_first_root-0", Json::Table({{"aid", rivalAid}, {"level", 3}})));
  EXPECT_EQ(Strength(), -1);
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", rivalAid}})));
  EXPECT_EQ(Strength(), 1);
}

TEST_F(SitesTest, AllianceThatHoldsTheSiteAtTheEndWins) {
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", ownAid}, {"state", "Contested"}, {"seconds", 30}})));
  // Both counts are taken before the site is won, so the checks below measure only what owning it
  // adds.
  const std::size_t buffs = backend.State(uid)["account"]["buffs"]["activeBuffs"].Size();
  const std::size_t itemCount = CountStoreItems();
  // Together with the second in `Change` this makes 41 seconds, past the 30 of the contest.
  backend.AddTime(40);
  EXPECT_EQ(GetEntity(kSite).ssState, SacredSiteState::Claimed);
  EXPECT_EQ(GetEntity(kPost).ssState, SacredSiteState::Claimed);
  EXPECT_EQ(Defenders(kSite), 0u);
  EXPECT_EQ(backend.State(uid)["account"]["buffs"]["activeBuffs"].Size(), buffs + 1);
  EXPECT_EQ(CountStoreItems(), itemCount + 1);
  EXPECT_NE(MarchTo(kSite), "");
  // Long enough for the ownership to run out, which takes back the extra store item. The second
  // step of the same length then outlasts the closed period, so the site is contested again.
  backend.AddTime(50'000);
  EXPECT_EQ(CountStoreItems(), itemCount);
  EXPECT_EQ(GetEntity(kSite).ssState, SacredSiteState::Inactive);
  EXPECT_EQ(GetEntity(kSite).aid, 0);
  EXPECT_EQ(GetEntity(kSite).faction, WorldShared::EntityFaction::Tehlani) << "the site must keep its last faction";
  backend.AddTime(50'000);
  EXPECT_EQ(GetEntity(kSite).ssState, SacredSiteState::Contested);
}

// The first site brings one buff. The second brings the same one and another, so the total grows
// by 1 + 1 = 2, not by 3.
TEST_F(SitesTest, SameBuffOfTwoSitesCountsOnce) {
  const auto countBuffs = [&] { return backend.State(uid)["account"]["buffs"]["activeBuffs"].Size(); };
  const std::size_t before = countBuffs();
  for (const char* site : {"ss_first_root", "ss_storm_stair"}) {
    ASSERT_TRUE(Change(site, Json::Table({{"aid", ownAid}, {"state", "Claimed"}})));
  }
  EXPECT_EQ(countBuffs(), before + 2) << "only the second site's other buff must be added";
}

TEST_F(SitesTest, StoresChangeForThoseWhoJoinOrLeaveTheOwners) {
  Join("");
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", ownAid}, {"state", "Claimed"}})));
  // Returns the size of the last store that was pushed to the player after the change of alliance,
  // or 0 if none was pushed. This checks that open clients are told, not just that a later fetch
  // would be right.
  const auto itemsSentAfter = [&](const char* tag) {
    backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
    Join(tag);
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      for (const Json& push : call.players.Pushes(uid)) {
        if (push["component"].Text() == "StoreManager") count = push["payload"]["result"]["store"]["items"].Size();
      }
    });
    return count;
  };
  // Counted while the player is in no alliance, so the site's extra item is not included although
  // REED already owns the site.
  const std::size_t itemCount = CountStoreItems();
  EXPECT_EQ(itemsSentAfter("REED"), itemCount + 1);
  EXPECT_EQ(itemsSentAfter(""), itemCount);
}

TEST_F(SitesTest, MembersWhoJoinTheHoldersLateGetNoGoods) {
  std::int64_t late = 0;
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", ownAid}, {"state", "Contested"}, {"seconds", 30}})));
  // About 20 of the 30 seconds are over when the second player joins, so that player is a member
  // when the site is won but wasn't for most of the contest.
  backend.AddTime(19);
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "late");
    late = call.Uid();
    Routes::Find("GET /world/data")->handler(call);
    SetMembership(call, late, ownAid, "recruit");
  });
  backend.AddTime(20);
  ASSERT_EQ(GetEntity(kSite).ssState, SacredSiteState::Claimed);
  const auto hasGoods = [&](std::int64_t who) {
    return engine::ContainsText(backend.State(who)["inbox"].ToText(), "ID_MAIL_SITE_SUBJECT");
  };
  EXPECT_TRUE(hasGoods(uid));
  EXPECT_FALSE(hasGoods(late));
}

TEST_F(SitesTest, SiteWaitsForARunningBattle) {
  ASSERT_TRUE(Change(kSite, Json::Table({{"aid", rivalAid}})));
  ASSERT_EQ(MarchTo(kSite), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return GetEntity(kSite).groupData->state == WorldShared::GroupState::Fighting; }));
  // Zero seconds let the contest end at once while the armies are still fighting. The site must
  // then go into overtime and be claimed only after the battle.
  ASSERT_TRUE(Change(kSite, Json::Table({{"state", "Contested"}, {"seconds", 0}})));
  EXPECT_EQ(GetEntity(kSite).ssState, SacredSiteState::Overtime);
  ASSERT_TRUE(AddTimeUntil(10, [&] { return GetEntity(kSite).ssState != SacredSiteState::Overtime; }));
  EXPECT_EQ(GetEntity(kSite).ssState, SacredSiteState::Claimed);
}

TEST_F(SitesTest, NoItemIsSpentOnAnArmyThatWaitsAtAPost) {
  ASSERT_EQ(MarchTo(kPost), "");
  ASSERT_TRUE(Change(kPost, Json::Table({{"aid", rivalAid}})));  // an enemy takes the post during the march
  backend.Transact([&](Call& call) {
    auto post = *World::Of(call).FindEntity(kPost);
    // A failed ASSERT leaves only this lambda, but that is enough to keep the next line from using
    // missing group data.
    ASSERT_TRUE(post.groupData);
    post.groupData->state = WorldShared::GroupState::Fighting;
    World::Of(call).Put(call, post);
  });
  const std::string army = fmt::format("A-{}-cmdr_tl_sahri", uid);
  // Moves the clock just past the arrival. `nextTS` is in milliseconds and the clock in seconds:
  // with 12,500 and a clock at 5, this adds 12 + 1 - 5 = 8 seconds and ends at 13.
  backend.AddTime(GetEntity(army).pos.nextTS / 1000 + 1 - backend.Now());
  // The army found a battle at the post and waits, so it has a new arrival time in the future. A
  // speedup must not change that time; the answer to the request itself is not checked.
  const std::int64_t arrival = GetEntity(army).pos.nextTS;
  ASSERT_GT(arrival, backend.Now() * 1000);
  const Json speedup = Json::Table({{"eid", army}, {"itemId", "boost_march"}});
  SendRequest("POST /world/buyAndUseItem/c1", Json::Table({{"cmdData", speedup.ToText()}}));
  EXPECT_EQ(GetEntity(army).pos.nextTS, arrival);
}

TEST_F(SitesTest, OnlyTakingOverAnEnemysPostCostsStamina) {
  constexpr int kPrice = 5;
  // Changes only the owner and adds no defenders, so the army never has to fight and stamina is
  // the only thing that varies.
  const auto give = [&](std::int64_t aid) {
    backend.Transact([&](Call& call) { SetSiteOwner(call, World::Of(call).FindEntity(kPost), aid); });
  };
  const auto close = [&] { Change(kSite, Json::Table({{"state", "Inactive"}})); };
  const struct {
    const char* during;  // what happens during the march
    std::function<void()> happens;
    bool isRefunded;
  } cases[] = {
      {"nothing", [] {}, false},
      {"the player's alliance takes the post", [&] { give(ownAid); }, true},
      {"the site closes", close, true},
  };
  const std::string army = fmt::format("A-{}-cmdr_tl_sahri", uid);
  for (const auto& [during, happens, isRefunded] : cases) {
    give(rivalAid);
    // Exactly the price of one march, so the balance is 0 after sending and shows a refund as the
    // full 5.
    backend.SetState(uid, "account.res.pve", Json::Table({{"v", kPrice}}));  // does not regenerate
    ASSERT_EQ(MarchTo(kPost), "") << during;
    EXPECT_EQ(AccountValue("res.pve.v"), 0);
    happens();
    backend.AddTime(GetEntity(army).pos.nextTS / 1000 + 1 - backend.Now());
    EXPECT_EQ(AccountValue("res.pve.v"), isRefunded ? kPrice : 0) << during;
    backend.Transact([&](Call& call) { SendHome(call, *World::Of(call).FindEntity(army)); });
    // An army that has reached its city is no longer an entity of the world. The next round sends
    // the same commander, so it must wait for this.
    const auto isHome = [&] {
      bool isThere = true;
      backend.Transact([&](Call& call) { isThere = World::Of(call).FindEntity(army) != nullptr; });
      return !isThere;
    };
    ASSERT_TRUE(AddTimeUntil(60, isHome));
  }
}

TEST_F(SitesTest, ArmiesTurnBackFromPostsIfTheirPlayerLeavesTheAlliance) {
  const struct {
    const char* next;
    // Marching to the own alliance's post is free and leaves 5 stamina untouched; marching to the
    // rival's spends 5 and must give them back. Both cases therefore end with 5.
    std::int64_t owner;  // of the post; taking an enemy's post costs stamina
  } cases[] = {{"MOON", ownAid}, {"", rivalAid}};
  for (const auto& [next, owner] : cases) {
    Join("REED");
    backend.Transact([&](Call& call) { SetSiteOwner(call, World::Of(call).FindEntity(kPost), owner); });
    backend.SetState(uid, "account.res.pve", Json::Table({{"v", 5}}));  // does not regenerate
    ASSERT_EQ(MarchTo(kPost), "") << next;
    backend.AddTime(10);
    Join(next);
    EXPECT_EQ(GetEntity(fmt::format("A-{}-cmdr_tl_sahri", uid)).moveIntent,
              WorldShared::EntityEnteredHexOutcome::ArrivedAtBase)
        << next;
    EXPECT_EQ(AccountValue("res.pve.v"), 5) << next;
    backend.AddTime(20);  // brings the army home
  }
}

TEST_F(SitesTest, DonationsStrengthenOwnPostsOrAreReturned) {
  const HexPos at = GetEntity(kPost).pos.next;
  const std::string order = fmt::format(R"("recipeId": "garlands", "pos": {{"q": {}, "r": {}}})", at.q, at.r);
  backend.Transact([&](Call& call) {
    // `inventory` refers to the table inside the account, so setting items on it changes the
    // player's goods.
    Json inventory = call.players.Find(uid)["account"]["inventory"];
    for (const char* item : {"base_wood", "tl_tubers"}) inventory.Set(item, 1000);
  });
  EXPECT_FALSE(SendCommand("SacredSite/DonateItems", order)) << "a post without an owner must take no goods";
  ASSERT_TRUE(Change(kPost, Json::Table({{"aid", ownAid}, {"level", 1}})));
  ASSERT_TRUE(SendCommand("SacredSite/DonateItems", order));
  EXPECT_EQ(AccountValue("inventory.base_wood"), 900);
  const auto strength = [&] {
    const auto post = GetEntity(kPost);
    const EntityAttribute* xp = engine::Find(post.attributes, EntityAttribute::SACRED_SITE_XP, &EntityAttribute::type);
    // A post without this attribute has no points yet.
    return xp ? xp->data : 0;
  };
  EXPECT_TRUE(AddTimeUntil(10, [&] { return strength() == 508; })) << strength();
  // One donation takes 100 wood, so the stock goes from 900 to 800 and returns to 900 when the
  // post can't use it.
  ASSERT_TRUE(Change(kPost, Json::Table({{"level", 3}})));
  ASSERT_TRUE(SendCommand("SacredSite/DonateItems", order));
  EXPECT_EQ(AccountValue("inventory.base_wood"), 800);
  EXPECT_TRUE(AddTimeUntil(10, [&] { return AccountValue("inventory.base_wood") == 900; }))
      << "a post at its last level must return the goods";
  ASSERT_TRUE(SendCommand("SacredSite/DonateItems", order));
  EXPECT_EQ(AccountValue("inventory.base_wood"), 800);
  // The goods are still on their way when the rival takes the post, so they must come back instead
  // of strengthening an enemy.
  ASSERT_TRUE(Change(kPost, Json::Table({{"aid", rivalAid}})));
  EXPECT_TRUE(AddTimeUntil(10, [&] { return AccountValue("inventory.base_wood") == 900; }))
      << "goods that arrive too late must be returned";
}

}  // namespace
}  // namespace standins
