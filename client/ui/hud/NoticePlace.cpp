/*
 * Finds a place for a notice, preferably one that overlaps no other notice and covers little that
 * the player could tap. FindNoticePlace tries places from the wanted one downwards and lets
 * CountCovered probe those that are free. It records the winner in shownNotices, so that later
 * calls avoid it until its time is up or its screen is gone. WindowBehindNotices stands apart and
 * only looks at the open windows.
 */
#include "client/ui/hud/NoticePlace.h"

#include <algorithm>
#include <array>
#include <limits>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Time.h"
#include "toolkit/core/Widget.h"
#include "toolkit/input/HitTest.h"

using engine::Vector2;

namespace {

struct ShownNotice {
  Vector2 middle{0}, size{0};
  float until = 0;
  engine::Ref<Hux::WindowManager> screen;  // null once the screen is gone, which also ends the notice
  bool Overlaps(Vector2 otherMiddle, Vector2 otherSize) const {
    // Boxes overlap if their middles are closer than half the sum of their sizes on both axes.
    // Widths of 100 and 60 give a reach of 80; at exactly 80 the notices only touch, which is
    // allowed.
    const Vector2 apart = glm::abs(middle - otherMiddle), reach = (size + otherSize) / 2.0f;
    return screen && engine::time::Game() < until && apart.x < reach.x && apart.y < reach.y;
  }
};

}  // namespace

static std::array<ShownNotice, 3> shownNotices;  // indexed by NoticeKind

// Whether the player could tap something here. Ignores wide widgets, as the area around a window also takes taps.
static bool CanBeTapped(Vector2 point) {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  engine::SceneObject* touched = toolkit::HitTest(Vector2(screen.UiToScreenPoint({point, 0}))).object;
  const auto uses = [touched](const char* notice) { return toolkit::FindUseFor(notice, touched) == touched; };
  if (!touched || !(uses("OnClick") || uses("OnPress"))) return false;
  const auto* widget = touched->Get<toolkit::Widget>();
  return widget && static_cast<float>(widget->Width()) < screen.uiHalfWidth();
}

// Counts points on the upper and lower edge of the notice where the player could tap something.
static int CountCovered(Vector2 middle, Vector2 size) {
  constexpr int kColumns = 13;
  int covered = 0;
  for (int i = 0; i < kColumns; ++i) {
    // The factor runs from -0.5 to 0.5, so both corners are probed. With a width of 240, the
    // points are 20 apart.
    const float x = middle.x + size.x * (static_cast<float>(i) / (kColumns - 1) - 0.5f);
    for (const float side : {-0.5f, 0.5f}) covered += CanBeTapped({x, middle.y + side * size.y});
  }
  return covered;
}

Vector2 FindNoticePlace(NoticeKind kind, Vector2 wanted, Vector2 size, float seconds) {
  constexpr int kPlaces = 12;
  constexpr float kStep = 24, kHeader = 92;  // height of a window's header
  const bool hasHeader = MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeaderBar);
  if (hasHeader && kind == NoticeKind::Text) {
    wanted.y = std::min(wanted.y, ScreenRatioManager::Instance().Top() - kHeader - size.y / 2);
  }
  auto& own = shownNotices[static_cast<std::size_t>(kind)];
  // Ends the previous notice of this kind, so that it does not block the place of its own
  // replacement.
  own.until = 0;
  const float lowest = std::min(wanted.y, ScreenRatioManager::Instance().Bottom() + size.y / 2);  // fully on the screen
  Vector2 best = wanted;
  int leastCovered = std::numeric_limits<int>::max();
  for (int i = 0; i < kPlaces && leastCovered > 0; ++i) {
    // The last of the twelve steps lies 264 below the wanted place. Once `lowest` is reached, the
    // candidates repeat and can no longer win.
    const Vector2 candidate(wanted.x, std::max(lowest, wanted.y - kStep * static_cast<float>(i)));
    const bool isTaken =
        std::ranges::any_of(shownNotices, [&](const auto& other) { return other.Overlaps(candidate, size); });
    // A taken place gets a count that cannot win, so `wanted` remains if all are taken. On a tie,
    // the earlier and thus higher place stays.
    const int covered = isTaken ? leastCovered : CountCovered(candidate, size);
    if (covered >= leastCovered) continue;
    best = candidate;
    leastCovered = covered;
  }
  own = {best, size, engine::time::Game() + seconds, Hux::WindowManager::Instance()};
  return best;
}

// Looks at the top window of the modal layer before that of the popup layer. A top window that is
// not in the Open state is passed over, and null means that neither layer has an open one on top.
const void* WindowBehindNotices() {
  for (const auto& layer : {QueltWindowLayer::Modal(), QueltWindowLayer::Popup()}) {
    const auto top = Hux::WindowManager::Instance()->Peek(layer);
    if (top && top->window && top->window->GetState() == Hux::Window::State::Open) return top->window.Get();
  }
  return nullptr;
}
