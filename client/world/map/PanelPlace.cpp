/*
 * Searches for a spot where a panel is on the screen and off the HUD, and tells whether the HUD
 * hides a name on the map. Now takes a snapshot of the usable area and of the rectangles of the
 * visible HUD parts, in pixels. Find tries a fixed list of places against such a snapshot, and For
 * does both for a given panel. IsUnderHUD keeps one snapshot for all its callers and renews it
 * every few frames, which lets FadeName run for many names in every frame.
 */
#include "client/world/map/PanelPlace.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/army/map/ArmySidebarView.h"
#include "client/modes-extra/ave/hud/AvEHUDProgressView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/social/chat/views/MiniChatView.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "toolkit/core/Root.h"

using engine::Rect;
using engine::Vector2;

// Slack in pixels for comparing edges. MoveClear puts a panel exactly against a HUD part, and
// rounding errors must not turn that contact into an overlap.
static constexpr float kRounding = 0.5f;

static bool Overlap(const Rect& one, const Rect& other) {
  return one.x + kRounding < other.x + other.width && other.x + kRounding < one.x + one.width &&
         one.y + kRounding < other.y + other.height && other.y + kRounding < one.y + one.height;
}

// Turns the center of the top edge into a rectangle with its origin at the lower left: top (600,
// 344) and size (460, 196) give x 370 and y 148.
static Rect AreaOf(Vector2 top, Vector2 size) { return {top.x - size.x / 2, top.y - size.y, size.x, size.y}; }

bool PanelPlace::IsFree(Vector2 top, Vector2 size) const {
  const Rect panel = AreaOf(top, size);
  return panel.x >= screen.x - kRounding && panel.x + panel.width <= screen.x + screen.width + kRounding &&
         panel.y >= screen.y - kRounding && panel.y + panel.height <= screen.y + screen.height + kRounding &&
         std::ranges::none_of(taken, [&](const Rect& part) { return Overlap(panel, part); });
}

Vector2 PanelPlace::MoveClear(Vector2 top, Vector2 size) const {
  // Each part is checked once, against the panel as moved so far, and only x changes. The result
  // can still overlap something or leave the screen, which is why Find passes it to IsFree.
  for (const Rect& part : taken) {
    if (!Overlap(AreaOf(top, size), part)) continue;
    // A part in the right half of the screen pushes the panel to the left, and the other way
    // round. For a part at x 1218 and a panel 460 wide, the new center is 1218 - 230 = 988.
    const bool isRight = part.x + part.width / 2 > screen.x + screen.width / 2;
    top.x = isRight ? part.x - size.x / 2 : part.x + part.width + size.x / 2;
  }
  return top;
}

Vector2 PanelPlace::Find(Vector2 position, Vector2 size, float usual) const {
  // Unlike std::clamp, this allows low to exceed high, as happens with a panel larger than the
  // screen. The lower bound then wins, which keeps the left or the bottom edge visible.
  const auto onScreen = [](float wanted, float low, float high) { return std::max(low, std::min(wanted, high)); };
  const float half = size.x / 2, ceiling = screen.y + screen.height;
  const float x = onScreen(position.x, screen.x + half, screen.x + screen.width - half);
  // Near the bottom of the screen, the panel first moves up as far as the menu allows.
  const float below = std::min(position.y - kMenuBelow * unit, std::max(position.y - usual, screen.y + size.y));
  // Centers the panel vertically on the position, as far as the screen allows.
  const float beside = onScreen(position.y + size.y / 2, screen.y + size.y, ceiling);
  // In order of preference: below, above, left and right of the menu. With unit 1, a panel 196
  // high and a position at y 120, the top below would be at most 120 - 88 = 32, which is off the
  // screen, so the top above is tried at 120 + 216 + 196 = 532.
  const Vector2 choices[] = {MoveClear({x, below}, size),
                             MoveClear({x, position.y + kMenuAbove * unit + size.y}, size),
                             {position.x - kMenuBeside * unit - half, beside},
                             {position.x + kMenuBeside * unit + half, beside}};
  const auto* free = std::ranges::find_if(choices, [&](Vector2 top) { return IsFree(top, size); });
  // If nothing is free, staying on the screen matters more than the HUD: the panel goes above the
  // position, and may cover the menu or HUD parts.
  return free != std::end(choices) ? *free : Vector2(x, onScreen(choices[1].y, screen.y + size.y, ceiling));
}

// Height of the bar in UI units.
static constexpr float kIslandBar = 132;

// Whether a bar at the bottom of the screen lets the player choose commanders for the islands, or a squad to view.
static bool HasIslandBar() {
  if (!AvEUtils::IsModeActive()) return false;
  const AvEViewState view = AvEStore::Instance().GetState()->ViewState();
  return view == AvEViewState::CommanderSelect || view == AvEViewState::TeamSelect || view == AvEViewState::OtherSquad;
}

std::vector<toolkit::Widget*> PanelPlace::PartsOfHUD() {
  std::vector<toolkit::Widget*> hud;
  // Generic because the views have unrelated types; a view that does not exist at the moment is
  // null and adds nothing.
  const auto add = [&hud](const auto* view) {
    if (view) std::ranges::copy(view->ShownParts(), std::back_inserter(hud));
  };
  add(SectorHUDButtons::Instance());
  add(ArmySidebarView::Instance());
  add(SocialActivity::MiniChatView::Instance());
  add(AvEHUDProgressView::Instance());
  return hud;
}

PanelPlace PanelPlace::Now(const engine::SceneObject& part, const engine::Camera& eye) {
  constexpr float kMargin = 8;
  const toolkit::Root* root = toolkit::Root::Of(part);
  PanelPlace room{engine::screen::SafeArea(), {}, root ? 1 / root->PixelSizeAdjustment() : 1};
  const float margin = kMargin * room.unit;
  // The margin comes off on both sides: with unit 1.5 it is 12 pixels, and width and height shrink
  // by 24.
  room.screen = {room.screen.x + margin, room.screen.y + margin, room.screen.width - 2 * margin,
                 room.screen.height - 2 * margin};
  if (HasIslandBar()) {
    const float bar = kIslandBar * room.unit;
    // Raising the lower edge and reducing the height by the same amount leaves the upper edge in
    // place.
    room.screen.y += bar;
    room.screen.height -= bar;
  }
  for (toolkit::Widget* shown : PartsOfHUD()) {
    const engine::Bounds bounds = Hux::UIUtils::GetWidgetWorldBounds(shown);
    // The corners are projected to the screen by the camera of the widgets, which gives pixels
    // like those of the usable area; the depth is dropped.
    const Vector2 from(eye.WorldToScreen(bounds.Min()));
    const Vector2 to(eye.WorldToScreen(bounds.Max()));
    room.taken.push_back({from.x, from.y, to.x - from.x, to.y - from.y});
  }
  return room;
}

bool PanelPlace::IsUnderHUD(Vector2 point, Vector2 size) {
  constexpr int kFrames = 10;    // frames between updates, since every name asks in every frame
  constexpr float kTopRow = 70;  // height of the counters and news at the top
  static PanelPlace room;
  static std::int64_t lastUpdate = -1;
  const engine::Camera* eye = CameraUtils::UICamera();
  if (!eye) return false;
  const auto now = engine::time::FrameNumber() / kFrames;
  // The integer division gives frames 20 to 29 the same number, so the snapshot is renewed once
  // per group of ten. The initial -1 matches no frame, which forces the first update.
  if (std::exchange(lastUpdate, now) != now) room = Now(eye->Owner(), *eye);
  if (point.y > room.screen.y + room.screen.height - kTopRow * room.unit) return true;
  // AreaOf expects the top edge, so half the height is added to have the area centered on the
  // point.
  const Rect area = AreaOf(point + Vector2(0, size.y / 2) * room.unit, size * room.unit);
  return std::ranges::any_of(room.taken, [&](const Rect& part) {
    // Wide parts are the shade behind the counters, which hides nothing.
    return part.width < room.screen.width / 2 && Overlap(area, part);
  });
}

void PanelPlace::FadeName(engine::SceneObject& name, Vector2 point) {
  constexpr float kSeconds = 0.2f;
  constexpr Vector2 kSize(120, 24);
  auto* widget = name.Get<toolkit::Widget>();
  if (!widget) return;
  // A full fade takes 0.2 seconds whatever the frame rate: a frame of 0.05 seconds changes the
  // alpha by 0.25. Unscaled time keeps the fade independent of the game's speed.
  const float step = engine::time::UnscaledFrameTime() / kSeconds;
  widget->SetAlpha(std::clamp(widget->Alpha() + (IsUnderHUD(point, kSize) ? -step : step), 0.f, 1.f));
}

Vector2 PanelPlace::For(const engine::SceneObject& panel, const engine::Camera& eye, Vector2 position, float usual) {
  const auto* widget = panel.Get<toolkit::Widget>();
  // Without a widget the size is unknown, and without a root the scale is; the panel then goes to
  // its usual place, unchecked.
  if (!widget || !toolkit::Root::Of(panel)) return {position.x, position.y - usual};
  const PanelPlace room = Now(panel, eye);
  const Vector2 size(static_cast<float>(widget->Width()), static_cast<float>(widget->Height()));
  return room.Find(position, size * room.unit, usual);
}
