#pragma once

#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Asks Facebook by its web interface, in the name of whom the token stands for. What fails at the other end is tried
// again, up to five times in all. Main thread.
class FacebookAPI {
 public:
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;  // what went wrong, or nothing, and the reply

  static inline std::string Address = "https://graph.facebook.com";

  explicit FacebookAPI(std::string accessToken) : accessToken(std::move(accessToken)) {}
  // The path begins with "/". A parameter may be a list or a table, which goes as JSON. The reply is null when it is no
  // JSON.
  Coroutines::RoutineHandle Get(const std::string& path, const Json& parameters, Callback callback) const;
  Coroutines::RoutineHandle Post(const std::string& path, const Json& parameters, Callback callback) const;

 private:
  std::string UrlOf(const std::string& path) const;

  const std::string accessToken;
};

}  // namespace Hux::Zentro
