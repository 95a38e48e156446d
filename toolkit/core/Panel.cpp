/*
 * Keeps the enabled panels, works out what their clip regions leave visible, and runs the update
 * of each frame. DrawAll first refreshes: new widgets are started, then areas and layouts are
 * updated in rounds until nothing moves, and only then are the batches brought up to date. After
 * that the panels are drawn in order, sharing one running queue number. Clip areas are not stored
 * but computed on demand, by recursion through the panels around, each step converting the result
 * to the next panel's space.
 */
#include "toolkit/core/Panel.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/FrameHook.h"
#include "toolkit/core/Batcher.h"
#include "toolkit/core/Layout.h"
#include "toolkit/core/PanelTree.h"
#include "toolkit/core/Root.h"
#include "toolkit/core/TreeOrder.h"

namespace toolkit {

REGISTER_CLASS(Panel, Area);

namespace {

constexpr int kFirstQueue = 3000;
constexpr int kMaxRounds = 16;  // per frame; widgets that are anchored to each other in a circle would never settle

std::vector<Panel*> panels;  // the enabled panels, in drawing order
std::vector<PanelTree> trees;
std::vector<Ref<Widget>> newWidgets;  // enabled, but not started yet

const engine::FrameHook refresh(engine::FrameHook::When::BeforeDrawing, "Panel.DrawAll", [] { Panel::DrawAll(); });

bool IsDrawnFirst(const Panel* a, const Panel* b) {
  if (a->depth != b->depth) return a->depth < b->depth;
  // Sorting needs a comparison that is false for an element and itself, hence the check for the
  // same panel.
  return a != b && ComesBefore(a->Owner(), b->Owner());
}

}  // namespace

Panel::Panel() : batcher_(std::make_unique<Batcher>()) {}
Panel::~Panel() = default;

Panel& Panel::FindOrAdd(SceneObject& object) {
  SceneObject* top = &object;
  for (SceneObject* at = &object; at; at = at->Parent()) {
    if (auto* panel = at->Get<Panel>()) return *panel;
    top = at;
    // The search ends at the object with the root, so a new panel is added there and not above it.
    if (at->Get<Root>()) break;
  }
  return *top->Add<Panel>();
}

void Panel::OnEnable() {
  Area::OnEnable();
  panels.push_back(this);
}

void Panel::OnDisable() {
  std::erase(panels, this);
  widgets_.clear();
}

void Panel::Remember(engine::InitialState& initialState) {
  Area::Remember(initialState);
  initialState.Keep(depth, alpha, baseClipRegion, clipOffset);
}

// ---- The clip region

Vector4 Panel::FinalClipRegion() const { return baseClipRegion + Vector4(clipOffset, 0, 0); }

// Converts center and size to sides: (10, 20, 100, 50) becomes (-40, -5, 60, 45).
static Vector4 RegionSides(const Vector4& region) {
  const Vector2 center(region), half = Vector2(region.z, region.w) * 0.5f;
  return {center - half, center + half};
}

// If the rectangles do not meet, the result is inverted: 0 to 10 and 20 to 30 give 20 to 10. Both
// Shows methods rely on this to report that nothing is visible.
static Vector4 Intersection(const Vector4& a, const Vector4& b) {
  return {glm::max(Vector2(a), Vector2(b)), glm::min(Vector2(a.z, a.w), Vector2(b.z, b.w))};
}

Vector4 Panel::Sides() const {
  // ConstrainButDontClip also takes this path: the panel has the sides of its region although
  // HasClipping is false.
  if (clipping != Clipping::None) return RegionSides(FinalClipRegion());
  const Root* root = Root::Of(Owner());
  if (!root) return Vector4(0);
  return Area::Transformed(root->Sides(), root->Owner().MatrixTo(&Owner()));
}

void Panel::SetSidesInParent(const Vector4& sides) {
  const Vector2 at(Owner().LocalPosition());
  const Vector2 low = Vector2(sides) - at;
  const Vector2 high = Vector2(sides.z, sides.w) - at;
  // Subtracts clipOffset because FinalClipRegion adds it again. With the position at 50 and an
  // offset of 10, sides from 0 to 200 become -50 to 150, stored as center 40 and width 200.
  baseClipRegion = {(low + high) * 0.5f - clipOffset, high - low};
}

void Panel::Scroll(const Vector3& offset) {
  Owner().SetLocalPosition(Owner().LocalPosition() + offset);
  // Moving the object by 30 lowers the offset by 30, so the region stays where it was in the
  // parent's space.
  clipOffset -= Vector2(offset);
}

std::optional<Panel::ClipArea> Panel::OuterClipArea() const {
  const Area* area = ParentArea();
  while (area && !dynamic_cast<const Panel*>(area)) area = area->ParentArea();
  // The cast is valid because the loop above ends only at a panel or at null.
  const auto* panel = static_cast<const Panel*>(area);
  if (!panel) return {};
  // Includes the regions of all panels further out, since TotalClipArea calls OuterClipArea in
  // turn.
  std::optional<ClipArea> clipArea = panel->TotalClipArea();
  if (clipArea) clipArea->sides = Area::Transformed(clipArea->sides, panel->Owner().MatrixTo(&Owner()));
  return clipArea;
}

std::optional<Panel::ClipArea> Panel::TotalClipArea() const {
  std::optional<ClipArea> clipArea = OuterClipArea();
  if (!HasClipping()) return clipArea;
  const Vector4 ownSides = Sides();
  return ClipArea{clipArea ? Intersection(ownSides, clipArea->sides) : ownSides, clipSoftness};
}

bool Panel::Shows(const Vector3& worldPoint) const {
  const std::optional<ClipArea> clipArea = TotalClipArea();
  const Vector3 point = Owner().ToLocal(worldPoint);
  return !clipArea || (point.x >= clipArea->sides.x && point.x <= clipArea->sides.z && point.y >= clipArea->sides.y &&
                       point.y <= clipArea->sides.w);
}

bool Panel::Shows(const Widget& widget) const {
  const std::optional<ClipArea> clipArea = TotalClipArea();
  if (!clipArea) return true;
  const Vector4 widgetSides = Area::Transformed(widget.Sides(), widget.Owner().MatrixTo(&Owner()));
  const Vector4 visibleArea = Intersection(widgetSides, clipArea->sides);
  // Strict, so a widget that only touches the edge of the region does not count as shown.
  return visibleArea.x < visibleArea.z && visibleArea.y < visibleArea.w;
}

Vector4 Panel::ClipArea::Range() const {
  const Vector2 center = Vector2(sides.x + sides.z, sides.y + sides.w) * 0.5f;
  const Vector2 size(sides.z - sides.x, sides.w - sides.y);
  const Vector2 half = glm::max(size * 0.5f, Vector2(0.001f));
  // Scales positions so that the region runs from -1 to 1. For 100 to 300, the center is 200 and
  // half the size 100, which gives an offset of -2 and a factor of 0.01; position 300 then becomes
  // 1. The lower limit on the half size avoids a division by zero for empty regions.
  return {-center / half, 1.0f / half};
}

Vector4 Panel::ClipArea::Args() const {
  const Vector2 half = Vector2(sides.z - sides.x, sides.w - sides.y) * 0.5f;
  // With half a width of 100 and a softness of 20, the steepness is 5: 20 units inside the edge
  // the scaled position is 0.8, and (1 - 0.8) * 5 reaches full alpha. Without softness, a large
  // factor makes the edge practically hard.
  const auto steepness = [](float half, float softness) { return softness > 0 ? half / softness : 1000; };
  return {steepness(half.x, softness.x), steepness(half.y, softness.y), 0, 0};
}

// A zero range maps each position to 0, the middle of the region, so the alpha factor is clamped
// to 1 and nothing is clipped.
static constexpr Vector4 kNoRange(0), kNoArgs(10000, 10000, 0, 0);

Vector4 Panel::ClipRange() const { return HasClipping() ? ClipArea{Sides(), clipSoftness}.Range() : kNoRange; }

Vector4 Panel::ClipArgs() const { return HasClipping() ? ClipArea{Sides(), clipSoftness}.Args() : kNoArgs; }

void Panel::SetClip(engine::PropertyBlock& values) const {
  static const int range0 = engine::Property("_ClipRange0").Id();
  static const int args0 = engine::Property("_ClipArgs0").Id();
  static const int range1 = engine::Property("_ClipRange1").Id();
  static const int args1 = engine::Property("_ClipArgs1").Id();
  // The panels around are already merged into one rectangle, so two pairs of values are enough at
  // any depth of nesting.
  const std::optional<ClipArea> outer = OuterClipArea();
  values.SetVector(range0, ClipRange());
  values.SetVector(args0, ClipArgs());
  values.SetVector(range1, outer ? outer->Range() : kNoRange);
  values.SetVector(args1, outer ? outer->Args() : kNoArgs);
}

// ---- Frame updates

void Panel::StartLater(Widget& widget) {
  if (!widget.HasStarted()) newWidgets.emplace_back(&widget);
}

void Panel::SortAgain() {
  for (PanelTree& tree : trees) tree.Invalidate();
}

void Panel::InvalidateBatches() {
  // Without this, a panel with static widgets would skip its refresh and never get to the stale
  // batches.
  updateOnce = true;
  batcher_->Invalidate();
}

std::size_t Panel::BatchCount() const { return batcher_->Count(); }

int Panel::RenderQueueOf(const Widget& widget) const { return batcher_->QueueOf(widget.snapshot_.batch); }

std::span<Panel* const> Panel::InDrawingOrder() {
  // The depth is a public field that can change at any time, so the order is checked on each call
  // and sorted only if needed.
  if (!std::ranges::is_sorted(panels, IsDrawnFirst)) std::ranges::stable_sort(panels, IsDrawnFirst);
  return panels;
}

const engine::Matrix& Panel::FromWorld() {
  const std::uint32_t version = Owner().PlacementVersion();
  if (version != placementVersion_) {
    placementVersion_ = version;
    fromWorld_ = Owner().WorldToLocal();
  }
  return fromWorld_;
}

// Updates the list of trees: one for each panel without another panel above it.
static void FindTrees() {
  const auto hasTree = [](Panel* panel) {
    return std::ranges::any_of(trees, [panel](const PanelTree& tree) { return tree.Top() == panel; });
  };
  const auto isTop = [](const Panel& panel) {
    for (const SceneObject* at = panel.Owner().Parent(); at; at = at->Parent()) {
      if (const auto* above = at->Get<Panel>(); above && above->IsActiveAndEnabled()) return false;
    }
    return true;
  };
  // Trees that no longer qualify are removed first; the remaining ones are kept, along with their
  // state.
  std::erase_if(trees, [&](const PanelTree& tree) {
    return !tree.Top() || !tree.Top()->IsActiveAndEnabled() || !isTop(*tree.Top());
  });
  for (Panel* panel : panels) {
    if (isTop(*panel) && !hasTree(panel)) trees.emplace_back(*panel);
  }
}

static void StartNewWidgets() {
  // Uses an index because an added widget can move the vector's memory, which would invalidate
  // iterators. The size is read again each time, so added widgets are started in the same pass.
  for (std::size_t i = 0; i < newWidgets.size(); ++i) {  // starting a widget may add others
    Widget* widget = newWidgets[i].Get();
    if (widget) engine::Guarded([&] { return "starting " + widget->ObjectName(); }, [&] { widget->Start(); });
  }
  newWidgets.clear();
}

void Panel::RefreshAll() {
  static bool isRunning = false;
  if (isRunning) return;  // a listener has called this during a refresh
  isRunning = true;
  engine::Guarded("Panel.Refresh", Refresh);
  isRunning = false;
}

void Panel::Refresh() {
  Root::FitAll();
  StartNewWidgets();

  for (int round = 0; round < kMaxRounds; ++round) {
    // Repeated in each round, since the layouts of the previous round may have changed the tree.
    FindTrees();
    bool hasMoved = false;
    // The operator does not short-circuit, so each tree is updated even if an earlier one has
    // moved.
    for (PanelTree& tree : trees) hasMoved |= tree.UpdateAreas();
    // A layout that ran counts as movement, because areas may be anchored to what it placed. The
    // loop therefore ends only after a round without any requests.
    hasMoved |= Layout::LayOutRequested();
    if (!hasMoved) break;
  }
  for (Panel* panel : panels) {
    if (!panel->IsAtRest()) panel->batcher_->Refresh(*panel);
    // Cleared after the refresh, so a request to check static widgets lasts for one refresh.
    panel->updateOnce = false;
  }
}

void Panel::DrawAll() {
  RefreshAll();
  int queue = kFirstQueue;
  // Draw advances the queue, so each panel starts after the last batch of the one before and
  // appears above it.
  for (Panel* panel : InDrawingOrder()) panel->batcher_->Draw(*panel, queue);
}

}  // namespace toolkit
