#pragma once

#include <memory>

namespace Hux::Zentro {

class ODRListener;

struct ODRConfig {
  bool Enabled = true;                    // whether the backend has content for this build
  std::shared_ptr<ODRListener> Listener;  // notified of downloads; null: a DefaultODRListener
};

}  // namespace Hux::Zentro
