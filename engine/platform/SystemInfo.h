#pragma once

#include <string>

namespace engine {

// The machine that the game runs on. Unknown values are empty or 0. For the graphics device, see render::Device.
struct SystemInfo {
  std::string model;            // product name
  std::string name;             // host name
  std::string operatingSystem;  // with its version
  std::string processor;
  int processorCount = 0;
  int processorMegahertz = 0;
  int memoryMegabytes = 0;
  bool hasLittleMemory = false;

  static const SystemInfo& Get();
};

}  // namespace engine
