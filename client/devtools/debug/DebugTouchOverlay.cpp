/*
 * Drives touch markers from two hosts: a window that a developers' menu item opens and closes, and
 * a component inside another widget tree. Both look up the labels once during setup, then on each
 * update give every icon a touch or hide it. The window can also display the zoom of a camera
 * director. That part stays idle until a click on the button has found a director, which later
 * updates then read.
 */
#include "client/devtools/debug/DebugTouchOverlay.h"

#include <fmt/format.h>

#include "client/region/RegionManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "toolkit/core/Root.h"
#include "toolkit/input/Listener.h"

namespace input = engine::input;

REGISTER_CLASS(DebugTouchOverlay, Hux::Window);
REGISTER_CLASS(InputDebugger, engine::Component);

static const engine::DevMenu touches("Show/Touches", [] {
  auto* windows = Hux::WindowManager::Instance();
  const auto* layer = QueltWindowLayer::ForegroundOverlay();
  if (windows->IsInStack(layer, "DebugTouchOverlay")) return windows->Close(layer, "DebugTouchOverlay");
  windows->Open(layer, "DebugTouchOverlay");
});

// ---- Markers

void TouchMarks::FindLabels() {
  // Clearing first lets a repeated call rebuild the list instead of appending to it.
  // DebugViewTouches uses one index for both vectors, so the label at i must belong to the icon at
  // i.
  DebugTouchIds.clear();
  for (const Icon& icon : DebugTouchIcons) DebugTouchIds.push_back(icon->Owner().Find("Text")->Get<toolkit::Label>());
}

static void Place(const TouchMarks::Icon& icon, engine::Vector2 position) {
  // Converts through the camera of the root that holds the icon, so the same code works in either
  // host. Without a root or camera, the icon stays where it was.
  const auto* root = toolkit::Root::Of(icon->Owner());
  if (root && root->camera) icon->Owner().SetPosition(root->camera->ScreenToWorld({position, 0}));
}

void TouchMarks::DebugViewTouches(bool isMouseShown) const {
  const auto fingers = input::Touches();
  // Runs over the icons, not the touches, so surplus icons are hidden and surplus touches get no
  // marker. With 5 icons and 2 touches, icons 0 and 1 are shown and 2 to 4 are hidden.
  for (std::size_t i = 0; i < DebugTouchIcons.size(); ++i) {
    const bool isDown = i < fingers.size();
    DebugTouchIcons[i]->Owner().SetActive(isDown);
    if (!isDown) continue;
    Place(DebugTouchIcons[i], fingers[i].position);
    DebugTouchIds[i]->SetText(fmt::format("id: {}", fingers[i].finger));
  }
  MousePositionIcon->Owner().SetActive(isMouseShown);
  if (isMouseShown) Place(MousePositionIcon, input::PointerPosition());
}

void InputDebugger::DebugViewTouches() const { TouchMarks::DebugViewTouches(!input::Touches().empty()); }

// ---- The overlay

void DebugTouchOverlay::SetupWindow() {
  Window::SetupWindow();
  FindLabels();
  RefreshToggleTextButtonState();
  // Stays hidden until FindCameraDirector has given it the limits of the zoom.
  ZoomVisualizer->Owner().SetActive(false);
  toolkit::Listener::Get(*FindCameraDirectorButton).onClick +=
      {this, &DebugTouchOverlay::OnClickFindCameraDirectorButton};
  toolkit::Listener::Get(*ToggleText).onClick += {this, &DebugTouchOverlay::OnClickToggleText};
}

void DebugTouchOverlay::OnClickToggleText(engine::SceneObject*) {
  m_showText = !m_showText;
  RefreshToggleTextButtonState();
}

void DebugTouchOverlay::RefreshToggleTextButtonState() {
  DebugText->Owner().SetActive(m_showText);
  // The button is dimmed rather than hidden, so that it can still be clicked to bring the text
  // back.
  ToggleText->Get<toolkit::Widget>()->SetAlpha(m_showText ? 1 : 0.5f);
}

void DebugTouchOverlay::FindCameraDirector() {
  constexpr int kVisualRange = 1000;
  if (const auto* region = RegionManager::Instance()) m_cameraDirector = region->CameraDirector();
  // Overrides the region's director, so this one wins if both exist. If neither source is
  // available, a director found earlier is kept.
  if (auto* director = WorldCameraStore::Instance().CameraDirector()) m_cameraDirector = director;
  if (!m_cameraDirector) return;
  m_cameraDirector->ActivateCaptureZoomModeInfo();
  const ZoomModeInfo zoom = m_cameraDirector->GetZoomModeInfo();
  ZoomVisualizer->Initialize(zoom.min, zoom.minExtent, zoom.maxExtent, zoom.max, kVisualRange);
  ZoomVisualizer->Owner().SetActive(true);
}

void DebugTouchOverlay::DebugViewTouches() const {
  // The qualifier is required: this method hides the inherited one of the same name, so an
  // unqualified call with an argument would not compile.
  TouchMarks::DebugViewTouches(!input::Touches().empty() || input::IsHeld(engine::Key::Mouse0));
}

void DebugTouchOverlay::OnUpdate() {
  if (GetState() != State::Open && GetState() != State::Animating) return;  // the parts of the window do not exist yet
  DebugViewTouches();
  if (!m_cameraDirector) return;
  const ZoomModeInfo zoom = m_cameraDirector->GetZoomModeInfo();
  if (m_showText) DebugText->SetText(zoom.ToString());
  ZoomVisualizer->UpdateState(zoom.m_currentDistanceAnchor, zoom.m_currentDistance, zoom.m_curvedDistance,
                              zoom.m_targetDistance);
}
