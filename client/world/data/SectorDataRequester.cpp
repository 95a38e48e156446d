/*
 * Decides on each tick which sectors matter, requests them in batches, and merges the results into
 * the continent's caches. Sectors come from the camera's position, from the player's own entities
 * and from reference counts held by other code. Replies and pushed updates take different
 * entrances but meet in UpdateSectors, where the timestamp decides whether a version is accepted.
 * SetContext must run before anything is requested, because the per-sector state is sized by the
 * continent. nextFetchTime connects the parts: it is either a planned time or one of the markers
 * kNever and kImmediately.
 */
#include "client/world/data/SectorDataRequester.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/devtools/debug/FloatPlot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

using engine::Json;
using Hux::Zentro::Hub;
using WorldShared::ContinentUtils;
using WorldShared::SectorPos;

namespace {

WylCommon::WylLogger& sectorLog() { return WylCommon::WylLogger::GetLogger<SectorDataRequester>(); }

const ClientConfig::Info& ClientConfigInfo() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config);
}

// Rebuilds the table only if it has a null row, so that a table without one isn't copied.
template <class Row>
void DropEmptyRows(Table<Row>& rows) {
  if (std::ranges::all_of(rows, [](const auto& entry) { return entry.row != nullptr; })) return;
  Table<Row> keptRows;
  for (const auto& [id, row] : rows) {
    if (row) keptRows.Add(id, row);
  }
  rows = std::move(keptRows);
}

// Whether the sector is on another continent, such as the one that the player has just left, whose updates may still
// arrive. Only the entities and objects in a sector have the continent's id.
bool IsOfAnotherContinent(const std::string& cid, const WorldShared::SectorData& sector) {
  // Rows may still be null here, because they are dropped only later, in UpdateSector. A row with
  // an empty cid is no evidence, so a sector without any cid counts as belonging to this
  // continent.
  const auto isElsewhere = [&](const auto& entry) {
    return entry.row && !entry.row->cid.empty() && entry.row->cid != cid;
  };
  return std::ranges::any_of(sector.entities, isElsewhere) || std::ranges::any_of(sector.objects, isElsewhere);
}

}  // namespace

void SectorDataRequester::Cog_Finish(WylCommon::CogManager&) {
  if (auto* session = WylApp::NetZentroFusionCog::GetInstance()) session->DetachEarlobe(*this);
  WorldCameraStore::Instance().onChanged -= {this, &SectorDataRequester::OnWorldCameraChanged};
}

void SectorDataRequester::Cog_Prepare(WylCommon::CogManager&) {
  WorldCameraStore::Instance().onChanged += {this, &SectorDataRequester::OnWorldCameraChanged};
  WylApp::NetZentroFusionCog::GetInstance()->AttachEarlobe(*this);
}

// Pushed sectors arrive through this subscription, whereas replies to our own requests go to
// OnComplete.
void SectorDataRequester::ZENTROSTAT_ZentroHubInitialized() {
  Hub::Find<PortalManager>()->Subscribe<Sectors>("sectorsChanged", {this, &SectorDataRequester::OnSectorsChanged});
}

// Starts over with empty sector data, so every sector counts as never requested. The new context
// must not be null, since its sector count is read at once.
void SectorDataRequester::SetContext(std::shared_ptr<ClientContinentContext> newContext) {
  context = std::move(newContext);
  sectorViewDatas.assign(static_cast<std::size_t>(ContinentUtils::GetSectorCount(*context)), {});
  // Positions from the previous continent may lie outside the new one. IndexOf would return -1 for
  // them, and ViewOf and RequestFor use its result as an index without a check.
  for (auto* sectors : {&activeSectors, &observedSectors, &forceRefreshSectors}) {
    std::erase_if(*sectors, [this](SectorPos pos) { return !IsKnown(pos); });
  }
  // Unsubscribing first keeps a single subscription to each event when SetContext runs again for
  // another continent.
  auto& localEntitiesEvent = Hub::Find<WorldManager>()->onLocalEntitiesReceived;
  localEntitiesEvent -= {this, &SectorDataRequester::OnLocalEntitiesReceived};
  localEntitiesEvent += {this, &SectorDataRequester::OnLocalEntitiesReceived};
  auto& registeredEvent = Hub::Find<PortalManager>()->OnRegistered;
  registeredEvent -= {this, &SectorDataRequester::ForceRefresh};
  registeredEvent += {this, &SectorDataRequester::ForceRefresh};
  ActiveSectorRefreshPeriod = ClientConfigInfo().ActiveSectorRefreshPeriod;
  ObservedSectorRefreshPeriod = ClientConfigInfo().ObservedSectorRefreshPeriod;
}

void SectorDataRequester::OnLocalEntitiesReceived(
    const std::vector<std::shared_ptr<WorldShared::EntityData>>& entities) {
  for (const auto& entity : entities) context->caches().AddOrUpdate(entity);
}

// ---- Choosing sectors

void SectorDataRequester::SetShouldRequestActiveSectors(bool should) {
  ForceRefresh();
  shouldRequestActiveSectors = should;
}

void SectorDataRequester::OverrideSectorRadius(int radius) {
  ActiveSectorFetchRadius = radius;
  overrideSectorRadius = true;
}

void SectorDataRequester::OnWorldCameraChanged() {
  if (overrideSectorRadius) return;
  switch (WorldCameraStore::Instance().GetState()->mode) {
    case WorldCameraMode::Local: ActiveSectorFetchRadius = 1; break;
    case WorldCameraMode::Strategy: ActiveSectorFetchRadius = 2; break;
    case WorldCameraMode::Overview: ActiveSectorFetchRadius = -1; break;  // a single picture, which needs no sectors
  }
}

// The request goes out on a later tick, once MinSectorRefreshDelay has passed since the last
// request for the sector. Positions outside the continent are ignored.
void SectorDataRequester::FetchSector(SectorPos pos) {
  if (IsKnown(pos)) forceRefreshSectors.push_back(pos);
}

// References are counted, so each call needs its own RemoveObservedSectorRef. A position outside
// the continent is accepted here and filtered out by AddSectors on each tick.
void SectorDataRequester::AddObservedSectorRef(SectorPos pos) {
  const auto found = std::ranges::find(observedSectorRefs, pos, &ObservedSectorRef::pos);
  if (found == observedSectorRefs.end()) {
    observedSectorRefs.push_back({pos, 1});
  } else {
    ++found->count;
  }
}

void SectorDataRequester::RemoveObservedSectorRef(SectorPos pos) {
  const auto found = std::ranges::find(observedSectorRefs, pos, &ObservedSectorRef::pos);
  if (found != observedSectorRefs.end() && --found->count == 0) observedSectorRefs.erase(found);
}

// Finds the sector in the middle of the screen by casting a ray from the viewport's center to the
// ground. An instanced map uses the sector of the home base instead. Without a camera, a base or a
// hit on the ground the result is Invalid, which leaves no active sectors.
SectorPos SectorDataRequester::GetCenterSector() const {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return SectorPos::Invalid;
  if (context->continent().IsInstancedMap()) {
    const auto home = context->GetHomeBaseEntity();
    return home ? ContinentUtils::HexToSector(*context, home->pos.next) : SectorPos::Invalid;
  }
  engine::Vector3 ground;
  if (!CameraUtils::RayToPlanePosition(camera->ViewportToRay({0.5f, 0.5f}), engine::Plane(), ground)) {
    return SectorPos::Invalid;
  }
  return ContinentUtils::HexToSector(*context, HexGrid::WorldToHex(ground));
}

// Appends the square of sectors around the center: radius 0 gives one sector, 1 up to 9, 2 up to
// 25, and with -1 the loops don't run at all. Skipping duplicates lets several calls collect into
// the same list.
void SectorDataRequester::AddSectors(SectorPos center, int radius, std::vector<SectorPos>& sectors) const {
  for (int y = -radius; y <= radius; ++y) {
    for (int x = -radius; x <= radius; ++x) {
      const SectorPos pos = center + SectorPos{x, y};
      if (IsKnown(pos) && !engine::Contains(sectors, pos)) sectors.push_back(pos);
    }
  }
}

void SectorDataRequester::UpdateActiveSectors() {
  activeSectorsBuffer.clear();
  if (const SectorPos center = GetCenterSector(); center != SectorPos::Invalid) {
    // An instanced map ignores the zoom and has just the home base's sector active.
    AddSectors(center, context->continent().IsInstancedMap() ? 0 : ActiveSectorFetchRadius, activeSectorsBuffer);
  }
  // The order doesn't matter, only which sectors are listed. If {1, 2, 3} becomes {2, 3, 4}, the
  // loops below deactivate 1 and activate 4, and leave 2 and 3 alone.
  if (std::ranges::is_permutation(activeSectors, activeSectorsBuffer)) return;
  for (const SectorPos pos : activeSectors) {
    if (!engine::Contains(activeSectorsBuffer, pos)) SetActive(pos, /*isActive=*/false);
  }
  for (const SectorPos pos : activeSectorsBuffer) {
    if (!engine::Contains(activeSectors, pos)) SetActive(pos, /*isActive=*/true);
  }
  // Swapped only now, because the loops compare the old list with the new one, but before the
  // notification, so that subscribers find the new list in ActiveSectors().
  activeSectors.swap(activeSectorsBuffer);
  engine::NotifyAll("SectorDataRequester.onActiveSectorsChanged", onActiveSectorsChanged);
}

void SectorDataRequester::SetActive(SectorPos pos, bool isActive) {
  // A sector without data has nothing to switch yet; UpdateSector passes the active state along
  // when the data arrives.
  if (const Sector& sector = ViewOf(pos).sectorData) context->caches().SetActive(IndexOf(pos), *sector, isActive);
}

// Rebuilds the list from the positions of the player's entities and the counted references. An
// entity that marches into a new sector therefore changes the list, which makes the tick force a
// fetch.
bool SectorDataRequester::UpdateObservedSectors() {
  observedSectorsBuffer.clear();
  for (const auto& entity : context->LocalEntities()) {
    const HexPos pos = HexGrid::GetClosestHex(*context, *entity);
    AddSectors(ContinentUtils::HexToSector(*context, pos), 0, observedSectorsBuffer);
  }
  for (const ObservedSectorRef& ref : observedSectorRefs) AddSectors(ref.pos, 0, observedSectorsBuffer);
  if (std::ranges::is_permutation(observedSectors, observedSectorsBuffer)) return false;
  observedSectors.swap(observedSectorsBuffer);
  return true;
}

// ---- Requests

void SectorDataRequester::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (!context || !IsEnabled) return;
  const WorldCameraStore& camera = WorldCameraStore::Instance();
  // While the camera moves fast, the previous active sectors stay in place. Without a camera the
  // update still runs and clears them.
  if (!camera.Camera() || camera.CameraSpeed() <= kCameraUpdateThreshold) UpdateActiveSectors();
  // Must come before ShouldRefresh, which reads the marker that ForceRefresh sets.
  if (UpdateObservedSectors()) ForceRefresh();
  const bool isDue = ShouldRefresh();
  const float now = engine::time::Game();
  // If a sector becomes due at 10.0 and the delay is 0.5, the fetch happens on the first tick from
  // 10.5 on. kImmediately is negative, so it skips this branch and passes the time check below at
  // once.
  if (isDue && nextFetchTime == kNever) {
    nextFetchTime = now + ClientConfigInfo().BatchingDelay;  // to include sectors that become due by then
  } else if (!isDue && nextFetchTime > 0) {
    // Nothing is due any more, for example because requests for active sectors were stopped, so
    // the planned fetch is dropped.
    nextFetchTime = kNever;
  }
  if (!isDue || now < nextFetchTime) return;
  Fetch();
  // Reset only after Fetch, which still needs the marker to tell a forced fetch from a planned
  // one.
  nextFetchTime = kNever;
}

bool SectorDataRequester::IsOlderThan(SectorPos pos, float seconds) const {
  // A sector that was never requested has a time of minus infinity and is thus older than any
  // finite period.
  return engine::time::Game() - ViewOf(pos).lastRequestTime > seconds;
}

bool SectorDataRequester::ShouldRefreshActiveSectors() const {
  // One overdue sector is enough; Fetch then requests all active sectors together, which keeps
  // their refresh times aligned.
  return shouldRequestActiveSectors && std::ranges::any_of(activeSectors, [this](SectorPos pos) {
           return IsOlderThan(pos, ActiveSectorRefreshPeriod);
         });
}

bool SectorDataRequester::ShouldRefresh() const {
  const auto isDue = [this](SectorPos pos) { return IsOlderThan(pos, ClientConfigInfo().MinSectorRefreshDelay); };
  // The age of observed sectors isn't considered here: they join a fetch that something else has
  // triggered.
  return nextFetchTime == kImmediately || std::ranges::any_of(forceRefreshSectors, isDue) ||
         ShouldRefreshActiveSectors();
}

void SectorDataRequester::Fetch() {
  const bool isForced = nextFetchTime == kImmediately;
  // Clears the flags of the previous request, so that each sector starts with neither fetch nor
  // watch.
  sectorRequests_.assign(sectorViewDatas.size(), {});
  const auto fetch = [this](SectorPos pos) {
    // Set when the request is built, not when the reply arrives, so a slow reply doesn't cause a
    // second request on the next tick.
    ViewOf(pos).lastRequestTime = engine::time::Game();
    RequestFor(pos).fetch = true;
  };
  std::erase_if(forceRefreshSectors, [&](SectorPos pos) {  // sectors that were requested a moment ago stay listed
    const bool isDue = IsOlderThan(pos, ClientConfigInfo().MinSectorRefreshDelay);
    if (isDue) fetch(pos);
    return isDue;
  });
  if (isForced || ShouldRefreshActiveSectors()) {
    for (const SectorPos pos : activeSectors) {
      fetch(pos);
      RequestFor(pos).watch = true;
    }
  }
  for (const SectorPos pos : observedSectors) {
    if (isForced || IsOlderThan(pos, ObservedSectorRefreshPeriod)) fetch(pos);
    // Watched in every request, even if the data is recent enough not to be fetched again.
    RequestFor(pos).watch = true;
  }
  SendRequests();
}

void SectorDataRequester::SendRequests() {
  Json sectors = Json::List();
  const auto add = [&](bool fetches) {
    for (std::size_t index = 0; index < sectorRequests_.size(); ++index) {
      const SectorRequest& request = sectorRequests_[index];
      if (request.fetch != fetches || !(request.fetch || request.watch)) continue;
      const Sector& cached = sectorViewDatas[index].sectorData;
      // Includes the timestamp of the version we hold, or 0 if there is none. A new sector in view
      // might become {"index": 12, "ts": 0, "fetch": true, "watch": true}.
      Json entry = Json::Table({{"index", index}, {"ts", cached ? cached->ts : 0}});
      if (request.fetch) entry.Set("fetch", /*value=*/true);
      if (request.watch) entry.Set("watch", /*value=*/true);
      sectors.Append(std::move(entry));
    }
  };
  add(/*fetches=*/true);
  // Sectors to fetch are added first, so an empty list here means that only watches are left, and
  // those alone don't justify a message.
  if (sectors.Size() == 0) return;
  add(/*fetches=*/false);
  const Json request = Json::Table(
      {{"type", "cache"}, {"cmd", "sector"}, {"cid", context->continent().CID()}, {"sectors", std::move(sectors)}});
  // The callback holds the context weakly, so a pending request doesn't keep an abandoned
  // continent alive.
  Hub::Find<PortalManager>()->SendRequest<Sectors>(
      PortalManager::MessageWorldRequestSector, request,
      [this, requestedContext = std::weak_ptr(context)](const Sectors* response) {
        if (requestedContext.lock() == context) OnComplete(response);  // else the player has gone to another continent
      });
}

// ---- Responses and updates

void SectorDataRequester::OnComplete(const Sectors* sectors) {
  if (!sectors) return sectorLog().Warn("Sector data was null. Is this an empty continent?");
  UpdateSectors(*sectors);
}

// Unlike a reply, a push isn't tied to the context that asked for it, so sectors of other
// continents are filtered out by their rows. The filter works on a copy of the list, but the
// sector objects themselves are shared.
void SectorDataRequester::OnSectorsChanged(const PortalManager::Properties&, const Sectors& sectors) {
  if (!context || !IsEnabled) return;
  Sectors continentSectors = sectors;
  std::erase_if(continentSectors, [&](const Sector& sector) {
    return sector && IsOfAnotherContinent(context->continent().CID(), *sector);
  });
  for (const Sector& sector : continentSectors) {
    if (!sector) continue;
    // Timestamps are in milliseconds: a sector stamped 2500 ms ago is plotted as 2.5.
    if (SectorAgePlot) SectorAgePlot->Push(static_cast<float>(Hux::Time::NowMS() - sector->ts) / 1000);
    if (BytesReadPlot) BytesReadPlot->Push(static_cast<float>(Hub::Instance()->ProdderManager->BytesPerSecond()));
  }
  UpdateSectors(continentSectors);
}

void SectorDataRequester::UpdateSectors(const Sectors& sectors) {
  for (const Sector& sector : sectors) {
    if (sector) engine::Guarded("SectorDataRequester.UpdateSector", [&] { UpdateSector(sector); });
  }
}

void SectorDataRequester::UpdateSector(const Sector& sector) {
  if (!IsKnown(sector->pos)) return;
  Sector& cached = ViewOf(sector->pos).sectorData;
  // Only a strictly newer version is accepted: if the cached one has timestamp 100, both 100 and
  // 90 are dropped. Replies and pushes may therefore overlap or arrive out of order.
  if (cached && cached->ts >= sector->ts) return;
  // Empty rows must go before the caches and the army check below read the tables.
  DropEmptyRows(sector->entities);
  DropEmptyRows(sector->objects);
  // Stores the new version while keeping the old one alive, because the caches get both. The old
  // one is null the first time a sector is loaded.
  const Sector oldSector = std::exchange(cached, sector);
  const bool isActive = engine::Contains(activeSectors, sector->pos);
  context->caches().Update(*context, oldSector.get(), *sector, isActive);
  RemoveArmiesThatCameHome(*sector);
  MarkTerrainDirty(sector->pos);
  // Comes last, so that subscribers see caches from which the vanished armies are already gone.
  engine::NotifyAll("SectorDataRequester.onSectorDataUpdated", onSectorDataUpdated, sector);
}

// The sector in which a march ends always lists the army, so an army of the player that is missing there no longer
// exists. The caches alone can't tell: perhaps no loaded sector has ever listed it, or one on its way still does.
void SectorDataRequester::RemoveArmiesThatCameHome(const WorldShared::SectorData& sector) const {
  for (const auto& army : context->GetEntitiesOfType(WorldShared::EntityType::Army)) {
    const bool endsHere = ContinentUtils::HexToSector(*context, army->pos.next) == sector.pos;
    // An army that is as new as the sector's data, or newer, is kept: the sector may have been
    // recorded before the army changed.
    if (endsHere && army->ts < sector.ts && !sector.entities.Find(army->eid)) context->caches().Remove(army->eid);
  }
}

// Marking the corners is enough: if the loaded terrain overlaps the sector, it contains one of the sector's corners,
// unless the sector is larger than the terrain.
void SectorDataRequester::MarkTerrainDirty(SectorPos pos) const {
  auto* terrain = TerrainChunkManager::GetInstance();
  if (!terrain) return;
  const HexPos firstHex = ContinentUtils::SectorToHex(*context, pos);
  // The first hex of the diagonal neighbor, so subtracting 1 gives the last hex of this sector. If
  // sectors were 10 by 10 hexes and this one began at {20, 30}, endHex would be {30, 40} and the
  // corners {20, 30}, {29, 30}, {29, 39} and {20, 39}.
  const HexPos endHex = ContinentUtils::SectorToHex(*context, pos + SectorPos{1, 1});
  terrain->MarkDirty(firstHex);
  terrain->MarkDirty({endHex.q - 1, firstHex.r});
  terrain->MarkDirty({endHex.q - 1, endHex.r - 1});
  terrain->MarkDirty({firstHex.q, endHex.r - 1});
}

SectorDataRequester::Sector SectorDataRequester::GetSectorData(SectorPos pos) const {
  // Also null for a sector of the continent whose data hasn't arrived yet.
  return IsKnown(pos) ? ViewOf(pos).sectorData : nullptr;
}

int SectorDataRequester::IndexOf(SectorPos pos) const {
  return context ? ContinentUtils::GetSectorIndex(*context, pos) : -1;
}
