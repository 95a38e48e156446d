#include "client/ui/kit/NoxModal.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/ui/widgets/SharedComponentInstance.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(NoxModal, Hux::Window);

using engine::SceneObject;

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
    constexpr std::string_view usual = "UI/SharedComponents/NoxModalBackground";
    object = Hux::Util::AddChild(&window.Owner(), Hux::Assets::Load<SceneObject>(usual, true));
  }
  toolkit::Listener::Get(*object).onClick += onClick;
  return *object;
}
