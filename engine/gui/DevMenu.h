#pragma once

#include <functional>
#include <map>
#include <string>

namespace engine {

// An entry of the developers' menu, with its path in the menu. Each tool adds its own entry next to its code:
//
//   const DevMenu entry("Battle/Deploy anything", [] { DeployTool::Open(); });
//
// The script action "tool Battle/Deploy anything" does the same as a click.
struct DevMenu {
  using Open = void (*)();
  using Entries = std::map<std::string, Open, std::less<>>;

  DevMenu(const std::string& path, Open open) { Table()[path] = open; }
  static const Entries& All() { return Table(); }

 private:
  static Entries& Table();
};

}  // namespace engine
