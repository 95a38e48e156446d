#pragma once

namespace engine {

// A function that code above the engine runs in every frame. Define it as a static object:
//
//   const FrameTurn keepTime(FrameTurn::When::BeforeDrawing, "clocks", [] { Clock::MoveHands(); });
struct FrameTurn {
  enum class When {
    PhysicsStep,    // after components received OnPhysicsStep
    AfterInput,     // the input of this frame is known, but no component has been updated yet
    BeforeDrawing,  // everything has moved, and what was destroyed is gone
  };

  FrameTurn(When when, const char* name, void (*take)());
  ~FrameTurn();
  FrameTurn(const FrameTurn&) = delete;
  FrameTurn& operator=(const FrameTurn&) = delete;

  static void TakeAll(When when);  // runs the functions for this part of the frame; their exceptions are logged

  const When when;
  const char* const name;
  void (*const take)();
};

}  // namespace engine
