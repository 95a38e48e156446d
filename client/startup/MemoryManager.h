#pragma once

#include "engine/scene/Component.h"

// Lets go of all that can be loaded again when the device runs short of memory. The device tells so by the message
// MemoryWarning to the scene object "MemoryManager".
class MemoryManager : public engine::Component {
 public:
  static void Init();  // once

  void MemoryWarning(const std::string& message);

  static void describe(auto& type) { type.method("MemoryWarning", &MemoryManager::MemoryWarning); }

 private:
  float lastMemoryWarning = 0;  // in game time
};
