#pragma once

#include "client/kernel/Cog.h"
#include "engine/anim/Animation.h"

namespace WylApp {

// Plays the intro movie, which a new player sees while the game loads behind it.
class MovieCog : public WylCommon::Cog<MovieCog> {
 public:
  // Plays the movie only once per run, unless `force`. Returns false if nothing plays.
  bool StartIntro(bool force);
  void Hold();  // freezes the movie while the scenes behind it set up their lighting
  void Stop();
  bool IsPlaying() const;  // true until the movie ends or the player skips it
  void NewUser() { m_introPlayed = false; }

 private:
  engine::Ref<engine::Animation> m_movie;
  bool m_introPlayed = false;
};

}  // namespace WylApp
