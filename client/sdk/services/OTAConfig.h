#pragma once

#include <memory>

namespace Hux::Zentro {

class OTAListener;

struct OTAConfig {
  std::shared_ptr<OTAListener> Listener;  // notified of downloads; may be null
};

}  // namespace Hux::Zentro
