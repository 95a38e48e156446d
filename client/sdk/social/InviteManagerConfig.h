#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace engine {
class Json;
}

namespace Hux::Zentro {

struct Invite;

// The functions that create the records of each category of invitations.
struct InviteManagerConfig {
  using Make = std::shared_ptr<Invite> (*)(const engine::Json& table);
  using Mapping = std::map<std::string, Make, std::less<>>;

  Mapping InviteTypeMapping = DefaultMapping();

 private:
  static Mapping DefaultMapping();
};

}  // namespace Hux::Zentro
