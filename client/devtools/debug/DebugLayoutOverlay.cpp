/*
 * Finds the guide widgets inside a shared component that may load later, then shows or hides each
 * by switching its owner on or off. SetupWindow starts a routine that binds the guides and sets
 * m_ready last. The panel at the end opens the overlay through StyleGuide and calls one toggle per
 * button.
 */
#include "client/devtools/debug/DebugLayoutOverlay.h"

#include "client/devtools/OpenOrClose.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"

using engine::DevGui;

REGISTER_CLASS(DebugLayoutOverlay, Hux::Window);

void DebugLayoutOverlay::SetupWindow() {
  Window::SetupWindow();
  m_guide = Owner().Find("RefObject")->Get<Hux::SharedComponentInstance>();
  StartRoutine(BindGuide());
}

// Checks once per frame, because the shared component may not have its instance yet when the
// window is set up.
engine::Routine DebugLayoutOverlay::BindGuide() {
  while (!m_guide->Instance()) co_await engine::NextFrame();
  const auto bind = [&](Guide& guide, const char* name) {
    guide = m_guide->Instance()->Find(name)->Get<toolkit::Widget>();
  };
  bind(m_guideLines, "GuideLines");
  bind(m_full, "Full");
  bind(m_verticalHalves, "VerticalHalves");
  bind(m_verticalThirds, "VerticalThirds");
  bind(m_verticalFourths, "VerticalFourths");
  bind(m_verticalOneThirdTwoThirds, "VerticalOneThirdTwoThirds");
  bind(m_verticalTwoThirdsOneThird, "VerticalTwoThirdsOneThird");
  // Must stay after the last bind: Set relies on this flag before it dereferences a guide.
  m_ready = true;
}

// Requests made before binding are dropped, not kept for later.
void DebugLayoutOverlay::Set(const Guide& guide, bool isShown) {
  if (m_ready) guide->Owner().SetActive(isShown);
}

// Leaves out m_guideLines, so the lines stay visible while the areas change.
void DebugLayoutOverlay::HideAll() {
  for (const Guide* guide : {&m_full, &m_verticalHalves, &m_verticalThirds, &m_verticalFourths,
                             &m_verticalOneThirdTwoThirds, &m_verticalTwoThirdsOneThird}) {
    Set(*guide, /*isShown=*/false);
  }
}

void DebugLayoutOverlay::ShowAlone(const Guide& guide) {
  HideAll();
  Set(guide, /*isShown=*/true);
}

// ---- Panel that selects the visible guides

namespace {

StyleGuide& Guide() {
  auto* guide = StyleGuide::Instance();
  return guide ? *guide : *engine::SceneObject::Create("StyleGuide")->Add<StyleGuide>();
}

struct LayoutTool : engine::DevTool {
  void OnEnable() override {
    Guide().OpenDebugWindowLayout();
    DevTool::OnEnable();
  }
  void OnDisable() override {
    DevTool::OnDisable();
    Guide().CloseDebugWindowLayout();
  }
  void Draw() override {
    // Looked up again on each draw; the cast gives null while no such window exists, and then no
    // panel appears.
    auto* overlay = dynamic_cast<DebugLayoutOverlay*>(Guide().debugLayoutOverlayWindow());
    if (!overlay) return;
    using Overlay = DebugLayoutOverlay;
    constexpr std::pair<const char*, void (Overlay::*)()> kKinds[] = {
        {"Lines", &Overlay::ToggleGuideLines},
        {"Full", &Overlay::ToggleFull},
        {"Halves", &Overlay::ToggleVerticalHalves},
        {"Thirds", &Overlay::ToggleVerticalThirds},
        {"Fourths", &Overlay::ToggleVerticalFourths},
        {"One third, two thirds", &Overlay::ToggleVerticalOneThirdTwoThirds},
        {"Two thirds, one third", &Overlay::ToggleVerticalTwoThirdsOneThird}};
    const DevGui::Panel panel("Layout", {16, 400});
    for (const auto& [name, toggle] : kKinds) {
      if (DevGui::Button(name)) (overlay->*toggle)();
    }
  }
};
const engine::DevMenu layout("Show/Layout", OpenOrClose<LayoutTool>);

}  // namespace
