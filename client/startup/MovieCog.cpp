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
  film_ = screen->Get<engine::Animation>();
  m_introPlayed = true;
  engine::log::Info("intro video played");
  return true;
}

void MovieCog::Hold() {
  if (!film_) return;
  film_->Stop();
  if (auto* sound = film_->Owner().GetInChildren<engine::AudioSource>()) sound->Stop();
}

void MovieCog::Stop() {
  if (film_) engine::Destroy(&film_->Owner());
  film_ = nullptr;
}

bool MovieCog::IsPlaying() const { return film_ && film_->IsPlaying() && !CinematicStore::ShouldSkip(); }

}  // namespace WylApp
