#include "client/ui/hud/ClearOfHUD.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "client/army/map/SidebarStore.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/PrefabPool.h"
#include "client/world/map/ContinentHUD.h"
#include "engine/core/Find.h"
#include "engine/scene/InitialState.h"
#include "toolkit/core/Widget.h"

using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

REGISTER_CLASS(ClearOfHUD, toolkit::Layout);

// The armies that are out have labels beside their buttons. On islands, the squad's progress is above the left buttons.
// On narrow screens, the tutorial's small box is higher than the HUD's lower buttons.
Vector4 ClearOfHUD::FreeArea(const toolkit::Root& screen) {
  constexpr float kTop = 85, kBottom = 120, kButtons = 240, kProgress = 312, kArmies = 112, kArmiesWithLabels = 240;
  const bool isOnIslands = AvEUtils::IsModeActive();
  const auto& armies = SidebarStore::Instance().GetState()->sidebarElements;
  const bool hasLabels =
      !isOnIslands && std::ranges::any_of(armies, [](const SidebarData& army) { return army.armyEntity != nullptr; });
  const float cutout = ScreenRatioManager::Instance().LeftMarginPixels();
  Vector4 free = screen.Sides() + Vector4((isOnIslands ? kProgress : kButtons) + cutout, kBottom,
                                          -(hasLabels ? kArmiesWithLabels : kArmies) - cutout, -kTop);
  constexpr float kSpeechTop = -255;  // from the center of the screen
  if (NUEHUD::IsSpeaking()) free.y = std::max(free.y, kSpeechTop);
  return free;
}

// ---- The menu and its description

static std::vector<ClearOfHUD*>& All() {
  static std::vector<ClearOfHUD*> all;
  return all;
}

void ClearOfHUD::OnEnable() { All().push_back(this); }
void ClearOfHUD::OnDisable() { std::erase(All(), this); }

// Copies that wait in a pool are active, too.
bool ClearOfHUD::IsInUse() const { return !Owner().GetInParents<ReactiveViewLayer::PrefabPool>(); }

ClearOfHUD* ClearOfHUD::Find(Kind kind) {
  return engine::FindIf(All(), [&](const ClearOfHUD* each) { return each->kind == kind && each->IsInUse(); });
}

void ClearOfHUD::Remember(engine::InitialState& initialState) {
  Layout::Remember(initialState);
  initialState.Keep(childOffset_);  // restored together with the positions of its children
}

// ---- Layout

void ClearOfHUD::OnLateUpdate() {
  isInPlace_ = true;
  if (IsInUse()) RequestLayout();
}

// Ignores its own scale, which changes while a menu opens.
Vector4 ClearOfHUD::SidesOn(const toolkit::Root& screen) const {
  const Vector2 position(screen.Owner().ToLocal(Owner().Position()));
  if (const auto* widget = Owner().Get<toolkit::Widget>()) return widget->Sides() + Vector4(position, position);
  const engine::Bounds bounds = toolkit::CalculateBounds(Owner(), Owner());
  const Vector2 original = position - childOffset_;
  return {original + Vector2(bounds.Min()), original + Vector2(bounds.Max())};
}

// Moves the children of a menu, so that arrows of the tutorial, which are placed before the layout, point at its
// buttons. The parts of a description are anchored to it, and move with it.
void ClearOfHUD::MoveBy(Vector2 offset) {
  if (kind == Kind::Description) return Owner().SetLocalPosition(Owner().LocalPosition() + Vector3(offset, 0));
  const Vector2 change = offset - std::exchange(childOffset_, offset);
  if (change == Vector2(0)) return;
  for (const auto& child : Owner().Children()) child->SetLocalPosition(child->LocalPosition() + Vector3(change, 0));
}

// Returns how far to move a line from `low` to `high` so that it lies between the limits. If it is too long, it begins
// at the lower one.
static float OffsetInto(float min, float max, float low, float high) {
  return std::max(min - low, std::min(0.0f, max - high));
}

void ClearOfHUD::LayOut() {
  const toolkit::Root* screen = toolkit::Root::Of(Owner());
  if (!screen || !IsInUse() || !std::exchange(isInPlace_, false)) return;
  const Vector4 own = SidesOn(*screen);
  const Vector4 window = screen->Sides();
  if (kind == Kind::Placement) {
    constexpr float kSpeechTop = -167;  // above the tutorial's small box in the town, from the screen's center
    constexpr float kArrow = 90;        // the tutorial's arrow, above the buttons
    if (!NUEHUD::IsSpeaking()) return MoveBy(Vector2(0));
    return MoveBy(
        {OffsetInto(window.x, window.z, own.x, own.z), OffsetInto(kSpeechTop, window.w - kArrow, own.y, own.w)});
  }
  if (kind == Kind::Description && Find(Kind::Menu)) return;  // the menu moves both
  // They leave the window together with what is selected. A description is below it.
  const float below = kind == Kind::Description ? ContinentHUD::kHexOverlayOffset : 0;
  const Vector2 selected = Vector2(screen->Owner().ToLocal(Owner().Position())) - Vector2(0, below);
  if (selected != glm::clamp(selected, Vector2(window.x, window.y), Vector2(window.z, window.w)))
    return MoveBy(Vector2(0));

  const Vector4 free = FreeArea(*screen);
  Vector2 offset(OffsetInto(free.x, free.z, own.x, own.z), OffsetInto(free.y, free.w, own.y, own.w));
  ClearOfHUD* description = kind == Kind::Menu ? Find(Kind::Description) : nullptr;
  if (!description) return MoveBy(offset);

  const Vector4 text = description->SidesOn(*screen);
  const float height = text.w - text.y;
  const float overlap = std::max(0.0f, text.w - own.y);  // of both in their usual positions
  // How far the menu has to move to make room below or above.
  const float up = std::max(0.0f, free.y + height - overlap - (own.y + offset.y));
  const float down = std::max(0.0f, own.w + offset.y + height - free.w);
  // Below, the description may have to move up, over what is selected.
  const bool isBelow = std::max(0.0f, free.y - text.y) <= down;
  offset.y += isBelow ? up : -down;
  const float min = isBelow ? free.y : own.w + offset.y;
  const float max = isBelow ? own.y + offset.y + overlap : free.w;
  MoveBy(offset);
  description->MoveBy({OffsetInto(free.x, free.z, text.x, text.z), OffsetInto(min, max, text.y, text.w)});
}
