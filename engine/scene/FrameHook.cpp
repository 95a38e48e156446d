/*
 * Hooks enter a shared list when constructed and leave it when destroyed; RunAll calls those of
 * one moment in that order.
 */
#include "engine/scene/FrameHook.h"

#include <vector>

#include "engine/core/Log.h"

namespace engine {

static std::vector<const FrameHook*>& Hooks() {
  // Created on first use, so global hooks can register during startup.
  static std::vector<const FrameHook*> hooks;
  return hooks;
}

FrameHook::FrameHook(When when, const char* name, void (*run)()) : when(when), name(name), run(run) {
  Hooks().push_back(this);
}

FrameHook::~FrameHook() { std::erase(Hooks(), this); }

void FrameHook::RunAll(When when) {
  for (const FrameHook* hook : Hooks()) {
    if (hook->when == when) Guarded(hook->name, hook->run);
  }
}

}  // namespace engine
