#include "client/modes/ModeSelectMode.h"

#include "client/modes/GameModeCog.h"

namespace WylGameplay {

ModeSelectMode::Result ModeSelectMode::Update(float) {
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION);
  return Result::Continue;
}

}  // namespace WylGameplay
