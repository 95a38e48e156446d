#pragma once

namespace Hux::Zentro {

struct PushManagerConfig {
  int AckMemory = 100;  // one more than the number of pushes that are remembered, so as not to process them again
  int AckFlush = 1000;  // milliseconds that an acknowledgment may wait for others
};

}  // namespace Hux::Zentro
