#pragma once

#include "client/core/simulation/DebugRecord.h"
#include "client/core/simulation/FrameRecord.h"

// The functions of the simulation library, for those who call them by name and for those who write them. `context` is
// the number that LibrarySimContextSpinUp gave. Flags are 0 or 1, and every other result of one is true. Texts end with
// a zero, may be null, and are kept by nobody; a text that the library writes has room for its size and the zero.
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
// The client leaves both texts null; a server names the folder of its rules in the second one.
std::int32_t LibrarySimContextSpinUp(std::int32_t type, const char* rubricConfigSetName, const char* rubricConfigPath);
void LibrarySimContextSpinDown(std::int32_t context);
std::int32_t LibraryInit(std::int32_t context, std::int32_t stage);  // 1 to 4; false: begin again with 1, later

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

// ---- What is deployed. Accepted when the result is above 0
std::int32_t LibrarySimValidForDeploy(std::int32_t context, std::int32_t player, std::int32_t slot,
                                      const Vec3* position);
std::int32_t LibrarySimHandleTapInput(std::int32_t context, std::int32_t slot, const Vec3* position,
                                      std::int32_t player, std::int32_t frame);
std::int32_t LibrarySimDebugDeployInput(std::int32_t context, std::uint32_t unit, const Vec3* position,
                                        std::int32_t level, std::int32_t player, std::int32_t frame);
std::int32_t LibrarySimGetDeployPreview(std::int32_t context, Vec3* positions, std::int32_t* willCover,
                                        Vec3* fixedPosition, const Vec3* position, std::int32_t slot,
                                        std::int32_t squadSize, std::int32_t player);
std::int32_t LibrarySimGetDeployThreats(std::int32_t context, std::uint64_t* threats, std::int32_t most,
                                        const Vec3* position, std::int32_t slot, std::int32_t player);
void LibrarySimSetShowCoverPotential(std::int32_t context, std::int32_t slot, std::int32_t player, std::int32_t show);
void LibrarySimEnablePreview(std::int32_t context, std::int32_t slot, std::int32_t player, std::int32_t enable);
void LibrarySimKillBuilding(std::int32_t context, std::int32_t player);

// ---- Maps. Cells stand row by row and hold bits of ePathFlags
void LibraryMapManagerSetMapName(std::int32_t context, const char* name);
void LibrarySimGetGridDims(std::int32_t context, std::int32_t* width, std::int32_t* height);
std::int32_t LibrarySimGetGridMapData(std::int32_t context, float* offsetX, float* offsetZ, float* precision,
                                      std::int32_t* cells, std::int32_t most);
// A grid of its own, on which ways can be tried.
std::int32_t LibrarySimSetMapData(std::int32_t width, std::int32_t height, float offsetX, float offsetZ,
                                  float precision, const std::int32_t* cells);
std::int32_t LibrarySimGetMapData(std::int32_t width, std::int32_t height, std::int32_t* cells, std::int32_t most);
std::int32_t LibrarySimGetNeighbors(std::int32_t row, std::int32_t column, std::int32_t* cells, std::int32_t most);
std::int32_t LibrarySimGetPath(const Vec3* from, const Vec3* to, Vec3* path, std::int32_t most, std::int32_t pathFlags,
                               std::int32_t smooth);
std::int32_t LibrarySimGetVectors(const char* name, Vec3* vectors, std::int32_t most);

// The same on every machine that fights the same battle.
std::uint64_t LibrarySimStateHash(std::int32_t context);

}  // extern "C"
