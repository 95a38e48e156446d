/*
 * Drives the rally store from outside, through dispatched actions, server messages and entity
 * records, and checks the state it publishes, the toasts shown and the requests sent to a local
 * backend. There are two ways in: a message goes through `PortalManager` and is awaited, while a
 * record put into the caches takes effect at the next `Tick`. The store is a shared instance, so
 * the fixture empties it before and after each test. Records carry rising times, so the order in
 * which a test creates them decides which one is newer.
 */
#include "client/army/rallies/RallyStore.h"

#include <gmock/gmock.h>

#include "client/army/rallies/RallyAPI.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Class.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

namespace {

using Hux::Zentro::Alliance;
using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::ActiveRallyData;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::GroupState;

// The uid of a player other than the local one; the toast test lists it as the member "Bo".
constexpr std::int64_t kComrade = 8;

struct RallyStoreTest : LocalBackendTest {
  using Entity = RallyStore::Entity;

  RallyStoreTest() {
    LogIn();
    // Makes frame counts predictable: at 0.1 seconds a frame, 40 frames are 4 seconds of game
    // time.
    engine::time::SetFixedStep(0.1f);
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(SetActiveRallies{});
  }
  // Empties the lists while the store still has its continent, then takes the continent away, so
  // that nothing of this test's context stays behind in the shared store.
  ~RallyStoreTest() override {
    Dispatcher::Dispatch(SetActiveRallies{});
    Dispatcher::Dispatch(ContinentContextChanged{});
  }

  // Returns a record that is newer than all earlier ones.
  Entity Record(EntityType type, const char* eid, HexPos pos, std::int64_t owner) {
    return EntityForTest(type, eid, pos, owner, ++time_);
  }
  // Returns an army that leads a group. The deadline is counted in milliseconds from the
  // continent's clock: 5 minutes lie 300,000 ms ahead, while -1 gives a deadline that passed
  // 60,000 ms ago. The group id follows from the eid, "group of a" for "a", and a message that
  // cancels the rally has to repeat it.
  Entity Leader(const char* eid, GroupState state, std::int64_t minutes = 5) {
    const Entity leader = Record(EntityType::Army, eid, {3, 3}, kComrade);
    leader->groupData.emplace(state, context->clock().GetTime() + minutes * 60'000, 4);
    leader->groupData->groupId = std::string("group of ") + eid;
    leader->groupData->targetPos = {9, 9};
    return leader;
  }
  static AlliancesManager& alliances() { return *hub().GetManager<AlliancesManager>(); }
  // Changes only the caches; the lists of the store follow at the next `Tick`.
  void Put(const Entity& entity) { context->caches().AddOrUpdate(entity); }
  static void Tick() { NoxTimeManager::Instance().OnHuxTick(); }
  // Delivers a message of the world server.
  static void Send(const char* type, const std::string& text) {
    // The type travels as a property and the text as the body. The outer braces make a list with a
    // single part, the inner ones fill that part with the bytes of the text.
    hub().GetManager<PortalManager>()->HandleMessage(
        std::make_shared<Hux::Zentro::ProdderMessage>(Hux::Zentro::ProdderMessage::Properties{{"messageType", type}},
                                                      std::vector<engine::Bytes>{{text.begin(), text.end()}}));
  }
  // Sends a message and waits until the store reports a change. Use it only for messages that
  // alter the state, since the wait fails for others; those go through `Send`.
  void Push(const char* type, const std::string& text) {
    bool isHeard = false;
    const Hux::Action<> onFetched = [&] { isHeard = true; };
    // Subscribing comes before sending, so that a change reported at once is not missed.
    store.onChanged += onFetched;
    Send(type, text);
    EXPECT_TRUE(Until([&] { return isHeard; })) << type;
    // The listener refers to a local variable and the store outlives this call, so it has to be
    // removed again.
    store.onChanged -= onFetched;
  }
  void Start(const Entity& leader) {
    WorldShared::RallyStartedMessage started;
    started.leaderEntity = leader;
    // Writes the message as text instead of handing over the object, so the store's parsing is
    // tested too.
    Push("rallyStarted", engine::WriteRecord(started).ToText());
  }
  // Keeps the order of the list, so `ElementsAre` also checks the sequence. Each rally must have a
  // leader.
  static std::vector<std::string> Leaders(const RallyState::Rallies& rallies) {
    std::vector<std::string> eids;
    for (const auto& rally : rallies) eids.push_back(rally->leaderEntity->eid);
    return eids;
  }
  std::vector<std::string> Pending() const { return Leaders(store.GetState()->PendingRallies); }
  std::vector<std::string> Launched() const { return Leaders(store.GetState()->LaunchedRallies); }

  RallyStore& store = RallyStore::Instance();
  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();

 private:
  std::int64_t time_ = 0;
};

TEST_F(RallyStoreTest, FollowsRalliesFromStartToEnd) {
  Start(Leader("a", GroupState::Waiting));
  Start(Leader("b", GroupState::Waiting));
  EXPECT_THAT(Pending(), ElementsAre("a", "b"));
  // Holds on to the published record, to compare it after the rally has been updated.
  const auto before = store.GetState()->PendingRallies[0];

  // A newer record of the same leader, in the same group, now with the player's army "mine" among
  // the participants. The store has to find that army's record by its eid and publish it as
  // `localEntity`.
  const Entity joinedLeader = Leader("a", GroupState::Waiting);
  joinedLeader->groupData->participants.emplace_back("mine", LocalPlayerUtils::uid(), 0,
                                                     WorldShared::ParticipantState::Ready);
  const Entity ownArmy = Record(EntityType::Army, "mine", {3, 3}, LocalPlayerUtils::uid());
  Put(ownArmy);
  Put(joinedLeader);
  Tick();
  EXPECT_EQ(store.GetState()->PendingRallies[0]->localEntity, ownArmy);
  EXPECT_EQ(before->localEntity, nullptr) << "a record that was handed out must not change afterward";

  Push("rallyCanceled", R"({"eid": "b", "groupId": "group of b"})");
  EXPECT_THAT(Pending(), ElementsAre("a"));

  // Same group, new state: the rally has to move from the pending to the launched list, with
  // exactly this record as its leader.
  const Entity leaving = Leader("a", GroupState::Traveling);
  Put(leaving);
  Tick();
  EXPECT_THAT(Pending(), IsEmpty());
  EXPECT_THAT(Launched(), ElementsAre("a"));
  EXPECT_EQ(store.GetState()->LaunchedRallies[0]->leaderEntity, leaving);

  // The lowercase "attackerwon" is deliberate input: it must be read as AttackerWon, just like the
  // spelling used in the toast test.
  Push("rallyCombatOutcome", R"({"rallyEid": "a", "combatResult": "attackerwon"})");
  EXPECT_EQ(store.GetState()->Outcomes.at(0).combatResult, CombatResult::AttackerWon);
  // This newer record has no group data, which means that the rally is over.
  Put(Record(EntityType::Army, "a", {3, 3}, kComrade));
  Tick();
  EXPECT_THAT(Launched(), IsEmpty()) << "a rally whose group is gone must leave the list";
  // 4 seconds pass, more than the 3 of `kTimeBetweenRallyOutcomes`; the tick afterward then
  // removes the outcome.
  game.RunFrames(40);
  Tick();
  EXPECT_THAT(store.GetState()->Outcomes, IsEmpty());
}

TEST_F(RallyStoreTest, UnrelatedChangesAreNotReported) {
  Start(Leader("a", GroupState::Waiting));
  // Lets the store deal with everything `Start` caused before counting begins.
  Tick();
  int changes = 0;
  const Hux::Action<> count = [&] { ++changes; };
  store.onChanged += count;
  // The caches do change here, but no rally involves this army, so neither tick may report
  // anything.
  Put(Record(EntityType::Army, "elsewhere", {7, 7}, kComrade));
  Tick();
  Tick();
  EXPECT_EQ(changes, 0);
  store.onChanged -= count;
}

TEST_F(RallyStoreTest, ExpiredRalliesAreLaunched) {
  // Its deadline has already passed although its state is still Waiting.
  const Entity lateLeader = Leader("late", GroupState::Waiting, -1);
  const Entity regroupedLeader = Leader("regrouped", GroupState::Waiting);
  // The null entry in the middle must be skipped without losing the rally after it.
  Dispatcher::Dispatch(SetActiveRallies{{std::make_shared<ActiveRallyData>(lateLeader, nullptr, nullptr), nullptr,
                                         std::make_shared<ActiveRallyData>(regroupedLeader, nullptr, nullptr)}});
  EXPECT_THAT(Pending(), ElementsAre("late", "regrouped"));
  // The same army now leads a different group. The known rally is therefore over and must vanish
  // from both lists, while "late" counts as launched because its time is up.
  const Entity another = Leader("regrouped", GroupState::Waiting);
  another->groupData->groupId = "another";
  Put(another);
  Tick();
  EXPECT_THAT(Pending(), IsEmpty());
  EXPECT_THAT(Launched(), ElementsAre("late"));
}

TEST_F(RallyStoreTest, DefendedBasesListIncomingRallies) {
  const auto alliance = std::make_shared<Alliance>();
  alliance->aid = 5;
  alliances().DB.currentAlliance = alliance;
  std::vector<std::shared_ptr<ActiveRallyData>> all;
  // Builds two pairs, "enemy" against "base" and "foe" against "other". Both bases share a hex, as
  // do both leaders, so only the ids can tell the rallies apart.
  for (const char* eid : {"base", "other"}) {
    const Entity enemy = Leader(eid == std::string("base") ? "enemy" : "foe", GroupState::Waiting);
    enemy->groupData->targetId = eid;
    const Entity base = Record(EntityType::Base, eid, {6, 6}, kComrade);
    // No record exists for "unknown", so it must not show up among the incoming entities.
    base->incomingRallies = {{enemy->eid, 1}, {"unknown", 1}};
    // The base takes the leader's place and the attacker that of the target, as
    // `BaseDefenseRallies` expects.
    all.push_back(std::make_shared<ActiveRallyData>(base, enemy, nullptr));
  }
  const Entity site = Record(EntityType::SacredSite, "site", {12, 12}, 0);
  site->aid = 5;
  all.push_back(std::make_shared<ActiveRallyData>(site, nullptr, nullptr));
  Dispatcher::Dispatch(SetActiveRallies{all});
  const auto state = store.GetState();
  ASSERT_EQ(state->BaseDefenseRallies.size(), 2u);
  EXPECT_THAT(state->BaseDefenseRallies[0]->incomingEntities, ElementsAre(all[0]->targetEntity));
  EXPECT_THAT(state->BaseDefenseRallies[1]->incomingEntities, ElementsAre(all[1]->targetEntity));
  EXPECT_THAT(Leaders(state->GetJoinableRallies(*context)), ElementsAre("base", "other", "site"));

  // The site now belongs to alliance 6 instead of 5, and "enemy" loses its group. That removes
  // "site" and also "base", whose only known attacker is gone, and leaves "other".
  const Entity lostSite = Record(EntityType::SacredSite, "site", {12, 12}, 0);
  lostSite->aid = 6;
  Put(lostSite);
  Put(Record(EntityType::Army, "enemy", {3, 3}, kComrade));
  Tick();
  EXPECT_THAT(Leaders(store.GetState()->GetJoinableRallies(*context)), ElementsAre("other"));
  // The newer record of the base lists no incoming rallies, which ends the defense even though the
  // record of "foe" still has its group.
  Put(Record(EntityType::Base, "other", {6, 6}, kComrade));
  Tick();
  EXPECT_THAT(Leaders(store.GetState()->GetJoinableRallies(*context)), IsEmpty()) << "that rally was canceled";
}

TEST_F(RallyStoreTest, ChangingAlliancesReplacesRallies) {
  Start(Leader("old", GroupState::Waiting));
  // A null alliance means that the player has left; the rallies must go at once, without a tick.
  alliances().OnLocalUserChangedAlliance(nullptr);
  EXPECT_THAT(Pending(), IsEmpty());

  std::size_t requestCount = 0;  // requests for the list of rallies
  for (auto* event : {&alliances().OnLocalUserChangedAlliance, &alliances().OnLocalUserJoined}) {
    (*event)(std::make_shared<Alliance>());
    ++requestCount;
    // The calls add up over the loop, so 1 is expected after the first event and 2 after the
    // second.
    EXPECT_TRUE(Until([&] { return CallsOf("/world/activeRallies").size() == requestCount; })) << requestCount;
  }
}

TEST_F(RallyStoreTest, AttackedBasesAndClaimedSitesCanBeReinforced) {
  const auto alliance = std::make_shared<Alliance>();
  alliance->aid = 5;
  alliances().DB.currentAlliance = alliance;
  WorldShared::RallyIncomingMessage attack;
  attack.rallyInitiator = Leader("enemy", GroupState::Waiting);
  attack.rallyTarget = Record(EntityType::Base, "ours", {6, 6}, kComrade);
  WorldShared::ControlPointClaimedMessage claim;
  claim.controlPoint = Record(EntityType::ControlPoint, "our site", {9, 9}, 0);
  // The id of the player's alliance on both records makes the base and the site its own, so both
  // can be reinforced.
  attack.rallyTarget->aid = claim.controlPoint->aid = 5;
  Push("rallyIncoming", engine::WriteRecord(attack).ToText());
  Push("controlPointClaimed", engine::WriteRecord(claim).ToText());
  EXPECT_THAT(Leaders(store.GetState()->GetJoinableRallies(*context)), ElementsAre("ours", "our site"));
}

TEST_F(RallyStoreTest, PlayerIsToldWhatTheAllianceDoes) {
  const auto alliance = std::make_shared<Alliance>(
      Hux::JSON::Parse(R"({"aid": 5, "name": "Reeds", "members": [{"uid": 8, "name": "Bo"}]})"));
  alliances().DB.currentAlliance = alliance;
  const engine::LogForTest log;  // missing sounds log errors
  ToasterManager::Initialize();
  ToasterManager& toaster = *ToasterManager::Instance();
  const auto& header = *Hux::Util::GetObjectExactMatch(&toaster.Owner(), "Header")->Get<toolkit::Label>();
  const std::string ownUid = std::to_string(LocalPlayerUtils::uid());
  // Ids come as text ("8") in some messages and as numbers (8) in others, and both must lead to
  // the same name. The player's own uid has to turn into "You" or "your" instead of a name.
  for (const auto& [type, message, text] : std::initializer_list<std::tuple<const char*, std::string, const char*>>{
           {"allianceMessage", R"({"uid": "8", "level": 12, "defeated": "Cy"})", "Bo[-] has reached level 12"},
           {"allianceMessage", R"({"uid": "8", "defended": "Cy"})", "Bo[-] has held out against Cy[-]"},
           {"allianceMessage", R"({"uid": 8, "rallyjoined": )" + ownUid + "}", "Bo[-] joins your rally"},
           {"sacredSiteXPAdded", R"({"amount": 20, "uid": )" + ownUid + "}", "You: +20 strength for the site"},
           {"rallyCombatOutcome", R"({"combatResult": "AttackerWon", "attackerUid": 8, "sacredSiteVictoryPoints": 10})",
            "Bo[-] has won: +10 strength for the site"}}) {
    // Waits for the toast and not for the store, because a message that is merely announced need
    // not change any rally.
    Send(type, message);
    const std::string_view expected = text;
    EXPECT_TRUE(Until([&header, expected] { return header.Text() == expected; }))
        << header.Text() << " for " << message;
    // Drops waiting toasts and ends the current one, so the next message is not held up behind it.
    toaster.ClearAllToasts();
    toaster.ExpireCurrentToastNow();
  }
}

TEST_F(RallyStoreTest, NewOwnerOfASiteIsAnnounced) {
  ASSERT_TRUE(Until([] { return WorldRulesFacade::Instance().IsReady(); }));
  // The message names the site only by eid; its `configId` is in the record that this context
  // holds.
  hub().GetManager<WorldManager>()->SetPrimaryContinentContext(context);
  const Entity site = Record(EntityType::SacredSite, "site", {9, 9}, 0);
  const engine::LogForTest log;  // missing sounds log errors
  ToasterManager::Initialize();
  ToasterManager& toaster = *ToasterManager::Instance();
  const auto& header = *Hux::Util::GetObjectExactMatch(&toaster.Owner(), "Header")->Get<toolkit::Label>();
  for (const auto& [id, news] : {std::pair("ss_first_root", "The First Root now belongs to "),
                                 {"4", "Sacred site 5 now belongs to "}}) {  // numeric ids start at 0
    site->configId = id;
    Put(site);
    // The alliance id is sent as text and does not fit into 32 bits, whose largest unsigned value
    // is 4,294,967,295.
    Send("sacredSiteChangedOwners", R"({"eid": "site", "aid": "20000000001"})");
    // Compares only the beginning, which leaves the new owner's name after "to" unchecked.
    EXPECT_TRUE(Until([&] { return header.Text().starts_with(news); })) << header.Text();
    toaster.ClearAllToasts();
    toaster.ExpireCurrentToastNow();
  }
}

TEST_F(RallyStoreTest, StartRequestNamesLeaderTargetAndDuration) {
  const engine::LogForTest log;  // the refused request logs an error
  // The hex {4, 5} must arrive as `q` and `r`, and the duration index 2 as `i`.
  Dispatcher::Dispatch(MarchBuilder::AssembleAndStartRally{"scout", "1", {4, 5}, 2});
  const auto calls = [this] { return CallsOf("/rally/assembleAndStart/c1"); };
  ASSERT_TRUE(Until([&] { return !calls().empty(); }));
  const engine::Json call = calls()[0];
  for (const auto& [field, value] : std::initializer_list<std::pair<const char*, engine::Json>>{
           {"api", 1}, {"commanderId", "scout"}, {"armyId", "1"}, {"q", 4}, {"r", 5}, {"i", 2}}) {
    EXPECT_EQ(call[field], value) << field;
  }
  // Stays false unless the reply is a list, so a failed fetch ends in a failed wait. The wait also
  // keeps this variable alive for the callback.
  bool isList = false;
  RallyAPI(*hub().ApiEndPoint()).FetchRallies([&](const std::string&, const engine::Json& rallies) {
    isList = rallies.IsList();
  });
  EXPECT_TRUE(Until([&] { return isList; }));
}

}  // namespace
