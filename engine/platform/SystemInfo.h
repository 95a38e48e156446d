#pragma once

#include <string>

namespace engine {

// The machine that the game runs on. What cannot be found out is empty or 0. The graphics device tells of itself.
struct SystemInfo {
  std::string model;            // as its maker calls it
  std::string name;             // as its owner calls it
  std::string operatingSystem;  // with its version
  std::string processor;
  int processorCount = 0;
  int processorMegahertz = 0;
  int memoryMegabytes = 0;
  bool hasLittleMemory = false;

  static const SystemInfo& Get();
};

}  // namespace engine
