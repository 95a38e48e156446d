#pragma once

namespace Hux {

// What the runtime services need of the backend hub, which is built on top of them. The hub implements this and
// installs itself for as long as it exists. Main thread.
class HubLink {
 public:
  virtual ~HubLink();
  virtual bool IsConnected() const = 0;

  static HubLink* Instance();  // null while there is no hub
  static void Install(HubLink* hub);
};

}  // namespace Hux
