#pragma once

namespace engine {

// A turn in every frame for a room above this one. Make a static one:
//
//   const FrameTurn keepTime(FrameTurn::When::BeforeDrawing, "clocks", [] { Clock::MoveHands(); });
struct FrameTurn {
  enum class When {
    PhysicsStep,    // components have heard of it
    AfterInput,     // what the player does stands for this frame; no component has been told of it yet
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
