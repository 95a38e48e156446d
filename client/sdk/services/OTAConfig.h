#pragma once

#include <memory>

namespace Hux::Zentro {

class OTAListener;

struct OTAConfig {
  std::shared_ptr<OTAListener> Listener;  // hears of downloads; null: nobody does
};

}  // namespace Hux::Zentro
