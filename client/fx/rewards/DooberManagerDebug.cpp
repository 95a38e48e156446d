// Debug output: touched widgets, and how many rewards represent an amount.
#include <fmt/format.h>

#include "client/fx/rewards/DooberManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Rays.h"
#include "engine/scene/Layers.h"

// Shows the label even before the first press and subscribes ShowTouchedWidgets to presses. If the
// feature is off, nothing changes, not even a label that is already showing.
void DooberManager::ActivateDebugLabelForTouchInput() {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::DEBUG_RAYCAST_UI)) return;
  // Unsubscribing first keeps a second activation from registering the handler twice, which would
  // build the report twice per press.
  DeactivateDebugLabelForTouchInput();
  DebugLabel->Owner().SetActive(true);
  if (auto* input = InputManager::Instance()) {
    input->EventDispatcher().OnPressUnfiltered += {this, &DooberManager::ShowTouchedWidgets};
  }
}

void DooberManager::DeactivateDebugLabelForTouchInput() {
  DebugLabel->Owner().SetActive(false);
  if (auto* input = InputManager::Instance()) {
    input->EventDispatcher().OnPressUnfiltered -= {this, &DooberManager::ShowTouchedWidgets};
  }
}

// Casts a ray of unlimited length from the UI camera through the pressed point, limited to the
// layers "UI" and "GUI", and replaces the label's text with one line per hit. Without a UI camera
// the previous report stays.
void DooberManager::ShowTouchedWidgets(engine::Vector2 point) {
  const engine::Camera* camera = CameraUtils::UICamera();
  if (!camera) return;
  std::vector<engine::RayHit> hits;
  engine::CastRayThrough(camera->ScreenToRay(point), hits, engine::kInfiniteLength,
                         engine::layers::Mask({"UI", "GUI"}));
  std::string report = fmt::format("Report for Frame: {}\n", engine::time::FrameNumber());
  for (const engine::RayHit& hit : hits) {
    report += "Hit: ";
    // Climbs from the collider's object to the root, so the innermost name comes first: a Button
    // inside Screen starts with "Hit: Button.Screen."
    for (const SceneObject* object = &hit.collider->Owner(); object; object = object->Parent()) {
      report += object->Name() + ".";
    }
    report += "\n";
  }
  DebugLabel->SetText(report);
}

void DooberManager::TestGetDooberAmounts() {
  std::string report = "<color=red>##### Report #####\n";
  const auto addRows = [&](int first, int last, int step) {
    for (int amount = first; amount <= last; amount += step) {
      const Amounts chips = GetDooberAmounts(amount);
      report += fmt::format("n={}, dc={}, ds={}, dg={}\n", amount, chips.dc, chips.ds, chips.dg);
    }
  };
  // Rows get sparser as amounts grow: 21 in steps of 1, 56 in steps of 5 and 25 in steps of 20.
  addRows(0, 20, 1);
  addRows(21, 296, 5);
  addRows(301, 781, 20);
  // The report's first line opens the color tag that is closed here.
  engine::log::Info("{}</color>", report);
}
