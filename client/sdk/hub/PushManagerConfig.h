#pragma once

namespace Hux::Zentro {

struct PushManagerConfig {
  int AckMemory = 100;  // one more than the pushes that are remembered, so that none counts twice
  int AckFlush = 1000;  // for how many milliseconds an acknowledgement may wait for others
};

}  // namespace Hux::Zentro
