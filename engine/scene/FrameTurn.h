#pragma once

namespace engine {

// A step in every frame for a room above this one. Define a static one:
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

  static void TakeAll(When when);  // what one throws is logged

  const When when;
  const char* const name;
  void (*const take)();
};

}  // namespace engine
