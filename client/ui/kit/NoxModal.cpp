/*
 * Gives dialogs their background, their answer buttons and their way to close. SetupWindow creates
 * the background through the virtual InitBackground, and a tap on it goes to the virtual
 * OnClickBackground, so a derived dialog can replace either step. The static helpers do not depend
 * on a NoxModal and take the window or grid they work on.
 */
#include "client/ui/kit/NoxModal.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/widgets/SharedComponentInstance.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(NoxModal, Hux::Window);

using engine::SceneObject;

void NoxModal::CloseAll() { Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Modal()); }

void NoxModal::OnAddedToStack() {
  Window::OnAddedToStack();
  CalloutUI::HidePointers();
}

void NoxModal::SetupWindow() {
  InitBackground();
  Window::SetupWindow();
}

void NoxModal::InitBackground() {
  background = AddBackground(*this, {this, &NoxModal::OnClickBackground}).Get<toolkit::Widget>();
}

void NoxModal::OnClickBackground(SceneObject*) { CloseWindow(); }

SceneObject& NoxModal::AddBackground(Window& window, const Hux::Action<SceneObject*>& onClick) {
  const SceneObject* container = window.Owner().Find("BgContainer");
  const auto* shared = container ? container->Get<Hux::SharedComponentInstance>() : nullptr;
  SceneObject* object = shared ? shared->Instance() : nullptr;
  if (!object) {
    object = Hux::Util::AddChild(&window.Owner(), BundleManager::Load("UI/SharedComponents/NoxModalBackground"));
  }
  // Adds to the handlers that the background may already have, and does not replace them.
  toolkit::Listener::Get(*object).onClick += onClick;
  return *object;
}

CTAButton* NoxModal::AddButton(const toolkit::Grid& grid, const Answer& answer, const Hux::Action<>& onClick) {
  using enum CTAButton::Mode;
  if (answer.text.empty()) return nullptr;
  CTAButton* button = StyleGuide::AddCtaButton(grid.Owner());
  // The mode follows from which texts are present: a subtext without an icon gives TwoLines, an
  // icon without a subtext gives OneLineWithIcon.
  if (answer.subtext.empty()) {
    button->SetMode(answer.icon.empty() ? OneLine : OneLineWithIcon);
  } else {
    button->SetMode(answer.icon.empty() ? TwoLines : TwoLinesWithIcon);
  }
  button->SetState(answer.text, answer.subtext, answer.icon, CTAButton::Style::Active, answer.color);
  button->SetOnClickCallback(onClick);
  return button;
}
