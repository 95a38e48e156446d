/*
 * Draws a frame on the ground around a building's cells. ComponentDidMount sizes the frames and
 * arrows once and then takes one of two ways: a fixed cursor is tinted gray and placed at
 * `ghostPos`, while a moveable one registers FollowGhost as its updater and reads the position
 * from BuildingStore. Both place the object through PlaceAt. Size and config are applied only on
 * mounting, so a later change of these properties doesn't resize the cursor.
 */
#include "client/region/scene/GriddedCursorView.h"

#include "client/core/runtime/Util.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionGrid.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/view/Updaters.h"

using engine::Color;
using engine::Vector3;

static constexpr Color COLOR_OUTER_IMMOBILE{0.7f, 0.7f, 0.7f};
static constexpr Color COLOR_OUTER_VALID{0.59607846f, 0.93333334f, 0.6f};
static constexpr Color COLOR_OUTER_INVALID{0.95686275f, 0.2627451f, 0.21176471f};

static void TintCursor(const engine::Ref<engine::Renderer>& part, Color color, float alpha) {
  static const engine::Property tint("_ColorTint");
  // The alpha of the color constants is replaced, so each caller sets the opacity for its part.
  color.a = alpha;
  if (part) part->OwnMaterial()->SetColor(tint, color);
}

static const BuildingConfig* CursorConfig(const GriddedCursorProps& props) {
  return RulesFacade::Instance().GetBuildingConfig(props.buildingConfigId, /*allowInvalid=*/true);
}

void GriddedCursorView::ComponentDidMount() {
  const BuildingConfig* config = CursorConfig(*props);
  if (!config) return refGameObject->SetActive(false);
  constexpr float kCell = RegionViewUtils::WORLD_UNITS_PER_REGION_POS_UNIT;
  // With the root scaled to the size of a cell, the scales and positions of its children count in
  // cells.
  refGameObject->SetLocalScale({kCell, 1, kCell});
  SetFootprintView(*config);
  if (!props->moveable) {
    TintCursor(outerRenderer, COLOR_OUTER_IMMOBILE, 0.2f);
    return FollowBuilding();
  }
  // SetFootprintView must have run before, since FollowGhost tints the renderers found there. The
  // direct call below places the cursor without waiting for the first update.
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onUpdate = {this, &GriddedCursorView::FollowGhost};
  FollowGhost();
}

bool GriddedCursorView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  return newProps.ghostPos != props->ghostPos;
}

// Scales each frame to its size in cells, and centers it: a frame's origin is its lower left corner.
void GriddedCursorView::SetFootprintView(const BuildingConfig& config) {
  constexpr float kArrowDistance = 0.6f;
  const RegionPos size = RegionGrid::SizeOf(config);
  const auto setUpFrame = [&](const char* name, int margin) {
    // A building of 3 by 2 cells with a margin of 1 gets a frame of 5 by 4, moved by -2.5 and -2
    // to center it.
    const Vector3 cells(size.px + 2 * margin, 1, size.py + 2 * margin);
    engine::SceneObject* frame = refGameObject->Find(name);
    // The empty reference is skipped by TintCursor.
    if (!frame) return Renderer();
    frame->SetLocalScale(cells);
    frame->SetLocalPosition({-cells.x / 2, 0, -cells.z / 2});
    return Renderer(Hux::Util::FindComponentUnder<engine::Renderer>(frame, "GridCursor"));
  };
  innerRenderer = setUpFrame("inner", 0);
  outerRenderer = setUpFrame("outer", m_buffer);
  if (innerRenderer && !props->moveable) innerRenderer->Owner().SetActive(false);

  engine::SceneObject* arrows = refGameObject->Find("arrowGroup");
  if (!arrows) return;
  arrows->SetActive(props->moveable);
  // For a width of 4 cells and a margin of 1 this is 2 + 1 + 0.6 = 3.6 cells from the center.
  const float distance = static_cast<float>(size.px) / 2 + static_cast<float>(m_buffer) + kArrowDistance;
  const std::array<std::pair<const char*, Vector3>, 4> offsets = {{{"Arrow", {0, 0, -distance}},
                                                                   {"Arrow180", {0, 0, distance}},
                                                                   {"ArrowNeg90", {distance, 0, 0}},
                                                                   {"Arrow90", {-distance, 0, 0}}}};
  for (std::size_t i = 0; i < offsets.size(); ++i) {
    engine::SceneObject* arrow = arrows->Find(offsets[i].first);
    if (!arrow) continue;
    // The offset is added to the arrow's position in the template, so a second call would push the
    // arrows further out.
    arrow->SetLocalPosition(arrow->LocalPosition() + offsets[i].second);
    arrowArray[i] = Hux::Util::FindComponent<engine::Renderer>(arrow);
  }
}

void GriddedCursorView::SetEncroachedView(bool isEncroached) {
  const Color& color = isEncroached ? COLOR_OUTER_INVALID : COLOR_OUTER_VALID;
  TintCursor(outerRenderer, color, 0.1f);
  TintCursor(innerRenderer, color, 0.5f);
  for (const Renderer& arrow : arrowArray) TintCursor(arrow, color, 1);
}

void GriddedCursorView::FollowBuilding() {
  const BuildingConfig* config = CursorConfig(*props);
  // A moveable cursor ignores `ghostPos`, because FollowGhost places it.
  if (config && !props->moveable) PlaceAt(*config, props->ghostPos);
}

void GriddedCursorView::FollowGhost() {
  const BuildingConfig* config = CursorConfig(*props);
  const RegionPos pos = BuildingStore::Instance().GetState()->ghostedBuildingPos;
  // `shownPos` is empty at first, so the first call places the cursor at any position. Later calls
  // test for encroachment only when the position has changed.
  if (!config || shownPos == pos) return;
  shownPos = pos;
  PlaceAt(*config, pos);
  SetEncroachedView(RegionViewUtils::IsBuildingEncroaching(*config, pos));
}

void GriddedCursorView::PlaceAt(const BuildingConfig& config, RegionPos pos) {
  constexpr float kHeight = 0.15f;
  Vector3 mapPosition = RegionViewUtils::MapPositionForBuilding(config, pos);
  mapPosition.y = kHeight;
  refGameObject->SetPosition(mapPosition);
}
