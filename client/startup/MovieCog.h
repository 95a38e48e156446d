#pragma once

#include "client/kernel/Cog.h"
#include "engine/anim/Animation.h"

namespace WylApp {

// Plays the film that a new player sees while the game loads behind it.
class MovieCog : public WylCommon::Cog<MovieCog> {
 public:
  // Once in a run, unless it must. False when nothing plays.
  bool StartIntro(bool force);
  void Hold();  // it stands still from now on, while the scenes behind it light themselves
  void Stop();
  bool IsPlaying() const;  // until its end, or until the player has seen enough
  void NewUser() { m_introPlayed = false; }

 private:
  engine::Ref<engine::Animation> m_film;
  bool m_introPlayed = false;
};

}  // namespace WylApp
