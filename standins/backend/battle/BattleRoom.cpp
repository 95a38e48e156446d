#include "standins/backend/battle/BattleRoom.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>

#include "client/core/data/JSON.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "client/core/simulation/FrameDigest.h"
#include "client/kernel/HashUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "standins/backend/Players.h"

namespace standins {
namespace {

using engine::Json;
using WylCommon::HashUtils;

constexpr int kFramesPerSecond = 30;
constexpr int kCommandDelayFrames = kFramesPerSecond / 2;  // time for commands to reach all clients
constexpr int kMaxFramesAhead = 30 * kFramesPerSecond;     // how far ahead a command can be scheduled
constexpr int kFramesAfterEnd = 20 * kFramesPerSecond;     // time for clients to receive the result
constexpr int kDigestIntervalFrames = 64;                  // the same as in clients
constexpr std::size_t kMaxDigests = 8;                     // pending digests of a client that is ahead
constexpr int kMaxCommandsPerSecond = 30;                  // per client
constexpr std::size_t kMaxCommandBytes = 4 << 10;          // small, because commands go to all clients and replays
// Maximum number of a player's commands, over all connections, that wait for their frame or took effect in the last
// second. A hand has only four cards, and clients could not read snapshots with thousands of waiting commands.
constexpr std::size_t kMaxWaitingCommands = 8, kMaxWaitingEmotes = 2;

// Parses JSON that is embedded in a message as a string. Returns null if it is invalid.
Json ReadTable(const Json& text) { return Hux::JSON::Parse(text.Text()); }

}  // namespace

std::int64_t MachineMillis() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

BattleRoom::BattleRoom(Setup setup) : setup_(std::move(setup)) {
  // Clients do not announce that they take over from the computer in battles between teams, or when they return to an
  // interrupted battle. There, their first message counts as the announcement.
  const bool isUnannounced = setup_.battle.IsBetweenTeams() || setup_.wasInterrupted;
  for (const CombatInstanceData::Player& player : setup_.battle.Players) {
    const bool isComputer = player.Type == static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
    seats_.push_back({player.Uid, player.Type, -1, isUnannounced && isComputer});
  }
  thread_ = engine::StartThread("battle", [this] { Run(); });
}

BattleRoom::~BattleRoom() {
  isEnding_ = true;  // first, because the thread keeps the mutex while the battle catches up with the clock
  {
    const std::lock_guard lock(mutex_);
    endRequested_.notify_all();
  }
  thread_.join();
}

std::vector<std::int64_t> BattleRoom::Uids() const {
  const std::lock_guard lock(mutex_);
  std::vector<std::int64_t> uids;
  for (const Seat& seat : seats_) uids.push_back(seat.uid);
  return uids;
}

BattleResults BattleRoom::CurrentResults() const {
  if (isFarBehind_) return {};
  const std::lock_guard lock(mutex_);
  return battle_.Frame() > 0 ? setup_.ResultsOf(battle_) : BattleResults();
}

// ---- The battle

void BattleRoom::Run() {
  constexpr std::int64_t kMaxLagMS = 200;  // how far the battle may lag behind the clock
  constexpr std::int64_t kFarBehindMS = 5000;
  std::unique_lock lock(mutex_);
  const bool isReady = setup_.Prepare(battle_);
  const auto untilNext = [this] {  // milliseconds
    const std::int64_t next = std::int64_t{battle_.Frame() + 1} * 1000 / kFramesPerSecond;
    return setup_.startedAtMS + setup_.delayMS + next - MachineMillis();
  };
  std::int32_t lastFrame = -1;
  while (isReady && !isEnding_ && (lastFrame < 0 || battle_.Frame() < lastFrame)) {
    if (const std::int64_t wait = untilNext(); wait > 0) {
      endRequested_.wait_for(lock, std::chrono::milliseconds(wait));
      continue;
    }
    // The machine was asleep, so nobody can have played in the minutes that the battle now catches up on.
    if (untilNext() < -1000 * setup_.maxAbsenceSeconds) MarkAllAsAbsent();
    Step();
    isFarBehind_ = untilNext() < -kFarBehindMS;
    const bool isOnTime = untilNext() > -kMaxLagMS;  // false while the battle catches up with the clock
    const bool isEnd = lastFrame < 0 && battle_.Victory() != SimBridge::kVS_None;
    const bool isTickDue = isEnd || battle_.Frame() % kFramesPerSecond == 0;  // clients need a tick to accept the end
    if (isOnTime) SendSnapshots(isTickDue);
    if (isTickDue) SendTick(isOnTime);
    if (!isEnd) continue;
    lastFrame = battle_.Frame() + kFramesAfterEnd;
    const BattleResults results = setup_.ResultsOf(battle_);
    const Json replay = GetReplay();
    engine::log::Info("Battle {} has ended after {} frames: {} reports were right, {} wrong",
                      setup_.battle.BattleKnobId, battle_.Frame(), reports_.same, reports_.different);
    lock.unlock();
    engine::Guarded("ending a battle", [&] { setup_.onEnd(results, replay); });
    lock.lock();
  }
  isOver_ = true;
}

void BattleRoom::Step() {
  battle_.Step();
  const std::int32_t frame = battle_.Frame();
  if (frame % kDigestIntervalFrames == 0) {
    frame_.Resetenizer();
    battle_.Write(frame_);
    // Converted to text and back like the clients' digests, so that equal health results in equal numbers.
    digests_[frame] = Hux::JSON::Parse(Hux::JSON::Stringify(WylCombatSim::DigestPlayers(frame_)));
    CompareDigests();
  }
  if (frame % kFramesPerSecond != 0) return;
  ReplaceAbsentPlayers();
  for (BattleClient* client : clients_) client->commandsLeft = kMaxCommandsPerSecond;
}

// Tells clients that they have received all commands up to this frame. Each client answers, so unanswered ticks reveal
// who is gone. They do not count while the battle catches up with the clock, because ticks then come faster than
// answers.
void BattleRoom::SendTick(bool isOnTime) {
  Json tick = CommonFields();
  tick.Set("idxTickFrame", battle_.Frame());
  tick.Set("utcTickSentMillis", MachineMillis());
  NotifyAll("CombatEventSimTick", tick);
  if (!isOnTime) return;
  for (BattleClient* client : clients_) ++client->unansweredTicks;
}

// Compares the clients' digests with the digests of this battle. Clients whose battlefield is different get a snapshot.
void BattleRoom::CompareDigests() {
  for (BattleClient* client : clients_) {
    std::erase_if(client->digests, [&](const auto& report) {
      const Json* digest = engine::FindByKey(digests_, report.first);
      if (!digest) return false;
      if (*digest == report.second) {
        ++reports_.same;
        return true;
      }
      ++reports_.different;
      client->wantsSnapshot = true;
      engine::log::Warning("Battle {}: player {} reported {} for frame {}, but the server has {}",
                           setup_.battle.BattleKnobId, client->uid, report.second.ToText(), report.first,
                           digest->ToText());
      return true;
    });
  }
}

// Sends a snapshot to the clients that need one. Call this right after a step, before any further command arrives.
// Snapshots that correct a late command come before the next tick: a tick makes clients accept the end of the battle
// that they have predicted, even if it is wrong.
void BattleRoom::SendSnapshots(bool isTickDue) {
  if (hasLateCommand_ && (isTickDue || battle_.Frame() >= nextCorrection_)) {
    hasLateCommand_ = false;
    nextCorrection_ = battle_.Frame() + kFramesPerSecond;
    for (BattleClient* client : clients_) client->wantsSnapshot = true;
  }
  const auto needsSnapshot = [](const BattleClient* client) { return client->wantsSnapshot; };
  if (std::ranges::none_of(clients_, needsSnapshot)) return;
  const Simulation::Snapshot snapshot = battle_.Save();
  Json content = CommonFields();
  content.Set("gameData", Json::Table({{"snapshotOskelVersion", WylCombatSim::FablerInfo::SIMBLOB_VERSION},
                                       {"logicFrameNumber", snapshot.frame},
                                       {"snapPackEncoding", Simulation::Snapshot::kEncoding},
                                       {"snapPackSizeCompressed", snapshot.sizeCompressed},
                                       {"snapPackSizeUncompressed", snapshot.sizeUncompressed},
                                       {"snapPackCrc32", snapshot.crc32},
                                       {"gameAiLogicSnapshot", snapshot.text},
                                       {"utcMayhemBegunMillis", setup_.startedAtMS},
                                       {"utcSnapSentMillis", MachineMillis()}}));
  const Json payload = Json::Table({{"msgSubType", "SnapshotFull"}, {"msgContent", content}});
  for (BattleClient* client : clients_) {
    if (std::exchange(client->wantsSnapshot, false)) Notify(*client, "CombatSnapshot", payload);
  }
}

// ---- Clients

void BattleRoom::Join(BattleClient& client) {
  const std::lock_guard lock(mutex_);
  clients_.insert(&client);
  client.isAuthenticated = false;
  client.unansweredTicks = 0;
  client.wantsSnapshot = true;
  client.commandsLeft = kMaxCommandsPerSecond;
  SendCounts();
}

void BattleRoom::Resync(BattleClient& client) {
  const std::lock_guard lock(mutex_);
  client.wantsSnapshot = true;
}

void BattleRoom::Leave(BattleClient& client) {
  const std::lock_guard lock(mutex_);
  if (clients_.erase(&client) == 0) return;
  MarkAsAbsent(client);
  SendCounts();
}

// Records when the client's player last answered, unless another client of this player still answers.
void BattleRoom::MarkAsAbsent(BattleClient& client) {
  const int seat = client.isAuthenticated ? SeatOf(client.uid) : -1;
  client.isAuthenticated = false;
  const auto isSamePlayer = [&](const BattleClient* other) {
    return other->isAuthenticated && other->uid == client.uid;
  };
  if (seat >= 0 && std::ranges::none_of(clients_, isSamePlayer)) {
    seats_[seat].absentSince = battle_.Frame() - client.unansweredTicks * kFramesPerSecond;
  }
}

// Marks everybody as absent, so that the computer soon plays for them until they answer again.
void BattleRoom::MarkAllAsAbsent() {
  for (Seat& seat : seats_) {
    if (seat.absentSince < 0) seat.absentSince = battle_.Frame();
  }
}

void BattleRoom::SendCounts() {
  const auto fighters = static_cast<int>(
      std::ranges::count_if(clients_, [this](const BattleClient* client) { return SeatOf(client->uid) >= 0; }));
  const int all = static_cast<int>(clients_.size());
  Json counts = CommonFields();
  counts.Set("numWatchers", all - fighters);
  counts.Set("numFighters", fighters);
  counts.Set("numSubscribers", all);
  NotifyAll("CombatSubscriberCount", counts);
}

// Records a command for the replay, with the frame in which it really took effect.
void BattleRoom::RecordAsPlayed(Json command, Json data, std::int32_t frame) {
  const std::int32_t played = std::max(frame, battle_.Frame() + 1);
  if (played != frame) {
    command = command.DeepCopy();
    data.Set("frame", played);
    command.Set("dataAiLogic", data.ToText());
  }
  Record(played, command);
}

// Lets the computer replace players who have been gone for too long. They take over again when they return.
void BattleRoom::ReplaceAbsentPlayers() {
  for (BattleClient* client : clients_) {
    // A network can fail without closing the connection.
    if (client->unansweredTicks > setup_.maxAbsenceSeconds) MarkAsAbsent(*client);
  }
  for (int player = 0; player < std::ssize(seats_); ++player) {
    Seat& seat = seats_[player];
    const bool isLongGone =
        seat.absentSince >= 0 && battle_.Frame() - seat.absentSince > setup_.maxAbsenceSeconds * kFramesPerSecond;
    if (!isLongGone || seat.type != static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN)) continue;
    seat.isReplaced = true;
    Record(battle_.Frame() + kCommandDelayFrames, Json::Table({{"knobCommand", "ProdderzLostSubscriber"},
                                                               {"playerUid", seat.uid},
                                                               {"frame", battle_.Frame() + kCommandDelayFrames}}));
    Replace(player, CombatPlayerType::PLAYER_TYPE_AI);
  }
}

void BattleRoom::Replace(int player, CombatPlayerType type) {
  const std::int32_t frame = battle_.Frame() + kCommandDelayFrames;
  const CombatInstanceData::Player& playerRecord = setup_.battle.Players[player];
  seats_[player].type = static_cast<int>(type);
  battle_.ReplacePlayer(player, static_cast<int>(type), frame);
  Json command = CommonFields();
  command.Set("knobCommand", "ReplacePlayer");
  command.Set("playerUid", playerRecord.Uid);
  command.Set("dataAiLogic", Json::Table({{"playerIdx", player},
                                          {"type", type},
                                          {"teamHash", std::uint32_t{HashUtils::sGenHash(playerRecord.Team)}},
                                          {"frame", frame}})
                                 .ToText());
  if (type == CombatPlayerType::PLAYER_TYPE_HUMAN) Record(frame, command);
  ForwardToAll(command);
}

// ---- Commands from clients

void BattleRoom::OnCommand(BattleClient& client, const Json& command) {
  const std::lock_guard lock(mutex_);
  if (!clients_.contains(&client)) return;
  client.isAuthenticated = true;
  client.unansweredTicks = 0;
  int player = SeatOf(client.uid);
  if (player >= 0) {
    Seat& seat = seats_[player];
    seat.absentSince = -1;
    if (std::exchange(seat.isReplaced, false)) {
      Replace(player, CombatPlayerType::PLAYER_TYPE_HUMAN);
      client.wantsSnapshot = true;  // it ignores the command that replaces its own player
    }
  }
  const std::string name(command["knobCommand"].Text());
  if (name == "SimTickReply" || name == "SkirmSnappyReply") return;
  if (client.commandsLeft <= 0) throw std::runtime_error("too many commands");
  --client.commandsLeft;
  if (name == "SkirmDSyncInformer") {
    const Json report = ReadTable(command["dsyncInfoEmbeddedJson"]);
    if (!report.IsTable()) return;  // a frame without players
    const auto frame = static_cast<std::int32_t>(report["logicFrameNumber"].Integer());
    if (frame % kDigestIntervalFrames != 0 || client.digests.size() >= kMaxDigests)
      throw std::runtime_error("unexpected report about the state of the battle");
    client.digests[frame] = report["mapPlayerDsyncInfo"];
    return CompareDigests();
  }

  if (command.ToText().size() > kMaxCommandBytes) throw std::runtime_error("the command is too long");
  const Json data = ReadTable(command["dataAiLogic"]);
  if (player < 0) player = TakeSeat(client.uid, data["playerIdx"].Integer(-1));
  if (player >= 0 && Cheat(name, data)) {
    ForwardToAll(command);
    // Corrects clients that execute the cheat in another frame, or twice.
    for (BattleClient* each : clients_) each->wantsSnapshot = true;
    return;
  }
  const std::int64_t frame = data["frame"].Integer(-1);
  if (player < 0 || data["playerIdx"].Integer(-1) != player)
    throw std::runtime_error("the command names another player");
  if (frame < 0 || frame > battle_.Frame() + kMaxFramesAhead) throw std::runtime_error("the frame is out of range");
  const bool isEmote = name == "LibSimObserver";
  Seat& seat = seats_[player];
  std::vector<std::int32_t>& recent = isEmote ? seat.emoteFrames : seat.commandFrames;
  std::erase_if(recent, [this](std::int32_t effectFrame) { return effectFrame + kFramesPerSecond < battle_.Frame(); });
  if (recent.size() >= (isEmote ? kMaxWaitingEmotes : kMaxWaitingCommands))
    throw std::runtime_error("too many commands at once");
  if (!Apply(name, player, static_cast<std::int32_t>(frame), data)) throw std::runtime_error("invalid command");
  recent.push_back(std::max(static_cast<std::int32_t>(frame), battle_.Frame() + 1));
  RecordAsPlayed(command, data, static_cast<std::int32_t>(frame));
  ForwardToAll(command);
  hasLateCommand_ |= frame <= battle_.Frame() && !isEmote;
}

// Executes a command for developers, which replays do not contain. Returns false for other commands, or on failure.
bool BattleRoom::Cheat(const std::string& name, const Json& data) {
  const auto player = static_cast<int>(data["playerIdx"].Integer(-1));
  if (!setup_.allowsCheats || player < 0 || player >= std::ssize(seats_)) return false;
  if (name == "LibSimKillBuilding") {
    battle_.KillBuilding(player);
    return true;
  }
  constexpr int kLevel = 1, kNow = 0;
  return name == "LibSimDebugDeploy" &&
         battle_.DebugDeploy(player, static_cast<std::uint32_t>(data["uniqId"].Integer()), kLevel,
                             WylGameplay::BufferedNetworkData::Deserialize(data["position"].Text()), kNow);
}

bool BattleRoom::Apply(const std::string& name, int player, std::int32_t frame, const Json& data) {
  if (name == "LibSimObserver") return true;  // an emote, which does not affect the battle
  if (name == "LibSimHandleTapInput") {
    const auto slot = static_cast<int>(data["deployBarIndex"].Integer(-1));
    return battle_.Deploy(player, slot, WylGameplay::BufferedNetworkData::Deserialize(data["position"].Text()), frame);
  }
  const std::int64_t type = data["type"].Integer();
  const bool isKnownType = type == static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN) ||
                           type == static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
  if (name != "ReplacePlayer" || !isKnownType) return false;
  seats_[player].type = static_cast<int>(type);
  return battle_.ReplacePlayer(player, static_cast<int>(type), frame);
}

// ---- Messages

Json BattleRoom::CommonFields() const {
  return Json::Table({{"uuidBattleKnobId", setup_.battle.BattleKnobId}, {"uuidCombatSimApp", setup_.battle.SimId}});
}

int BattleRoom::SeatOf(std::int64_t uid) const {
  return CombatInstanceData::IsPlayer(uid) ? engine::IndexOf(seats_, uid, &Seat::uid) : -1;
}

int BattleRoom::TakeSeat(std::int64_t uid, std::int64_t player) {
  if (setup_.battle.CombatType != CombatType::CombatLoader || player < 0 || player >= std::ssize(seats_)) return -1;
  Seat& seat = seats_[player];
  const bool isComputer = seat.type == static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
  if (!isComputer || IsHumanPlayer(seat.uid)) return -1;
  seat.uid = uid;
  Replace(static_cast<int>(player), CombatPlayerType::PLAYER_TYPE_HUMAN);
  SendCounts();
  return static_cast<int>(player);
}

// Forwards a command to all clients, including its sender.
void BattleRoom::ForwardToAll(const Json& command) {
  NotifyAll("CombatEventReflect", Json::Table({{"msgContent", command}}));
}

void BattleRoom::Notify(BattleClient& client, const std::string& type, const Json& payload) const {
  if (setup_.shouldDrop && setup_.shouldDrop(type)) return;
  client.outbox.Post("portal\nmessageType=" + type, Hux::JSON::Stringify(Json::Table({{"payload", payload}})));
}

void BattleRoom::NotifyAll(const std::string& type, const Json& payload) const {
  for (BattleClient* client : clients_) Notify(*client, type, payload);
}

// ---- Replay

Json BattleRoom::GetReplay() const {
  std::vector<RecordedCommand> commands = recordedCommands_;
  std::ranges::stable_sort(commands, {}, &RecordedCommand::frame);
  Json events = Json::List();
  for (const RecordedCommand& command : commands) events.Append(command.text);
  return Json::Table({{"gameplayEvents", events}, {"combatAiLogicInitData", engine::WriteRecord(setup_.battle)}});
}

}  // namespace standins
