#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

class FactionsAPI {
 public:
  static constexpr int FactionsAPIVersion = 1;

  explicit FactionsAPI(Zentro::EndPoint& endPoint) : EndPoint(endPoint) {}
  // The callback gets an error or "", and the result.
  void SelectFaction(const std::string& faction, Action<const std::string&, const engine::Json&> callback);

 private:
  Zentro::EndPoint& EndPoint;
};

}  // namespace Hux::Zentro
