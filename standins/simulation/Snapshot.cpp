// Snapshots of battles for clients that join later, and hashes for comparing two machines.

#include <zlib.h>

#include <algorithm>
#include <limits>

#include "engine/core/Base64.h"
#include "standins/simulation/Archive.h"
#include "standins/simulation/Impl.h"
#include "standins/simulation/Log.h"

namespace Simulation {
namespace {

// 4 MiB, the largest decompressed size that Decompress accepts. It is tested before the buffer is
// allocated, so the size claimed by a snapshot cannot demand more memory than this.
constexpr std::int32_t kMaxSnapshotSize = 1 << 22;

// The buffer starts at the worst-case size, because compressed data can be longer than its input.
// `compress2` then stores the real length in `size`, and the second resize cuts the tail, which
// would otherwise enter the size and checksum in Save.
engine::Bytes Compress(const engine::Bytes& bytes) {
  uLongf size = compressBound(bytes.size());
  engine::Bytes packedBytes(size);
  compress2(packedBytes.data(), &size, bytes.data(), bytes.size(), Z_BEST_SPEED);
  packedBytes.resize(size);
  return packedBytes;
}

// The checksum covers the compressed bytes, so Decompress can compare it before it unpacks
// anything.
std::uint32_t ChecksumOf(const engine::Bytes& bytes) {
  return static_cast<std::uint32_t>(crc32(0, bytes.data(), static_cast<uInt>(bytes.size())));
}

// Throws on any mismatch; Restore catches the exception and rejects the snapshot.
engine::Bytes Decompress(const Snapshot& snapshot) {
  const engine::Bytes packedBytes = engine::FromBase64(snapshot.text);
  const bool isIntact = std::ssize(packedBytes) == snapshot.sizeCompressed && ChecksumOf(packedBytes) == snapshot.crc32;
  if (!isIntact || snapshot.sizeUncompressed < 0 || snapshot.sizeUncompressed > kMaxSnapshotSize) {
    throw std::runtime_error("the size or checksum does not match");
  }
  // The range check must come first: a negative size would turn into a huge one in this cast.
  engine::Bytes bytes(static_cast<std::size_t>(snapshot.sizeUncompressed));
  uLongf size = bytes.size();
  // `uncompress` fails if the output does not fit, and sets `size` to the number of bytes written.
  // Comparing that number also catches data that is shorter than declared.
  if (uncompress(bytes.data(), &size, packedBytes.data(), packedBytes.size()) != Z_OK || size != bytes.size()) {
    throw std::runtime_error("the data cannot be decompressed");
  }
  return bytes;
}

// Checks everything that a step relies on, and returns what is wrong; null if nothing is. A forged snapshot could lead
// to a battle that never ends, or to numbers that overflow.
const char* FindError(const State& state, const std::vector<Command>& waiting, const State& before, const Map& map,
                      const BattleSettings& settings) {
  using namespace SimBridge;
  constexpr std::int32_t kMaxOutside = 50 * kMeter;  // some entities start outside the map
  constexpr std::int32_t kLastFrame = 1 << 30;
  constexpr std::int64_t kMaxHealth = std::numeric_limits<std::int32_t>::max() * kHealthPoint;
  // Measures how far the point lies outside the map on each axis; the distance is 0 inside. It is
  // calculated in 64 bits because the difference of two extreme coordinates does not fit in 32.
  const auto isNear = [&](Point point) {
    const Point inside = map.Clamp(point);
    return std::abs(std::int64_t{point.x} - inside.x) <= kMaxOutside &&
           std::abs(std::int64_t{point.z} - inside.z) <= kMaxOutside;
  };
  const auto isValidHealth = [](std::int64_t health, std::int64_t maximum) {
    return health >= 0 && health <= maximum && maximum <= kMaxHealth;
  };
  const auto isPlayer = [&state](std::int32_t player) { return player >= 0 && player < std::ssize(state.players); };
  const auto isDirection = [](std::int64_t x, std::int64_t z) {
    // The limit on each component is tested first, because it keeps the squares from overflowing.
    // The second test rejects the zero vector, which has no direction.
    return std::max(std::abs(x), std::abs(z)) <= 2 * kOne && x * x + z * z >= kOne;
  };
  const auto isValidEffect = [&](const StatusEffect& each) {
    return isPlayer(each.player) && std::abs(std::int64_t{each.push.x}) <= kMeter &&
           std::abs(std::int64_t{each.push.z}) <= kMeter;
  };
  const auto isValidEntity = [&](const Entity& entity) {
    // Players and kinds are used as indices, so they must be in range. No id may exceed `lastId`,
    // because Spawn continues numbering from there and relies on new ids being the highest.
    return isPlayer(entity.player) && isPlayer(entity.owner) && entity.kind >= 0 && entity.id <= state.lastId &&
           entity.nextSpawnGroup >= 0 && entity.weaponSpeed > 0 && isDirection(entity.faceX, entity.faceZ) &&
           isNear(entity.position) && isNear(entity.waypoint) && isValidHealth(entity.health, entity.maxHealth) &&
           isValidHealth(entity.shield, entity.maxShield) && isValidHealth(entity.damage, kMaxHealth) &&
           std::ranges::all_of(entity.effects, isValidEffect);
  };
  const auto isValidCommand = [&](const Command& command) { return isPlayer(command.player) && command.slot >= 0; };
  constexpr std::int64_t kFarthestPlan = 60 * kFramesPerSecond;
  const auto isValidPlayer = [&state](const Player& player) {
    // The end of a plan is limited relative to the current frame: at frame 1000, it may lie at
    // most 60 seconds of frames after 1000. An end in the past passes.
    return player.hand.size() <= WylCombatSim::LoadoutInfo::NUM_DEPLOY_HAND_SLOTS && player.plan.candidatesTried >= 0 &&
           std::int64_t{player.plan.endFrame} - state.frame <= kFarthestPlan &&
           player.buildings.size() <= WylCombatSim::PlayerInfo::NUM_PERSISTENT_BUILDINGS;
  };
  if (state.frame < 0 || state.frame > kLastFrame) return "invalid frame";
  // Must precede the next check, which uses the phase as an index.
  if (state.phase < kCP_Uninitialized || state.phase > kCP_Summary) return "invalid phase";
  if (state.phaseFramesLeft > settings.phaseFrames[state.phase]) return "invalid time left";
  if (state.players.size() != before.players.size()) return "a different number of players";
  if (state.entities.size() > kMaxEntities) return "too many entities";
  if (state.winner != -1 && !isPlayer(state.winner)) return "invalid winner";
  if (!std::ranges::all_of(state.players, isValidPlayer)) return "invalid player";
  if (!std::ranges::all_of(state.entities, isValidEntity)) return "invalid entity";
  if (!std::ranges::all_of(state.delayed, isValidCommand, &Delayed::command)) return "invalid delayed command";
  if (!std::ranges::all_of(waiting, isValidCommand)) return "invalid command";
  // With `less_equal`, equal neighbours count as unsorted, so ids must strictly increase: 3, 5, 8
  // passes and 3, 5, 5 does not. The binary search in State::Find depends on this order.
  const bool isSorted = std::ranges::is_sorted(state.entities, std::ranges::less_equal(), &Entity::id);
  return isSorted ? nullptr : "unsorted entities";
}

}  // namespace

Snapshot Battle::Save() const {
  const Impl& self = *impl_;
  // Without rules there is nothing to write with, so the snapshot is empty.
  if (!self.rules) return {};
  std::vector<Command> waiting;
  for (const ScheduledCommand& scheduled : self.scheduledCommands) {
    // Only commands that are not done are saved; Restore schedules them again.
    if (!scheduled.isDone) waiting.push_back(scheduled.command);
  }
  Writer writer(*self.rules);
  // The version comes first so that Restore can check it before it reads the rest. The order here
  // must match the order of reading there.
  writer(kVersion, self.state, waiting);
  const engine::Bytes packedBytes = Compress(writer.bytes);
  return {self.state.frame, engine::ToBase64(packedBytes), static_cast<std::int32_t>(packedBytes.size()),
          static_cast<std::int32_t>(writer.bytes.size()), ChecksumOf(packedBytes)};
}

bool Battle::Load(const Snapshot& snapshot) {
  // Events of the previous step are dropped even if loading then fails.
  impl_->stepEvents = {};
  if (!impl_->rules) return false;
  impl_->Begin();
  const bool isLoaded = impl_->Restore(snapshot);
  // Runs after a rejected snapshot too; only the return value tells the two cases apart.
  impl_->Publish();
  return isLoaded;
}

// Continues from a snapshot. Keeps the battle's own commands for later frames, and adds the snapshot's commands.
bool Battle::Impl::Restore(const Snapshot& snapshot) {
  // Everything is read into local variables and checked first, so a rejected snapshot leaves the
  // current state and commands as they are.
  State next;
  std::vector<Command> waiting;
  try {
    const engine::Bytes bytes = Decompress(snapshot);
    Reader reader(*rules, bytes);
    std::int32_t version = 0;
    reader(version);
    if (version != kVersion) throw std::runtime_error("it comes from another version of the game");
    reader(next, waiting);
    // Bytes left over after the last field are an error too: they mean that writer and reader
    // disagree about the format.
    if (reader.isDamaged || !reader.IsAtEnd()) throw std::runtime_error("the data does not describe a battle");
    if (const char* error = FindError(next, waiting, state, map, settings)) throw std::runtime_error(error);
  } catch (const std::exception& error) {
    LogError("A snapshot cannot be used: {}", error.what());
    return false;
  }
  ReplaceState(std::move(next));
  pastFrames.clear();
  TakeInbox();
  // Must follow ReplaceState, because it compares with the frame of the snapshot. After loading
  // frame 500, an own command for frame 498 is dropped and one for 501 stays.
  std::erase_if(scheduledCommands,
                [this](const ScheduledCommand& scheduled) { return scheduled.command.frame <= state.frame; });
  for (ScheduledCommand& scheduled : scheduledCommands) scheduled = {scheduled.command, scheduled.command.frame};
  for (const Command& command : waiting) ScheduleCommand(command);
  return true;
}

std::uint64_t Battle::Hash() const {
  if (!impl_->rules) return 0;
  Writer writer(*impl_->rules);
  // Hashes the fields listed in `Describe`, in their order, without the version or the waiting
  // commands. Two machines can therefore agree here and still have different commands ahead.
  writer(impl_->state);
  std::uint64_t hash = 0xcbf29ce484222325;
  // FNV-1a: each byte is mixed in before the multiplication, so the order of the bytes matters as
  // well as their values.
  for (const std::uint8_t byte : writer.bytes) hash = (hash ^ byte) * 0x100000001b3;
  return hash;
}

}  // namespace Simulation
