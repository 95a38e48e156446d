#pragma once

#include "engine/render/Renderer.h"

// Scrolls the texture of its object by twice its height, then deactivates the object.
class TextureTwirl : public engine::Component {
 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  enum class State { twirlStart, TwirlContinue, Finish };

  engine::Vector2 ScrollOffset{0};
  State currentstate = State::twirlStart;
};

// The effect that runs over the hall when research starts.
class CS_TechTreePulse : public TextureTwirl {};
