#include "client/progression/levelups/CelebrationScreen.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CelebrationScreen, Hux::Window);

Hux::WindowInfoPtr CelebrationScreen::Show(const std::string& name, engine::Value data,
                                           const Hux::Action<>& closeCallback) {
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = name + ".Open";
  info->data = std::move(data);
  info->closeCallback = closeCallback;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), name, info);
}

void CelebrationScreen::SetupWindow() {
  constexpr float kDelay = 1;
  Window::SetupWindow();
  m_delayTime = engine::time::Game() + kDelay;
  m_initInfo = Window::InitInfo<InitInfo>();
  auto& trap = toolkit::Listener::Get(*Hux::Util::GetObjectExactMatch(&Owner(), "BackgroundTrap"));
  trap.onClick = {this, &CelebrationScreen::CloseRequest};
  trap.onDragStart = {this, &CelebrationScreen::CloseRequest};
}

void CelebrationScreen::CloseRequest(engine::SceneObject*) {
  if (++m_clickCount == 1 && engine::time::Game() <= m_delayTime) {
    engine::log::Info("Letting animation finish before enabling close");
    return;
  }
  const auto info = std::exchange(m_initInfo, nullptr);
  CloseWindow();
  if (info && info->closeCallback) info->closeCallback();
}
