#pragma once

namespace Hux::Zentro {

// What the hub ticks once per frame while it is connecting or connected.
class Updatable {
 public:
  virtual ~Updatable() = default;
  virtual void Update() = 0;
  virtual bool UpdateOffline() const { return false; }  // also while there is no session
};

}  // namespace Hux::Zentro
