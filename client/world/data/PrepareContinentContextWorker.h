#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/world/data/ClientContinentContext.h"

class WorldManager;

// Prepares the player's continent step by step: fetches its size and its maps from the backend, adds the player's
// entities, passes the result to WorldManager, and dispatches ContinentContextChanged.
class PrepareContinentContextWorker {
 public:
  void Enter();
  bool UpdateUntilDone();  // call it every frame; returns true once, when the continent is ready
  void Exit() { preparation_ = nullptr; }

 private:
  enum enFragState {
    FRAGSTAT_Init,
    FRAGSTAT_LoadContinentConfigData,
    FRAGSTAT_LoadContinentHexTypes,
    FRAGSTAT_LoadContinentHexTiers,
    FRAGSTAT_CreateCache,
    FRAGSTAT_CreateContext,
    FRAGSTAT_Waiting,
    FRAGSTAT_Error,
    FRAGSTAT_Done,
  };
  struct Preparation {  // state of one attempt; a new attempt gets a new object, so late responses have no effect
    enFragState statFragment = FRAGSTAT_Init;
    std::optional<LoadTimeProfiler::Segment> request;  // measures the current request
    WorldShared::ContinentData continentData;
    std::unique_ptr<ClientContinentCacheCollection> continentCaches;
  };
  void LoadContinentConfigData();
  void LoadMap(const char* request, void (WorldManager::*load)(const std::string&, Hux::Action<const engine::Bytes&>),
               engine::Bytes WorldShared::ContinentData::*map, enFragState next);
  void CreateCache();
  void CreateContext();

  std::shared_ptr<Preparation> preparation_;
};
