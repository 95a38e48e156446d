/*
 * Asks for a pair of hex coordinates in a modal window and moves the camera there. Render binds
 * the two inputs and the button of the prefab, and mounting fills the inputs from the properties.
 * A click on the button turns the text into a hex on the primary continent, closes the window and
 * leaves the camera movement to whoever handles the dispatched CenterOnHex.
 */
#include "client/world/map/JumpToWorldPositionView.h"

#include <algorithm>

#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Text.h"

void JumpToWorldPositionView::Open(const Properties& props) {
  ReactModal::Open<JumpToWorldPositionView>("ID_JUMP_TO_WORLD_POSITION_TITLE", "ID_ENTER_LOCATION",
                                            "UI/SharedComponents/JumpToWorldPositionPrompt", props);
}

ReactiveViewLayer::ElementPtr JumpToWorldPositionView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("XCoord/XInput"));
  root->Add(Bind("YCoord/YInput"));
  root->Add(Bind("GoButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized("GoButton",
                                                 {.label1 = "ID_UI_GOTO_BUTTON",
                                                  .color = CTAButton::StyleColor::Secondary,
                                                  .onClick = {this, &JumpToWorldPositionView::OnGotoClicked}}));
  return root;
}

void JumpToWorldPositionView::ComponentDidMount() {
  // The inputs are looked up by the paths that Render binds, so they are filled after mounting and
  // not in Render.
  xInput->SetValue(std::to_string(props->InitX));
  yInput->SetValue(std::to_string(props->InitY));
}

// Text that is not a number counts as 0; positions beyond the continent are clamped to its edge.
static std::int32_t ReadCoordinate(const toolkit::TextInput& input, std::int32_t size) {
  return std::clamp(engine::TextToInteger<std::int32_t>(input.Value()).value_or(0), 0, size);
}

void JumpToWorldPositionView::OnGotoClicked() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Without a continent there is no size to clamp to, so the click does nothing and the window
  // stays open.
  if (!context) return;
  const HexPos hex{ReadCoordinate(*xInput, context->continent().Width()),
                   ReadCoordinate(*yInput, context->continent().Height())};
  // Puts the hex that is really used into the inputs, so that text such as "abc" turns into 0.
  xInput->SetValue(std::to_string(hex.q));
  yInput->SetValue(std::to_string(hex.r));
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
  ReactiveViewLayer::Dispatcher::Dispatch(CenterOnHex{hex});
}
