#pragma once

#include <string>
#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Calls Facebook's web API on behalf of the token's owner. Retries after server and network errors, with up to five
// attempts in total. Main thread only.
class FacebookAPI {
 public:
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;  // an error or "", and the reply

  static inline std::string Address = "https://graph.facebook.com";

  explicit FacebookAPI(std::string accessToken) : accessToken(std::move(accessToken)) {}
  // `path` begins with "/". Parameters that are lists or tables are sent as JSON. The reply is null if it is not valid
  // JSON.
  Coroutines::RoutineHandle Get(const std::string& path, const Json& parameters, Callback callback) const;
  Coroutines::RoutineHandle Post(const std::string& path, const Json& parameters, Callback callback) const;

 private:
  std::string UrlOf(const std::string& path) const;

  const std::string accessToken;
};

}  // namespace Hux::Zentro
