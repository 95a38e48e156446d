#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Vivu {

// Battles between players as an older server offers them: to be used where there is such a server. This game has none.
struct PVP {
  using Json = engine::Json;
  using OnReply = Hux::Action<const std::string&, const Json&>;  // what went wrong, or nothing, and the answer

  static inline Json Registry;  // who was there when List was last answered

  static void Query(std::string_view command, bool post, OnReply callback);
  static void List();
  static void Register() { Query("register", true, {}); }
  static void Join() { Query("join", false, {}); }
  static void Log(const std::string& txt);
};

}  // namespace Vivu
