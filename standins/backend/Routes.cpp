#include "standins/backend/Routes.h"

#include <map>

namespace standins {
namespace {

using engine::Json;

std::map<std::string, Routes::Route, std::less<>>& All() {
  static std::map<std::string, Routes::Route, std::less<>> all;
  return all;
}

}  // namespace

void Call::Refuse(std::string_view why, Json details) {
  error = why;
  result = std::move(details);
  result.Set("fatal", false);
}

void Call::Push(std::string_view component, std::string_view message, Json payload) {
  pushes.Append(Json::Table({{"component", component}, {"message", message}, {"payload", std::move(payload)}}));
}

Routes::Routes(std::initializer_list<Route> routes) {
  for (const Route& route : routes) All().emplace(route.name, route);
}

const Routes::Route* Routes::Find(const std::string& name) {
  const auto exact = All().find(name);
  if (exact != All().end()) return &exact->second;
  for (std::size_t end = name.rfind('/'); end != std::string::npos && end > 0; end = name.rfind('/', end - 1)) {
    const auto family = All().find(name.substr(0, end + 1) + "*");
    if (family != All().end()) return &family->second;
  }
  return nullptr;
}

}  // namespace standins
