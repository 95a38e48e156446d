/*
 * Shows the intro as an overlay object and keeps a reference to its animation. The movie ends when
 * that animation's owner is destroyed.
 */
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
  m_movie = screen->Get<engine::Animation>();
  // Set after the overlay exists, so a missing template does not use up the one showing per run.
  m_introPlayed = true;
  engine::log::Info("intro video played");
  return true;
}

void MovieCog::Hold() {
  if (!m_movie) return;
  m_movie->Stop();
  if (auto* sound = m_movie->Owner().GetInChildren<engine::AudioSource>()) sound->Stop();
}

void MovieCog::Stop() {
  if (m_movie) engine::Destroy(&m_movie->Owner());
  m_movie = nullptr;
}

bool MovieCog::IsPlaying() const { return m_movie && m_movie->IsPlaying() && !CinematicStore::ShouldSkip(); }

}  // namespace WylApp
