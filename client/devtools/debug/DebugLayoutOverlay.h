/*
 * Offers show, hide and toggle calls for two independent groups: the lines, and the areas, of
 * which one is visible at a time. Showing an area goes through ShowAlone, which first hides the
 * others, while hiding touches just that one. Toggles read the widget's own active state, so there
 * is no second record of visibility to keep in step.
 */
#pragma once

#include "client/ui/widgets/SharedComponentInstance.h"
#include "client/ui/window/Window.h"
#include "toolkit/core/Widget.h"

// Shows guides for the layout of screens on top of everything else. Until IsReady() is true, nothing can be shown.
class DebugLayoutOverlay : public Hux::Window {
 public:
  void SetupWindow() override;
  bool IsReady() const { return m_ready; }

  // ---- Lines, which can be shown together with any area
  void ShowGuideLines() { Set(m_guideLines, /*isShown=*/true); }
  void HideGuideLines() { Set(m_guideLines, /*isShown=*/false); }
  // Does not use Toggle, which would hide the visible area as well.
  void ToggleGuideLines() {
    if (IsShowingGuidelines()) {
      HideGuideLines();
    } else {
      ShowGuideLines();
    }
  }
  bool IsShowingGuidelines() const { return IsShown(m_guideLines); }

  // ---- Areas, one kind at a time
  void HideAll();
  void ShowFull() { ShowAlone(m_full); }
  void HideFull() { Set(m_full, /*isShown=*/false); }
  void ToggleFull() { Toggle(m_full); }
  void ShowVerticalHalves() { ShowAlone(m_verticalHalves); }
  void HideVerticalHalves() { Set(m_verticalHalves, /*isShown=*/false); }
  void ToggleVerticalHalves() { Toggle(m_verticalHalves); }
  void ShowVerticalThirds() { ShowAlone(m_verticalThirds); }
  void HideVerticalThirds() { Set(m_verticalThirds, /*isShown=*/false); }
  void ToggleVerticalThirds() { Toggle(m_verticalThirds); }
  void ShowVerticalFourths() { ShowAlone(m_verticalFourths); }
  void HideVerticalFourths() { Set(m_verticalFourths, /*isShown=*/false); }
  void ToggleVerticalFourths() { Toggle(m_verticalFourths); }
  void ShowVerticalOneThirdTwoThirds() { ShowAlone(m_verticalOneThirdTwoThirds); }
  void HideVerticalOneThirdTwoThirds() { Set(m_verticalOneThirdTwoThirds, /*isShown=*/false); }
  void ToggleVerticalOneThirdTwoThirds() { Toggle(m_verticalOneThirdTwoThirds); }
  void ShowVerticalTwoThirdsOneThird() { ShowAlone(m_verticalTwoThirdsOneThird); }
  void HideVerticalTwoThirdsOneThird() { Set(m_verticalTwoThirdsOneThird, /*isShown=*/false); }
  void ToggleVerticalTwoThirdsOneThird() { Toggle(m_verticalTwoThirdsOneThird); }

 private:
  using Guide = engine::Ref<toolkit::Widget>;

  engine::Routine BindGuide();
  void Set(const Guide& guide, bool isShown);
  void ShowAlone(const Guide& guide);
  // With the halves visible, toggling the thirds hides the halves and shows the thirds; toggling
  // the thirds again leaves no area visible.
  void Toggle(const Guide& guide) {
    if (IsShown(guide)) {
      Set(guide, /*isShown=*/false);
    } else {
      ShowAlone(guide);
    }
  }
  // An unbound guide counts as hidden, so a toggle before binding takes the show path, where Set
  // ignores it.
  static bool IsShown(const Guide& guide) { return guide && guide->Owner().IsActive(); }

  // Empty until BindGuide fills them from the instance held by m_guide.
  Guide m_guideLines, m_full, m_verticalHalves, m_verticalThirds, m_verticalFourths, m_verticalOneThirdTwoThirds,
      m_verticalTwoThirdsOneThird;
  engine::Ref<Hux::SharedComponentInstance> m_guide;
  bool m_ready = false;
};
