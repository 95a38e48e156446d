/*
 * Draws the continent as a square picture with marks on it, and turns taps on it back into hexes.
 * Mounting takes over the HUD, the global touch filter and the map camera's culling mask, and
 * unmounting gives them back. Entities arrive through a callback after mounting and cause another
 * render. Scrolling only changes yPosition; OnUpdate applies it and the zoom to the scene object.
 * Once isLeaving is set, taps and drags are ignored and the picture grows until it is unmounted.
 */
#include "client/world/map/strategy/OverviewTerrainView.h"

#include <algorithm>
#include <limits>

#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkPipOverlay.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/input/WorldTouchActions.h"
#include "client/world/map/strategy/OverviewPipOverlay.h"
#include "client/world/sacred-sites/OverviewSacredSitePipOverlay.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

using engine::Vector2;
using engine::Vector3;
using Hux::Zentro::BookmarkManager;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityType;

namespace {

HexPos CameraHex() {
  const auto* director = WorldCameraStore::Instance().CameraDirector();
  return director ? HexGrid::WorldToHex(director->CurrentLookAtPoint()) : HexPos::Invalid;
}

// The picture's size and the scroll limits both derive from this, so they have to use the same
// units.
Vector2 UISize() {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  return {screen.uiWidth(), screen.uiHeight()};
}
float PictureWidth() { return UISize().x; }

}  // namespace

// Example: at width 1000, q = 125 on a continent 500 hexes wide gives 125 / 500 - 0.5 = -0.25, so
// x = -250. Both axes are scaled to the same width, because the picture is square even if the
// continent is not. OnClick does the reverse and must change along with this.
Vector3 OverviewTerrainView::ViewPosition(const WorldShared::ContinentContext& context, HexPos hex, float width) {
  const auto centeredFraction = [](std::int32_t coordinate, std::int32_t size) {
    // The casts come before the division; dividing the integers would give 0 for every hex inside
    // the continent.
    return static_cast<float>(coordinate) / static_cast<float>(size) - 0.5f;
  };
  const auto& continent = context.continent();
  return {centeredFraction(hex.q, continent.Width()) * width, centeredFraction(hex.r, continent.Height()) * width, -10};
}

ElementPtr OverviewTerrainView::Render() {
  const auto& context = **continentContext;
  const std::string& path = context.continent().OverviewPrefab();
  if (path.empty()) {
    engine::log::Error("No overviewPrefab set for cid={}! Check continentData properties.", context.continent().CID());
  }
  const float width = PictureWidth();
  auto root = GetComponentRoot();
  const auto model = root->Add(Prefab("Model", path, GOP().SetLocalPosition({0, 0, 0})));
  model->Add(Bind("Terrain", GOP().SetWidgetSize(static_cast<int>(width), static_cast<int>(width))));
  model->Add(OverviewPipOverlay::CameraElement(context, CameraHex(), width));
  for (const bool isOwn : {false, true}) {  // the player's own marks are in front
    for (const auto& entity : entities) {
      // Each entity passes this check in exactly one of the two rounds, so it is marked once.
      if ((entity->uid == LocalPlayerUtils::uid()) != isOwn) continue;
      model->Add(entity->type == EntityType::SacredSite
                     ? Element<OverviewSacredSitePipOverlay>(
                           entity->eid, {.entityData = entity},
                           GOP().SetLocalPosition(ViewPosition(context, entity->pos.next, width)))
                     : OverviewPipOverlay::Element(context, *entity, width));
    }
  }
  const auto* marks = Hux::Zentro::Hub::Find<BookmarkManager>();
  const bool hasMarks =
      marks && AllianceUtils::IsInAlliance() && !FeatureKillManager::IsFeatureHidden(FeatureKillManager::BOOKMARKS);
  // The alliance's own list needs the manager, a membership and the feature switched on; if one is
  // lacking, the static list is used.
  for (const auto& mark : hasMarks ? marks->Get(AllianceUtils::LocalAID()) : BookmarkManager::Bookmarks()) {
    if (const ElementPtr pip = BookmarkPipOverlay::Element(context, mark, width)) model->Add(pip);
  }
  return root;
}

void OverviewTerrainView::ComponentDidMount() {
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll(QueltWindowLayer::Popup());
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Overview);
  Dispatcher::RegisterHandler(this, &OverviewTerrainView::OnStartCameraTransition);
  // Must be read before the next line replaces it, because unmounting restores this value.
  touchFilter = InputManager::GlobalTouchFilter();
  InputManager::SetGlobalTouchFilter({this, &OverviewTerrainView::OverviewFilter});
  if (terrain) {
    auto& listener = toolkit::Listener::Get(*terrain);
    listener.onClick = {this, &OverviewTerrainView::OnClick};
    listener.onDrag = {this, &OverviewTerrainView::OnDrag};
  }
  if (auto* camera = worldCamera->Get()) {  // renders nothing, because the picture covers the ground completely
    savedCullingMask_ = std::exchange(camera->cullingMask, engine::LayerMask{0});
  }
  // Must be set before OnUpdate() runs below. Otherwise the first update would take the initial
  // zero size for a resize and divide by it.
  lastUISize_ = UISize();
  const auto& continent = (*continentContext)->continent();
  // Scrolls opposite to the camera mark's y, which brings the mark to the middle. Example: at
  // width 1000, r = 300 of 400 puts the mark at 250, so the target is -250. On a screen 600 high,
  // ScrollTo limits that to -200.
  ScrollTo(PictureWidth() * (0.5f - static_cast<float>(CameraHex().r) / static_cast<float>(continent.Height())));
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) {
    world->GetEntitiesForOverview(continent.CID(), {this, &OverviewTerrainView::OnEntities});
  }
  Listen(NoxTimeManager::Instance().OnUpdate, &OverviewTerrainView::OnUpdate);
  // Places and scales the picture at once, since zoomPercent starts at 0.
  OnUpdate();
}

void OverviewTerrainView::ComponentWillUnmount() {
  if (auto* camera = worldCamera->Get()) camera->cullingMask = savedCullingMask_;
  InputManager::SetGlobalTouchFilter(touchFilter);
  Dispatcher::UnregisterHandler(this, &OverviewTerrainView::OnStartCameraTransition);
  // The next game mode sets its own HUD, and may have done so already.
  if (!WylGameplay::GameModeCog::IsTransitioning()) NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default);
}

// A null result counts as an empty list, which also removes marks from an earlier result.
void OverviewTerrainView::OnEntities(const Entities* found) {
  entities = found ? *found : Entities();
  MarkDirty();
}

// ---- Touches

// Whether the map camera below the picture gets the input: it gets two fingers, and the mouse wheel, which involves no
// touches. A window that covers the picture keeps both for itself.
bool OverviewTerrainView::OverviewFilter(int, Vector2) {
  const auto* windows = Hux::WindowManager::Instance();
  const bool isCovered = windows && windows->IsCovered(QueltWindowLayer::GameplayOverlay());
  return !isLeaving && !isCovered && engine::input::Touches().size() != 1;
}

void OverviewTerrainView::ScrollTo(float y) {
  // The picture is as high as it is wide, so half of what exceeds the screen can be scrolled each
  // way: 1000 by 600 gives 200. On a screen higher than wide the limit is 0, which keeps the
  // picture centered and the bounds of the clamp in order.
  const float maxOffset = std::max(UISize().x - UISize().y, 0.f) / 2;
  yPosition = std::clamp(y, -maxOffset, maxOffset);
}

void OverviewTerrainView::OnDrag(engine::SceneObject*, Vector2 delta) {
  // Drags without any touch count too, as with a mouse. With two fingers the map camera moves
  // instead.
  if (!isLeaving && engine::input::Touches().size() <= 1) ScrollTo(yPosition + delta.y);
}

HexPos OverviewTerrainView::GetClosest(HexPos tapped, const Entities& entities, HexPos camera, int maxDistance) {
  HexPos closestHex = tapped;
  // One more than the limit, so that a mark exactly at maxDistance still passes the strict
  // comparison. Among equally near marks the first one wins, and the camera, considered last, wins
  // only if it is strictly nearer. Example: with a limit of 3 and marks at distances 4, 3 and 3,
  // the second is chosen.
  int closestDistance = maxDistance + 1;
  const auto consider = [&](HexPos hex) {
    const int distance = WorldShared::HexUtils::GetHexDistance(tapped, hex);
    if (distance >= closestDistance) return;
    closestDistance = distance;
    closestHex = hex;
  };
  for (const auto& entity : entities) consider(entity->pos.next);
  consider(camera);
  return closestHex;
}

void OverviewTerrainView::OnClick(engine::SceneObject* picture) {
  if (isLeaving || engine::input::Touches().size() > 1) return;
  const auto& continent = (*continentContext)->continent();
  // Reverse of ViewPosition: x = -250 at width 1000 and size 500 gives (-0.25 + 0.5) * 500 = 125.
  // The right edge would give 500, so the clamp makes it 499, the last valid coordinate.
  const auto hexCoordinate = [width = PictureWidth()](float coordinate, std::int32_t size) {
    return std::clamp(static_cast<std::int32_t>((coordinate / width + 0.5f) * static_cast<float>(size)), 0, size - 1);
  };
  const Vector2 point = toolkit::CurrentTouch()->PositionIn(*picture);
  const HexPos tapped{hexCoordinate(point.x, continent.Width()), hexCoordinate(point.y, continent.Height())};
  const HexPos target = GetClosest(tapped, entities, CameraHex(),
                                   BalanceDataFacade::Instance().global_values().OverviewMapEntityTapDistance);
  Dispatcher::Dispatch(WorldTouchTapped{{.hexPos = target, .worldPos = HexGrid::HexToWorld(target)}});
}

// ---- Transitions

void OverviewTerrainView::OnStartCameraTransition(const StartCameraTransition& action) {
  if (action.destination != WorldCameraMode::Overview) isLeaving = true;
}

void OverviewTerrainView::OnUpdate() {
  const Vector2 previousUISize = std::exchange(lastUISize_, UISize());
  if (lastUISize_ != previousUISize) {  // the window was resized
    // Keeps the same part of the picture in view: going from width 1000 to 1500 moves an offset of
    // 200 to 300. ScrollTo then applies the limits of the new size.
    ScrollTo(yPosition * lastUISize_.x / previousUISize.x);
    // Picture and marks are laid out for a fixed width in Render(), so they need a new render.
    MarkDirty();
  }
  if (WylGameplay::GameModeCog::IsTransitioning()) isLeaving = true;
  const auto* director = WorldCameraStore::Instance().CameraDirector();
  if (isLeaving) {
    // Adds 1 to the scale per second, starting from the last zoom.
    zoomPercent += engine::time::FrameTime();
  } else if (director && director->CurrentDistance() > 0) {
    // Follows the camera's zoom at 30 percent strength and never falls below 1. Example: a maximum
    // distance of 200 and a current one of 100 give a ratio of 2, so the scale is 2 * 0.3 + 0.7 =
    // 1.3.
    zoomPercent = engine::Lerp(std::max(director->MaxDistance / director->CurrentDistance(), 1.f), 1, 0.7f);
  }
  const Vector3 position(refGameObject->LocalPosition().x, yPosition, refGameObject->LocalPosition().z);
  if (refGameObject->LocalPosition() != position) refGameObject->SetLocalPosition(position);
  if (refGameObject->LocalScale().x != zoomPercent) refGameObject->SetLocalScale(Vector3(zoomPercent));
}
