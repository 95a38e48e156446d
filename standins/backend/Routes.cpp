#include "standins/backend/Routes.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace standins {
namespace {

constexpr std::string_view kEvent = "EVENT ";

std::map<std::string, Routes::Route, std::less<>>& All() {
  static std::map<std::string, Routes::Route, std::less<>> all;
  return all;
}

}  // namespace

Routes::Routes(std::initializer_list<Route> routes) {
  for (const Route& route : routes) {
    if (!All().emplace(route.name, route).second) throw std::logic_error("two handlers of " + std::string(route.name));
  }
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

std::string_view Routes::NameOf(Handler event) {
  for (auto at = All().lower_bound(kEvent); at != All().end() && at->first.starts_with(kEvent); ++at) {
    if (at->second.handler == event) return at->second.name.substr(kEvent.size());
  }
  throw std::logic_error("what is to happen later is in no table of routes as an EVENT");
}

}  // namespace standins
