#pragma once

// Takes what the player does with the scene to those who care.
struct InputEventDispatcher {
  struct SetInputActive {  // an action: whether it does so now
    bool active = true;
  };
};
