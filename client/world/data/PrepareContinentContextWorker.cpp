/*
 * Prepares a continent at startup as a chain of states: configuration, hex types, hex tiers,
 * caches, context. Each call of UpdateUntilDone handles the current state; a download puts it into
 * Waiting, and its callback moves on to the next state or to Error. All progress is in a shared
 * Preparation, to which the callbacks hold weak pointers, so an answer for an abandoned
 * preparation changes nothing.
 */
#include "client/world/data/PrepareContinentContextWorker.h"

#include "client/army/rallies/RallyActions.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxCriticalError.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/PortalManager.h"
#include "client/world/data/SectorDataRequester.h"
#include "client/world/data/WorldActions.h"
#include "client/world/data/WorldManager.h"

using ReactiveViewLayer::Dispatcher;
using WorldShared::ContinentData;

namespace {

constexpr const char* kPreparation = "PrepareContinentContextWorker";  // name in the startup profiler

WylCommon::WylLogger& preparationLog = WylCommon::WylLogger::GetLogger<PrepareContinentContextWorker>();

WorldManager& TheWorldManager() { return *Hux::Zentro::Hub::Find<WorldManager>(); }

bool HasSize(const WorldShared::ContinentProperties& properties) {
  return properties.width > 0 && properties.height > 0 && properties.sectorWidth > 0 && properties.sectorHeight > 0;
}

}  // namespace

// Replaces any earlier Preparation, whose pending callbacks then find their weak pointers expired.
void PrepareContinentContextWorker::Enter() { preparation_ = std::make_shared<Preparation>(); }

// Needs Enter first. Returns true just once, in the call that creates the context; later calls in
// FRAGSTAT_Done return false.
bool PrepareContinentContextWorker::UpdateUntilDone() {
  switch (preparation_->statFragment) {
    case FRAGSTAT_Init: preparation_->statFragment = FRAGSTAT_LoadContinentConfigData; break;
    case FRAGSTAT_LoadContinentConfigData: LoadContinentConfigData(); break;
    case FRAGSTAT_LoadContinentHexTypes:
      LoadMap("FRAGSTAT_LoadContinentHexTypes", &WorldManager::LoadHexTypes, &ContinentData::hexTypes,
              FRAGSTAT_LoadContinentHexTiers);
      break;
    case FRAGSTAT_LoadContinentHexTiers:
      LoadMap("FRAGSTAT_LoadContinentHexTiers", &WorldManager::LoadHexTiers, &ContinentData::hexTiers,
              FRAGSTAT_CreateCache);
      break;
    case FRAGSTAT_CreateCache: CreateCache(); break;
    case FRAGSTAT_CreateContext: CreateContext(); return true;
    case FRAGSTAT_Error:
      // Leaving the error state first means that the message is shown once and not on each update.
      preparation_->statFragment = FRAGSTAT_Waiting;
      WylApp::NoxCriticalError::ShowError("ID_FATAL_ERROR_DOWNLOAD");
      break;
    case FRAGSTAT_Waiting:
    case FRAGSTAT_Done: break;
  }
  return false;
}

void PrepareContinentContextWorker::LoadContinentConfigData() {
  // Set before the load starts, so that a callback that runs at once is not overwritten by
  // Waiting.
  preparation_->statFragment = FRAGSTAT_Waiting;
  preparation_->request.emplace(kPreparation, "FRAGSTAT_LoadContinentConfigData");
  TheWorldManager().LoadContinentConfig(
      TheWorldManager().MapId, [weakPreparation = std::weak_ptr(preparation_)](const auto& loaded) {
        const auto preparation = weakPreparation.lock();
        if (!preparation) return;
        preparation->request.reset();
        // A missing configuration and one with a size of zero or less both end in FRAGSTAT_Error.
        const bool isValid = loaded && HasSize(loaded->properties);
        if (isValid) preparation->continentData = *loaded;
        preparation->statFragment = isValid ? FRAGSTAT_LoadContinentHexTypes : FRAGSTAT_Error;
      });
}

// Shared by both maps: load names the WorldManager method to call, map the field that gets the
// bytes, and next the state after success.
void PrepareContinentContextWorker::LoadMap(const char* request,
                                            void (WorldManager::*load)(const std::string&,
                                                                       Hux::Action<const engine::Bytes&>),
                                            engine::Bytes ContinentData::*map, enFragState next) {
  preparation_->statFragment = FRAGSTAT_Waiting;
  preparation_->request.emplace(kPreparation, request);
  const auto onLoaded = [=, weakPreparation = std::weak_ptr(preparation_)](const engine::Bytes& packed) {
    const auto preparation = weakPreparation.lock();
    if (!preparation) return;
    preparation->request.reset();
    preparation->continentData.*map = packed;
    // Empty bytes count as a failed download.
    preparation->statFragment = packed.empty() ? FRAGSTAT_Error : next;
  };
  (TheWorldManager().*load)(TheWorldManager().MapId, onLoaded);
}

void PrepareContinentContextWorker::CreateCache() {
  const LoadTimeProfiler::Segment segment(kPreparation, "FRAGSTAT_CreateCache");
  const ContinentData& data = preparation_->continentData;
  try {
    const auto hexTypes = std::make_shared<WorldShared::HexTypeMap>(data.hexTypes);
    const auto tiers = std::make_shared<WorldShared::TierMap>(data.hexTiers);
    const auto hasContinentSize = [&](const auto& map) {
      return map.Width() == data.Width() && map.Height() == data.Height();
    };
    // A size mismatch is logged but doesn't stop the preparation; instanced maps are not compared
    // at all.
    if (!data.properties.isInstancedMap && !(hasContinentSize(*hexTypes) && hasContinentSize(*tiers))) {
      preparationLog.Error("ContinentDataMismatch continentData: {0}x{1}, hexTypes: {2}x{3}, tiers: {4}x{5}",
                           data.Width(), data.Height(), hexTypes->Width(), hexTypes->Height(), tiers->Width(),
                           tiers->Height());
    }
    // Handled by the catch below, like an unreadable map.
    if (hexTypes->Width() <= 0 || hexTypes->Height() <= 0) throw std::runtime_error("the continent has no hexes");
    preparation_->continentCaches =
        std::make_unique<ClientContinentCacheCollection>(hexTypes, tiers, data.Width(), data.Height());
    for (const auto& entity : TheWorldManager().GetInitialLocalEntities())
      preparation_->continentCaches->AddOrUpdate(entity);
    // Reached only if nothing above threw, so CreateContext finds complete caches.
    preparation_->statFragment = FRAGSTAT_CreateContext;
  } catch (const std::runtime_error&) {  // the map can't be read
    preparationLog.Error("IOException hexTypes={0} hexTiers={1}", data.hexTypes.size(), data.hexTiers.size());
    preparation_->statFragment = FRAGSTAT_Error;
  }
}

void PrepareContinentContextWorker::CreateContext() {
  const LoadTimeProfiler::Segment segment(kPreparation, "FRAGSTAT_CreateContext");
  // The caches are moved out of the preparation, so this step can run just once for each Enter.
  const auto context = std::make_shared<ClientContinentContext>(TheWorldManager().CID, preparation_->continentData,
                                                                std::move(preparation_->continentCaches));
  // Requester and manager get the context before the dispatch, so that listeners to
  // ContinentContextChanged find it in both.
  SectorDataRequester::GetInstance()->SetContext(context);
  TheWorldManager().SetPrimaryContinentContext(context);
  Dispatcher::Dispatch(ContinentContextChanged{context});
  Dispatcher::Dispatch(SetActiveRallies{TheWorldManager().GetInitialActiveRallyData()});
  // Comes last, so that the context is in place before the server is asked for reports on this
  // continent. Without a connection, the portal keeps the id and sends it later.
  Hux::Zentro::Hub::Find<PortalManager>()->Register(TheWorldManager().CID);
  preparation_->statFragment = FRAGSTAT_Done;
}
