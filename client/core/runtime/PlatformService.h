#pragma once

#include <memory>
#include <utility>

namespace Hux {

// A service that only some platforms provide. Such a platform installs its own subclass before the game starts; the
// class itself represents a platform without the service. Main thread.
//
//   class Torch : public PlatformService<Torch> {
//    public:
//     virtual void Light() {}
//   };
template <class Service>
class PlatformService {
 public:
  static Service& Instance() { return *Installed(); }
  static void Install(std::unique_ptr<Service> service) { Installed() = std::move(service); }
  virtual ~PlatformService() = default;

 private:
  static std::unique_ptr<Service>& Installed() {
    static std::unique_ptr<Service> service = std::make_unique<Service>();
    return service;
  }
};

}  // namespace Hux
