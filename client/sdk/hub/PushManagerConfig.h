#pragma once

namespace Hux::Zentro {

struct PushManagerConfig {
  int AckMemory = 100;  // number of remembered pushes, plus one; a remembered push is not processed again
  int AckFlush = 1000;  // milliseconds that an acknowledgment may wait for others
};

}  // namespace Hux::Zentro
