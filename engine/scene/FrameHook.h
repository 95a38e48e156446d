#pragma once

namespace engine {

// A function that code above the engine runs in every frame. Define it as a static object:
//
//   const FrameHook keepTime(FrameHook::When::BeforeDrawing, "clocks", [] { Clock::MoveHands(); });
struct FrameHook {
  enum class When {
    PhysicsStep,    // after components received OnPhysicsStep
    AfterInput,     // the input of this frame is known, but no component has been updated yet
    BeforeDrawing,  // everything has moved, and what was destroyed is gone
  };

  FrameHook(When when, const char* name, void (*run)());
  ~FrameHook();
  FrameHook(const FrameHook&) = delete;
  FrameHook& operator=(const FrameHook&) = delete;

  static void RunAll(When when);  // runs the functions for this part of the frame; their exceptions are logged

  const When when;
  const char* const name;
  void (*const run)();
};

}  // namespace engine
