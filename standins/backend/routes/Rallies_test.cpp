/*
 * Tests rallies from the request that starts them to the return of their armies, mostly through
 * the routes that a client calls. The fixture puts the player into an alliance with computer
 * players, and its helpers send requests, make computer players act and look up entities. A
 * typical test starts a rally, moves the backend's time on until a condition holds, and then
 * checks records, logs or account values. The last test works without the fixture and lets a
 * second backend continue from saved state.
 */
#include "standins/backend/routes/Rallies.h"

#include <algorithm>
#include <filesystem>
#include <optional>

#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/SiegeLoot.h"
#include "standins/backend/routes/Sieges.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::EntityData;
using WorldShared::GroupState;
using WorldShared::RallyUtils;

// The tests depend on what the map has on these hexes: an object to harvest on the first, an
// outpost on the second, and the base of a computer player on the third.
constexpr HexPos kGrove{44, 26}, kOutpost{25, 35}, kComputerBase{21, 21};
constexpr std::int64_t kHelper = 7;  // an officer of the player's alliance
constexpr std::int64_t kEnemy = 24;  // an officer of another alliance

// The player is an officer with commons of level 3, in an alliance whose computer players join rallies.
struct RalliesTest : RoutesTest {
  RalliesTest() : RoutesTest("city") {
    // The membership is set directly, without an application. It is needed because BeginRally
    // refuses players without an alliance.
    backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, "REED"), "officer"); });
  }
  // Returns the error of the request, which is empty if the rally has started. The index 0 selects
  // the first gathering duration for the target.
  std::string Start(HexPos to) {
    return SendAndGetError(
        "POST /rally/assembleAndStart/c1",
        Json::Table({{"commanderId", "cmdr_tl_sahri"}, {"armyId", "0"}, {"q", to.q}, {"r", to.r}, {"i", 0}}));
  }
  // Sends the same army on its own, without a rally.
  std::string March(HexPos to) {
    return SendAndGetError(
        "POST /world/assembleAndSendArmy/c1",
        Json::Table({{"commanderId", "cmdr_tl_sahri"}, {"armyId", "0"}, {"dest_q", to.q}, {"dest_r", to.r}}));
  }
  // Uses the route of a single march, and the last two fields turn it into joining a rally. Only
  // the position and eid of the passed record are used, so it may be an older copy.
  std::string Join(const EntityData& leader) {
    return SendAndGetError("POST /world/assembleAndSendArmy/c1", Json::Table({{"commanderId", "cmdr_tl_sahri"},
                                                                              {"armyId", "0"},
                                                                              {"dest_q", leader.pos.next.q},
                                                                              {"dest_r", leader.pos.next.r},
                                                                              {"isJoiningRally", true},
                                                                              {"rallyLeaderEid", leader.eid}}));
  }
  // Calls the handler of the script directly, with the player as the one whom the action is aimed
  // at. An action that the handler refuses fails the test.
  void ActAsComputerPlayer(std::int64_t who, const char* does) {
    backend.Transact([&](Call& call) {
      call.data = Json::Table({{"uid", who}, {"does", does}, {"to", uid}});
      Routes::Find("SCRIPT people")->handler(call);
      EXPECT_TRUE(call.error.IsNull()) << call.error.ToText();
    });
  }
  // Goes through all entities and returns the last one that fits, or null. Tests look entities up
  // again after each step, because an earlier result may be out of date.
  World::Entity Find(const std::function<bool(EntityData&)>& fits) {
    World::Entity found;
    backend.Transact([&](Call& call) {
      for (const World::Entity& entity : World::Of(call).Context().continent().GetAllEntities()) {
        if (fits(*entity)) found = entity;
      }
    });
    return found;
  }
  // Does not check the type, so it also finds the player's base while that has defenders. It
  // returns null once the rally is over.
  World::Entity Leader() {
    return Find([&](EntityData& each) { return each.uid == uid && RallyUtils::HasGroup(each); });
  }
  // Finds only armies, so that the defenders in a leader's base are not mistaken for a rally.
  World::Entity Rally(std::int64_t leader) {
    return Find([&](EntityData& each) {
      return each.uid == leader && each.type == WorldShared::EntityType::Army && RallyUtils::HasGroup(each);
    });
  }
  // Has no value once the rally is over. A condition that waits for a state is then simply false,
  // where reading the missing record would crash.
  std::optional<GroupState> StateOfRally(std::int64_t leader) {
    const World::Entity rally = Rally(leader);
    return rally ? std::optional(rally->groupData->state) : std::nullopt;
  }
  // Needs a rally that exists, because the leader is used without a check. These armies do not
  // count as participants until they arrive.
  RallyUtils::Entities Comers() {  // armies on their way to join the player's rally
    RallyUtils::Entities comers;
    backend.Transact(
        [&](Call& call) { comers = RallyUtils::GetEnrouteEntities(World::Of(call).Context(), *Leader()); });
    return comers;
  }
  // Acts in the name of the leader by setting call.player, since the handler accepts only the
  // owner of a rally. This way, tests can also cancel the rally of a computer player.
  void CancelRally(std::int64_t leader) {
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(leader);
      call.data = Json::Table({{"eid", Rally(leader)->eid}});
      Routes::Find("POST /world/cancelRally/c1")->handler(call);
    });
    ASSERT_FALSE(Rally(leader));
  }
  void HarvestForAMinute() {  // in a rally of three armies
    ASSERT_EQ(Start(kGrove), "");
    // The three are the player and two computer players. Tests that use the participants 1 and 2
    // depend on this number.
    ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
    ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->harvestData.has_value(); }));
    backend.AddTime(60);
  }
  void RaidHarvest() {  // by an army of great power
    // The copy stands on the same hex as the rally. With its own eid, another owner, no alliance,
    // no group and no harvest, it becomes a single hostile army.
    EntityData raider = *Leader();
    raider.eid = "raider";
    raider.uid = kEnemy;
    raider.aid = 0;
    raider.groupData.reset();
    raider.harvestData.reset();
    WorldShared::ArmyPowerUtils::WriteArmyPower(raider, 1'000'000);
    backend.Transact([&](Call& call) { BeginSiege(call, raider); });
  }
  World::Entity Base() {
    return Find([&](EntityData& each) { return each.uid == uid && each.type == WorldShared::EntityType::Base; });
  }
  void MoveBase() {
    HexPos freeHex;
    // The hex is searched at run time, near (10, 10), because a fixed one could be taken.
    backend.Transact([&](Call& call) { freeHex = FindFreeHex(World::Of(call), *Base(), {10, 10}); });
    ASSERT_EQ(SendAndGetError("POST /world/teleportBase/c1",
                              Json::Table({{"destType", 0}, {"posq", freeHex.q}, {"posr", freeHex.r}})),
              "");
    ASSERT_EQ(Base()->pos.next, freeHex);
  }
  // Returns null after the outpost has fallen, until there is a new one on the same hex.
  World::Entity Outpost() {
    return Find(
        [](EntityData& each) { return each.pos.next == kOutpost && each.type == WorldShared::EntityType::Base; });
  }
  // An army at home has no entity in the world, so any army entity of this player means that
  // somebody is out.
  bool IsSomebodyAway(std::int64_t whose) {
    return Find([&](EntityData& each) { return each.uid == whose && each.type == WorldShared::EntityType::Army; }) !=
           nullptr;
  }
  // The path leads through the account with dots between the keys: "res.rally.v" reads the field v
  // of rally in res.
  std::int64_t AccountValue(std::int64_t whose, const char* path) {
    return Hux::Dot::Find(path, backend.State(whose)["account"]).Integer();
  }
};

TEST_F(RalliesTest, PlayersLeadOneRallyAtATime) {
  ASSERT_EQ(Start(kGrove), "");
  // Any error will do here, since it only matters that the first rally blocks the second.
  EXPECT_NE(Start(kGrove), "") << "a player must not start a second rally";
}

TEST_F(RalliesTest, SomebodyJoinsEvenIfAllArmiesAreOut) {
  backend.Transact([&](Call& call) {
    const World::Entity base = WorldShared::EntityUtils::GetHomeBase(World::OfContinent(call).Context(), uid);
    std::size_t homes = 0;
    for (const std::int64_t member : MembersOf(call, FindAllianceIdByTag(call, "REED"))) {
      const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(member);
      if (!computerPlayer) continue;
      // Settles members before the rally starts, so that their commanders can be wounded below.
      // Members who have a base already count toward the eight, too.
      if (!WorldShared::EntityUtils::GetHomeBase(World::OfContinent(call).Context(), member)) {
        if (homes >= 8) continue;  // with 8 bases, the backend usually settles no more members
        ASSERT_TRUE(AddComputerBase(call, *computerPlayer, base->pos.next));
      }
      ++homes;
      // With a health of 0, no commander of these members is fit to march. Somebody must join all
      // the same.
      for (Json commander : FindOrCreatePlayer(call, member)["account"]["commanders"].Items())
        commander.Set("health", 0);
    }
  });
  ASSERT_EQ(Start(kGrove), "");
  // The condition also ends the wait if the rally is over, because Leader() is null then. The next
  // check tells the two cases apart.
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Leader() || Leader()->groupData->participants.size() > 1; }));
  EXPECT_TRUE(Leader());
}

TEST_F(RalliesTest, ComputerPlayersLeaveRoomForFriends) {
  // Counts the armies on their way as well, because participants alone would show them only after
  // their arrival.
  const auto countMembers = [&] { return Leader()->groupData->participants.size() + Comers().size(); };
  ASSERT_EQ(Start(kGrove), "");
  CancelRally(uid);
  // Starts again at once, while joins planned for the canceled rally may still be pending. If they
  // came to this one, there would be more than three members.
  ASSERT_EQ(Start(kGrove), "");
  backend.AddTime(30);
  EXPECT_EQ(countMembers(), 3U) << "those who would have joined the canceled rally must not come to the next one";
  CancelRally(uid);
  backend.AddTime(300);  // brings their armies home

  // Adds a friend who is online. For Connect, uid is the friend's, and it is set back afterwards
  // so that the player leads the next rally.
  const std::int64_t leader = uid;
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "friend");
    uid = call.Uid();
    SetMembership(call, uid, FindAllianceIdByTag(call, "REED"), "member");
  });
  Connect();
  uid = leader;
  ASSERT_EQ(Start(kGrove), "");
  EntityData smallRally = *Leader();
  // With a limit of 3, the player and one computer player leave one place free after 30 seconds.
  // After 100 seconds in total, another computer player must have taken it.
  smallRally.groupData->maxParticipants = 3;
  backend.Transact([&](Call& call) { World::Of(call).Put(call, smallRally); });
  backend.AddTime(30);
  EXPECT_EQ(countMembers(), 2U) << "a friend who is online must find a place";
  backend.AddTime(70);
  EXPECT_EQ(countMembers(), 3U) << "a friend who does not come must not make the rally weaker";
}

TEST_F(RalliesTest, ArmiesGatherHarvestAndComeHome) {
  const std::int64_t marks = AccountValue(uid, "res.ac.v");
  ASSERT_EQ(Start(kGrove), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  // Both amounts are read before the harvest begins, so the differences below are what this
  // harvest has brought.
  const std::int64_t ownWood = AccountValue(uid, "inventory.base_wood");
  const std::int64_t otherWood = AccountValue(other, "inventory.base_wood");
  EXPECT_EQ(Leader()->groupData->state, GroupState::Waiting);
  backend.Transact([&](Call& call) { EXPECT_TRUE(IsInRally(call, other)); });
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->harvestData.has_value(); }));
  // The order matters: first the rally dissolves, then the other army gets home, and then the
  // player's wood arrives. Only after that can the two shares be compared.
  ASSERT_TRUE(AddTimeUntil(60, [&] { return !Leader(); }));
  ASSERT_TRUE(AddTimeUntil(60, [&] { return !IsSomebodyAway(other); }));
  ASSERT_TRUE(AddTimeUntil(60, [&] { return AccountValue(uid, "inventory.base_wood") > ownWood; }));
  EXPECT_EQ(AccountValue(uid, "inventory.base_wood") - ownWood, AccountValue(other, "inventory.base_wood") - otherWood);
  // 13 marks for work, at three minutes each, stand for at least 39 minutes. With the 10 for the
  // grove, the account grows by 23.
  EXPECT_EQ(AccountValue(uid, "res.ac.v"), marks + 10 + 13)
      << "10 for the whole grove, and one for each three minutes of work";
}

TEST_F(RalliesTest, MembersCanLeaveTheHarvestEarly) {
  HarvestForAMinute();
  const WorldShared::ParticipantData other = Leader()->groupData->participants[1];
  const std::int64_t before = AccountValue(other.uid, "inventory.base_wood");
  // Requests are sent in the name of uid, so it becomes the member's for a single request. The
  // player's own is kept to restore it.
  const std::int64_t leader = std::exchange(uid, other.uid);
  EXPECT_EQ(SendAndGetError("POST /world/sendArmyHome/c1", Json::Table({{"eid", other.eid}})), "");
  uid = leader;
  backend.Transact([&](Call& call) { EXPECT_FALSE(IsInRally(call, other.uid)); });
  // Of the three armies, the leader's and one other remain.
  EXPECT_EQ(Leader()->groupData->participants.size(), 2U);
  EXPECT_TRUE(Leader()->harvestData) << "the others must go on";
  ASSERT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(other.uid); }));
  // The member's share of the first minute must come home with the army, although the harvest goes
  // on without it.
  EXPECT_GT(AccountValue(other.uid, "inventory.base_wood"), before);
}

TEST_F(RalliesTest, MembersKeepTheirHarvestWhenTheLeaderLeavesTheGame) {
  HarvestForAMinute();
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  const std::int64_t before = AccountValue(other, "inventory.base_wood");
  // The leader's account goes away in the middle of the harvest. The member's army must still get
  // home, and with more wood than before.
  ASSERT_TRUE(SendRequest("POST /account/deactivateUid", Json::Table()));
  ASSERT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(other); }));
  EXPECT_GT(AccountValue(other, "inventory.base_wood"), before);
}

TEST_F(RalliesTest, BeatenArmiesKeepTheirHarvestIfAnotherDrivesTheRaiderOff) {
  HarvestForAMinute();
  const std::int64_t beaten = Leader()->groupData->participants[1].uid;
  const std::int64_t before = AccountValue(beaten, "inventory.base_wood");
  backend.Transact([&](Call& call) {
    EntityData strong = *World::Of(call).FindEntity(Leader()->groupData->participants[2].eid);
    // The third army gets ten times the power of the raider, 10,000,000 against 1,000,000. The
    // second keeps its own power, so it is beaten before the raider meets its match.
    WorldShared::ArmyPowerUtils::WriteArmyPower(strong, 10'000'000);
    World::Of(call).Put(call, strong);
  });
  RaidHarvest();
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !IsSomebodyAway(beaten); }));
  EXPECT_GT(AccountValue(beaten, "inventory.base_wood"), before);
  ASSERT_TRUE(Leader());
  EXPECT_TRUE(Leader()->harvestData) << "the others must go on";
}

TEST_F(RalliesTest, RaidedHarvestersReadWhatTheyHaveLost) {
  const std::int64_t marks = AccountValue(uid, "res.ac.v");
  HarvestForAMinute();
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  RaidHarvest();
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !Leader(); }));
  EXPECT_GT(LastLog("rally")["lost"].Size(), 0U);
  // The loss concerns the whole rally, so the reports of the leader and of the member must name
  // the same goods.
  EXPECT_EQ(LastLog("rally", other)["lost"].ToText(), LastLog("rally")["lost"].ToText());
  EXPECT_EQ(AccountValue(uid, "res.ac.v"), marks + 1)
      << "only a harvest of the whole grove must earn its 10 alliance marks";
}

TEST_F(RalliesTest, CanceledRallyIsRefunded) {
  const std::int64_t stamina = AccountValue(uid, "res.rally.v");
  ASSERT_EQ(Start(kOutpost), "");
  // Makes sure that the start has cost something. Otherwise, the check of the refund below would
  // prove nothing.
  EXPECT_LT(AccountValue(uid, "res.rally.v"), stamina);
  // Waits until others have joined, so that the cancellation has to send home participants. The
  // next test covers armies that are still on their way.
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  SendAndGetError("POST /world/cancelRally/c1", Json::Table({{"eid", Leader()->eid}}));
  EXPECT_FALSE(Leader());
  EXPECT_EQ(AccountValue(uid, "res.rally.v"), stamina);
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(other); }));
}

TEST_F(RalliesTest, ArmiesOnTheirWayTurnAroundWhenTheRallyIsCanceled) {
  ASSERT_EQ(Start(kOutpost), "");
  ASSERT_TRUE(AddTimeUntil(1, [&] { return !Comers().empty(); }));
  // The eid is kept because Comers() needs the rally, which is gone after the next line.
  const std::string comer = Comers()[0]->eid;
  CancelRally(uid);
  const World::Entity army = Find([&](EntityData& each) { return each.eid == comer; });
  ASSERT_TRUE(army);
  // The army still exists on the map, but its march now ends at its own base and no longer at the
  // leader's.
  EXPECT_EQ(army->moveIntent, WorldShared::EntityEnteredHexOutcome::ArrivedAtBase);
}

TEST_F(RalliesTest, RallyEndsWhenItsLeaderIsDeactivated) {
  ASSERT_EQ(Start(kOutpost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  // The account is deactivated while the rally still gathers. The member's army must not be stuck
  // at a base whose owner has left.
  ASSERT_TRUE(SendRequest("POST /account/deactivateUid", Json::Table()));
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(other); }));
}

TEST_F(RalliesTest, RallyThatHasLeftCannotBeCanceled) {
  ASSERT_EQ(Start(kGrove), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  // The handler accepts only rallies that still gather, so the test must wait for the departure
  // before it sends the request.
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Leader()->groupData->state == GroupState::Traveling; }));
  EXPECT_FALSE(SendRequest("POST /world/cancelRally/c1", Json::Table({{"eid", Leader()->eid}})))
      << "a rally that has left must not be canceled";
}

TEST_F(RalliesTest, RallyComesHomeIfItsTargetIsGone) {
  ASSERT_EQ(Start(kGrove), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  const std::int64_t other = Leader()->groupData->participants[1].uid;
  // Once the rally travels, the check in StartRallyMarch lies behind it. The missing target can
  // then be noticed only on arrival.
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Leader()->groupData->state == GroupState::Traveling; }));
  backend.Transact([&](Call& call) {
    World& world = World::Of(call);
    world.Remove(call, world.Context().continent().GetObjectAt(kGrove));
  });
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Leader() && !IsSomebodyAway(other); }));
}

TEST_F(RalliesTest, RallyIsRefundedIfItsTargetIsGone) {
  const std::int64_t stamina = AccountValue(uid, "res.rally.v");
  // Covers both moments at which a missing target can be noticed: when the gathering ends, and
  // when the march arrives.
  for (const GroupState state : {GroupState::Waiting, GroupState::Traveling}) {
    ASSERT_EQ(Start(kOutpost), "");
    // A second participant is needed, because StartRallyMarch cancels a rally without one whatever
    // its target is.
    ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() > 1; }));
    ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(uid) == state; }));
    // The entities are collected first and removed afterwards, so that the list does not change
    // while it is read. They are put back at the end of the round, because the next round needs
    // the same target.
    std::vector<World::Entity> outpost;
    backend.Transact([&](Call& call) {
      for (const World::Entity& each : World::Of(call).Context().continent().GetEntitiesAt(kOutpost)) {
        outpost.push_back(each);
      }
      for (const World::Entity& each : outpost) World::Of(call).Remove(call, each);
    });
    ASSERT_FALSE(outpost.empty());
    ASSERT_TRUE(AddTimeUntil(1, [&] { return !Leader(); }));
    EXPECT_EQ(AccountValue(uid, "res.rally.v"), stamina);
    backend.Transact([&](Call& call) {
      for (const World::Entity& each : outpost) World::Of(call).Put(call, *each);
    });
  }
}

TEST_F(RalliesTest, RallyComesHomeIfItsTargetHasJoinedTheAlliance) {
  // The player has to be without an alliance at first, because the helper belongs to the same one
  // and could not attack an ally.
  backend.Transact([&](Call& call) { SetMembership(call, uid, 0); });
  ActAsComputerPlayer(kHelper, "attack");
  ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(kHelper) == GroupState::Traveling; }));
  // The player joins only after the rally has left, so the start was still valid and the arrival
  // has to deal with an ally as its target.
  backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, "REED"), "officer"); });
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(kHelper); }));
  // The warning must go with the rally, or the base would seem to be under attack forever.
  EXPECT_TRUE(Base()->incomingRallies.empty());
}

TEST_F(RalliesTest, RallyTakesAPostWhoseDefendersHaveLeft) {
  constexpr const char* kPost = "ss_first_root-2";
  const auto post = [&] { return Find([&](EntityData& each) { return each.eid == kPost; }); };
  const auto giveTo = [&](const char* tag) {
    std::int64_t aid = 0;
    backend.Transact([&](Call& call) { aid = FindAllianceIdByTag(call, tag); });
    return SendRequest("SCRIPT site", Json::Table({{"eid", kPost}, {"aid", aid}}));
  };
  ASSERT_TRUE(giveTo("RUST"));
  backend.AddTime(1);  // lets its defenders arrive
  // At this time, the post belongs to another alliance and is defended, so the rally sets out for
  // a fight.
  ASSERT_EQ(Start(post()->pos.next), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(uid) == GroupState::Traveling; }));
  // The post changes hands during the march. On arrival, there is nobody left to fight, and the
  // rally must take the place over.
  ASSERT_TRUE(giveTo(""));
  ASSERT_TRUE(AddTimeUntil(10, [&] { return post()->groupData.has_value(); }));
  // All three armies must have become defenders, including the leader's, which Occupy treats like
  // the others.
  EXPECT_EQ(post()->groupData->participants.size(), 3U);
  EXPECT_FALSE(Leader()) << "the rally must be over, so that its leader can march again";
}

TEST_F(RalliesTest, LeaderCanSendArmiesHome) {
  ASSERT_EQ(Start(kOutpost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  const WorldShared::ParticipantData other = Leader()->groupData->participants[1];
  // The request is sent by the leader, but names the army of another player.
  EXPECT_EQ(SendAndGetError("POST /world/sendArmyHome/c1", Json::Table({{"eid", other.eid}})), "");
  EXPECT_EQ(Leader()->groupData->participants.size(), 2U);
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(other.uid); }));
}

TEST_F(RalliesTest, OutpostFallsAfterItsDefenders) {
  backend.SetState(uid, "account.commanders.0.health", 1);  // a rally led by a wounded commander would lose
  ASSERT_EQ(Start(kOutpost), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  // Launches the rally before its gathering time is over. LaunchOwnRally expects the command as
  // JSON text inside the request, hence the call of ToText.
  ASSERT_EQ(SendAndGetError("POST /world/cmd/LaunchRallyCommand/c1",
                            Json::Table({{"cmdData", Json::Table({{"eid", Leader()->eid}}).ToText()}})),
            "");
  const auto speedUp = [&](const char* item) {
    // Compares the arrival times and not the answer of the request: an item has worked if the
    // leader arrives earlier than before.
    const std::int64_t before = Leader()->pos.nextTS;
    SendAndGetError("POST /world/buyAndUseItem/c1",
                    Json::Table({{"cmdData", Json::Table({{"eid", Leader()->eid}, {"itemId", item}}).ToText()}}));
    return Leader()->pos.nextTS < before;
  };
  EXPECT_FALSE(speedUp("boost_march")) << "an item for single armies must not speed up a rally";
  EXPECT_TRUE(speedUp("boost_march_rally"));
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Leader()->groupData->state == GroupState::Fighting; }));
  // While the fight lasts, the record of the outpost must name the rally's leader as its opponent.
  EXPECT_EQ(Outpost()->groupData->opponentId, Leader()->eid);
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !Leader(); }));
  const Json entry = LastLog("rally");
  ASSERT_EQ(entry["hexPos"]["q"], kOutpost.q);
  EXPECT_TRUE(entry["rallyData"]["won"].Bool());
  EXPECT_GT(entry["rewards"].Size(), 0U) << entry.ToText();
  EXPECT_EQ(LastLog("progress")["rewardData"]["milestone"], 3);
  backend.Transact([&](Call& call) {
    EXPECT_GT(call.state[fmt::format("goals-{}", uid)]["counts"]["tf"].Integer(), 0) << "the victory must be counted";
  });
  EXPECT_FALSE(Outpost());
  EXPECT_EQ(backend.State("outposts").Size(), 0U) << "records of fallen outposts must not pile up";
  // A fallen outpost must be replaced on the same hex after some time.
  EXPECT_TRUE(AddTimeUntil(600, [&] { return Outpost() != nullptr; }));
}

TEST_F(RalliesTest, OutpostGivesEachRewardOnce) {
  const World::Entity outpost = Outpost();
  const auto pay = [&] {
    // Calls the function for the rewards directly, so that the same victory can be repeated
    // without another siege.
    backend.Transact([&](Call& call) { LogProgressRewards(call, *outpost, uid, /*isWon=*/true); });
  };
  pay();
  EXPECT_EQ(LastLog("progress")["rewardData"]["eid"], outpost->eid);
  ASSERT_TRUE(SendRequest("POST /user_logs/claimAllRewards/*", {}, "progress"));
  backend.Transact([&](Call& call) {
    // The log holds a limited number of entries, so 100 new ones push the claimed rewards out. The
    // second victory must still bring nothing, which shows that the log alone does not decide
    // this.
    for (int i = 0; i < 100; ++i) AddToLog(call, uid, Json::Table({{"type", "combat"}}));
  });
  ASSERT_TRUE(LastLog("progress").IsNull()) << "newer entries must have replaced the claimed ones";
  pay();
  EXPECT_TRUE(LastLog("progress").IsNull());
}

TEST_F(RalliesTest, FullOrDepartedRallyIsRefusedAsTooLate) {
  ActAsComputerPlayer(kHelper, "rally");
  EntityData rally = *Rally(kHelper);
  // Stores the same copy with another limit. With a limit of 1, the leader alone already fills the
  // rally.
  const auto setLimit = [&](std::int32_t count) {
    rally.groupData->maxParticipants = count;
    backend.Transact([&](Call& call) { World::Of(call).Put(call, rally); });
  };
  const std::int32_t limit = rally.groupData->maxParticipants;
  setLimit(1);
  EXPECT_EQ(Join(rally), "too_late");
  setLimit(limit);
  ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(kHelper) == GroupState::Traveling; }));
  // The copy in the test still says that the rally is waiting. The refusal must come from the
  // record in the world, which has moved on.
  EXPECT_EQ(Join(rally), "too_late");
}

TEST_F(RalliesTest, SiegeGoesOnWhenItsFighterLeavesTheGame) {
  Connect();  // battles between players who are offline cannot be joined
  ActAsComputerPlayer(kHelper, "rally");
  const World::Entity leader = Rally(kHelper);
  ASSERT_TRUE(leader);
  ASSERT_EQ(Join(*leader), "");
  ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(kHelper) == GroupState::Fighting; }));
  ASSERT_TRUE(RallyUtils::IsUserInvolved(*Rally(kHelper), uid));
  backend.Transact([&](Call& call) {
    EntityData rally = *Rally(kHelper);
    // Marks everybody but the player as defeated, so that the player's army is the next to fight
    // and a battle opens.
    for (auto& each : rally.groupData->participants) {
      if (each.uid != uid) each.state = WorldShared::ParticipantState::Defeated;
    }
    World::Of(call).Put(call, rally);
  });
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Battles().Size() > 0; }));
  EXPECT_GT(Rally(kHelper)->groupData->stateTS, 0) << "without a time, the map does not show who fights whom";
  // The fighter's account goes away while the battle is open. The siege must still come to an end
  // without a result from this player.
  ASSERT_TRUE(SendRequest("POST /account/deactivateUid", Json::Table()));
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Rally(kHelper); }));
}

TEST_F(RalliesTest, StolenGoodsAreConvertedToThePlayersSide) {
  const std::int64_t wood = AccountValue(uid, "inventory.base_wood");
  // Records q_rally as completed before the quest about the thieves is started.
  backend.SetState(uid, "account.playerData.qLog.complete.q_rally", Json::Table({{"times", 1}}));
  ASSERT_TRUE(RoutesTest::SendCommand("Quest/StartQuest", R"("questId": "q_thieves", "giverId": "BaseElderOma")"));
  // Units of level 20 are meant to let a single army win, since only a victory brings goods home.
  backend.Transact([&](Call& call) {
    for (auto [name, unit] : call.players.Find(uid)["account"]["playerData"]["ud"].Members()) {
      unit.Set("upgradeLevel", 20);
    }
  });
  ASSERT_EQ(March(kComputerBase), "");
  EXPECT_TRUE(AddTimeUntil(10, [&] { return AccountValue(uid, "inventory.base_wood") > wood; }));
  // The goods of the other side must not show up under their own name. They have to arrive as
  // wood, which the line above has checked.
  EXPECT_EQ(AccountValue(uid, "inventory.base_kovant_a"), 0);
  EXPECT_GT(AccountValue(uid, "playerData.qLog.active.0.requirements.HarvestAny"), 0)
      << "the quest must count robbed villages";
  EXPECT_GT(LastLog("combat")["rewards"].Size(), 0U) << "a player who missed the battle must still be rewarded";
}

TEST_F(RalliesTest, PlayersReadHowTheirSiegeEnded) {
  Connect();
  ASSERT_EQ(March(kComputerBase), "");
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Battles().Size() > 0; }));
  const Json battle = Battles()[0];
  EXPECT_EQ(Hux::Dot::String("Players.0.ActionTags.0", battle), "attacking") << "a draw must count as a defeat";
  CombatParticipantResultData result;
  result.armyResult.commanderHealth = 0.05f;  // so little that a victory gives some back
  // Ends the battle with a made-up result for the player, without anybody playing it. The low
  // health leaves room for the part that a victory gives back.
  backend.Transact([&](Call& call) { standins::EndBattle(call, battle["BattleKnobId"].Text(), {{uid, result}}); });
  const Json entry = LastLog("rally")["rallyData"];
  EXPECT_TRUE(entry["won"].Bool());
  EXPECT_EQ(entry["healthBackId"], "VICTORY");
  EXPECT_EQ(LastLog("combat")["combatData"]["tags"], "base,attacking");
}

TEST_F(RalliesTest, AttackedPlayerIsWarnedAndHelped) {
  ActAsComputerPlayer(kEnemy, "attack");
  ASSERT_EQ(Base()->incomingRallies.size(), 1U);
  const std::string enemy = Base()->incomingRallies[0].eid;
  // Nobody has been told to help yet, so this first defender comes from the reinforcement that the
  // warning has set off.
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->groupData.has_value(); })) << "an ally must come to help the base";
  ActAsComputerPlayer(kHelper, "reinforce");
  // The two are the ally who came unasked and the helper. After the helper has left the alliance,
  // the remaining one is the guest whose report is checked below.
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->groupData->participants.size() == 2; }));
  ActAsComputerPlayer(kHelper, "leave");
  EXPECT_EQ(Base()->groupData->participants.size(), 1U) << "a helper who left the alliance must leave the base, too";
  const std::int64_t guest = Base()->groupData->participants[0].uid;
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->groupData && Base()->groupData->state == GroupState::Fighting; }));
  // This condition alone would already hold before the attack arrives, so the line above first
  // waits for the fight to begin.
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !Base()->groupData || Base()->groupData->state != GroupState::Fighting; }));
  EXPECT_EQ(LastLog("rally")["hexPos"]["q"], Base()->pos.next.q);
  for (const auto& [whose, tags] : {std::pair(kEnemy, "base,attacking"), {guest, "base,defending"}}) {
    EXPECT_EQ(LastLog("combat", whose)["combatData"]["tags"], tags) << "guests must count as defenders of the base";
  }
  EXPECT_TRUE(Base()->incomingRallies.empty());
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !Find([&](EntityData& each) { return each.eid == enemy; }); }));
}

TEST_F(RalliesTest, HelpersGoHomeSomeTimeAfterACanceledAttack) {
  ActAsComputerPlayer(kEnemy, "attack");
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->groupData.has_value(); }));
  CancelRally(kEnemy);
  // After 600 seconds, the helpers must still be there, and after 4200 (600 + 3600) they must have
  // left.
  backend.AddTime(600);
  EXPECT_TRUE(Base()->groupData) << "the next attack may come soon";
  backend.AddTime(3600);
  EXPECT_FALSE(Base()->groupData);
}

TEST_F(RalliesTest, AttackedPlayerReadsThatTheShieldHasHeld) {
  for (const GroupState state : {GroupState::Waiting, GroupState::Traveling}) {
    // Empties the inbox, so that the second round cannot pass with the message from the first.
    backend.SetState(uid, "inbox", Json::Table());
    ActAsComputerPlayer(kEnemy, "attack");
    ASSERT_TRUE(AddTimeUntil(1, [&] { return StateOfRally(kEnemy) == state; }));
    // The shield goes up after the rally has started. Depending on the round, it is met when the
    // gathering ends, where StartRallyMarch calls NotifyIfShielded, or on arrival.
    backend.Transact([&](Call& call) { SetShield(call, *Base(), 100'000); });
    ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->incomingRallies.empty(); }));
    EXPECT_NE(backend.State(uid)["inbox"].ToText().find("combat_defended"), std::string::npos);
    // Takes the shield away again, so that the next round can begin with an attack.
    backend.Transact([&](Call& call) { SetShield(call, *Base(), 0); });
  }
}

TEST_F(RalliesTest, CanceledAttacksDoNotFillTheEnemysChat) {
  const auto attackAndCancel = [&] {
    ActAsComputerPlayer(kEnemy, "attack");
    CancelRally(kEnemy);
  };
  const auto countReports = [&] {
    std::ptrdiff_t count = 0;
    backend.Transact([&](Call& call) {
      // The room is that of the player's alliance, which is the one under attack. Its name
      // consists of the alliance's ID and a fixed ending.
      const std::string room = fmt::format("{}{}", FindAllianceIdByTag(call, "REED"), ChatRooms::kPostfix);
      count = std::ranges::count_if(ChatRooms::MessagesIn(call, room), [](const Json& item) {
        return item["attributes"]["eventType"].Text() == "alliance-rallyIncoming";
      });
    });
    return count;
  };
  // The test adds no time between these attacks, so ReportAttack reports the first and suppresses
  // the other two.
  for (int i = 0; i < 3; ++i) attackAndCancel();
  EXPECT_EQ(countReports(), 1);
  // Exactly 300 seconds are enough, because ReportAttack suppresses only differences below 300.
  // The fourth attack is therefore the second one reported.
  backend.AddTime(300);
  attackAndCancel();
  EXPECT_EQ(countReports(), 2);
}

TEST_F(RalliesTest, DefendersGoHomeWhenTheBaseMoves) {
  ActAsComputerPlayer(kHelper, "reinforce");
  ASSERT_TRUE(AddTimeUntil(5, [&] { return Base()->groupData.has_value(); }));
  MoveBase();
  // The group must be gone as soon as the base has moved, while the armies still need time to get
  // home.
  EXPECT_FALSE(Base()->groupData);
  EXPECT_TRUE(AddTimeUntil(10, [&] { return !IsSomebodyAway(kHelper); }));
}

TEST_F(RalliesTest, ArmiesThatWaitForTheirRallyMoveWithTheBase) {
  ASSERT_EQ(Start(kGrove), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  ASSERT_TRUE(AddTimeUntil(1, [&] { return Leader()->groupData->state == GroupState::Traveling; }));
  // The base moves while the leader is on the march and the other armies wait behind. They must
  // neither drop out of the rally nor lose track of it.
  MoveBase();
  const WorldShared::ParticipantData other = Leader()->groupData->participants[1];
  const std::int64_t leader = std::exchange(uid, other.uid);
  EXPECT_NE(SendAndGetError("POST /world/sendArmyHome/c1", Json::Table({{"eid", other.eid}})), "")
      << "an army must not leave a rally that is on its way";
  uid = leader;
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->harvestData.has_value(); }));
  // After the leader's arrival, the army that waited must stand on the target's hex, too, as
  // MoveGroupToLeader places it there.
  EXPECT_TRUE(Find([&](EntityData& each) { return each.eid == other.eid && each.pos.next == kGrove; }));
}

TEST_F(RalliesTest, RallyThatStillGathersMovesWithTheBase) {
  ASSERT_EQ(Start(kGrove), "");
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->groupData->participants.size() == 3; }));
  backend.Transact([&](Call& call) { MoveToRandomHex(call, *Base()); });  // happens when its gate has fallen
  // The leader has to move with the base, since arriving armies are compared with the leader's hex
  // in JoinRally.
  ASSERT_EQ(Leader()->pos.next, Base()->pos.next);
  ASSERT_TRUE(AddTimeUntil(10, [&] { return Leader()->harvestData.has_value(); }));
  EXPECT_EQ(Leader()->groupData->participants.size(), 3U);
}

TEST_F(RalliesTest, HelperWhoHasLeftTheAllianceDoesNotAttack) {
  ActAsComputerPlayer(kHelper, "reinforce");
  // The helper's army is out when its owner leaves the alliance, so it may be heading for a base
  // that no longer belongs to an ally.
  ASSERT_TRUE(IsSomebodyAway(kHelper));
  ActAsComputerPlayer(kHelper, "leave");
  const auto isFighting = [](EntityData& each) { return each.uid == kHelper && !each.combatId.empty(); };
  // The wait ends either when the army is home or when it fights. The next line then rules out the
  // fight.
  EXPECT_TRUE(AddTimeUntil(5, [&] { return !IsSomebodyAway(kHelper) || Find(isFighting); }));
  EXPECT_FALSE(Find(isFighting));
}

TEST(RalliesAfterRestart, Continue) {
  // The second backend gets a folder of its own, so that the two do not write to the same files.
  const engine::TemporaryFolder folder, copy;
  const auto leader = [](Backend& backend) {
    World::Entity found;
    backend.Transact([&](Call& call) {
      found = World::Of(call).Context().continent().GetEntitiesByUID(kHelper).Find(RallyUtils::HasGroup);
    });
    return found;
  };
  const auto waitUntil = [](Backend& backend, const auto& condition) {
    // Takes at most 1000 steps of 5 seconds, so it gives up after 5000 seconds of the backend's
    // time.
    for (int steps = 0; steps < 1000 && !condition(); ++steps) backend.AddTime(5);
    return condition();
  };
  Backend first({.state = folder.Path()});
  first.Transact([&](Call& call) {
    call.data = Json::Table({{"uid", kHelper}, {"does", "rally"}});
    Routes::Find("SCRIPT people")->handler(call);
  });
  ASSERT_TRUE(leader(first));
  ASSERT_TRUE(waitUntil(first, [&] { return leader(first)->groupData->state == GroupState::Fighting; }));
  // Copied in the middle of the fight, while the first backend still runs. What the second one
  // needs must therefore be on the disk already.
  std::filesystem::copy(folder.Path(), copy.Path());
  Backend second({.state = copy.Path()});
  // Brings the second backend to the time of the first, so that it continues from the moment of
  // the copy.
  second.AddTime(first.Now() - second.Now());
  ASSERT_TRUE(leader(second));
  EXPECT_EQ(leader(second)->groupData->state, GroupState::Fighting);
  // The fight must not hang after the restart: the rally has to end without any further request.
  EXPECT_TRUE(waitUntil(second, [&] { return !leader(second); }));
}

}  // namespace
}  // namespace standins
