#pragma once

#include <cstdint>

#include "client/core/simulation/DebugRecord.h"
#include "client/core/simulation/FrameRecord.h"

// The functions of the simulation library, shared by its callers, which look them up by name, and its implementations.
// `context` is the number that LibrarySimContextSpinUp returned. Flags are passed as 0 or 1; any nonzero result means
// true. Strings are null-terminated, may be null, and are not kept after the call. A buffer for a string that the
// library writes has room for `size` characters and the terminating null.
extern "C" {

// ---- The library
void LibraryChassisGetAiLibVer(char* version, std::int32_t size);
void LibraryChassisStartup(const char* clientMode, const char* bootConfigs, const char* startupParams);
void LibraryChassisShutdown();
std::int32_t LibraryChassis_PROF_BorderCross();
std::int32_t LibraryChassis_DIAG_VerifyHashing(const char* text, std::uint32_t hash);
std::int32_t LibraryChassis_DIAG_VerifyLogicFrameSizes(std::int32_t size, std::int32_t* difference,
                                                       std::int32_t sizeDebug, std::int32_t* differenceDebug);

void WylLogging_SetLoggingCallback(void (*callback)(std::int32_t severity, const char* message, std::int32_t length));
void WylLogging_SetDebugLevel(std::int32_t level);

void AppFlowEventRelay(std::int32_t event);
void GameFlowEventRelay(std::int32_t event);
void SceneFlowEventRelay(std::int32_t event);

// ---- Contexts
// The client passes null for both strings; a server passes the folder of its rules as `rubricConfigPath`.
std::int32_t LibrarySimContextSpinUp(std::int32_t type, const char* rubricConfigSetName, const char* rubricConfigPath);
void LibrarySimContextSpinDown(std::int32_t context);
std::int32_t LibraryInit(std::int32_t context, std::int32_t stage);  // stages 1 to 4; after false, start over later

void LibraryCombatStateManagerSetRandomSeed(std::int32_t context, std::uint32_t seed);
void LibraryCombatStateManagerSetConfig(std::int32_t context, std::uint32_t config);
void LibraryCombatStateManagerEnableEnergy(std::int32_t context, std::int32_t enable);
void LibraryCombatStateManagerEnableDebugEnergy(std::int32_t context, std::int32_t enable);
void LibraryCombatStateManagerSetFormationSpacing(std::int32_t context, float spacing);

// ---- Players
void LibraryPlayerManagerAddPlayer(std::int32_t context, std::uint32_t team, std::int32_t type, std::int32_t side);
void LibraryPlayerManagerInitLoadout(std::int32_t context, std::int32_t player, std::int32_t aiType,
                                     std::int32_t handSize, const char* loadout, std::int32_t randomize);
void LibraryPlayerManagerInitBuffs(std::int32_t context, std::int32_t player, const char* buffs,
                                   const char* simplifiedBuffs);
void LibraryPlayerManagerSetEnergyRateMultiplier(std::int32_t context, std::int32_t player, float multiplier);
void LibraryPlayerManagerSetCommander(std::int32_t context, std::int32_t player, const char* layout,
                                      const char* baseLayout, std::int32_t commanderLevel, std::int32_t gateLevel);
void LibraryPlayerManagerPostInitPlayer(std::int32_t context, std::int32_t player);
void LibraryPlayerManagerSetImmortal(std::int32_t context, std::int32_t player, std::int32_t frame);
void LibraryPlayerManagerSetPersistentBuildingState(std::int32_t context, std::int32_t player, std::int32_t building,
                                                    std::int32_t state);
void LibraryPlayerManagerSetPersistentBuildingHealth(std::int32_t context, std::int32_t player, std::int32_t building,
                                                     float health);
void LibraryPlayerManagerReplacePlayer(std::int32_t context, std::uint32_t team, std::int32_t player, std::int32_t type,
                                       std::int32_t frame);
float LibraryPlayerManagerGetEnergy(std::int32_t context, std::int32_t player);
void LibraryPlayerManagerSetEnergy(std::int32_t context, std::int32_t player, float energy);
void LibraryPlayerManagerPausePlayer(std::int32_t context, std::int32_t player, std::int32_t pause);
void LibraryPlayerManagerReplaceLoadout(std::int32_t context, std::int32_t player, std::int32_t deckIndex,
                                        const char* loadout);
void LibraryPlayerManagerGetAIDebug(std::int32_t context, std::int32_t player, std::int32_t size, char* text);

// ---- Steps
void SimTicker_LogicContextProcess(std::int32_t context, float dt, WylCombatSim::SimLogicStruct* frame,
                                   WylCombatSim::FablerInfo* fabler);
void SimTicker_LogicContextProcessD(std::int32_t context, float dt, WylCombatSim::SimLogicStruct* frame,
                                    WylCombatSim::FablerInfo* fabler, WylCombatSim::SimLogicStructDebug* frameDebug);
void SimTicker_PauseLogic(std::int32_t context, std::int32_t pause);
std::int32_t SimTicker_IsLogicPaused(std::int32_t context);
void SimTicker_TestSimLogicStruct(std::int32_t context, WylCombatSim::SimLogicStruct* frame);
void SimTicker_TestFablerInfo(std::int32_t context, WylCombatSim::FablerInfo* fabler);
void SimTicker_TestSimLogicStructDebug(std::int32_t context, WylCombatSim::SimLogicStructDebug* frameDebug);

// ---- Deployment
// Returns above 0 if the card can be played at that position.
std::int32_t LibrarySimValidForDeploy(std::int32_t context, std::int32_t player, std::int32_t slot,
                                      const Vec3* position);
// Plays a card. Returns above 0 if the arguments are valid.
std::int32_t LibrarySimHandleTapInput(std::int32_t context, std::int32_t slot, const Vec3* position,
                                      std::int32_t player, std::int32_t frame);
// Puts a unit on the field without playing a card. Returns above 0 if the arguments are valid.
std::int32_t LibrarySimDebugDeployInput(std::int32_t context, std::uint32_t unit, const Vec3* position,
                                        std::int32_t level, std::int32_t player, std::int32_t frame);
// Writes the positions of up to `squadSize` units of a card, whether each would take cover, and the nearest position
// where the card can be played. Returns 1 if the slot holds a card.
std::int32_t LibrarySimGetDeployPreview(std::int32_t context, Vec3* positions, std::int32_t* willCover,
                                        Vec3* fixedPosition, const Vec3* position, std::int32_t slot,
                                        std::int32_t squadSize, std::int32_t player);
// Writes the ids of up to `maxCount` enemies that could hit the units of a card played at `position`, and returns their
// number.
std::int32_t LibrarySimGetDeployThreats(std::int32_t context, std::uint64_t* threats, std::int32_t maxCount,
                                        const Vec3* position, std::int32_t slot, std::int32_t player);
void LibrarySimSetShowCoverPotential(std::int32_t context, std::int32_t slot, std::int32_t player, std::int32_t show);
void LibrarySimEnablePreview(std::int32_t context, std::int32_t slot, std::int32_t player, std::int32_t enable);
void LibrarySimKillBuilding(std::int32_t context, std::int32_t player);

// ---- Maps
void LibraryMapManagerSetMapName(std::int32_t context, const char* name);
void LibrarySimGetGridDims(std::int32_t context, std::int32_t* width, std::int32_t* height);
// Writes up to `maxCount` cells, row by row. Each holds bits of ePathFlags.
std::int32_t LibrarySimGetGridMapData(std::int32_t context, float* offsetX, float* offsetZ, float* precision,
                                      std::int32_t* cells, std::int32_t maxCount);

// ---- Experiments with pathfinding, on a separate grid
std::int32_t LibrarySimSetMapData(std::int32_t width, std::int32_t height, float offsetX, float offsetZ,
                                  float precision, const std::int32_t* cells);
std::int32_t LibrarySimGetMapData(std::int32_t width, std::int32_t height, std::int32_t* cells, std::int32_t maxCount);
std::int32_t LibrarySimGetNeighbors(std::int32_t row, std::int32_t column, std::int32_t* cells, std::int32_t maxCount);
std::int32_t LibrarySimGetPath(const Vec3* from, const Vec3* to, Vec3* path, std::int32_t maxCount,
                               std::int32_t pathFlags, std::int32_t smooth);
std::int32_t LibrarySimGetVectors(const char* name, Vec3* vectors, std::int32_t maxCount);

// Returns the same value on every machine that simulates the same battle.
std::uint64_t LibrarySimStateHash(std::int32_t context);

}  // extern "C"
