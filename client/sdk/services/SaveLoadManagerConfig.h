#pragma once

namespace Hux::Zentro {

struct SaveLoadManagerConfig {
  float SaveDelay = 0;  // seconds without another request before it is written
  int Version = 1;      // of what the document holds; what another one wrote counts as nothing
};

}  // namespace Hux::Zentro
