/*
 * Keeps map pins in place over their hexes while the camera moves. Render() creates the pins,
 * ComponentDidUpdate() pairs their objects with world positions, and UpdatePinPositions() projects
 * those to the UI on late updates without rendering again.
 */
#include "client/social/bookmarks/BookmarkOverlay.h"

#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/ui/view/Updaters.h"
#include "engine/core/SetIfChanged.h"

using Hux::Zentro::Bookmark;
using ReactiveViewLayer::ElementPtr;

ElementPtr BookmarkOverlay::Render() {
  constexpr auto kFlags = Flags::PooledUI | Flags::RequiresReference;
  auto root = GetComponentRoot();
  for (const Bookmark& mark : props->bookmarks) {
    const ClientConfig::Bookmark* category = BookmarkUtils::Config().GetById(mark.id);
    if (!category || !category->ShowOnMap) continue;
    // The guid is also the key by which ComponentDidUpdate() finds the pin's object.
    auto pin = root->Add(Prefab(mark.guid, "UI/SharedComponents/Widgets/ui_bookmarkIcon_01_pre", {}, kFlags));
    const auto container = pin->Add(Bind("Container", GOP().SetActive(props->mode == WorldCameraMode::Local)));
    container->Add(Bind("Name", GOP().SetLabelText(mark.name)));
    container->Add(Bind("CategoryIcon", BookmarkUtils::Icon(*category)));
    const auto far = pin->Add(Bind("Strat", GOP().SetActive(props->mode == WorldCameraMode::Strategy)));
    far->Add(Bind("StrategyIcon", BookmarkUtils::Icon(*category)));
  }
  return root;
}

void BookmarkOverlay::ComponentDidMount() {
  // Called by hand so that the first rendering also fills pins_ and places the pins.
  ComponentDidUpdate();
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onLateUpdate = {this,
                                                                               &BookmarkOverlay::UpdatePinPositions};
}

void BookmarkOverlay::ComponentDidUpdate() {
  const engine::Vector3 offset = props->mode == WorldCameraMode::Local ? props->worldOffset : engine::Vector3(0);
  pins_.clear();
  for (const Bookmark& mark : props->bookmarks) {
    // Bookmarks that Render() skipped have no object here and get no entry.
    auto* object = dynamic_cast<engine::SceneObject*>(refs.TryGetRef(mark.guid));
    if (object) pins_.push_back({object, props->getWorldPos({mark.q, mark.r}) + offset});
  }
  // Forgets the last view, so that new pins are placed even if the camera hasn't moved.
  lastViewProjection_ = engine::Matrix(0);
  UpdatePinPositions();
}

void BookmarkOverlay::UpdatePinPositions() {
  const auto& [world, ui] = std::tie(*worldCamera, *uiCamera);
  // Returns before the view is stored, so the pins are still placed once both cameras exist.
  if (!world || !ui || pins_.empty()) return;
  const engine::Matrix viewProjection = world->Projection() * world->WorldToCamera();
  if (!engine::SetIfChanged(lastViewProjection_, viewProjection)) return;
  // The center of the screen, and the vectors from there to its right and top edges.
  const auto onScreen = [&](float x, float y) { return refGameObject->ToLocal(ui->ViewportToWorld({x, y, 0})); };
  const engine::Vector3 center = onScreen(0.5f, 0.5f);
  const engine::Vector3 right = onScreen(1, 0.5f) - center;
  const engine::Vector3 up = onScreen(0.5f, 1) - center;
  for (const Pin& pin : pins_) {
    const engine::Vector4 projected = viewProjection * engine::Vector4(pin.position, 1);
    const bool isAhead = projected.w > 0;  // points behind the camera would appear mirrored
    // Dividing by w gives -1 to 1 across the screen: x = 2 with w = 4 lands halfway from the
    // center to the right edge. Points behind the camera go two half-heights below the center,
    // which is off the screen.
    const engine::Vector3 position =
        isAhead ? center + (right * projected.x + up * projected.y) / projected.w : center - up * 2.0f;
    if (pin.object) pin.object->SetLocalPosition({position.x, position.y, 0});
  }
}
