#pragma once

namespace Hux::Zentro {

struct SaveLoadManagerConfig {
  float SaveDelay = 0;  // seconds without further requests before the data is written
  int Version = 1;      // of the document's format; documents of other versions are ignored
};

}  // namespace Hux::Zentro
