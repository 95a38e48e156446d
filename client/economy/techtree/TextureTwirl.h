#pragma once

#include "engine/render/Renderer.h"

// Scrolls the texture of its object twice past, once, and switches the object off.
class TextureTwirl : public engine::Component {
 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  enum class State { twirlStart, TwirlContinue, Finish };

  engine::Vector2 ScrollOffset{0};
  State currentstate = State::twirlStart;
};

// Runs over the hall when a research begins.
class CS_TechTreePulse : public TextureTwirl {};
