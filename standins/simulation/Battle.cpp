/*
 * Runs a battle frame by frame, and connects it to the client's structures and queries. Commands
 * go through Post into an inbox; Advance sorts them into a schedule and plays those that are due.
 * Publish copies the result into a view, which the queries read instead of the running state, and
 * each of inbox and view has its own mutex. A battle that follows a server also records past
 * frames, so that a late command can take it back. LoadRules comes first, because it resets the
 * state and most of the setup needs the rules; players, loadouts and buffs follow in this order.
 */
#include "standins/simulation/Battle.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/core/simulation/PredictedEnd.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/simulation/Impl.h"
#include "standins/simulation/Log.h"

namespace Simulation {

using WylCommon::HashUtils;

namespace {

constexpr int kMaxSlots = WylCombatSim::LoadoutInfo::NUM_DEPLOY_HAND_SLOTS;
// Executed commands stay for a while so that a repeated one is recognized, and so that they can be
// played again after going back.
constexpr std::int32_t kKeptCommandFrames = 30 * kFramesPerSecond;  // how long executed commands are kept
constexpr std::size_t kMaxPastFrames = WylCombatSim::PredictedEnd::kMaxResimulatedFrames;

// `unit` points into the parsed text, so an entry must not outlive it.
struct LoadoutEntry {
  std::string_view unit;
  std::int32_t level = 1;
};

// Parses a string such as "unit|level,unit|level".
std::vector<LoadoutEntry> ReadLoadout(std::string_view text) {
  std::vector<LoadoutEntry> entries;
  for (std::string_view entry : engine::Split(text, ',')) {
    const std::string_view unit = engine::Trim(engine::TakeUntil('|', entry));
    // "a|3,b" gives a at level 3 and b at level 1. Entries without a name are dropped, and a level
    // that isn't a number counts as 1.
    if (!unit.empty()) entries.push_back({unit, engine::TextToInteger(entry).value_or(1)});
  }
  return entries;
}

bool IsValidPosition(const Vec3& position) {
  constexpr float kMaxCoordinate = 32000;  // meters; larger coordinates would not fit into a Point
  return std::abs(position.x) < kMaxCoordinate && std::abs(position.z) < kMaxCoordinate;  // false for NaN
}

bool IsPlayer(int player) { return player >= 0 && player < static_cast<int>(kMaxPlayers); }

// An invalid position becomes the origin, so that ToFixed doesn't get NaN or a value beyond its
// range.
Point PointOf(const Vec3& position) {
  return IsValidPosition(position) ? Point{ToFixed(double{position.x}), ToFixed(double{position.z})} : Point{};
}
Vec3 VectorOf(Point point) { return {static_cast<float>(point.x) / kOne, 0, static_cast<float>(point.z) / kOne}; }

// Writes a snapshot to the client's buffer, or nothing if it doesn't fit.
void WriteSnapshot(const Snapshot& snapshot, WylCombatSim::FablerInfo& fabler) {
  constexpr std::string_view kEncoding = Snapshot::kEncoding;
  char* const buffer = static_cast<char*>(fabler.ptrSymbioteBuffer);
  // The size must be strictly smaller than the buffer, since a terminating zero follows the text.
  const bool hasRoom = buffer && snapshot.text.size() < WylCombatSim::FablerInfo::SIZE_SYMBIOTE;
  // Set before the check, so that a snapshot that doesn't fit leaves a size of 0 instead of an old
  // one.
  fabler.numSnapBufBytesUsed = 0;
  if (!hasRoom) return LogError("A snapshot of {} bytes is too large", snapshot.text.size());
  const std::size_t length = snapshot.text.copy(buffer, snapshot.text.size());
  buffer[length] = '\0';
  fabler.oskelSnapshotVersion = WylCombatSim::FablerInfo::SIMBLOB_VERSION;
  fabler.numSnapBufBytesUsed = static_cast<std::int32_t>(snapshot.text.size());
  kEncoding.copy(fabler.bytSnapEncodeModeLabel, kEncoding.size());
  fabler.bytSnapEncodeModeLabel[kEncoding.size()] = '\0';
  fabler.lenSnapEncodeModeLabel = static_cast<std::int32_t>(kEncoding.size());
  // Process passes these sizes and the checksum to Restore when the client hands the snapshot
  // back.
  fabler.numBytesCompressed = snapshot.sizeCompressed;
  fabler.numBytesUncompressed = snapshot.sizeUncompressed;
  fabler.valCrc32 = snapshot.crc32;
}

}  // namespace

// ---- Steps

Player* Battle::Impl::PlayerAt(int index) {
  // Null without rules as well, so callers that get a player may use the rules. The pointer is
  // valid until the list of players grows or the state is replaced.
  return rules && index >= 0 && index < std::ssize(state.players) ? &state.players[index] : nullptr;
}

// Adds the map's own objects. This has to wait until all players are known.
void Battle::Impl::Begin() {
  if (isBegun) return;
  isBegun = true;
  for (const Map::Object& object : map.Objects()) {
    const std::int32_t kind = rules->Find(std::string_view(object.entity));
    // Objects of an unknown kind, or of a player who isn't in this battle, are skipped.
    if (kind >= 0 && PlayerAt(object.player)) NewTurn().Spawn({kind, object.player, 1, object.position});
  }
}

void Battle::Impl::TakeInbox() {
  std::vector<Command> commands;
  {
    // The lock covers just the swap. Scheduling may restore an earlier state, and callers of Post
    // should not wait for that.
    std::lock_guard lock(inboxMutex);
    commands.swap(inbox);
  }
  for (const Command& command : commands) ScheduleCommand(command);
}

void Battle::Impl::ScheduleCommand(const Command& command) {
  ScheduledCommand scheduled{command, command.frame};
  // A frame of 0 or less means as soon as possible. At frame 100, such a command becomes one for
  // frame 101, and its own frame is changed too, because it takes part in the comparison below.
  if (command.frame <= 0) {
    scheduled.dueFrame = state.frame + 1;
    scheduled.command.frame = scheduled.dueFrame;
  }
  // The list is sorted by the commands themselves and not by arrival, so that commands played in
  // the same frame have the same order however they arrived.
  const auto position = std::ranges::lower_bound(scheduledCommands, scheduled.command, {}, &ScheduledCommand::command);
  // A command that arrives twice takes effect once, even if the first copy has already been
  // executed. Two equal commands given for the same frame also merge into one.
  if (position != scheduledCommands.end() && position->command == scheduled.command) return;
  // If it is too late to go back that far, the command takes effect immediately. The server then sends everybody a
  // snapshot.
  const bool isLate = scheduled.dueFrame <= state.frame;
  // Just `dueFrame` moves; the command keeps its original frame, so a later copy is still
  // recognized. A paused battle doesn't go back.
  if (isLate && (isPaused || !GoBackBefore(scheduled.dueFrame))) scheduled.dueFrame = state.frame + 1;
  // `position` is still valid here, because GoBackBefore changes flags in this list but neither
  // adds nor removes elements.
  scheduledCommands.insert(position, scheduled);
}

void Battle::Impl::ReplaceState(State newState) {
  // Entities that the new state lacks are reported as destroyed, so this comparison must happen
  // before the old state is overwritten.
  for (const Entity& entity : state.entities) {
    if (!newState.Find(entity.id)) stepEvents.destroyed.push_back(entity.id);
  }
  state = std::move(newState);
  // The map is not part of State, so the buildings on it have to be brought in line with the new
  // entities.
  NewTurn().MapBuildings();
}

// Goes back to the state before `frame`, because another player's command has arrived after its frame: clients
// calculate frames ahead. The later frames are recalculated, as on the server.
bool Battle::Impl::GoBackBefore(std::int32_t frame) {
  // Without a recorded state from before that frame, nothing is changed. This check also
  // guarantees that the loop below stops before the list is empty.
  if (pastFrames.empty() || pastFrames.front().before.frame >= frame) return false;
  const auto undo = [this] { std::ranges::copy(pastFrames.back().events, std::back_inserter(reportedEvents)); };
  // For frame 50, the entries whose `before` is at frame 50 or later are dropped, and the one at
  // 49 is restored, so that 50 is calculated next. That entry stays in the list, because
  // AdvanceWithHistory stores the events of the recalculated frame in the last entry. The events
  // of all undone frames are remembered as reported.
  for (; pastFrames.back().before.frame >= frame; pastFrames.pop_back()) undo();
  undo();
  ReplaceState(pastFrames.back().before);
  // Commands that took effect after the restored frame have to be played again.
  for (ScheduledCommand& scheduled : scheduledCommands)
    scheduled.isDone = scheduled.isDone && scheduled.dueFrame <= state.frame;
  return true;
}

void Battle::Impl::Advance() {
  // Comes first because it may take the battle back to an earlier frame, and everything below
  // depends on state.frame.
  TakeInbox();
  std::vector<Command> dueCommands;
  for (ScheduledCommand& scheduled : scheduledCommands) {
    // The frame about to be played is state.frame + 1. Older commands that are still open are
    // included.
    if (scheduled.isDone || scheduled.dueFrame > state.frame + 1) continue;
    dueCommands.push_back(scheduled.command);
    scheduled.isDone = true;
  }
  NewTurn().Play(dueCommands);
  // A command that has not been executed is kept, whatever its frame.
  std::erase_if(scheduledCommands, [this](const ScheduledCommand& scheduled) {
    return scheduled.isDone && scheduled.dueFrame < state.frame - kKeptCommandFrames;
  });
}

void Battle::Impl::AdvanceWithHistory() {
  PastFrame current;  // reuses the memory of the oldest frame
  // With a full history the oldest frame is given up, which limits how far GoBackBefore can reach.
  if (pastFrames.size() >= kMaxPastFrames) {
    current = std::move(pastFrames.front());
    pastFrames.pop_front();
  }
  // Recorded before Advance, since `before` has to be the state without this frame's effects.
  current.before = state;
  current.events.clear();
  pastFrames.push_back(std::move(current));
  // One call of Process may play several frames, so the list can already hold events of earlier
  // ones. A count is kept instead of an iterator, which would become invalid when the list grows.
  const auto count = std::ssize(stepEvents.events);
  Advance();
  const auto first = stepEvents.events.begin() + count;
  // Advance may have gone back and dropped entries, so the last one is looked up again: it is the
  // frame that was really played. Its events are stored before the filter below, because all of
  // them count as reported if this frame is undone later.
  pastFrames.back().events.assign(first, stepEvents.events.end());
  // Events that were reported before the frames were recalculated are not reported again.
  const auto takeReported = [this](const WylCombatSim::SimEvent& event) {
    const auto parts = [](const auto& each) {
      return std::tie(each.entity0, each.entity1, each.eventType, each.intParam0, each.intParam1, each.floatParam0);
    };
    const auto reportedEvent = std::ranges::find(reportedEvents, parts(event), parts);
    if (reportedEvent == reportedEvents.end()) return false;
    // Each reported event hides one repetition. If two equal events were reported and three occur
    // now, the third is passed on.
    reportedEvents.erase(reportedEvent);
    return true;
  };
  // `first` limits the filter to this frame, so events of earlier frames in the same call stay.
  stepEvents.events.erase(std::remove_if(first, stepEvents.events.end(), takeReported), stepEvents.events.end());
}

// Cards are paid for when their units appear. Until then, their cost is subtracted here, so that players can't plan to
// spend the same energy twice.
std::int64_t Battle::Impl::EnergyLeft(std::size_t index) const {
  const Player& player = state.players[index];
  std::int64_t left = player.energy;
  const auto subtractCost = [&](const Command& command) {
    const bool isTheirs = command.kind == Command::Kind::Deploy && command.player == static_cast<std::int32_t>(index);
    // The slot can lie beyond a hand that has fewer cards than the maximum, and then there is no
    // cost to subtract.
    if (!isTheirs || !state.usesEnergy || command.slot >= std::ssize(player.hand)) return;
    const Card& card = player.hand[command.slot];
    left -= rules->At(card.kind).cost;
  };
  for (const ScheduledCommand& scheduled : scheduledCommands) {
    // Executed commands are left out here: their units have either been paid for or are still
    // listed in `state.delayed`, which is counted next.
    if (!scheduled.isDone) subtractCost(scheduled.command);
  }
  for (const Delayed& delayed : state.delayed) subtractCost(delayed.command);
  // Planned cards may cost more than the player has. With energy 5 and planned costs of 4 and 3,
  // the result is 0 and not -2.
  return std::max<std::int64_t>(left, 0);
}

void Battle::Impl::Publish(bool hasNewMap) {
  // Queries wait while the view is rebuilt, so they see one complete frame and not a mixture of
  // two.
  std::lock_guard lock(viewMutex);
  view.frame = state.frame;
  view.phase = state.phase;
  view.victory = state.victory;
  view.winner = state.winner;
  view.players = state.players;
  // The view shows the energy that is left for planning, while the state keeps the real amount.
  for (std::size_t i = 0; i < view.players.size(); ++i) view.players[i].energy = EnergyLeft(i);
  view.rules = rules;
  view.entities.clear();
  for (const Entity& entity : state.entities) {
    if (!entity.IsAlive() || entity.Is(SimBridge::kEF_Hidden)) continue;
    const std::int32_t capacity = rules->At(entity.kind).capacity;
    // A kind that can't hold units gets 0, which GetDeployPreview takes as no cover.
    const std::int32_t freeSlots = capacity > 0 ? capacity - state.CountUnitsIn(entity.id) : 0;
    view.entities.push_back({.id = entity.id,
                             .kind = entity.kind,
                             .player = entity.player,
                             .position = entity.position,
                             .freeSlots = freeSlots});
  }
  // Copying the map and grid at each frame would be wasteful, so they are renewed when the
  // layout's hash changes or the caller demands it. Readers that still hold the old grid keep it
  // alive through their shared pointer.
  if (!hasNewMap && view.map && view.map->LayoutHash() == map.LayoutHash()) return;
  view.map = std::make_shared<const Map>(map);
  view.grid =
      std::make_shared<const Grid>(Grid{map.Width(), map.Height(), VectorOf(map.Offset()).x, VectorOf(map.Offset()).z,
                                        static_cast<float>(map.Precision()) / kOne, map.Cells()});
}

Battle::Battle(SimBridge::enSimContextTypes type) : impl_(std::make_unique<Impl>(type)) {}
Battle::~Battle() = default;

// Plays exactly one frame and, unlike Process for a battle that follows a server, records no
// history.
void Battle::Step() {
  if (!impl_->rules) return;
  impl_->stepEvents = {};
  impl_->Begin();
  impl_->Advance();
  impl_->Publish();
}

void Battle::Process(WylCombatSim::SimLogicStruct& frame, WylCombatSim::FablerInfo& fabler) {
  Impl& self = *impl_;
  // Events collect over all frames of this call, and start empty at each call.
  self.stepEvents = {};
  if (self.rules) self.Begin();
  const std::int32_t fastForwardFrame = frame.timeWarpInfo.fastForwardFrame;
  // -1 means that no fast forward is requested.
  const std::int32_t targetFrame = fastForwardFrame != -1 ? fastForwardFrame : frame.tickInfo.tickFrame;
  bool isLoaded = false;
  if (!self.rules) {
    // Without rules there is nothing to calculate, so the battle just follows the client's frame
    // number.
    self.state.frame = targetFrame;
  } else if (fabler.flagsJsonDesires & WylCombatSim::FablerInfo::SNAPACT_LoadFromJson) {
    const char* text = static_cast<const char*>(fabler.ptrSymbioteBuffer);
    // The length is limited by the buffer's size, in case the text has no terminating zero.
    const std::size_t length = text ? strnlen(text, WylCombatSim::FablerInfo::SIZE_SYMBIOTE) : 0;
    // A call that loads a snapshot plays no frames. The next call catches up from the snapshot's
    // frame to the target.
    isLoaded = self.Restore({0, std::string(text ? text : "", length), fabler.numBytesCompressed,
                             fabler.numBytesUncompressed, fabler.valCrc32});
  } else if (self.isPaused) {
    self.TakeInbox();  // commands that become due during the pause are not late
    // A local battle skips the frames of a pause. A battle that follows a server catches up later.
    if (self.isLocal) self.state.frame = std::max(self.state.frame, targetFrame);
  } else {
    // Going back lowers state.frame within the loop, so the loop runs until the recalculated
    // frames have reached the target again.
    while (self.state.frame < targetFrame) {
      if (self.isLocal) {
        self.Advance();
      } else {
        self.AdvanceWithHistory();
      }
    }
    // Whatever is left here did not happen again in the recalculated frames, and must not hide
    // similar events of later calls.
    self.reportedEvents.clear();
    const auto existsAgain = [&self](std::uint64_t id) { return self.state.Find(id) != nullptr; };
    // ReplaceState reports entities that the restored state lacks. Those that were created again
    // with the same id are still there for the client, so their removal is taken back.
    std::erase_if(self.stepEvents.destroyed, existsAgain);
  }
  self.Publish();
  // Follows the loop, as does Save below, so the client's structure and a requested snapshot both
  // show the state after the last played frame.
  self.Write(frame);
  frame.entitiesSnapshot.m_deserialized = isLoaded;
  if (self.rules && (fabler.flagsJsonDesires & WylCombatSim::FablerInfo::SNAPACT_GenerateJson))
    WriteSnapshot(Save(), fabler);
}

void Battle::Write(WylCombatSim::SimLogicStruct& frame) const { impl_->Write(frame); }

void Battle::SetPaused(bool isPaused) { impl_->isPaused = isPaused; }
bool Battle::IsPaused() const { return impl_->isPaused; }

// ---- Setup

bool Battle::LoadRules(const std::filesystem::path& folder) {
  Impl& self = *impl_;
  self.rules = Rules::Read(folder);
  // Everything from a former battle goes, including commands and past frames that refer to the old
  // rules. A seed, players or the energy setting from before this call are lost as well.
  self.state = {};
  self.map = {};
  self.scheduledCommands.clear();
  self.pastFrames.clear();
  self.isBegun = false;
  {
    std::lock_guard lock(self.inboxMutex);
    self.inbox.clear();
  }
  if (self.rules) SetConfig(HashUtils::sGenHash("default"));
  // Published even if reading failed, so that queries don't keep showing the former battle.
  self.Publish(true);
  return self.rules != nullptr;
}

void Battle::SetRandomSeed(std::uint32_t seed) {
  // Belongs before InitLoadout, which draws from the same random numbers to shuffle the cards.
  impl_->state.random = seed;
  for (int i = 0; i < 4; ++i) impl_->state.Random(2);  // so that similar seeds lead to different battles
}

void Battle::SetConfig(std::uint32_t combatStateConfig) {
  if (!impl_->rules) return;
  const auto* settings = engine::FindByKey(impl_->rules->battleSettings, combatStateConfig);
  // An unknown configuration leaves the current settings in place.
  if (!settings) return LogError("Unknown CombatStateConfig with hash {}", combatStateConfig);
  impl_->settings = *settings;
}

void Battle::SetMapName(std::string_view name) {
  if (!impl_->rules) return;
  // If the map can't be read, the former one remains.
  if (auto map = Map::Read(impl_->rules->folder, name)) impl_->map = std::move(*map);
  impl_->Publish(true);
}

void Battle::EnableEnergy(bool isEnabled) { impl_->state.usesEnergy = isEnabled; }

void Battle::AddPlayer(std::int32_t type, std::int32_t side) {
  Impl& self = *impl_;
  // Players are numbered in the order of these calls. Those beyond the limit are ignored.
  if (!self.rules || self.state.players.size() >= kMaxPlayers) return;
  Player& player = self.state.players.emplace_back();
  player.type = type;
  player.wasEverHuman = type == static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN);
  player.side = side;
  player.energy = self.rules->initialEnergy;
}

void Battle::InitLoadout(int index, int handSize, std::string_view loadout, bool isShuffled) {
  Player* player = impl_->PlayerAt(index);
  if (!player) return;
  std::vector<Card> cards;
  for (const LoadoutEntry& entry : ReadLoadout(loadout)) {
    const std::int32_t kind = impl_->rules->Find(entry.unit);
    if (kind < 0) {
      LogError("A loadout names the unknown entity \"{}\"", entry.unit);
    } else {
      cards.push_back({kind, entry.level});
    }
  }
  // Shuffles from the end, swapping each card with one at or before it. It uses the battle's own
  // random numbers, so the same seed gives the same order.
  for (std::size_t i = cards.size(); isShuffled && i > 1; --i) {
    std::swap(cards[i - 1], cards[impl_->state.Random(static_cast<std::uint32_t>(i))]);
  }
  // The hand gets no more than the cards there are and the slots allow: with 8 cards and a hand
  // size of 4, four go to the hand and four to the queue. A negative size gives an empty hand.
  const auto inHand = std::min<std::size_t>(cards.size(), static_cast<std::size_t>(std::clamp(handSize, 0, kMaxSlots)));
  const auto rest = cards.begin() + static_cast<std::ptrdiff_t>(inHand);
  player->hand.assign(cards.begin(), rest);
  player->queue.assign(rest, cards.end());
  // Cards in the queue get no id here, because ids count the cards that were dealt.
  for (Card& card : player->hand) card.id = ++player->cardsDealt;
}

void Battle::InitBuffs(int index, std::string_view buffs) {
  Player* player = impl_->PlayerAt(index);
  if (!player || buffs.empty()) return;
  try {
    using BuffData = CombatInstanceData::Player::BuffData;
    for (const BuffData& buff : engine::ReadRecordText<std::vector<BuffData>>(buffs, "Buffs")) {
      // Buffs of other types or with other kinds of values are ignored. The whole text is read
      // before the first one is added, so an unreadable text adds none.
      if (buff.Type == "LevelBuff" && buff.ValueType == "abs") player->buffs.push_back({buff.Value, buff.ObjectFilter});
    }
  } catch (const std::exception& error) {
    LogError("A player's buffs cannot be read: {}", error.what());
  }
  const Turn turn = impl_->NewTurn();
  for (std::vector<Card>* cards : {&player->hand, &player->queue}) {
    for (Card& card : *cards) {
      const Kind& kind = impl_->rules->At(card.kind);
      // Starts from the level without buffs, so that a second call doesn't add them twice. If
      // level 5 became 7, `buffs` is 2; the next call calculates from 7 - 2 = 5 again. The cards
      // must already be dealt, since InitLoadout replaces them.
      const std::int32_t level = turn.LevelWithBuffs(*player, kind, card.level - card.buffs);
      card.buffs += level - card.level;
      card.level = level;
    }
  }
}

void Battle::SetCommander(int index, std::string_view layout, std::string_view baseLayout, int commanderLevel,
                          int gateLevel) {
  Impl& self = *impl_;
  if (!self.PlayerAt(index)) return;
  // The base layout goes first, so where both layouts contain the same object, the one from the
  // base layout stays.
  for (const std::string_view name : {baseLayout, layout}) {
    const auto* objects = engine::FindByKey(self.rules->layouts, std::string(name));
    if (!objects) {
      if (!name.empty()) LogError("Unknown layout \"{}\" of a base", name);
      continue;
    }
    for (const LayoutObject& object : *objects) {
      Player& player = *self.PlayerAt(index);
      const Kind& kind = self.rules->At(object.kind);
      // Both coordinates take the sign of the player's direction. With -1, an object at (3, 10)
      // goes to (-3, -10), so the base is turned around and not mirrored.
      const std::int32_t forward = ForwardOf(player.side);
      const Point position = {forward * object.x, forward * object.z};
      const auto isSame = [&object](const Building& building) { return building.persistentId == object.persistentId; };
      const auto isThere = [&](const Entity& entity) {
        return entity.kind == object.kind && entity.position == position;
      };
      // Objects with a persistent id are compared by this id among the player's own buildings. The
      // others have no such identity, so kind and position decide, among the entities of all
      // players.
      const bool exists = object.persistentId != 0 ? std::ranges::any_of(player.buildings, isSame)
                                                   : std::ranges::any_of(self.state.entities, isThere);
      if (exists) continue;
      // A gate level of 0 means that the base has no gates.
      if (kind.isGate && gateLevel == 0) continue;
      const std::int32_t level = self.NewTurn().LevelWithBuffs(player, kind, kind.isGate ? gateLevel : commanderLevel);
      const std::uint64_t id = self.NewTurn().Spawn({.kind = object.kind,
                                                     .player = index,
                                                     .level = level,
                                                     .position = position,
                                                     .persistentId = object.persistentId,
                                                     .isLayout = true});
      // The entity exists by now in either case. It just isn't listed as a persistent building, so
      // the calls that set a building's state or health can't reach it.
      if (object.persistentId == 0 || player.buildings.size() == WylCombatSim::PlayerInfo::NUM_PERSISTENT_BUILDINGS)
        continue;
      if (const Entity* entity = self.state.Find(id)) {
        player.buildings.push_back({id, object.kind, object.persistentId, position, entity->maxHealth});
      }
    }
  }
}

void Battle::SetImmortal(int index) {
  if (Player* player = impl_->PlayerAt(index)) player->isImmortal = 1;
}

// The record stays in the player's list without an entity. SetCommander therefore still finds its
// persistent id and doesn't build it again.
void Battle::Impl::RemoveBuilding(Building& building) {
  NewTurn().Remove(building.entity);
  building.entity = 0;
}

void Battle::SetPersistentBuildingState(int index, int id, int state) {
  // State 0 means destroyed. Other states change nothing here.
  if (state == 0) SetPersistentBuildingHealth(index, id, 0);
}

void Battle::SetPersistentBuildingHealth(int index, int id, float health) {
  Player* player = impl_->PlayerAt(index);
  if (!player) return;
  Building* building = engine::Find(player->buildings, id, &Building::persistentId);
  if (!building) return;
  Entity* entity = impl_->state.Find(building->entity);
  if (!entity) return;
  // Values up to 1 are a share of the maximum and larger ones are points: 0.5 is half of the
  // health, 1 is all of it, and 250 is 250 points.
  const double points =
      health > 1 ? double{health} * kHealthPoint : double{health} * static_cast<double>(entity->maxHealth);
  const double maxHealth = static_cast<double>(entity->maxHealth);
  // NaN or an infinite value leads to full health, since neither can be converted to an integer.
  entity->health =
      static_cast<std::int64_t>(std::isfinite(points) ? std::clamp(std::round(points), 0.0, maxHealth) : maxHealth);
  if (entity->health == 0) impl_->RemoveBuilding(*building);
}

// ---- Commands

void Battle::Impl::Post(const Command& command) {
  // Commands don't touch the state here, so the caller needn't wait for a running frame. They take
  // effect when the next TakeInbox has scheduled them.
  std::lock_guard lock(inboxMutex);
  inbox.push_back(command);
}

bool Battle::Deploy(int player, int slot, const Vec3& position, int frame) {
  // True means that the command was accepted for scheduling, not that a unit will appear. The slot
  // is checked against the largest possible hand, because the actual one may change before the
  // command's frame.
  if (!IsPlayer(player) || slot < 0 || slot >= kMaxSlots || !IsValidPosition(position)) return false;
  const Point point = PointOf(position);
  impl_->Post({frame, player, Command::Kind::Deploy, slot, point.x, point.z});
  return true;
}

bool Battle::DebugDeploy(int player, std::uint32_t unit, int level, const Vec3& position, int frame) {
  if (!IsPlayer(player) || !IsValidPosition(position)) return false;
  const Point point = PointOf(position);
  impl_->Post({frame, player, Command::Kind::DebugDeploy, 0, point.x, point.z, unit, level});
  return true;
}

bool Battle::ReplacePlayer(int player, int type, int frame) {
  // Relies on the player types from HUMAN to PENDING being consecutive numbers.
  const bool isType = type >= static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN) &&
                      type <= static_cast<int>(CombatPlayerType::PLAYER_TYPE_PENDING);
  if (!IsPlayer(player) || !isType) return false;
  impl_->Post({.frame = frame, .player = player, .kind = Command::Kind::ReplacePlayer, .value = type});
  return true;
}

void Battle::SetEnergy(int player, float energy) {
  impl_->Post({.player = player, .kind = Command::Kind::SetEnergy, .value = ToFixed(double{energy})});
}

void Battle::SetEnergyRateMultiplier(int player, float factor) {
  // Limited to factors from 0 to 1000, so a negative factor stops the energy instead of draining
  // it.
  const std::int32_t rate = std::clamp(ToFixed(double{factor}), 0, 1000 * kOne);
  impl_->Post({.player = player, .kind = Command::Kind::SetEnergyRate, .value = rate});
}

void Battle::PausePlayer(int player, bool isPaused) {
  impl_->Post({.player = player, .kind = Command::Kind::PausePlayer, .value = isPaused});
}

void Battle::ReplaceLoadout(int player, int slot, std::string_view loadout) {
  const std::vector<LoadoutEntry> entries = ReadLoadout(loadout);
  // One slot is replaced, so just the first entry of the loadout matters.
  if (entries.empty() || slot < 0) return;
  impl_->Post({.player = player,
               .kind = Command::Kind::ReplaceCard,
               .slot = slot,
               .unit = HashUtils::sGenHash(entries[0].unit),
               .value = entries[0].level});
}

void Battle::KillBuilding(int player) { impl_->Post({.player = player, .kind = Command::Kind::KillBuilding}); }

// ---- Queries

const Player* View::PlayerAt(int index) const {
  return index >= 0 && index < std::ssize(players) ? &players[index] : nullptr;
}

const Kind* View::CardAt(int player, int slot) const {
  // Covers an unknown player and an empty slot together, so callers that get a card can use
  // PlayerAt without a check.
  const Player* owner = PlayerAt(player);
  if (!owner || slot < 0 || slot >= std::ssize(owner->hand)) return nullptr;
  return &rules->At(owner->hand[slot].kind);
}

std::int32_t Battle::Frame() const {
  return impl_->ReadView([](const View& view) { return view.frame; });
}
SimBridge::eCombatPhase Battle::Phase() const {
  return impl_->ReadView([](const View& view) { return view.phase; });
}
SimBridge::eVictoryState Battle::Victory() const {
  return impl_->ReadView([](const View& view) { return view.victory; });
}
std::int32_t Battle::Winner() const {
  return impl_->ReadView([](const View& view) { return view.winner; });
}

float Battle::Energy(int player) const {
  return impl_->ReadView([player](const View& view) {
    const Player* owner = view.PlayerAt(player);
    // This is the energy that Publish calculated, with the cost of planned cards already
    // subtracted. An unknown player has 0.
    return owner ? static_cast<float>(static_cast<double>(owner->energy) / kEnergyUnit) : 0;
  });
}

bool Battle::IsValidForDeploy(int player, int slot, const Vec3& position) const {
  // A battle that follows a server is only paused while the server might not receive the deploy.
  if (!impl_->isLocal && IsPaused()) return false;
  return IsValidPosition(position) && impl_->ReadView([&](const View& view) {
    const Kind* card = view.CardAt(player, slot);
    if (!card || !DeployRules::IsOpen(view.phase) || view.victory != SimBridge::kVS_None) return false;
    const std::int32_t line = view.PlayerAt(player)->battleLine;
    // FindPosition may move the deploy to another point, so a position is valid if any fitting
    // point is found for it, not just if the point itself fits.
    return DeployRules::FindPosition(*view.map, *card, player, line, PointOf(position)).has_value();
  });
}

bool Battle::GetDeployPreview(int player, int slot, const Vec3& position, std::span<Vec3> units, Vec3& fixedPosition,
                              std::span<std::int32_t> willCover) const {
  return IsValidPosition(position) && impl_->ReadView([&](const View& view) {
    const Kind* card = view.CardAt(player, slot);
    if (!card) return false;
    const Player& owner = *view.PlayerAt(player);
    const Point requestedPoint = PointOf(position);
    // Without a fitting point, the preview still appears at the requested one.
    const Point deployPoint =
        DeployRules::FindPosition(*view.map, *card, player, owner.battleLine, requestedPoint).value_or(requestedPoint);
    fixedPosition = VectorOf(deployPoint);
    // A copy, because the free slots are counted down below and the shared view must stay
    // unchanged.
    std::vector<View::VisibleEntity> covers = view.entities;
    // Units may take cover in entities of everybody on the player's side, not just in their own.
    std::erase_if(covers, [&](const auto& each) { return view.PlayerAt(each.player)->side != owner.side; });
    for (std::size_t i = 0; i < units.size(); ++i) {
      const Point unit =
          DeployRules::PositionInSquad(*view.map, *view.rules, *card, owner.side, deployPoint, static_cast<int>(i));
      units[i] = VectorOf(unit);
      View::VisibleEntity* cover = engine::FindIf(covers, [&](const auto& each) {
        const Kind& kind = view.rules->At(each.kind);
        return each.freeSlots > 0 && DeployRules::IsInReach(*card, unit, kind, each.position);
      });
      // Each unit takes a slot before the next is examined. With one entity in reach that has 2
      // free slots, the first two units of a squad are covered and the third is not.
      if (cover) --cover->freeSlots;
      // `willCover` may be shorter than `units`; the remaining units still use up slots.
      if (i < willCover.size()) willCover[i] = cover != nullptr;
    }
    return true;
  });
}

std::vector<std::uint64_t> Battle::GetDeployThreats(int player, int slot, const Vec3& position,
                                                    std::size_t maxCount) const {
  if (!IsValidPosition(position)) return {};
  return impl_->ReadView([&](const View& view) {
    std::vector<std::uint64_t> threats;
    const Kind* card = view.CardAt(player, slot);
    if (!card) return threats;
    const auto sideOf = [&view](int index) { return view.PlayerAt(index)->side; };
    for (const View::VisibleEntity& each : view.entities) {
      // The threats are the first ones in the view's order, not the nearest.
      if (threats.size() >= maxCount) break;
      const Kind& kind = view.rules->At(each.kind);
      // Sides from Side_NUM on belong to no party, so their entities are not enemies.
      const bool isEnemy = sideOf(each.player) != sideOf(player) && sideOf(each.player) < SimBridge::Side_NUM;
      // Measured from edge to edge, so both radii extend the range. The sum uses 64 bits, so that
      // large values can't overflow.
      const std::int64_t reach = std::int64_t{kind.range} + kind.radius + card->radius;
      if (isEnemy && kind.range > 0 && view.rules->CanHit(kind, *card) &&
          DistanceSquared(each.position, PointOf(position)) <= SquareOf(reach)) {
        threats.push_back(each.id);
      }
    }
    return threats;
  });
}

std::string Battle::DescribeComputer(int player) const {
  return impl_->ReadView([player](const View& view) {
    const Player* owner = view.PlayerAt(player);
    if (!owner) return std::string();
    // Gives a line such as "energy 4.5, cards" followed by the id of each card in the hand.
    std::string text = fmt::format("energy {:.1f}, cards", static_cast<double>(owner->energy) / kEnergyUnit);
    for (const Card& card : owner->hand) text += " " + view.rules->At(card.kind).id;
    return text;
  });
}

std::shared_ptr<const Battle::Grid> Battle::GetGrid() const {
  // The caller shares ownership, so the grid stays valid after a new map has been published.
  return impl_->ReadView([](const View& view) { return view.grid; });
}

}  // namespace Simulation
