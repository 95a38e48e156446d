#include "standins/backend/Routes.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/core/Find.h"

namespace standins {
namespace {

// The map is created on first use, because static Routes objects in different files are
// constructed in no fixed order.
std::map<std::string, Routes::Route, std::less<>>& Table() {
  static std::map<std::string, Routes::Route, std::less<>> all;
  return all;
}

}  // namespace

Routes::Routes(std::initializer_list<Route> routes) {
  for (const Route& route : routes) {
    if (!Table().emplace(route.name, route).second)
      throw std::logic_error("two handlers of " + std::string(route.name));
  }
}

const Routes::Route* Routes::Find(const std::string& name) {
  if (const Route* exact = engine::FindByKey(Table(), name)) return exact;
  for (std::size_t end = name.rfind('/'); end != std::string::npos && end > 0; end = name.rfind('/', end - 1)) {
    if (const Route* family = engine::FindByKey(Table(), name.substr(0, end + 1) + "*")) return family;
  }
  return nullptr;
}

std::string_view Routes::NameOf(Handler event) {
  for (const Route* route : All("EVENT")) {
    if (route->handler == event) return route->name.substr(route->name.find(' ') + 1);
  }
  throw std::logic_error("the handler of a scheduled event is not registered as an EVENT");
}

std::vector<const Routes::Route*> Routes::All(std::string_view kind) {
  std::vector<const Route*> all;
  const std::string start = std::string(kind) + " ";
  // Names with the same start are neighbours in the sorted map. The space in `start` excludes
  // kinds that merely begin with the same letters.
  for (auto at = Table().lower_bound(start); at != Table().end() && at->first.starts_with(start); ++at) {
    all.push_back(&at->second);
  }
  return all;
}

}  // namespace standins
