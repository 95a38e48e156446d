#pragma once

namespace Hux::Zentro {

struct PushManagerConfig {
  int AckMemory = 100;  // number of recent push ids kept to skip repeated pushes, plus one
  int AckFlush = 1000;  // milliseconds that an acknowledgment may wait for others
};

}  // namespace Hux::Zentro
