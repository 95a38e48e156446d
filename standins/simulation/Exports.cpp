/*
 * Offers battles to callers in other languages as plain C functions that name a battle by a
 * numeric id. Each id leads to a shared context, which is looked up under one lock and then used
 * without it, so that a context removed meanwhile lives on until the call ends. Setup, steps and
 * the state hash also take the lock of the battle and so exclude each other, while queries and
 * player commands skip it and may arrive during a step. The path functions near the end need no
 * context: they share a single test grid with its own lock. Callers create a context, load its
 * rules through the first init stage, and only then step it.
 */
#include <algorithm>
#include <exception>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>

#include "client/core/data/JSON.h"
#include "client/core/simulation/EntryPoints.h"
#include "client/kernel/HashUtils.h"
#include "engine/core/Find.h"
#include "standins/simulation/Battle.h"
#include "standins/simulation/Log.h"
#include "standins/simulation/Map.h"
#include "standins/simulation/Rules.h"

namespace Simulation {
namespace {

constexpr std::string_view kLibraryVersion = "1.0";

// Owned jointly by the table of contexts and by the calls in progress, so removing the table entry
// does not pull a battle away from a running step.
struct Context {
  Context(SimBridge::enSimContextTypes type, std::string rulesFolder)
      : battle(type), rulesFolder(std::move(rulesFolder)) {}

  std::mutex battleMutex;  // held while the battle is set up or steps; queries never wait for it
  Battle battle;
  const std::string rulesFolder;  // empty: `clientRulesFolder`
};

std::mutex contextsMutex;  // guards the variables below
std::map<std::int32_t, std::shared_ptr<Context>> contexts;
// Raised before use, so the first id is 1 and 0 stays free to report a failure.
std::int32_t lastContextId = 0;
std::string clientRulesFolder;

// Hands out a shared pointer rather than a reference, because the lock is gone once this returns
// and another thread may then remove the entry. Callers have to check for null.
std::shared_ptr<Context> FindContext(std::int32_t id) {
  std::lock_guard lock(contextsMutex);
  return engine::FindByKey(contexts, id);
}

// No exception may leave the library, because its callers can't catch any.
template <class Call>
void Safely(const char* function, Call&& call) {
  try {
    call();
  } catch (const std::exception& error) {
    LogError("{}: {}", function, error.what());
  }
}

// Queries a battle or gives it a command, even during a step. Returns 0 if the context no longer exists.
template <class Call>
auto Query(const char* function, std::int32_t id, Call&& call) {
  // Starts as the empty value of whatever the call returns, such as 0, false or an empty list.
  // That value is what the caller gets if the context is unknown or the call throws.
  decltype(call(std::declval<Battle&>())) result{};
  Safely(function, [&] {
    // battleMutex is not taken here, so a method of Battle that is reached this way has to cope
    // with a step running on another thread.
    if (const std::shared_ptr<Context> context = FindContext(id)) result = call(context->battle);
  });
  return result;
}

template <class Call>
void Execute(const char* function, std::int32_t id, Call&& call) {
  // Query stores the result of its call, which is impossible for void, so the command is wrapped
  // to return a dummy 0.
  Query(function, id, [&](Battle& battle) {
    call(battle);
    return 0;
  });
}

// Locks a battle, to set it up or step it.
template <class Call>
void WithLockedBattle(const char* function, std::int32_t id, Call&& call) {
  Safely(function, [&] {
    const std::shared_ptr<Context> context = FindContext(id);
    if (!context) return;
    // Keep this lock declared after `context`. Locals are destroyed in reverse order, so the mutex
    // is unlocked before the pointer is dropped, which may destroy the context together with that
    // mutex.
    std::lock_guard lock(context->battleMutex);
    call(context->battle);
  });
}

// A grid for trying out paths, without a battle.
struct TestGrid {
  std::int32_t width = 0, height = 0;
  Point offset;
  std::int32_t precision = 0;
  std::vector<std::int32_t> cells = {};
  std::optional<Map> map = {};  // cells with any of `mapFlags` are walkable; if it is 0, ground and lanes are
  std::int32_t mapFlags = 0;

  Map* FindOrCreateMap(std::int32_t flags) {  // null without a grid
    // Repeated searches with the same flags reuse the map; alternating between two sets of flags
    // rebuilds it each time.
    if (!map || mapFlags != flags) {
      mapFlags = flags;
      // Works on a copy, because the original cells are needed again for other flags and are what
      // LibrarySimGetMapData returns.
      std::vector<std::int32_t> walkable = cells;
      if (flags != 0) {
        // Cells are bit masks, and one shared bit is enough. With flags 6, a cell of 4 becomes
        // ground, while a cell of 1 becomes blocked.
        for (std::int32_t& cell : walkable) cell = 1 << (cell & flags ? SimBridge::kGF_Ground : SimBridge::kGF_None);
      }
      map = Map::FromCells(width, height, offset, precision, std::move(walkable));
    }
    return map ? &*map : nullptr;
  }
};
std::mutex testGridMutex;  // guards `testGrid`
TestGrid testGrid;

// Callers may pass null for a text; building a string_view from null would be undefined behaviour.
std::string_view TextOf(const char* text) { return text ? text : ""; }

void CopyText(std::string_view text, char* buffer, std::int32_t size) {
  if (!buffer || size < 0) return;
  buffer[text.copy(buffer, static_cast<std::size_t>(size))] = '\0';
}

}  // namespace

extern "C" {

// ---- The library

void LibraryChassisGetAiLibVer(char* version, std::int32_t size) { CopyText(kLibraryVersion, version, size); }

void LibraryChassisStartup(const char*, const char*, const char* startupParams) {
  Safely(__func__, [&] {
    const engine::Json params = Hux::JSON::Parse(TextOf(startupParams));
    // Taken only after parsing, so that lookups of contexts on other threads do not wait for it.
    std::lock_guard lock(contextsMutex);
    // Serves as the fallback for contexts created without a rules folder; LibraryInit reads it, so
    // a later change affects only contexts that load their rules afterwards.
    clientRulesFolder = params["RuntimePathRoots"]["DirGameRuleConfig"].Text();
  });
}

// Calls still in progress keep their contexts alive until they return. The id counter is not
// reset, so an old id does not come to mean a new battle after a restart.
void LibraryChassisShutdown() {
  std::lock_guard lock(contextsMutex);
  contexts.clear();
}

std::int32_t LibraryChassis_PROF_BorderCross() { return 0; }

// Lets a caller check that both sides compute the same hash for a text. A null text is hashed as
// an empty one.
std::int32_t LibraryChassis_DIAG_VerifyHashing(const char* text, std::uint32_t hash) {
  return WylCommon::HashUtils::sGenHash(TextOf(text)) == hash;
}

// Compares the caller's record sizes with those of this library, because both sides must agree on
// the layout of the records they exchange. Either output may be null.
std::int32_t LibraryChassis_DIAG_VerifyLogicFrameSizes(std::int32_t size, std::int32_t* difference,
                                                       std::int32_t sizeDebug, std::int32_t* differenceDebug) {
  // Positive if the caller's record is larger: a caller's 104 bytes against 100 here give 4.
  const std::int32_t found = size - static_cast<std::int32_t>(sizeof(WylCombatSim::SimLogicStruct));
  if (difference) *difference = found;
  const std::int32_t foundDebug = sizeDebug - static_cast<std::int32_t>(sizeof(WylCombatSim::SimLogicStructDebug));
  if (differenceDebug) *differenceDebug = foundDebug;
  return found == 0 && foundDebug == 0;
}

// Battles do not depend on these events.
void AppFlowEventRelay(std::int32_t) {}
void GameFlowEventRelay(std::int32_t) {}
void SceneFlowEventRelay(std::int32_t) {}

// ---- Contexts

std::int32_t LibrarySimContextSpinUp(std::int32_t type, const char*, const char* rubricConfigPath) {
  std::int32_t id = 0;
  Safely(__func__, [&] {
    // Built before the lock is taken, so other calls are not held up by it. If this throws, the id
    // stays 0.
    auto context = std::make_shared<Context>(static_cast<SimBridge::enSimContextTypes>(type),
                                             std::string(TextOf(rubricConfigPath)));
    std::lock_guard lock(contextsMutex);
    id = ++lastContextId;
    contexts[id] = std::move(context);
  });
  return id;
}

void LibrarySimContextSpinDown(std::int32_t context) {
  std::shared_ptr<Context> removedContext;  // destroyed after the lock is released
  std::lock_guard lock(contextsMutex);
  if (const auto found = contexts.find(context); found != contexts.end()) {
    removedContext = std::move(found->second);
    contexts.erase(found);
  }
}

// Returns 1 when the stage is done. Stage 1 and below load the rules and return 0 if the context
// is unknown or loading fails; later stages return 1 without looking at the context at all.
std::int32_t LibraryInit(std::int32_t context, std::int32_t stage) {
  bool isDone = stage > 1;  // all that takes time is done in the first stage
  if (!isDone) {
    Safely(__func__, [&] {
      const std::shared_ptr<Context> found = FindContext(context);
      if (!found) return;
      std::string folder = found->rulesFolder;
      // The context's own folder wins. It is const and can be read without a lock, unlike the
      // shared fallback.
      if (folder.empty()) {
        // The inner scope releases contextsMutex before battleMutex is taken, so a slow load does
        // not block lookups and the two locks are not nested.
        std::lock_guard lock(contextsMutex);
        folder = clientRulesFolder;
      }
      std::lock_guard lock(found->battleMutex);
      isDone = found->battle.LoadRules(folder);
    });
  }
  return isDone;
}

// Like the other setup functions, this waits for a running step to end and silently does nothing
// if the context is unknown.
void LibraryCombatStateManagerSetRandomSeed(std::int32_t context, std::uint32_t seed) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.SetRandomSeed(seed); });
}

void LibraryCombatStateManagerSetConfig(std::int32_t context, std::uint32_t config) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.SetConfig(config); });
}

void LibraryCombatStateManagerEnableEnergy(std::int32_t context, std::int32_t enable) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.EnableEnergy(enable != 0); });
}

// Accepted without any effect, as is the formation spacing below.
void LibraryCombatStateManagerEnableDebugEnergy(std::int32_t, std::int32_t) {}
void LibraryCombatStateManagerSetFormationSpacing(std::int32_t, float) {}

// ---- Players

void LibraryPlayerManagerAddPlayer(std::int32_t context, std::uint32_t, std::int32_t type, std::int32_t side) {
  // The unsigned argument is ignored; only the type and side reach the battle.
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.AddPlayer(type, side); });
}

void LibraryPlayerManagerInitLoadout(std::int32_t context, std::int32_t player, std::int32_t, std::int32_t handSize,
                                     const char* loadout, std::int32_t randomize) {
  WithLockedBattle(__func__, context,
                   [&](Battle& battle) { battle.InitLoadout(player, handSize, TextOf(loadout), randomize != 0); });
}

void LibraryPlayerManagerInitBuffs(std::int32_t context, std::int32_t player, const char* buffs, const char*) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.InitBuffs(player, TextOf(buffs)); });
}

void LibraryPlayerManagerSetEnergyRateMultiplier(std::int32_t context, std::int32_t player, float multiplier) {
  // Uses Execute, so the call does not wait for battleMutex, even if a step is running.
  Execute(__func__, context, [&](Battle& battle) { battle.SetEnergyRateMultiplier(player, multiplier); });
}

void LibraryPlayerManagerSetCommander(std::int32_t context, std::int32_t player, const char* layout,
                                      const char* baseLayout, std::int32_t commanderLevel, std::int32_t gateLevel) {
  WithLockedBattle(__func__, context, [&](Battle& battle) {
    battle.SetCommander(player, TextOf(layout), TextOf(baseLayout), commanderLevel, gateLevel);
  });
}

void LibraryPlayerManagerPostInitPlayer(std::int32_t, std::int32_t) {}

void LibraryPlayerManagerSetImmortal(std::int32_t context, std::int32_t player, std::int32_t) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.SetImmortal(player); });
}

void LibraryPlayerManagerSetPersistentBuildingState(std::int32_t context, std::int32_t player, std::int32_t building,
                                                    std::int32_t state) {
  WithLockedBattle(__func__, context,
                   [&](Battle& battle) { battle.SetPersistentBuildingState(player, building, state); });
}

void LibraryPlayerManagerSetPersistentBuildingHealth(std::int32_t context, std::int32_t player, std::int32_t building,
                                                     float health) {
  WithLockedBattle(__func__, context,
                   [&](Battle& battle) { battle.SetPersistentBuildingHealth(player, building, health); });
}

void LibraryPlayerManagerReplacePlayer(std::int32_t context, std::uint32_t, std::int32_t player, std::int32_t type,
                                       std::int32_t frame) {
  Execute(__func__, context, [&](Battle& battle) { battle.ReplacePlayer(player, type, frame); });
}

float LibraryPlayerManagerGetEnergy(std::int32_t context, std::int32_t player) {
  // Returns 0 for an unknown context, which a caller can't tell from a player without energy.
  return Query(__func__, context, [&](Battle& battle) { return battle.Energy(player); });
}

void LibraryPlayerManagerSetEnergy(std::int32_t context, std::int32_t player, float energy) {
  Execute(__func__, context, [&](Battle& battle) { battle.SetEnergy(player, energy); });
}

void LibraryPlayerManagerPausePlayer(std::int32_t context, std::int32_t player, std::int32_t pause) {
  Execute(__func__, context, [&](Battle& battle) { battle.PausePlayer(player, pause != 0); });
}

void LibraryPlayerManagerReplaceLoadout(std::int32_t context, std::int32_t player, std::int32_t deckIndex,
                                        const char* loadout) {
  Execute(__func__, context, [&](Battle& battle) { battle.ReplaceLoadout(player, deckIndex, TextOf(loadout)); });
}

void LibraryPlayerManagerGetAIDebug(std::int32_t context, std::int32_t player, std::int32_t size, char* text) {
  // The value that Query returns lives until the end of this statement, long enough for CopyText
  // to read from it.
  CopyText(Query(__func__, context, [&](Battle& battle) { return battle.DescribeComputer(player); }), text, size);
}

// ---- Steps

void SimTicker_LogicContextProcess(std::int32_t context, float, WylCombatSim::SimLogicStruct* frame,
                                   WylCombatSim::FablerInfo* fabler) {
  if (!frame || !fabler) return;
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.Process(*frame, *fabler); });
}

void SimTicker_LogicContextProcessD(std::int32_t context, float dt, WylCombatSim::SimLogicStruct* frame,
                                    WylCombatSim::FablerInfo* fabler, WylCombatSim::SimLogicStructDebug*) {
  // The debug record is neither read nor written.
  SimTicker_LogicContextProcess(context, dt, frame, fabler);
}

void SimTicker_PauseLogic(std::int32_t context, std::int32_t pause) {
  Execute(__func__, context, [&](Battle& battle) { battle.SetPaused(pause != 0); });
}

std::int32_t SimTicker_IsLogicPaused(std::int32_t context) {
  return Query(__func__, context, [](Battle& battle) { return battle.IsPaused(); });
}

// A client can pass a record to these functions to check that it comes back unchanged.
void SimTicker_TestSimLogicStruct(std::int32_t, WylCombatSim::SimLogicStruct*) {}
void SimTicker_TestFablerInfo(std::int32_t, WylCombatSim::FablerInfo*) {}
void SimTicker_TestSimLogicStructDebug(std::int32_t, WylCombatSim::SimLogicStructDebug*) {}

// ---- Deployment

std::int32_t LibrarySimValidForDeploy(std::int32_t context, std::int32_t player, std::int32_t slot,
                                      const Vec3* position) {
  // The null check comes first, and && then keeps the lambda from dereferencing the position.
  return position &&
         Query(__func__, context, [&](Battle& battle) { return battle.IsValidForDeploy(player, slot, *position); });
}

std::int32_t LibrarySimHandleTapInput(std::int32_t context, std::int32_t slot, const Vec3* position,
                                      std::int32_t player, std::int32_t frame) {
  return position &&
         Query(__func__, context, [&](Battle& battle) { return battle.Deploy(player, slot, *position, frame); });
}

std::int32_t LibrarySimDebugDeployInput(std::int32_t context, std::uint32_t unit, const Vec3* position,
                                        std::int32_t level, std::int32_t player, std::int32_t frame) {
  return position && Query(__func__, context, [&](Battle& battle) {
           // Negative frames are raised to 0, so -1 arrives as 0.
           return battle.DebugDeploy(player, unit, level, *position, std::max(frame, 0));
         });
}

std::int32_t LibrarySimGetDeployPreview(std::int32_t context, Vec3* positions, std::int32_t* willCover,
                                        Vec3* fixedPosition, const Vec3* position, std::int32_t slot,
                                        std::int32_t squadSize, std::int32_t player) {
  if (!position || !fixedPosition) return 0;
  // Without an array of positions, or with a squad size of 0 or less, both spans are empty and
  // only the fixed position can be filled in.
  const std::size_t count = positions && squadSize > 0 ? static_cast<std::size_t>(squadSize) : 0;
  return Query(__func__, context, [&](Battle& battle) {
    return battle.GetDeployPreview(player, slot, *position, {positions, count}, *fixedPosition,
                                   {willCover, willCover ? count : 0});
  });
}

std::int32_t LibrarySimGetDeployThreats(std::int32_t context, std::uint64_t* threats, std::int32_t maxCount,
                                        const Vec3* position, std::int32_t slot, std::int32_t player) {
  if (!threats || maxCount <= 0 || !position) return 0;
  const std::vector<std::uint64_t> found = Query(__func__, context, [&](Battle& battle) {
    // The limit has to be kept by GetDeployThreats, since the copy below writes everything it
    // returns.
    return battle.GetDeployThreats(player, slot, *position, static_cast<std::size_t>(maxCount));
  });
  std::copy(found.begin(), found.end(), threats);
  return static_cast<std::int32_t>(found.size());
}

void LibrarySimSetShowCoverPotential(std::int32_t, std::int32_t, std::int32_t, std::int32_t) {}
void LibrarySimEnablePreview(std::int32_t, std::int32_t, std::int32_t, std::int32_t) {}

void LibrarySimKillBuilding(std::int32_t context, std::int32_t player) {
  Execute(__func__, context, [&](Battle& battle) { battle.KillBuilding(player); });
}

// ---- Maps

void LibraryMapManagerSetMapName(std::int32_t context, const char* name) {
  WithLockedBattle(__func__, context, [&](Battle& battle) { battle.SetMapName(TextOf(name)); });
}

void LibrarySimGetGridDims(std::int32_t context, std::int32_t* width, std::int32_t* height) {
  const auto grid = Query(__func__, context, [](Battle& battle) { return battle.GetGrid(); });
  // Zeros are written when there is no grid, so the caller does not go on with old values.
  if (width) *width = grid ? grid->width : 0;
  if (height) *height = grid ? grid->height : 0;
}

std::int32_t LibrarySimGetGridMapData(std::int32_t context, float* offsetX, float* offsetZ, float* precision,
                                      std::int32_t* cells, std::int32_t maxCount) {
  const auto grid = Query(__func__, context, [](Battle& battle) { return battle.GetGrid(); });
  if (!grid || !offsetX || !offsetZ || !precision) return 0;
  *offsetX = grid->offsetX;
  *offsetZ = grid->offsetZ;
  *precision = grid->precision;
  // Without an array, or with a limit of 0 or less, the count is 0 and the copy touches nothing,
  // but the offsets and precision have been filled in by then. The result is the number of cells
  // copied, not the size of the grid: 500 cells with a limit of 200 return 200.
  const std::size_t count =
      cells && maxCount > 0 ? std::min(grid->cells.size(), static_cast<std::size_t>(maxCount)) : 0;
  std::copy_n(grid->cells.begin(), count, cells);
  return static_cast<std::int32_t>(count);
}

// ---- Paths on a grid without a battle

std::int32_t LibrarySimSetMapData(std::int32_t width, std::int32_t height, float offsetX, float offsetZ,
                                  float precision, const std::int32_t* cells) {
  std::int32_t isAccepted = 0;
  Safely(__func__, [&] {
    TestGrid grid{.width = width,
                  .height = height,
                  .offset = {ToFixed(double{offsetX}), ToFixed(double{offsetZ})},
                  .precision = ToFixed(double{precision})};
    // The edges are checked before they are multiplied, which bounds the product. Cells are
    // expected row by row, width * height of them.
    if (cells && width > 0 && height > 0 && width <= Map::kMaxEdge && height <= Map::kMaxEdge) {
      grid.cells.assign(cells, cells + width * height);
      isAccepted = 1;
    }
    std::lock_guard lock(testGridMutex);
    // Replaces the old grid even if the new one was rejected, which leaves no cells to search. The
    // assignment also drops the cached map, which belonged to the old cells.
    testGrid = std::move(grid);
  });
  return isAccepted;
}

std::int32_t LibrarySimGetMapData(std::int32_t, std::int32_t, std::int32_t* cells, std::int32_t maxCount) {
  std::lock_guard lock(testGridMutex);
  // Returns the cells as they were set, not as a search with flags saw them.
  const std::size_t count =
      cells && maxCount > 0 ? std::min(testGrid.cells.size(), static_cast<std::size_t>(maxCount)) : 0;
  std::copy_n(testGrid.cells.begin(), count, cells);
  return static_cast<std::int32_t>(count);
}

std::int32_t LibrarySimGetNeighbors(std::int32_t row, std::int32_t column, std::int32_t* cells, std::int32_t maxCount) {
  std::int32_t count = 0;
  Safely(__func__, [&] {
    std::lock_guard lock(testGridMutex);
    // Flags of 0 use the cells as they are, whatever flags the last path used.
    const Map* map = testGrid.FindOrCreateMap(/*flags=*/0);
    if (!map || !cells || row < 0 || column < 0 || row >= testGrid.height || column >= testGrid.width) return;
    // Cells are numbered row by row: in a grid 10 wide, row 2 and column 3 give 23, and the
    // division and remainder below turn 23 back into 2 and 3.
    for (const int neighbor : map->Neighbors(row * testGrid.width + column)) {
      // The limit counts neighbors, not numbers. Each neighbor takes a row and a column, so the
      // array needs room for twice the limit.
      if (count >= maxCount) break;
      cells[2 * count] = neighbor / testGrid.width;
      cells[2 * count + 1] = neighbor % testGrid.width;
      ++count;
    }
  });
  return count;
}

std::int32_t LibrarySimGetPath(const Vec3* from, const Vec3* to, Vec3* path, std::int32_t maxCount,
                               std::int32_t pathFlags, std::int32_t smooth) {
  std::int32_t count = 0;
  Safely(__func__, [&] {
    std::lock_guard lock(testGridMutex);
    Map* map = testGrid.FindOrCreateMap(pathFlags);
    if (!map || !from || !to || !path) return;
    // Paths run on the ground plane of x and z; the height is ignored here and returned as 0.
    const Point start = {ToFixed(double{from->x}), ToFixed(double{from->z})};
    const Point end = {ToFixed(double{to->x}), ToFixed(double{to->z})};
    for (const Point& point : map->FindPath(start, end, smooth != 0)) {
      // A longer path is cut off at the limit, so a result equal to the limit may not reach the
      // end.
      if (count >= maxCount) break;
      path[count++] = {static_cast<float>(point.x) / kOne, 0, static_cast<float>(point.z) / kOne};
    }
  });
  return count;
}

std::int32_t LibrarySimGetVectors(const char*, Vec3*, std::int32_t) { return 0; }  // there are no vectors to show

std::uint64_t LibrarySimStateHash(std::int32_t context) {
  std::uint64_t hash = 0;
  // Takes the lock so that the hash does not see a state that a step has changed only in part. An
  // unknown context gives 0.
  WithLockedBattle(__func__, context, [&](Battle& battle) { hash = battle.Hash(); });
  return hash;
}

}  // extern "C"

}  // namespace Simulation
