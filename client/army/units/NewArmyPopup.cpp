#include "client/army/units/NewArmyPopup.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(NewArmyPopup, Hux::Window);

Hux::WindowInfoPtr NewArmyPopup::Open(const Hux::Action<>& closeCallback) {
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = "NewArmyPopup.Open";
  info->closeCallback = closeCallback;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "NewArmyPopup", info);
}

void NewArmyPopup::SetupWindow() {
  constexpr float kDelay = 1;
  Window::SetupWindow();
  m_delayTime = engine::time::Game() + kDelay;
  m_initInfo = Window::InitInfo<InitInfo>();
  auto& trap = toolkit::Listener::Get(*Hux::Util::GetObjectExactMatch(&Owner(), "BackgroundTrap"));
  trap.onClick = {this, &NewArmyPopup::CloseRequest};
  trap.onDragStart = {this, &NewArmyPopup::CloseRequest};
}

void NewArmyPopup::CloseRequest(engine::SceneObject*) {
  if (++m_clickCount == 1 && engine::time::Game() <= m_delayTime) {
    engine::log::Info("Letting animation finish before enabling close");
    return;
  }
  const auto info = std::exchange(m_initInfo, nullptr);
  CloseWindow();
  if (info && info->closeCallback) info->closeCallback();
}
