#pragma once

#include <string>

namespace engine {
class SceneObject;
}

// What the player can touch while a step of the tutorial leads him.
struct NUECover {
  // He can touch nothing but what the step shows him, also while its cover is on its way: the second of two quick taps is
  // not for what lies behind it.
  static bool IsOn();
  static bool IsInterrupted();  // by a question or an explanation: the step rests until he has closed it
  static const engine::SceneObject* ArrowTip();  // where the player is being led to, if he sees it; or null
  static void RefuseTap();  // tells him so who touches something else meanwhile
  static void LeadTo(const std::string& stepId);  // goes on from there, within the module
  static void LeadToButtonAgain();                // the one that the step waits for has gone
  // For the back key: closes what the step speaks of, where he can be led there once more. False: it needs that window.
  static bool GiveUpWindow();
};
