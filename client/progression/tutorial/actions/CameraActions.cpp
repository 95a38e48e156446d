// Tutorial actions that move the camera, in the home base and on the maps.

#include "client/core/data/StringUtil.h"
#include "client/fx/CurveManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Find.h"

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WorldShared::HexUtils;
using enum HexDir;

// ---- Home base

static void MoveTo(const std::optional<Vector3>& position) {
  // Shared end of most moves in the home base. A missing region or an absent position leaves the
  // camera where it is, so callers can pass the result of a lookup unchecked.
  auto* region = RegionManager::Instance();
  if (region && position) region->MoveToPos(*position);
}

// The value names a type of building, of which the player may have several; the first one in the
// returned order is taken.
static void MoveToBuilding(const StepCall& call) {
  const auto building = FirstOf(LocalBuildingUtils::GetBuildingsOfType(call.value));
  if (building) MoveTo(LocalBuildingUtils::GetBuildingPosition(*building));
}

// Splits the value at commas itself instead of using the parts of the call: "1,2,3" moves to (1,
// 2, 3).
static void MoveCamera(const StepCall& call) {
  const StepCall coordinates{call.store, call.value, Hux::StringUtil::Split(call.value, ',')};
  MoveTo(Vector3(coordinates.Number(0), coordinates.Number(1), coordinates.Number(2)));
}

// Stays put if no building asks for help. ValidateTimerHelp in the flow actions cancels the module
// in the same case.
static void MoveToHelpBuilding(const StepCall&) {
  const auto building = NUEUtils::GetBuildingRequestingHelp();
  if (building) MoveTo(RegionViewUtils::MapPositionForBuilding(*building));
}

// Hands over the object that owns the roost and not a position, so it bypasses the MoveTo helper
// above.
static void GoToSkyreaver(const StepCall& call) {
  if (auto* roost = StepPositions::FindRoost(call.Integer())) RegionManager::Instance()->MoveTo(roost->Owner());
}

// ---- World map

static void Center(std::optional<HexPos> hex, float zoom = -1) {
  // An absent hex sends nothing, which lets callers pass on positions that may not be known.
  // Callers that name no zoom send -1.
  if (hex) Dispatcher::Dispatch(CenterOnHex{*hex, zoom});
}

static void MoveToSSControlPoint(const StepCall& call) {
  // Starts from the centered hex in the store, not from the home base. The single steps alternate
  // between southwest and southeast, so the path runs down in a zigzag instead of drifting far to
  // one side: five rows in total.
  Center(StepPositions::Walk(call.store.centeredHexPos,
                             {{SouthWest, 1}, {SouthEast, 1}, {SouthWest, 1}, {SouthEast, 1}, {SouthWest, 1}}));
}

// The target lies 10 hexes northeast and then 10 east of the home base. If it cannot be
// determined, the camera stays and no callout appears either.
static void GoToMoveBaseHex(const StepCall& call) {
  // One hour (60 * 60), so the callout stays far longer than a step normally takes.
  constexpr float kSeconds = 3600;
  const auto hex = StepPositions::FromHome(call.store, {{NorthEast, 10}, {East, 10}});
  if (!hex) return;
  Center(hex, 0.5f);
  CalloutUI::PointToWorldPos(HexGrid::HexToWorld(*hex), /*rotation=*/0, kSeconds, Vector3(0));
}

static void MoveToNearestSacredSite(const StepCall& call) {
  // The manager runs the query and the context supplies the id of the continent to search, so both
  // are needed.
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  if (!world || !call.store.context) return;
  world->GetEntitiesByType(
      call.store.context->continent().CID(), static_cast<std::int32_t>(WorldShared::EntityType::SacredSite),
      [](const WorldManager::Entities* sites) {
        // min_element returns the end of an empty range, which must not be dereferenced below.
        if (!sites || sites->empty()) return;
        // Read when the callback runs, so distances count from where the camera looks at that
        // moment, not from the home base.
        const HexPos lookAtHex = HexPos::CreateFromHashCode(WorldViewUtils::GetLookAtPositionHash());
        // Of several sites at the same distance the first in the list wins: with distances 7, 3
        // and 3 the second site is chosen.
        const auto nearest = std::ranges::min_element(
            *sites, {}, [lookAtHex](const auto& site) { return HexUtils::GetHexDistance(site->pos.next, lookAtHex); });
        Center((*nearest)->pos.next);
      });
}

// Centers the camera on a node of the alliances' islands, which are not on the world map.
static void CenterOnIsland(const AvE::NodeData* node) {
  // A null node, as when nothing was found, leaves the camera alone.
  if (node) Dispatcher::Dispatch(CenterOnAvEHex{node->pos, -1});
}

// The node type is a template argument, so each use is a plain function that fits into the table.
// It takes the first match in list order and compares no distances.
template <AvE::NodeType type>
static void MoveToFirst(const StepCall&) {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (!instance) return;
  if (const auto* node = engine::Find(instance->nodes, type, &AvE::NodeData::type)) CenterOnIsland(node);
}

// ---- The player's base on the map

static void MoveHome(const StepCall& call, std::optional<float> zoom, float seconds, const engine::Curve& motion = {},
                     const engine::Curve& zooming = {}) {
  // Talks to the camera director directly, because this move has a duration and curves, which the
  // action sent by Center does not carry.
  auto* camera = WorldCameraStore::Instance().CameraDirector();
  // An empty list of steps yields the hex of the home base itself.
  const auto home = StepPositions::FromHome(call.store, {});
  if (!camera || !home) return;
  // Without a zoom the current one is kept. GoToHomebase relies on this and takes half a second,
  // while GoToHomebaseWithZoom goes to zoom 1 in four seconds.
  camera->MoveTo(HexGrid::HexToWorld(*home), zoom.value_or(camera->CurrentZoom()), seconds, motion, zooming);
}

static void GoToHomebaseWithZoom(const StepCall& call) {
  // Happens before the move and does not depend on it: the commanders are shown even if MoveHome
  // finds no camera or no home.
  StepPositions::ShowHiddenCommanders(call.store);
  const CurveManager& curves = CurveManager::Instance();
  MoveHome(call, /*zoom=*/1, /*seconds=*/4, curves.SacredSiteMoveCurve, curves.SacredSiteZoomCurve);
}

StepTable CameraActions() {
  static const StepAction actions[] = {
      {"MoveToLocator", 1, 1, [](const StepCall& call) { MoveTo(LocalBuildingUtils::GetLocatorPosition(call.value)); }},
      {"MoveToBuilding", 1, 1, MoveToBuilding},
      {"MoveToGiver", 1, 1, [](const StepCall& call) { MoveTo(QuestViewUtils::GetGiverPosition(call.value)); }},
      {"MoveCamera", 1, 1, MoveCamera},
      {"MoveToHelpBuilding", 0, 0, MoveToHelpBuilding},
      {"GoToSkyreaver", 1, 1, GoToSkyreaver},

      {"MoveToSSControlPoint", 0, 0, MoveToSSControlPoint},
      {"MoveToBossPos", 0, 0, [](const StepCall& call) { Center(StepPositions::BossPosition(call.store)); }},
      {"MoveToNUEIslandSacredSite", 0, 0,
       [](const StepCall& call) {
         // The steps northeast and northwest cancel each other sideways, so the view centers two
         // rows straight above the site.
         Center(StepPositions::FromSacredSite(call.store, {{NorthEast, 1}, {NorthWest, 1}}), 0.2f);
       }},
      {"GoToSacredSiteAndZoomOut", 0, 0,
       [](const StepCall& call) { Center(StepPositions::FromSacredSite(call.store, {})); }},
      {"GoToIslandOverview", 0, 0,
       [](const StepCall& call) {
         // Same row as the target of GoToMoveBaseHex, but three hexes farther east (13 instead of
         // 10).
         Center(StepPositions::FromHome(call.store, {{NorthEast, 10}, {East, 13}}), 1);
       }},
      {"GoToOtherIslandHex", 0, 0,
       [](const StepCall& call) {
         // Eight rows below the home base, whereas the overview and GoToMoveBaseHex lie ten rows
         // above it.
         Center(StepPositions::FromHome(call.store, {{SouthEast, 8}, {East, 11}}), 0.7f);
       }},
      {"GoToMoveBaseHex", 0, 0, GoToMoveBaseHex},
      {"MoveToNearestSacredSite", 0, 0, MoveToNearestSacredSite},
      {"MoveToAvECombatNode", 0, 0, [](const StepCall&) { CenterOnIsland(AvEUtils::GetNearestCombatNode()); }},
      {"MoveToAvEMiniBoss", 0, 0, MoveToFirst<AvE::NodeType::MiniBoss>},
      {"MoveToAvESupply", 0, 0, MoveToFirst<AvE::NodeType::SupplyCrate>},
      {"GoToHomebaseWithZoom", 0, 0, GoToHomebaseWithZoom},
      {"GoToHomebase", 0, 0, [](const StepCall& call) { MoveHome(call, /*zoom=*/{}, /*seconds=*/0.5f); }},
  };
  return actions;
}
