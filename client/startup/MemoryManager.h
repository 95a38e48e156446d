#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Component.h"

// Frees everything that can be loaded again when the device runs low on memory. The device reports that by sending the
// message MemoryWarning to the scene object "MemoryManager".
class MemoryManager : public engine::Component {
 public:
  static void Init();  // creates the manager unless it exists

  void MemoryWarning(const std::string& message);
  static std::int64_t Free() { return 0; }  // in bytes; 0: unknown
  static std::int64_t Used() { return 0; }  // in bytes; 0: unknown

  static void describe(auto& type) { type.method("MemoryWarning", &MemoryManager::MemoryWarning); }

 private:
  float lastMemoryWarning = 0;  // in game time
};
