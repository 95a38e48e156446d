#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Vivu {

// Battles between players, for an older server that offers them. This game's server does not.
struct PVP {
  using Json = engine::Json;
  using OnReply = Hux::Action<const std::string&, const Json&>;  // receives an error, or an empty text and the answer

  static inline Json Registry;  // players in the latest answer to List

  static void Query(std::string_view command, bool post, OnReply callback);
  static void List();
  static void Register() { Query("register", /*post=*/true, {}); }
  static void Join() { Query("join", /*post=*/false, {}); }
  static void Log(const std::string& txt);
};

}  // namespace Vivu
