/*
 * Plays whole battles against small rules tables and checks what comes out through frame records,
 * hashes and queries. Most tests prepare a battle, queue commands for chosen frames, step to a
 * frame and then read the shared record, so what they see is as old as the last Write or Process.
 * Where two machines have to agree, several battles run side by side and their hashes are
 * compared. Local battles stand for the server there, and battles of the client type receive
 * commands late and correct their past frames. The last tests cover concurrent calls, squads and
 * random commands.
 */
#include "standins/simulation/Battle.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <functional>
#include <limits>
#include <random>
#include <set>
#include <thread>

#include "client/core/simulation/PredictedEnd.h"
#include "engine/core/Base64.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/Directories.h"
#include "standins/simulation/Archive.h"
#include "standins/simulation/RulesForTest.h"

namespace Simulation {
namespace {

using namespace SimBridge;
using WylCombatSim::EntityInfo;
using WylCombatSim::FablerInfo;
using WylCombatSim::SimLogicStruct;

// The rules tables written in this file have a preview of 1 second. At 30 frames a second it fills
// frames 1 to 30, so frame 31 is the first one after it.
constexpr int kBegin = 31;  // the first frame in which cards are played

// Records and DebugDeploy identify a kind of entity by the hash of its key in the tables, so tests
// have to convert names the same way.
std::uint32_t HashOf(std::string_view name) { return WylCommon::HashUtils::sGenHash(name); }

// The battle and the record belong together: the helpers below read only the record, which changes
// when StepTo, Write or Process fills it. A test that steps the battle directly must write the
// record before it calls All or PlayerAt.
struct BattleTest : testing::Test {
  // Never goes back: if the battle is already at or past the frame, this only refreshes the
  // record.
  void StepTo(int frame) {
    while (battle.Frame() < frame) battle.Step();
    battle.Write(record);
  }
  // Returns copies in the order of the record, so they keep their values when the battle goes on.
  // Tests compare such a copy with a later call to see what has changed. The result may include
  // dead entities for as long as the record lists them, and it is empty if there are none of this
  // kind.
  std::vector<EntityInfo> All(std::string_view kind, int player = 0) const {
    std::vector<EntityInfo> found;
    const auto& entities = record.entitiesSnapshot;
    // Only the first m_numEntityInfos elements of the array belong to the current frame.
    std::copy_if(entities.m_entityInfos, entities.m_entityInfos + entities.m_numEntityInfos, std::back_inserter(found),
                 [&](const EntityInfo& info) { return info.entityIDHash == HashOf(kind) && info.playerIdx == player; });
    return found;
  }
  // Unlike All, this refers into the record, so a reference that is kept shows the new values
  // after the next StepTo.
  const WylCombatSim::PlayerInfo& PlayerAt(int index) const { return record.playerFrameDataInfo.m_players[index]; }
  const WylCombatSim::LoadoutInfo& Hand(int index) const { return record.playerFrameDataInfo.m_loadouts[index]; }

  // Tests that need other tables call Write on this before the battle loads the rules.
  const RulesForTest rules;
  Battle battle;
  // Process both reads and fills this, so tests that call it set the requested frame anew each
  // time.
  SimLogicStruct record;
};

// Three battles have to stay equal: one gets the commands in order, one in reverse and twice, and
// one gets none at all but loads a snapshot.
TEST_F(BattleTest, TheSameCommandsGiveTheSameBattleOnEveryMachine) {
  rules.Prepare(battle, "spear|1,wasp|1,hive|1,spear|2,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
  Battle other, late;
  for (Battle* each : {&other, &late})
    rules.Prepare(*each, "spear|1,wasp|1,hive|1,spear|2,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
  const std::function<void(Battle&)> commands[] = {
      [](Battle& to) {
        // This card and the next command both belong to frame 60, so the order of their arrival
        // could make a difference there if the battle depended on it.
        to.Deploy(0, 0, {-5, 0, 3}, 60);
      },
      [](Battle& to) {
        to.Deploy(1, 1, {8, 0, -4}, 60);
      },
      [](Battle& to) {
        to.DebugDeploy(1, HashOf("wasp"), 3, {2, 0, 2}, 90);
      },
      [](Battle& to) {
        // Frame 400 lies behind the snapshot of frame 300, so this command must travel inside the
        // snapshot.
        to.Deploy(0, 1, {-3, 0, -6}, 400);
      },
  };
  for (const auto& command : commands) command(battle);
  // Here the command for frame 400 arrives first, and player 1's card for frame 60 arrives before
  // player 0's.
  for (auto command = std::rbegin(commands); command != std::rend(commands); ++command) {
    (*command)(other);
    (*command)(other);  // the server sends the command back, but it counts only once
  }
  for (int frame = 1; frame <= 1000; ++frame) {
    battle.Step();
    other.Step();
    ASSERT_EQ(battle.Hash(), other.Hash()) << "the order of the commands must not matter in frame " << frame;
    if (frame == 300) {
      EXPECT_TRUE(late.Load(battle.Save())) << "a snapshot with a command that is still to come must load";
    }
    // Loading has already put this battle at frame 300, so its first own step leads to frame 301.
    // The hashes are compared from frame 300 on, which also checks the state right after loading.
    if (frame > 300) late.Step();
    if (frame >= 300) {
      ASSERT_EQ(battle.Hash(), late.Hash()) << "the loaded battle must not differ in frame " << frame;
    }
  }
}

// Clients calculate frames ahead of the server, so other players' commands may arrive after their frame.
TEST_F(BattleTest, LateCommandsTakeEffectInTheirOwnFrame) {
  // The fixture's battle plays the server and gets each card just in time; this one gets the same
  // cards later.
  Battle client(SIMCTXT_Combat_SimClient);
  for (Battle* each : {&battle, &client}) rules.Prepare(*each);
  // The cards are late by 4, 1, 11, 60 and 71 frames. The last two also arrive in the wrong order:
  // the card for frame 300 comes in frame 360, and the one for frame 290 only after it.
  constexpr struct {
    int player, slot, frame, received;
  } kDeploys[] = {
      {.player = 0, .slot = 0, .frame = 60, .received = 64},   {.player = 1, .slot = 1, .frame = 62, .received = 63},
      {.player = 1, .slot = 0, .frame = 149, .received = 160}, {.player = 1, .slot = 2, .frame = 300, .received = 360},
      {.player = 0, .slot = 1, .frame = 290, .received = 361},
  };
  FablerInfo none;
  for (int frame = 1; frame <= 600; ++frame) {
    bool hasReceivedAll = true;
    for (const auto& [player, slot, due, received] : kDeploys) {
      const Vec3 position = {player == 0 ? -4.f : 4.f, 0, 2};
      // At this point the battle has finished the frame before, so the card takes effect in the
      // very next step.
      if (due == frame) battle.Deploy(player, slot, position, due);
      // The client has already finished frame received - 1. For the first card that is frame 63,
      // so it has to correct frames 60 to 63 before it goes on to 64.
      if (received == frame) client.Deploy(player, slot, position, due);
      // False while a card is due but has not reached the client, which is in frames 60 to 63, 149
      // to 159 and 290 to 360. The two battles may differ there, but must agree again in the frame
      // in which the missing card arrives.
      hasReceivedAll = hasReceivedAll && (due > frame || received <= frame);
    }
    battle.Step();
    // Process writes the frame that it really reached into the same field, so the request has to
    // be set before each call.
    record.tickInfo.tickFrame = frame;
    // A value of -1 asks for no jump; a frame number here would make the battle leap to that
    // frame.
    record.timeWarpInfo.fastForwardFrame = -1;
    client.Process(record, none);
    ASSERT_EQ(client.Frame(), frame);
    if (hasReceivedAll) {
      ASSERT_EQ(client.Hash(), battle.Hash()) << "the client must agree with the server in frame " << frame;
    }
  }
}

// A card played at the last moment saves a main tower. The attacker's client calculates frames ahead, so it gets this
// card after it has shown how the tower falls.
TEST_F(BattleTest, PredictedVictoryDoesNotCount) {
  // All of these are counted in frames. The client calculates 5 frames ahead, news from the server
  // takes 20 frames, the server reports every 30 frames, and a lost connection is back after 120.
  constexpr int kFramesAhead = 5, kDelayFrames = 20, kTickFrames = 30, kReconnectionFrames = 4 * 30;
  // Leaves the main tower of player 1 with a hundredth of its health, as values up to 1 are
  // fractions, and puts spears next to it, so that it falls soon after frame 40.
  const auto begin = [this](Battle& each) {
    rules.Prepare(each, "spear|1,wasp|1,hive|1,storm|40,egg|1");
    each.SetPersistentBuildingHealth(1, 100, 0.01f);
    each.DebugDeploy(0, HashOf("spear"), 1, {16, 0, 0}, 40);
  };
  // The fixture's battle is a trial run without the saving card. It tells in which frame the tower
  // falls, and the four cases below are timed by that.
  begin(battle);
  while (battle.Victory() == kVS_None && battle.Frame() < 200) battle.Step();
  const int fallFrame = battle.Frame();
  // Late enough that the attack is under way, but early enough to take effect before the fall. The
  // attacker hears of the card 20 frames later, when it has calculated up to 22 frames past the
  // fall.
  const int cardFrame = fallFrame - 2;
  // Covers all combinations of a tower that is saved or not and a client that hears the server or
  // not. In the last one the client can't know of the rescue and must still not declare the end
  // before it would have reconnected.
  for (const auto& [isSaved, hearsServer] : {std::pair(true, true), {false, true}, {false, false}, {true, false}}) {
    Battle server, attacker(SIMCTXT_Combat_SimClient);
    begin(server);
    begin(attacker);
    // The server knows the card from the start and holds it until its frame, so it never sees the
    // tower fall.
    if (isSaved) server.Deploy(1, 3, {17, 0, 0}, cardFrame);
    WylCombatSim::PredictedEnd end;
    // The first element stands for frame 0, before any step. So the index is the frame, and the
    // size is the next frame to calculate. Elements are not changed later: they keep what the
    // player was shown, even if a late card has corrected that frame since.
    std::vector<bool> showsEnd{false};  // by frame
    FablerInfo none;
    // Frames in which the end was first shown and in which it became final; 0 means not yet.
    int predictedEnd = 0, finalEnd = 0;
    // If the client has lost its connection, the loop ends when it would have reconnected.
    const int lastFrame = fallFrame + (isSaved && !hearsServer ? kReconnectionFrames : 200);
    for (int now = 1; now < lastFrame && finalEnd == 0; ++now) {
      server.Step();
      // The client corrects its past when it next calculates a frame, so the frames that it adds
      // from then on no longer show a victory.
      if (isSaved && hearsServer && now == cardFrame + kDelayFrames) attacker.Deploy(1, 3, {17, 0, 0}, cardFrame);
      // The server sends word of frames 0, 30, 60 and so on, and each arrives 20 frames later. For
      // example, at frame 50 the client learns about frame 30, and also passes on how far it has
      // calculated itself.
      if (hearsServer && now % kTickFrames == kDelayFrames)
        end.OnServerFrame(now - kDelayFrames, static_cast<int>(showsEnd.size()));
      // The first round calculates frames 1 to 6 to get 5 frames ahead; each later round adds one.
      while (std::ssize(showsEnd) <= now + kFramesAhead) {
        record.tickInfo.tickFrame = static_cast<std::int32_t>(showsEnd.size());
        record.timeWarpInfo.fastForwardFrame = -1;
        attacker.Process(record, none);
        showsEnd.push_back(attacker.Victory() != kVS_None);
      }
      // The player sees frame `now`, not the newest frame that has been calculated.
      const bool isEnd = showsEnd[now];
      if (isEnd && predictedEnd == 0) predictedEnd = now;
      if (end.UpdateIsFinal(now, isEnd)) finalEnd = now;
    }
    // This holds in the saved cases too, because the card arrives only after the fall has been
    // shown.
    EXPECT_EQ(predictedEnd, fallFrame);
    // An end may become final exactly when the server has one too.
    EXPECT_EQ(finalEnd > 0, server.Victory() != kVS_None);
    if (isSaved) continue;
    // At worst, the client waits 30 frames for the next report, 20 for its way and 5 for its own
    // lead, which is 55 in all. Without a connection, PredictedEnd sets the limit.
    EXPECT_LE(finalEnd - fallFrame, hearsServer ? kTickFrames + kDelayFrames + kFramesAhead
                                                : WylCombatSim::PredictedEnd::kMaxUnconfirmedFrames);
  }
}

// Both battles get the same cards on time. Only one of them is sent back into its past again and
// again, and it must not report the events of those frames a second time.
TEST_F(BattleTest, RecalculatedFramesReportEventsOnce) {
  Battle client(SIMCTXT_Combat_SimClient), punctual(SIMCTXT_Combat_SimClient);
  std::vector<std::tuple<int, std::uint64_t, std::uint64_t>> reported[2];
  FablerInfo none;
  for (Battle* each : {&client, &punctual}) {
    rules.Prepare(*each);
    each->Deploy(0, 0, {-1, 0, 2}, 40);
    each->Deploy(1, 1, {1, 0, 2}, 40);
  }
  for (int frame = 1; frame <= 600; ++frame) {
    if (frame % 50 == 0) {  // has no effect, but makes the client recalculate past frames
      // In frame 100, for example, this command belongs to frame 55, so the client recalculates
      // the frames from 55 on, which it has already reported.
      client.ReplacePlayer(1, static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN), frame - 45);
      // The same command for the frame that comes next, so this battle has nothing to recalculate.
      punctual.ReplacePlayer(1, static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN), frame);
    }
    for (Battle* each : {&client, &punctual}) {
      record.tickInfo.tickFrame = frame;
      record.timeWarpInfo.fastForwardFrame = -1;
      each->Process(record, none);
      const auto& events = record.simEventInfo;
      for (int i = 0; i < events.m_numSimEvents; ++i) {
        const auto& event = events.m_simEvents[i];
        // Index 1 is the client that recalculates and index 0 the punctual one.
        reported[each == &client].emplace_back(event.eventType, event.entity0, event.entity1);
      }
    }
  }
  // Without this, two lists that are nearly empty would also pass as equal.
  EXPECT_GT(reported[0].size(), 5);
  EXPECT_EQ(reported[0], reported[1]);
}

TEST_F(BattleTest, ADamagedSnapshotChangesNothing) {
  rules.Prepare(battle);
  StepTo(40);
  const std::uint64_t hash = battle.Hash();
  const Snapshot sound = battle.Save();
  Snapshot cut = sound, other = sound, none;
  // Half of the text is missing, while the sizes and the checksum still describe the whole.
  cut.text.resize(cut.text.size() / 2);
  // Changes a single character and keeps the length. The choice between A and B makes sure that
  // the new character differs from the old one.
  other.text[20] = other.text[20] == 'A' ? 'B' : 'A';
  const engine::LogForTest log;
  // The last snapshot is a default one, with no text at all.
  for (const Snapshot& snapshot : {cut, other, none}) EXPECT_FALSE(battle.Load(snapshot));
  EXPECT_EQ(battle.Hash(), hash);
}

// When a player leaves a battle, the backend continues it from the state that their client sends. Extreme values could
// make the battle endless.
TEST_F(BattleTest, SnapshotWithExtremeValuesIsRejected) {
  rules.Prepare(battle);
  StepTo(40);
  const auto read = Rules::Read(rules.Path());
  const Snapshot sound = battle.Save();
  // Unpacks the snapshot, lets the caller change the state and packs it again with matching sizes
  // and checksum. Such a snapshot is not damaged, so if Load refuses it, the values themselves
  // must be the reason.
  const auto loads = [&](const std::function<void(State&)>& change) {
    const engine::Bytes packedBytes = engine::FromBase64(sound.text);
    engine::Bytes bytes(static_cast<std::size_t>(sound.sizeUncompressed));
    // For zlib, the size is the room in the buffer before the call and the number of bytes written
    // after it. The same holds for compress below.
    uLongf size = bytes.size();
    uncompress(bytes.data(), &size, packedBytes.data(), packedBytes.size());
    std::int32_t form = 0;
    State state;
    std::vector<Command> waiting;
    // The reader and the writer must name the same three parts in the same order, because the
    // bytes are read back in the order in which they were written.
    Reader(*read, bytes)(form, state, waiting);
    change(state);
    Writer writer(*read);
    writer(form, state, waiting);
    // Sets the size to the most that compression can need, allocates that much, and the buffer is
    // cut to the real length afterwards.
    engine::Bytes changedBytes(size = compressBound(writer.bytes.size()));
    compress(changedBytes.data(), &size, writer.bytes.data(), writer.bytes.size());
    changedBytes.resize(size);
    // Taken over the compressed bytes, as Snapshot::crc32 demands, and not over the state.
    const auto checksum = static_cast<std::uint32_t>(crc32(0, changedBytes.data(), static_cast<uInt>(size)));
    return battle.Load({40, engine::ToBase64(changedBytes), static_cast<std::int32_t>(size),
                        static_cast<std::int32_t>(writer.bytes.size()), checksum});
  };
  // Shows that unpacking and packing alone do no harm. Otherwise the refusals below would prove
  // nothing.
  EXPECT_TRUE(loads([](State&) {}));
  const engine::LogForTest log;
  // Each of these changes just one value, so each limit is tested on its own.
  EXPECT_FALSE(loads([](State& state) { state.entities[0].position.x = std::numeric_limits<std::int32_t>::min(); }));
  EXPECT_FALSE(loads([](State& state) { state.phaseFramesLeft = std::numeric_limits<std::int32_t>::max(); }));
  EXPECT_FALSE(loads([](State& state) { state.entities[0].health = std::int64_t{1} << 50; }));
}

TEST_F(BattleTest, ACardCostsEnergyAndAnotherTakesItsPlace) {
  rules.Prepare(battle);
  StepTo(10);
  EXPECT_FALSE(battle.IsValidForDeploy(0, 0, {-5, 0, 0})) << "no card may be played before the battle begins";
  StepTo(kBegin);
  EXPECT_TRUE(battle.IsValidForDeploy(0, 0, {-5, 0, 0}));
  Vec3 positions[3], fixed;
  // Slot 3 holds a power here, which may land on the enemy's side. The troops in slot 0 may not.
  ASSERT_TRUE(battle.GetDeployPreview(0, 3, {5, 0, 0}, positions, fixed));
  EXPECT_EQ(fixed.x, 5) << "a power must reach the enemy's side";
  const Vec3 destination = {15, 0, 1.5f};
  ASSERT_TRUE(battle.GetDeployPreview(0, 0, destination, positions, fixed));
  EXPECT_LE(fixed.x, 0) << "troops must be moved back to the player's own side";
  // The position is on the enemy's side, but still valid, because the troops are moved to the
  // nearest place where they may land.
  EXPECT_TRUE(battle.IsValidForDeploy(0, 0, destination));

  const int before = Hand(0).m_deploySlotInfos[0].m_id;
  const float energy = battle.Energy(0);
  // The card is played 15 frames ahead, which leaves time to look at its ghost and at the energy
  // set aside for it.
  EXPECT_TRUE(battle.Deploy(0, 0, destination, kBegin + 15));
  // A slot beyond the hand and a position that is not a number are bad arguments, so these calls
  // fail at once instead of when the command would take effect.
  EXPECT_FALSE(battle.Deploy(0, 8, {}, 1));
  EXPECT_FALSE(battle.Deploy(0, 0, {std::nanf(""), 0, 0}, 1));
  StepTo(kBegin + 14);
  EXPECT_EQ(record.entityDeployInfo.deploys[0].numDeploys, 1)
      << "the card's ghost must stay until the troops are there";
  // The cost of 2 is gone already, while 14 frames have brought back about 0.23, which leaves the
  // energy about 1.77 lower.
  EXPECT_LT(battle.Energy(0), energy - 1.7f) << "the cost must be set aside for the card";
  StepTo(kBegin + 15);
  EXPECT_EQ(record.entityDeployInfo.deploys[0].numDeploys, 0);
  // Half a point a second gives 0.25 in 15 frames. If the cost were taken again when the troops
  // land, 2 more would be missing.
  EXPECT_NEAR(battle.Energy(0), energy - 2 + 0.25f, 0.02) << "the cost must be taken only once";
  const std::vector<EntityInfo> squad = All("spear");
  ASSERT_EQ(squad.size(), 3u);
  for (std::size_t i = 0; i < 3; ++i) {
    EXPECT_EQ(squad[i].position.x, positions[i].x) << "the troops must land where the preview showed them";
    EXPECT_EQ(squad[i].position.z, positions[i].z);
    EXPECT_EQ(squad[i].health, 100) << "a health of 99.5 must be rounded up";
    EXPECT_TRUE(HasFlag(squad[i].flags, kEF_Deploying));
  }
  // The next card moves into the same slot, and its new m_id tells it from the card that was there
  // before.
  EXPECT_EQ(Hand(0).m_deploySlotInfos[0].m_unitID, HashOf("egg"));
  EXPECT_NE(Hand(0).m_deploySlotInfos[0].m_id, before);
  EXPECT_EQ(Hand(0).m_deployPreview, HashOf("spear")) << "the played card must come up again next";

  // Clients round energy, and may play a card a little early.
  battle.SetEnergy(0, 2.9f);
  // In its own frame the card can't be paid yet. It must wait instead of being lost: at half a
  // point a second, 2.9 grows to 3 in 6 frames, well before the second check.
  battle.Deploy(0, 1, {-5, 0, 0}, kBegin + 17);
  StepTo(kBegin + 17);
  EXPECT_THAT(All("wasp"), testing::IsEmpty());
  StepTo(kBegin + 30);
  EXPECT_EQ(All("wasp").size(), 1u);
}

TEST_F(BattleTest, ACardCostsNothingWhileTheFieldIsFull) {
  rules.Prepare(battle);
  // Sixty squads of three spears ask for 180 units, more than the field takes, so there is no room
  // left for player 0's card.
  for (int i = 0; i < 60; ++i) {
    battle.DebugDeploy(1, HashOf("spear"), 1, {15, 0, static_cast<float>(i) / 10}, kBegin);
  }
  StepTo(kBegin);
  const int card = Hand(0).m_deploySlotInfos[0].m_id;
  battle.Deploy(0, 0, {-5, 0, 0}, kBegin + 1);
  StepTo(kBegin + 35);
  EXPECT_THAT(All("spear"), testing::IsEmpty());
  EXPECT_EQ(Hand(0).m_deploySlotInfos[0].m_id, card) << "the card must stay in the hand";
  // Player 1 has played no card from the hand, so their energy is the measure: equal values mean
  // that nothing was spent or is still set aside.
  EXPECT_EQ(battle.Energy(0), battle.Energy(1));
}

TEST_F(BattleTest, BattleEndsWithTheMainBuilding) {
  rules.Prepare(battle);
  StepTo(40);
  // Each call brings down one building, and the main one comes last. So the first two calls cost
  // towers and the third decides the battle.
  battle.KillBuilding(1);
  StepTo(41);
  EXPECT_EQ(PlayerAt(0).NumStars, 1u);
  EXPECT_EQ(PlayerAt(1).DefensiveTowersKilled, 1);
  // The list holds the persistent ids of fallen buildings, here that of the first tower.
  EXPECT_EQ(PlayerAt(1).PersistentBuildingsDestroyed[0], 101);
  // The line moves only for the player who destroyed the tower; the other player's line stays at
  // 0.
  EXPECT_EQ(record.battlefieldInfo.m_battleLineX[0], 8) << "a fallen tower must open more ground";
  EXPECT_EQ(record.battlefieldInfo.m_battleLineX[1], 0);
  const std::vector<EntityInfo> guns = All("gun", 1);
  EXPECT_EQ(std::ranges::count_if(guns, [](const EntityInfo& gun) { return HasFlag(gun.flags, kEF_Dead); }), 1)
      << "a gun must fall with its tower";
  battle.KillBuilding(1);
  StepTo(42);
  battle.KillBuilding(1);
  StepTo(43);
  EXPECT_EQ(battle.Winner(), 0);
  EXPECT_EQ(record.simCombatState.phase, kCP_Combat1)
      << "the last frame must show the phase in which the battle was decided";
  ASSERT_EQ(record.simEventInfo.m_numSimEvents, 1);
  EXPECT_EQ(record.simEventInfo.m_simEvents[0].eventType, kSET_VictoryChanged);
  // The summary begins one frame after the decision, and the event must not be reported again.
  StepTo(44);
  EXPECT_EQ(record.simCombatState.phase, kCP_Summary);
  EXPECT_EQ(record.simEventInfo.m_numSimEvents, 0);
  StepTo(80);
  EXPECT_THAT(All("main", 1), testing::IsEmpty()) << "ruins must disappear after a while";
}

TEST_F(BattleTest, StarsDecideWhenTimeIsUp) {
  rules.Prepare(battle);
  StepTo(40);
  Battle tied;
  rules.Prepare(tied);
  // This gives player 1 a star, while nobody has one in the other battle. So one battle is decided
  // when the regular time is up, and the other goes on into overtime and ends as a tie.
  battle.KillBuilding(0);
  // The limit of 2000 frames lets the test fail instead of running forever if no outcome comes.
  for (Battle* each : {&battle, &tied}) {
    while (each->Victory() == kVS_None && each->Frame() < 2000) each->Step();
  }
  EXPECT_EQ(battle.Winner(), 1);
  EXPECT_EQ(battle.Phase(), kCP_Combat2);
  EXPECT_EQ(tied.Victory(), kVS_PlayersTied);
  EXPECT_EQ(tied.Winner(), -1);
  EXPECT_EQ(tied.Phase(), kCP_Overtime);
}

TEST_F(BattleTest, TroopsWalkAroundObstaclesAndFight) {
  // Builds a map with a wall along column 35, which is x = -30 + 35 = 5. It starts at row 3, or z
  // = -7, and goes on to the last row. Only rows 0 to 2, with z from -10 to -8, leave a gap.
  rules.Write("combat/maps/Wall.json", [] {
    std::string rows;
    for (int row = 0; row < 21; ++row) {
      std::string cells;
      for (int column = 0; column < 61; ++column) cells += column == 35 && row > 2 ? "20" : "02";
      rows += (row ? ",\"" : "\"") + cells + "\"";
    }
    return R"({"Map": {"GridWidth": 61, "GridHeight": 21, "OffsetX": -30, "OffsetZ": -10, "Precision": 1, "Digits": 2,
                       "GridData": [)" +
           rows + "]}}";
  }());
  // Sets up the battle by hand, in the order that Battle asks for, because it needs its own map.
  // Only player 1 gets a base, so the spears of player 0 have to cross to the other side to win.
  battle.LoadRules(rules.Path());
  battle.SetMapName("Wall");
  for (const int side : {0, 1}) battle.AddPlayer(100, side);
  battle.SetCommander(1, "full", "", 1, 0);
  battle.DebugDeploy(0, HashOf("spear"), 60, {0, 0, 5}, 0);
  float lowest = 0;
  while (battle.Victory() == kVS_None && battle.Frame() < 1000) {
    battle.Step();
    battle.Write(record);
    for (const EntityInfo& spear : All("spear")) {
      // This box reaches 0.4 around the wall's cells, so a spear inside it would be walking
      // through the wall.
      EXPECT_FALSE(spear.position.x > 4.6f && spear.position.x < 5.4f && spear.position.z > -7.4f)
          << "a spear must walk around the wall";
      lowest = std::min(lowest, spear.position.z);
    }
  }
  // Proves that the spears really went down to the gap; they started at z = 5.
  EXPECT_LT(lowest, -7);
  EXPECT_EQ(battle.Winner(), 0);
}

TEST_F(BattleTest, ShotsAreVisibleBeforeTheyHit) {
  rules.Prepare(battle);
  battle.DebugDeploy(1, HashOf("wasp"), 3, {-8, 0, -5}, kBegin);
  std::vector<int> firing, hits;
  std::set<int> aiming;
  std::vector<float> shields;
  for (int frame = kBegin; frame < kBegin + 60; ++frame) {
    StepTo(frame);
    // Every frame is looked at, because a shot is visible for a few frames only.
    if (const auto guns = All("gun"); HasFlag(guns[0].flags, kEF_Firing)) firing.push_back(frame);
    if (HasFlag(All("gun")[0].flags, kEF_Aiming)) aiming.insert(frame);
    for (int i = 0; i < record.simEventInfo.m_numSimEvents; ++i) {
      // For a hit, this parameter holds the hash of the kind that caused it. Other events are
      // skipped.
      if (record.simEventInfo.m_simEvents[i].intParam0 != static_cast<int>(HashOf("gun"))) continue;
      hits.push_back(frame);
      shields.push_back(All("wasp", 1)[0].shieldAmount);
    }
  }
  ASSERT_GE(hits.size(), 2u);
  EXPECT_EQ(hits[1] - hits[0], 30) << "a gun must hit every 30 frames";
  EXPECT_EQ(firing.front(), hits[0] - 6) << "a shot must fly for 6 frames before it hits";
  EXPECT_TRUE(aiming.contains(hits[0] + 10) && !aiming.contains(hits[0] - 1)) << "the gun must aim only between shots";
  // The wasp has level 3, which is two raises: 20 * 1.5 * 1.5 = 45, and the first hit takes 1.
  EXPECT_EQ(shields[0], 44) << "the shield must be 20 raised by half twice, less 1 for the hit";
}

TEST_F(BattleTest, EntitiesSpawnOthersAndPowersHitAnArea) {
  rules.Prepare(battle);
  battle.DebugDeploy(0, HashOf("hive"), 1, {-5, 0, 0}, kBegin);
  // The egg lies far from the hive, so that it hatches undisturbed.
  battle.DebugDeploy(0, HashOf("egg"), 1, {-25, 0, 8}, kBegin);
  battle.DebugDeploy(1, HashOf("spear"), 1, {15, 0, 0}, kBegin);
  StepTo(kBegin + 45);
  EXPECT_EQ(All("wasp").size(), 1u) << "the egg must have hatched one wasp";
  StepTo(kBegin + 61);
  // One wasp comes from the egg and two more from the hive by now.
  EXPECT_EQ(All("wasp").size(), 3u);
  EXPECT_NE(All("wasp").back().spawnerId, 0u);
  battle.DebugDeploy(0, HashOf("storm"), 1, All("spear", 1)[1].position, 0);
  StepTo(kBegin + 64);
  // The storm costs each spear 40 of its 100 points. The keg below takes another 40, which leaves
  // 20.
  for (const EntityInfo& spear : All("spear", 1)) EXPECT_EQ(spear.health, 60);
  battle.DebugDeploy(0, HashOf("keg"), 1, All("spear", 1)[1].position, 0);
  StepTo(kBegin + 100);
  for (const EntityInfo& spear : All("spear", 1)) EXPECT_EQ(spear.health, 20) << "the keg must burst and cost 40";
  StepTo(kBegin + 160);
  // Five seconds are 150 frames, so at 160 the hive's time is over.
  EXPECT_TRUE(HasFlag(All("hive").empty() ? 1 : All("hive")[0].flags, kEF_Dead)) << "the hive must die after 5 s";
}

TEST_F(BattleTest, PowersComeFromAfarAndLeaveFireBehind) {
  rules.Prepare(battle);
  battle.DebugDeploy(1, HashOf("hive"), 1, {15, 0, 0}, kBegin);
  battle.DebugDeploy(1, HashOf("spear"), 1, {15, 0, 8}, kBegin);
  StepTo(kBegin + 2);
  const Vec3 position = All("spear", 1)[1].position;
  // Frame 0 means the next frame, so the drops set out in frame kBegin + 3 and arrive about 30
  // frames later.
  battle.DebugDeploy(0, HashOf("rain"), 1, position, 0);
  StepTo(kBegin + 4);
  ASSERT_EQ(All("drops").size(), 1u);
  // The drops start about 15 meters to the left of their target, on the side of the player who
  // sent them.
  EXPECT_NEAR(All("drops")[0].position.x, position.x - 15, 1);
  StepTo(kBegin + 30);
  for (const EntityInfo& spear : All("spear", 1)) EXPECT_EQ(spear.health, 100) << "the drops must fly for a second";
  // The impact takes 10 points. Then the fire takes 5 in each of the next two spans of 30 frames,
  // and it has gone out by the last check.
  for (const auto& [frame, health, burns] :
       {std::tuple{40, 90, true}, std::tuple{70, 85, true}, std::tuple{100, 80, false}}) {
    StepTo(kBegin + frame);
    const EntityInfo spear = All("spear", 1)[1];
    EXPECT_EQ(spear.health, health) << frame;
    EXPECT_EQ(HasFlag(spear.flags, kEF_Burning), burns) << frame;
  }
}

TEST_F(BattleTest, ComputerSavesPowersForThreats) {
  rules.Prepare(battle, "storm|1", CombatPlayerType::PLAYER_TYPE_AI);
  StepTo(kBegin + 120);
  // Four seconds at half a point each have added 2 points, and the computer has spent none of its
  // energy, as its only card is a power and there is nothing to hit.
  EXPECT_EQ(PlayerAt(1).Energy, 7);
  battle.DebugDeploy(0, HashOf("spear"), 1, {5, 0, 5}, 0);
  StepTo(kBegin + 240);
  // Without a card, another four seconds would have brought the energy from 7 to 9, so a lower
  // value means that the storm was played.
  EXPECT_LT(PlayerAt(1).Energy, 9);
  EXPECT_TRUE(All("spear").empty() || All("spear")[0].health <= 60);
}

TEST_F(BattleTest, ComputerLooksAheadForTheBestCard) {
  rules.Write("CombatStateConfig.json", R"({"default": {
    "PreviewSeconds": 1, "Combat1Seconds": 60, "Combat1EnergyMult": 1, "AIEffectiveness": 1, "AIForesight": 3}})");
  rules.Prepare(battle, "storm|1", CombatPlayerType::PLAYER_TYPE_AI);
  battle.PausePlayer(0, /*isPaused=*/true);
  battle.DebugDeploy(0, HashOf("fox"), 1, {5, 0, -8}, kBegin);
  // The two squads stand 2 meters apart and the fox is far away from them. One storm can reach all
  // six spears only if the computer picks its place well.
  for (const float z : {4.0f, 6.0f}) battle.DebugDeploy(0, HashOf("spear"), 1, {0, 0, z}, kBegin);
  StepTo(kBegin + 90);
  ASSERT_EQ(All("spear", 0).size(), 6u);
  for (const EntityInfo& spear : All("spear", 0)) EXPECT_LE(spear.health, 60) << "the storm must hit all six spears";
}

TEST_F(BattleTest, SnapshotsKeepWhatTheComputerPlans) {
  rules.Write("CombatStateConfig.json", R"({"default": {
    "PreviewSeconds": 1, "Combat1Seconds": 60, "Combat1EnergyMult": 1, "AIEffectiveness": 1, "AIForesight": 3}})");
  Battle lateBattle;
  // This battle has another loadout than the one it loads from, so equal hashes at the end also
  // show that loading replaces the cards.
  rules.Prepare(lateBattle, "storm|1", CombatPlayerType::PLAYER_TYPE_AI);
  rules.Prepare(battle, "spear|1,wasp|1,hive|1,spear|2,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
  for (int frame = 0; frame < 20 * 30; ++frame) {
    battle.Step();
    // This check comes before the load, so the battle does not step in the round in which it
    // loads. From the next round on, both make one step each.
    if (frame > 215) lateBattle.Step();
    if (frame == 215) lateBattle.Load(battle.Save());  // while the computer compares its options
  }
  EXPECT_EQ(battle.Hash(), lateBattle.Hash());
}

TEST_F(BattleTest, MissilesFollowTheirTargetsAndSlowThemDown) {
  rules.Prepare(battle);
  battle.DebugDeploy(0, HashOf("ballista"), 1, {-5, 0, 0}, kBegin);
  battle.DebugDeploy(1, HashOf("wasp"), 1, {10, 0, 0}, kBegin);
  int seen = 0, slow = 0;
  for (int frame = kBegin; frame < kBegin + 75; ++frame) {
    StepTo(frame);
    const EntityInfo wasp = All("wasp", 1).at(0);
    // A dead arrow has already hit, so only frames with an arrow in flight count, and during those
    // the shield must still be whole.
    if (const auto arrows = All("arrow"); !arrows.empty() && !HasFlag(arrows[0].flags, kEF_Dead)) {
      ++seen;
      EXPECT_EQ(wasp.shieldAmount, 20);
    }
    if (!HasFlag(wasp.flags, kEF_Slowed)) continue;
    ++slow;
    EXPECT_EQ(wasp.moveSpeedMult, 0.5f);
  }
  EXPECT_GT(seen, 10);
  // The slowdown lasts one second, which is 30 frames.
  EXPECT_NEAR(slow, 30, 1);
}

TEST_F(BattleTest, ArchersStayInCoverWhileEnemiesAreNear) {
  rules.Prepare(battle, "archer|1");
  battle.DebugDeploy(0, HashOf("hut"), 1, {-5, 0, 0}, kBegin);
  StepTo(kBegin + 1);
  EXPECT_TRUE(HasFlag(All("hut")[0].flags, kEF_HasVacancy));
  Vec3 positions[2], fixed;
  std::int32_t willCover[2];
  // The flags come in the order of the positions: the first archer would take cover and the second
  // would stay outside.
  ASSERT_TRUE(battle.GetDeployPreview(0, 0, {-8, 0, 0}, positions, fixed, willCover));
  EXPECT_THAT(willCover, testing::ElementsAre(1, 0)) << "the hut must have room for only one archer";
  battle.Deploy(0, 0, {-8, 0, 0}, kBegin + 2);
  StepTo(kBegin + 60);
  const EntityInfo hut = All("hut")[0];
  EXPECT_EQ(hut.occupants, 1);
  EXPECT_FALSE(HasFlag(hut.flags, kEF_HasVacancy));
  EXPECT_EQ(All("archer")[0].coverId, hut.id);
  EXPECT_EQ(All("archer")[1].coverId, 0u);

  battle.DebugDeploy(0, HashOf("hut"), 1, {-5, 0, 8}, 0);  // an empty hut
  battle.DebugDeploy(1, HashOf("spear"), 1, {-2, 0, 4}, 0);
  battle.DebugDeploy(1, HashOf("gale"), 1, {-5, 0, 0}, 0);
  StepTo(kBegin + 64);
  // In the open, a gale takes 8 of an archer's 50 points. Here the hut takes the damage instead.
  EXPECT_EQ(All("archer")[0].health, 50) << "an archer in a hut must not be hurt";
  EXPECT_EQ(All("hut")[0].health, 0);
  StepTo(kBegin + 70);
  // The hut has fallen, so its archer must be outside again.
  EXPECT_EQ(All("archer")[0].coverId, 0u);
  EXPECT_EQ(All("hut").back().health, 8) << "an empty hut must not be attacked";

  battle.DebugDeploy(0, HashOf("archer"), 1, {-25, 0, 15}, 0);
  battle.DebugDeploy(0, HashOf("hut"), 1, {-25, 0, 15}, 0);
  StepTo(kBegin + 130);
  // Either of the two new archers may have entered the hut, so it is enough if one of them has an
  // id here.
  EXPECT_NE(All("archer").back().coverId + All("archer").end()[-2].coverId, 0u);
  StepTo(kBegin + 350);
  EXPECT_EQ(All("hut").back().occupants, 0) << "an archer must leave the hut when the battle is elsewhere";
}

TEST_F(BattleTest, UnitWithoutDelayBringsCompanionsAndTakesCover) {
  // This unit has no delay in its table, so it is ready as soon as it appears. It lands at x = -8,
  // just its action radius of 3 away from the hut at -5.
  rules.Write("EntityConfigs/40-more.json", R"({
    "scout": {"Attributes": "Unit.Ground", "CoverAttributes": "Cover", "ActionRadius": 3, "MaxHealth": 50, "Damage": 1,
              "Speed": 3, "LogicRadius": 0.4, "SpawnOnBirth": "wasps"}})");
  rules.Prepare(battle);
  battle.DebugDeploy(0, HashOf("hut"), 1, {-5, 0, 0}, kBegin);
  battle.DebugDeploy(0, HashOf("scout"), 1, {-8, 0, 0}, kBegin + 1);
  StepTo(kBegin + 30);
  EXPECT_EQ(All("wasp").size(), 1u);
  EXPECT_EQ(All("hut")[0].occupants, 1);
}

TEST_F(BattleTest, HeavyUnitsChargeAndTurnSlowly) {
  rules.Prepare(battle);
  battle.DebugDeploy(0, HashOf("bull"), 1, {-5, 0, 0}, kBegin);
  battle.DebugDeploy(1, HashOf("ballista"), 1, {5, 0, 0}, kBegin);
  StepTo(kBegin + 1);
  const float from = All("bull")[0].position.x;
  StepTo(kBegin + 11);
  EXPECT_TRUE(HasFlag(All("bull")[0].flags, kEF_Charging));
  // The bull covers 1.5 meters in 10 frames, a third of a second, which is 4.5 meters a second.
  EXPECT_NEAR(All("bull")[0].position.x - from, 1.5, 0.1) << "a charging bull must be 1.5 times as fast";
  std::vector<std::pair<float, bool>> health;  // and whether the bull was firing in the frame before
  for (int frame = kBegin + 12; frame < kBegin + 200 && !All("ballista", 1).empty(); ++frame) {
    // Read before the step, so it belongs to the frame before the one in which the health drops.
    const bool wasFiring = HasFlag(All("bull")[0].flags, kEF_Firing);
    StepTo(frame);
    const float now = All("ballista", 1).empty() ? 0 : All("ballista", 1)[0].health;
    if (health.empty() || health.back().first != now) health.emplace_back(now, wasFiring);
  }
  // The first blow comes out of the charge and takes 30 points; the next one takes only 10.
  EXPECT_THAT(std::vector(health.begin(), health.begin() + 3),
              testing::ElementsAre(std::pair(100, false), std::pair(70, true), std::pair(60, true)));

  battle.DebugDeploy(1, HashOf("hive"), 1, {-10, 0, 15}, 0);
  // The enemy is to the left of this bull, behind its back, so it has to make half a turn before
  // it can attack.
  battle.DebugDeploy(0, HashOf("bull"), 1, {-4, 0, 15}, 0);
  int turning = 0;
  for (int i = 0; i < 60; ++i) {
    StepTo(battle.Frame() + 1);
    const std::int32_t flags = All("bull").back().flags;
    turning += HasFlag(flags, kEF_TurningLeft) || HasFlag(flags, kEF_TurningRight);
  }
  EXPECT_NEAR(turning, 31, 3) << "half a turn must take a bull about a second";
}

TEST_F(BattleTest, EffectsPushMarkAndConvertUnits) {
  rules.Prepare(battle);
  battle.DebugDeploy(1, HashOf("archer"), 1, {-5, 0, 0}, kBegin);
  battle.DebugDeploy(0, HashOf("gale"), 1, {-7, 0, 0}, kBegin + 1);
  StepTo(kBegin + 3);
  const EntityInfo before = All("archer", 1)[0];
  EXPECT_TRUE(HasFlag(before.flags, kEF_ForcedMove) && HasFlag(before.flags, kEF_Marked));
  // The gale takes 8 of the archer's 50 points and marks it. The second gale then takes 8 * 1.25 =
  // 10, which leaves 32.
  EXPECT_EQ(before.health, 42);
  battle.DebugDeploy(0, HashOf("gale"), 1, {-7, 0, 0}, 0);
  StepTo(kBegin + 15);
  EXPECT_GT(All("archer", 1)[0].position.x, before.position.x + 1);
  EXPECT_EQ(All("archer", 1)[0].health, 32) << "a marked unit must lose a quarter more";

  battle.DebugDeploy(0, HashOf("piper"), 1, {-5, 0, 0}, 0);
  StepTo(kBegin + 50);
  EXPECT_EQ(All("archer", 0).size(), 2u);
  EXPECT_TRUE(HasFlag(All("archer", 0)[0].flags, kEF_Converted));
  StepTo(kBegin + 100);
  EXPECT_EQ(All("archer", 1).size(), 2u) << "converted archers must return to their own side";
  // Lets a player convert the archers and waits 20 frames, which is less than the time after which
  // they would return by themselves.
  const auto convertArchers = [this](int player) {
    battle.DebugDeploy(player, HashOf("piper"), 1, {3, 0, 0}, 0);  // between the archers, so that both hear it
    StepTo(battle.Frame() + 20);
  };
  convertArchers(0);
  EXPECT_EQ(All("archer", 0).size(), 2u);
  // The archers belonged to player 1 at first, so this must end the conversion instead of adding
  // another one.
  convertArchers(1);
  ASSERT_EQ(All("archer", 1).size(), 2u) << "their own side must win them back at once";
  EXPECT_FALSE(HasFlag(All("archer", 1)[0].flags, kEF_Converted));
}

TEST_F(BattleTest, SneakyUnitsAreOnlySeenFromCloseBy) {
  rules.Prepare(battle);
  battle.DebugDeploy(0, HashOf("archer"), 1, {-8, 0, 0}, kBegin);
  battle.DebugDeploy(1, HashOf("fox"), 1, {8, 0, 0}, kBegin);
  StepTo(kBegin + 5);
  const WylCombatSim::EntityId fox = All("fox", 1)[0].id;
  EXPECT_TRUE(HasFlag(All("fox", 1)[0].flags, kEF_Hidden));
  while (battle.Frame() < kBegin + 200 && All("archer")[0].targetId != fox) StepTo(battle.Frame() + 1);
  EXPECT_NEAR(All("fox", 1)[0].position.x - All("archer")[0].position.x, 5.5, 0.6)
      << "a fox must stay unseen until it is about 5.5 meters away";

  battle.DebugDeploy(1, HashOf("fox"), 1, {0, 0, 14}, 0);
  // The wasp is 1 meter from the fox, well within the distance at which the archers noticed the
  // other one.
  battle.DebugDeploy(0, HashOf("wasp"), 1, {1, 0, 14}, 0);
  StepTo(battle.Frame() + 10);
  EXPECT_EQ(All("wasp").at(0).targetId, All("fox", 1).back().id) << "a wasp must see the fox below it";
}

TEST_F(BattleTest, MainTowersSendTroopsOnATimer) {
  rules.Write("EntityConfigs/40-more.json", R"({
    "keep": {"Attributes": "Building.MainBuilding", "MaxHealth": 100, "LogicRadius": 2, "SpawnConfig": "guard"}})");
  // The layout describes the left base only. For player 1 it is mirrored, which is why their
  // spears appear at x = 14 below.
  rules.Write("combat/commander_layouts.json", R"({
    "full": {"Objects": [{"EntityID": "keep", "PersistentId": 100, "PosX": -20, "PosZ": 0}]}})");
  rules.Prepare(battle);
  // This refers into the record, so it shows the current countdown after each StepTo.
  const auto& timed = record.playerFrameDataInfo;
  StepTo(5);
  ASSERT_EQ(timed.m_numTimedDeploys, 2);
  EXPECT_EQ(timed.m_timedDeployIds[0], HashOf("spear"));
  EXPECT_LT(timed.m_timedDeployRemainingFrames[0], 0) << "the countdown must not run before the battle";
  StepTo(kBegin);
  // The second countdown takes 120 frames, or 4 seconds, and has just begun.
  EXPECT_EQ(timed.m_timedDeployTotalFrames[1], 120);
  EXPECT_NEAR(timed.m_timedDeployRemainingFrames[1], 120, 1);
  StepTo(kBegin + 130);
  EXPECT_EQ(timed.m_timedDeployRemainingFrames[0], 0) << "the countdown must stay at 0 until the troops come";
  StepTo(kBegin + 151);
  ASSERT_EQ(All("spear").size(), 1u);
  EXPECT_NEAR(All("spear")[0].position.x, -14, 0.5);
  EXPECT_NEAR(All("spear", 1)[0].position.x, 14, 0.5);
}

TEST_F(BattleTest, LevelsComeFromLoadoutsAndBuffsAndBasesKeepTheirDamage) {
  rules.Prepare(battle, "wasp|2,spear|1");
  // The filter lets only flying units gain levels: the wasp rises from 2 to 4, while the spear
  // stays at 1.
  battle.InitBuffs(0, R"([{"Type": "LevelBuff", "Value": 2, "ValueType": "abs", "ObjectFilter": "air"}])");
  // A value of 0.5 is a fraction, so the main building keeps 500 of 1000 points. The 20 in the
  // next call is above 1 and counts as points.
  battle.SetPersistentBuildingHealth(0, 100, 0.5f);
  battle.SetPersistentBuildingHealth(0, 101, 20);
  battle.SetPersistentBuildingState(0, 102, 0);
  StepTo(1);
  const auto& units = record.playerFrameDataInfo.m_playerUnitUpgrades[0];
  ASSERT_EQ(units.numIds, 2);
  EXPECT_EQ(units.levels[0].level, 4);
  EXPECT_EQ(units.levels[0].buffs, 2);
  EXPECT_EQ(units.levels[1].level, 1);
  EXPECT_EQ(All("main")[0].health, 500);
  ASSERT_EQ(All("tower").size(), 1u);
  EXPECT_EQ(All("tower")[0].health, 20);
  EXPECT_EQ(PlayerAt(0).DefensiveTowersDestroyed, 1);
  EXPECT_EQ(PlayerAt(0).DefensiveTowersKilled, 0) << "a tower lost before must not count in this battle";
  // All three buildings count, even the destroyed one: (500 + 20 + 0) / (1000 + 500 + 500) = 0.26.
  EXPECT_FLOAT_EQ(PlayerAt(0).CommanderHealth, 0.26f);
  // The id is packed into the upper 8 bits and the full health into the lower 24.
  EXPECT_EQ(PlayerAt(0).BuildingMaxHealth[0], 101 << 24 | 500);
}

TEST_F(BattleTest, FramesFollowTheClientThroughPausesAndJumps) {
  rules.Prepare(battle);
  Battle online(SIMCTXT_Combat_SimClient);
  rules.Prepare(online);
  FablerInfo none;
  // Asks for a frame and returns the one that the battle reports back, which can differ after a
  // leap or during a pause.
  const auto process = [&](Battle& to, int frame, int leap = -1) {
    record.tickInfo.tickFrame = frame;
    record.timeWarpInfo.fastForwardFrame = leap;
    to.Process(record, none);
    return record.tickInfo.tickFrame;
  };
  for (Battle* each : {&battle, &online}) {
    EXPECT_EQ(process(*each, 1), 1);
    EXPECT_EQ(process(*each, 2, 50), 50);
    each->SetPaused(true);
  }
  const float durationLeft = record.simCombatState.durationRemaining;
  // The local battle accepts the new frame number but no time passes in it, while the online one
  // below stays at frame 50.
  EXPECT_EQ(process(battle, 100), 100);
  EXPECT_EQ(record.simCombatState.durationRemaining, durationLeft) << "a local battle must stand still during a pause";
  EXPECT_EQ(process(online, 100), 50);
  EXPECT_TRUE(battle.IsValidForDeploy(0, 0, {-5, 0, 0}));
  EXPECT_FALSE(online.IsValidForDeploy(0, 0, {-5, 0, 0})) << "the server would not receive the card";
  for (Battle* each : {&battle, &online}) each->SetPaused(false);
  process(battle, 101);
  // The pause doesn't count for the local battle, so it goes on by a single frame. The online
  // battle makes up for the frames from 50 to 101, which are 51.
  EXPECT_NEAR(record.simCombatState.durationRemaining, durationLeft - 1 / 30.f, 1e-4);
  process(online, 101);
  EXPECT_NEAR(record.simCombatState.durationRemaining, durationLeft - 51 / 30.f, 1e-4)
      << "an online battle must catch up";
}

TEST_F(BattleTest, TablesCombineAFileAndAFolder) {
  rules.Write("EntityConfigs/40-more.json", R"({"ram": {"Attributes": "Unit.Ground", "MaxHealth": 30}})");
  rules.Prepare(battle, "ram|1,spear|1");
  StepTo(1);
  // The ram is only in the added file and the spear comes from the other tables, so both cards
  // show that the tables were merged.
  EXPECT_EQ(Hand(0).m_numDeploySlotInfos, 2);
}

TEST_F(BattleTest, SnapshotsAreExchangedThroughTheClientsBuffer) {
  rules.Prepare(battle);
  Battle other;
  rules.Prepare(other);
  // The buffer is full of letters, so strlen finds the right length below only if Process has
  // written the terminating zero.
  std::string buffer(FablerInfo::SIZE_SYMBIOTE, 'x');
  FablerInfo fabler;
  fabler.ptrSymbioteBuffer = buffer.data();
  fabler.flagsJsonDesires = FablerInfo::SNAPACT_GenerateJson;
  record.tickInfo.tickFrame = 50;
  record.timeWarpInfo.fastForwardFrame = -1;
  battle.Process(record, fabler);
  EXPECT_EQ(fabler.numSnapBufBytesUsed, static_cast<int>(std::strlen(buffer.c_str())));
  EXPECT_STREQ(fabler.bytSnapEncodeModeLabel, Snapshot::kEncoding);
  fabler.flagsJsonDesires = FablerInfo::SNAPACT_LoadFromJson;
  // The record still names frame 50, so there is nothing to calculate after loading, and the
  // hashes can be compared directly.
  other.Process(record, fabler);
  EXPECT_EQ(other.Hash(), battle.Hash());
  fabler.ptrSymbioteBuffer = nullptr;
  fabler.flagsJsonDesires = FablerInfo::SNAPACT_GenerateJson;
  const engine::LogForTest log;
  // Without a buffer, Process must report that it has written nothing.
  battle.Process(record, fabler);
  EXPECT_EQ(fabler.numSnapBufBytesUsed, 0);
}

TEST_F(BattleTest, OtherThreadsCanQueryAndCommandDuringSteps) {
  rules.Prepare(battle, "spear|1,wasp|1,hive|1,storm|1,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
  std::atomic<bool> isOver = false;
  // Only this thread steps the battle. The main thread keeps to commands and queries and leaves
  // the record alone, because writing it is not allowed during a step.
  std::thread stepping([&] {
    for (int i = 0; i < 600; ++i) battle.Step();
    isOver = true;
  });
  Vec3 positions[3], fixed;
  int last = 0;
  while (!isOver) {
    battle.Deploy(0, last % 4, {-5, 0, 0}, 0);
    battle.GetDeployPreview(0, 0, {-9, 0, 5}, positions, fixed);
    battle.GetDeployThreats(0, 0, {9, 0, 5}, 50);
    battle.IsValidForDeploy(1, 2, {9, 0, 5});
    EXPECT_FALSE(battle.GetGrid()->cells.empty());
    EXPECT_LE(battle.Energy(0), 10);
    // A query may show an older step than the one in progress, but must not go back behind what
    // was seen before.
    EXPECT_GE(battle.Frame(), last);
    last = battle.Frame();
  }
  stepping.join();
}

// The computer plays a camp as slowly as the rules say, but not when it stands in for a human.
TEST_F(BattleTest, ComputerKeepsPlayingForAnAbsentHuman) {
  rules.Write("CombatStateConfig.json", R"({"default": {
    "PreviewSeconds": 1, "Combat1Seconds": 60, "Combat1EnergyMult": 1, "AIEffectiveness": 0.02}})");
  rules.Prepare(battle, "spear|1,wasp|1,hive|1,spear|2,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
  // Player 0 becomes a human and then a computer again, so from kBegin on the computer stands in
  // for someone. Player 1 has been a computer from the start and plays as slowly as the table
  // says.
  battle.ReplacePlayer(0, static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN), 1);
  battle.ReplacePlayer(0, static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI), kBegin);
  StepTo(kBegin + 20 * 30);
  EXPECT_LT(battle.Energy(0), 10);
  // Twenty seconds bring enough energy to reach the limit of 10, so a full store means that almost
  // nothing was played.
  EXPECT_EQ(battle.Energy(1), 10);
}

// Three against three, with one base on each side.
TEST_F(BattleTest, SquadsShareABaseAndItsStars) {
  battle.LoadRules(rules.Path());
  battle.SetRandomSeed(7);
  for (int player = 0; player < 6; ++player) {
    const auto type = player == 2 ? CombatPlayerType::PLAYER_TYPE_AI : CombatPlayerType::PLAYER_TYPE_HUMAN;
    // Even numbers play on side 0 and odd ones on side 1. Only players 0 and 1 get a base, which
    // their squads share.
    battle.AddPlayer(static_cast<int>(type), player % 2);
  }
  battle.InitLoadout(2, 4, "spear|1,spear|1,spear|1,spear|1", /*isShuffled=*/false);
  for (const int player : {0, 1}) battle.SetCommander(player, "full", "", 1, 0);
  battle.DebugDeploy(1, HashOf("spear"), 1, {-6, 0, 5}, kBegin);
  // Stops as soon as the computer's first spears appear, so their position is still close to where
  // they were played.
  for (int frame = kBegin; frame < kBegin + 90 && All("spear", 2).empty(); ++frame) StepTo(frame);
  ASSERT_FALSE(All("spear", 2).empty());
  EXPECT_LT(All("spear", 2).front().position.x, -7) << "the computer must defend the base where it is attacked";
  battle.KillBuilding(1);
  StepTo(battle.Frame() + 2);
  // Player 1's building has fallen, so all three players of side 0 must get the star, not just one
  // of them.
  for (int player = 0; player < 6; ++player) EXPECT_EQ(PlayerAt(player).NumStars, player % 2 == 0 ? 1u : 0u) << player;
}

// Whatever players do, a battle ends, and its record stays within its limits.
TEST_F(BattleTest, AnyCommandsLeadToAnOutcome) {
  // The fixed seed gives the same sequence of numbers in each run, so a failure can be repeated.
  std::mt19937 random(5);
  const auto randomBelow = [&random](int bound) { return static_cast<int>(random() % static_cast<unsigned>(bound)); };
  for (int round = 0; round < 20; ++round) {
    // The same battle is set up again for every round, so nothing may remain from the round
    // before.
    rules.Prepare(battle, "spear|1,wasp|1,hive|1,storm|1,egg|1", CombatPlayerType::PLAYER_TYPE_AI);
    for (int i = 0; i < 150; ++i) {
      const Vec3 position = {static_cast<float>(randomBelow(120) - 60), 0, static_cast<float>(randomBelow(80) - 40)};
      battle.Deploy(randomBelow(4), randomBelow(8), position, 1 + randomBelow(1200));
      const char* const kinds[] = {"spear",    "wasp", "hive", "storm", "egg",  "tower",  "rain",
                                   "ballista", "hut",  "bull", "fox",   "gale", "archer", "piper"};
      // The level runs from -10 to 79, so some commands ask for levels that make no sense. The
      // battle has to cope with those as well.
      battle.DebugDeploy(randomBelow(3), HashOf(kinds[randomBelow(std::size(kinds))]), randomBelow(90) - 10, position,
                         1 + randomBelow(1200));
    }
    while (battle.Victory() == kVS_None && battle.Frame() < 1200) {
      battle.Step();
      battle.Write(record);
      // The record has arrays of fixed size, so these limits must hold after every single step,
      // not just at the end.
      ASSERT_LE(record.entitiesSnapshot.m_numEntityInfos, WylCombatSim::EntitiesSnapshot::MAX_ENTITIES);
      ASSERT_LE(record.simEventInfo.m_numSimEvents, WylCombatSim::SimEventInfo::MAX_NUM_EVENTS);
    }
    EXPECT_NE(battle.Victory(), kVS_None);
  }
}

}  // namespace
}  // namespace Simulation
