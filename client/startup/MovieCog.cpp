#include "client/startup/MovieCog.h"

#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/Overlay.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

namespace WylApp {

bool MovieCog::StartIntro(bool force) {
  if (m_introPlayed && !force) return false;
  Stop();
  const engine::SceneObject* screen = ShowOverlay("IntroCinematic");
  if (!screen) return false;
  m_film = screen->Get<engine::Animation>();
  m_introPlayed = true;
  engine::log::Info("intro video played");
  return true;
}

void MovieCog::Hold() {
  if (!m_film) return;
  m_film->Stop();
  if (auto* sound = m_film->Owner().GetInChildren<engine::AudioSource>()) sound->Stop();
}

void MovieCog::Stop() {
  if (m_film) engine::Destroy(&m_film->Owner());
  m_film = nullptr;
}

bool MovieCog::IsPlaying() const { return m_film && m_film->IsPlaying() && !CinematicStore::ShouldSkip(); }

}  // namespace WylApp
