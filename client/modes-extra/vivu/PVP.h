#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Vivu {

// Requests for battles between players. Only an older server supports them; this game's server does not.
struct PVP {
  using Json = engine::Json;
  using OnReply = Hux::Action<const std::string&, const Json&>;  // receives an error (empty on success) and the reply

  static inline Json Registry;  // players in the latest reply to List

  static void Query(std::string_view command, bool post, OnReply callback);
  static void List();
  static void Register() { Query("register", /*post=*/true, {}); }
  static void Join() { Query("join", /*post=*/false, {}); }
  static void Log(const std::string& txt);
};

}  // namespace Vivu
