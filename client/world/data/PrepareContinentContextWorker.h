#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/world/data/ClientContinentContext.h"

class WorldManager;

// Gets to know the continent that the player is on, a step at a time: its size and its maps from the backend, then who
// is there. WorldManager has it from then on, and ContinentContextChanged tells everybody.
class PrepareContinentContextWorker {
 public:
  void Enter();
  bool UpdateUntilDone();  // true once, when the continent is known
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
  struct Preparation {  // answers that come when another has begun find it gone
    enFragState statFragment = FRAGSTAT_Init;
    std::optional<LoadTimeProfiler::Segment> request;  // that is under way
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
