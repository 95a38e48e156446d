/*
 * Finds a position for a notice by trying heights from the wanted one downward. FindNoticePosition
 * first moves the start below a window's header, then skips candidates that overlap a title of the
 * topmost modal or popup, and rates the others by the number of sample points that the player
 * could tap. The first candidate without such a point ends the search; otherwise the one with the
 * fewest wins. No result is kept between calls, so two notices can get the same position.
 */
#include "client/ui/hud/NoticePosition.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/core/Widget.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/text/Label.h"

using engine::Vector2;

namespace {

struct Rectangle {
  Vector2 center, size;

  // Rectangles that only touch do not overlap. With heights of 60 and 40, centers that are 50
  // apart vertically are far enough from each other, but 49 are not.
  bool Overlaps(const Rectangle& other) const {
    const Vector2 distance = glm::abs(center - other.center);
    const Vector2 minDistance = (size + other.size) / 2.0f;
    return distance.x < minDistance.x && distance.y < minDistance.y;
  }
};

}  // namespace

// Whether the player could tap something here. Ignores wide widgets, because the area around a window also takes taps.
static bool CanBeTapped(Vector2 point) {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  engine::SceneObject* touched = toolkit::HitTest(Vector2(screen.UiToScreenPoint({point, 0}))).object;
  // Counts only handlers on the touched object itself, not one that the lookup finds on another
  // object.
  const auto handles = [touched](const char* method) { return toolkit::FindHandler(method, touched) == touched; };
  if (!touched || !(handles("OnClick") || handles("OnPress"))) return false;
  const auto* widget = touched->Get<toolkit::Widget>();
  return widget && static_cast<float>(widget->Width()) < screen.uiHalfWidth();
}

// Counts points on the edges and the middle line of the notice where the player could tap something, such as a tab.
static int CountTappablePoints(Vector2 center, Vector2 size) {
  constexpr int kColumns = 13;
  int coveredCount = 0;
  for (int i = 0; i < kColumns; ++i) {
    // Runs from the left edge (-0.5) to the right edge (+0.5). For a width of 400, the points are
    // about 33 apart, so a narrower target can lie between two of them. The cast prevents an
    // integer division, which would give 0 for all columns but the last.
    const float x = center.x + size.x * (static_cast<float>(i) / (kColumns - 1) - 0.5f);
    for (const float row : {-0.5f, 0.0f, 0.5f}) coveredCount += CanBeTapped({x, center.y + row * size.y});
  }
  return coveredCount;
}

// Returns where the topmost window shows its titles.
static std::vector<Rectangle> FindTitles() {
  std::vector<Rectangle> titles;
  std::vector<toolkit::Label*> labels;
  if (const Hux::Window* window = WindowBehindNotices()) window->Owner().GetAllInChildren(labels);
  for (toolkit::Label* label : labels) {
    if (label->LabelStyleName() != "screenTitle" || label->Text().empty() || !label->IsShown()) continue;
    // Measured relative to the UI root, to be comparable with the candidates.
    const engine::Bounds text = Hux::UIUtils::GetWidgetBounds(*label, Hux::WindowManager::Instance()->GetUiRoot());
    titles.push_back({Vector2(text.center), Vector2(text.size)});
  }
  return titles;
}

Vector2 FindNoticePosition(Vector2 wanted, Vector2 size) {
  constexpr int kMaxCandidates = 12;
  constexpr float kStep = 24;
  constexpr float kHeaderHeight = 92;  // height of a window's header
  if (MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeaderBar)) {
    wanted.y = std::min(wanted.y, ScreenRatioManager::Instance().Top() - kHeaderHeight - size.y / 2);
  }
  // The lower edge must not leave the screen, but a wanted position that is already lower is kept
  // rather than raised.
  const float lowest = std::min(wanted.y, ScreenRatioManager::Instance().Bottom() + size.y / 2);  // fully on the screen
  // Remains the result if titles rule out all candidates.
  Vector2 bestCenter = wanted;
  const std::vector<Rectangle> titles = FindTitles();
  int leastCovered = std::numeric_limits<int>::max();
  // Twelve steps of 24 reach at most 264 below the start: from 300 down to 36.
  for (int i = 0; i < kMaxCandidates && leastCovered > 0; ++i) {
    const Rectangle candidate{{wanted.x, std::max(lowest, wanted.y - kStep * static_cast<float>(i))}, size};
    if (std::ranges::any_of(titles, [&](const Rectangle& title) { return title.Overlaps(candidate); })) continue;
    const int coveredCount = CountTappablePoints(candidate.center, size);
    // On a tie, the earlier and thus higher candidate stays. This also ignores the repeated ones
    // at the lowest position.
    if (coveredCount >= leastCovered) continue;
    bestCenter = candidate.center;
    leastCovered = coveredCount;
  }
  return bestCenter;
}

const Hux::Window* WindowBehindNotices() {
  // Modals come first. If the top one is not open, an open popup still counts.
  for (const auto& layer : {QueltWindowLayer::Modal(), QueltWindowLayer::Popup()}) {
    const auto topWindow = Hux::WindowManager::Instance()->Peek(layer);
    if (topWindow && topWindow->window && topWindow->window->GetState() == Hux::Window::State::Open)
      return topWindow->window.Get();
  }
  return nullptr;
}
