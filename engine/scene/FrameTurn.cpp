/*
 * Keeps a list of the FrameTurn objects that exist now; each enters and removes itself, and
 * TakeAll runs the matching ones in order of construction.
 */
#include "engine/scene/FrameTurn.h"

#include <vector>

#include "engine/core/Log.h"

namespace engine {

// A local static exists from its first use, so static objects of other source files can enter
// themselves in whatever order they are constructed.
static std::vector<const FrameTurn*>& Turns() {
  static std::vector<const FrameTurn*> turns;
  return turns;
}

FrameTurn::FrameTurn(When when, const char* name, void (*take)()) : when(when), name(name), take(take) {
  Turns().push_back(this);
}

FrameTurn::~FrameTurn() { std::erase(Turns(), this); }

void FrameTurn::TakeAll(When when) {
  for (const FrameTurn* turn : Turns()) {
    if (turn->when == when) Guarded(turn->name, turn->take);
  }
}

}  // namespace engine
