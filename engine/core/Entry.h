#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

namespace engine {

// A table to which files of any folder add entries, each as a static object. Code that reads the table includes none of
// these files:
//
//   struct MenuAction : engine::Entry<MenuAction> { ... };                    // the table, in a header
//   const MenuAction harvest("HarvestObject", [](const MenuTap& tap) {...});  // an entry, in any source file
//   if (const auto* action = MenuAction::Find(tapped.name)) action->run(tap);
//
// A second entry with the same name throws, which ends the program at startup.
template <class T>
class Entry {
 public:
  Entry(const Entry&) = delete;
  Entry& operator=(const Entry&) = delete;

  const std::string name;

  static const T* Find(std::string_view name) {  // null if there is no such entry
    return static_cast<const T*>(FindByKey(All(), name));
  }

 protected:
  explicit Entry(std::string_view name) : name(name) {
    if (!All().emplace(this->name, this).second) throw std::logic_error("duplicate entry " + this->name);
  }
  ~Entry() { All().erase(name); }

 private:
  static std::map<std::string, const Entry*, std::less<>>& All() {
    static NeverDestroyed<std::map<std::string, const Entry*, std::less<>>> all;
    return *all;
  }
};

// Runs a function when the program starts. With it, a file can install a hook in code that must not depend on that
// file:
//
//   const AtStart takeCheats([] { Driver::cheat = RunScriptCheat; });
struct AtStart {
  explicit AtStart(auto&& run) { run(); }
};

}  // namespace engine
