#pragma once

namespace Hux::Zentro {

// Updated by the hub once per frame while it is connecting or connected.
class Updatable {
 public:
  virtual ~Updatable() = default;
  virtual void Update() = 0;
  virtual bool UpdateOffline() const { return false; }  // whether to update without a session, too
};

}  // namespace Hux::Zentro
