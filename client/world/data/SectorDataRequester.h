#pragma once

#include <cstddef>
#include <limits>
#include <memory>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/Cog.h"
#include "client/rules/world/SectorData.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/PortalManager.h"

class FloatPlot;

// Fetches and watches the sectors in view, those with the player's own entities, and those that other code observes.
// Updates the continent's caches with the responses. Main thread only.
class SectorDataRequester : public WylCommon::Cog<SectorDataRequester>, public WylApp::IZentroStatusEarlobe {
 public:
  using SectorPos = WorldShared::SectorPos;
  using Sector = std::shared_ptr<WorldShared::SectorData>;
  using Sectors = std::vector<Sector>;
  // Units per second; while the camera is faster, the sectors in view aren't updated.
  static constexpr float kCameraUpdateThreshold = 1000;

  Hux::Action<> onActiveSectorsChanged;
  Hux::Action<const Sector&> onSectorDataUpdated;  // called after the caches have been updated

  float ActiveSectorRefreshPeriod = 0;  // in seconds; SetContext takes both periods from the balance data
  float ObservedSectorRefreshPeriod = 0;
  bool IsEnabled = true;
  // Plots of the developer tools, which get a value for each pushed sector: its age in seconds, and the bytes that the
  // push socket receives per second. Null unless attached.
  std::shared_ptr<FloatPlot> SectorAgePlot, BytesReadPlot;

  void SetContext(std::shared_ptr<ClientContinentContext> newContext);

  // ---- The sectors in view, which are refreshed while the map is open
  void StartRequestingActiveSectors() { SetShouldRequestActiveSectors(true); }
  void StopRequestingActiveSectors() { shouldRequestActiveSectors = false; }
  bool ShouldRequestActiveSectors() const { return shouldRequestActiveSectors; }
  void SetShouldRequestActiveSectors(bool should);
  void OverrideSectorRadius(int radius);  // fixes the radius, so that the zoom no longer changes it
  int ActiveSectorFetchRadius = 1;        // sectors on each side of the central one, set by the zoom; -1: none at all
  const std::vector<SectorPos>& ActiveSectors() const { return activeSectors; }

  // ---- Any sector
  Sector GetSectorData(SectorPos pos) const;  // null if the sector is not known
  void ForceRefresh() { nextFetchTime = kImmediately; }
  void FetchSector(SectorPos pos);  // fetches the sector once, as soon as possible
  void AddObservedSectorRef(SectorPos pos);
  void RemoveObservedSectorRef(SectorPos pos);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;
  void ZENTROSTAT_ZentroHubInitialized() override;

 private:
  static constexpr float kNever = 0, kImmediately = -1;

  struct SectorViewData {
    float lastRequestTime = -std::numeric_limits<float>::infinity();  // in the game's time
    Sector sectorData;
  };
  struct ObservedSectorRef {
    SectorPos pos;
    int count = 1;
  };
  struct SectorRequest {  // what to request for one sector
    bool fetch = false;
    bool watch = false;
  };

  void OnWorldCameraChanged();
  void OnLocalEntitiesReceived(const std::vector<std::shared_ptr<WorldShared::EntityData>>& entities);

  SectorPos GetCenterSector() const;
  void AddSectors(SectorPos center, int radius, std::vector<SectorPos>& sectors) const;
  void UpdateActiveSectors();
  void SetActive(SectorPos pos, bool isActive);
  bool UpdateObservedSectors();  // returns whether they have changed

  bool IsOlderThan(SectorPos pos, float seconds) const;  // whether the last request for the sector is older
  bool ShouldRefreshActiveSectors() const;
  bool ShouldRefresh() const;
  void Fetch();
  void SendRequests();

  void OnComplete(const Sectors* sectors);
  void OnSectorsChanged(const PortalManager::Properties& message, const Sectors& sectors);
  void UpdateSectors(const Sectors& sectors);
  void UpdateSector(const Sector& sector);
  void RemoveArmiesThatCameHome(const WorldShared::SectorData& sector) const;
  void MarkTerrainDirty(SectorPos pos) const;

  int IndexOf(SectorPos pos) const;  // -1 outside the continent, or if there is no continent
  bool IsKnown(SectorPos pos) const { return IndexOf(pos) >= 0; }
  const SectorViewData& ViewOf(SectorPos pos) const { return sectorViewDatas[IndexOf(pos)]; }
  SectorViewData& ViewOf(SectorPos pos) { return sectorViewDatas[IndexOf(pos)]; }
  SectorRequest& RequestFor(SectorPos pos) { return sectorRequests_[IndexOf(pos)]; }

  std::shared_ptr<ClientContinentContext> context;
  std::vector<SectorViewData> sectorViewDatas;  // by sector index
  // Each list has a buffer in which the next version is built, so that frames without changes don't allocate.
  std::vector<SectorPos> activeSectors, activeSectorsBuffer;
  std::vector<SectorPos> observedSectors, observedSectorsBuffer;
  std::vector<ObservedSectorRef> observedSectorRefs;
  std::vector<SectorPos> forceRefreshSectors;
  std::vector<SectorRequest> sectorRequests_;  // by sector index; only used while a request is built
  float nextFetchTime = kNever;
  bool shouldRequestActiveSectors = false;
  bool overrideSectorRadius = false;
};
