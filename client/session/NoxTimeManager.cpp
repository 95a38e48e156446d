/*
 * Turns the component's frame callbacks into the shared actions of one static manager. The update
 * passes nothing on unless the player is logged in and the game is running; the late update has no
 * such check.
 */
#include "client/session/NoxTimeManager.h"

#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/TimeUtils.h"
#include "engine/core/NotifyAll.h"

using Hux::Zentro::Hub;

NoxTimeManager& NoxTimeManager::Instance() {
  static engine::NeverDestroyed<NoxTimeManager> instance;
  return *instance;
}

void NoxTimeManagerBehaviour::OnUpdate() {
  const Hub* hub = Hub::Instance();
  const bool isLoggedIn =
      hub && hub->LoginManager && hub->LoginManager->LoginState() == Hux::Zentro::LoginState::LoggedIn;
  if (!isLoggedIn || TimeUtils::IsPaused()) return;
  NoxTimeManager& manager = NoxTimeManager::Instance();
  engine::NotifyAll("NoxTimeManager.OnUpdate", manager.OnUpdate);
  const int now = Hux::Time::Now();
  // Many frames share one second, so a repeated value doesn't tick. Skipped seconds aren't made up
  // for: 10 followed by 15 gives one tick.
  if (now == m_lastHuxTick) return;
  m_lastHuxTick = now;
  engine::NotifyAll("NoxTimeManager.OnHuxTick", manager.OnHuxTick);
}

void NoxTimeManagerBehaviour::OnLateUpdate() {
  engine::NotifyAll("NoxTimeManager.OnLateUpdate", NoxTimeManager::Instance().OnLateUpdate);
}

REGISTER_CLASS(NoxTimeManagerBehaviour, engine::Component);
