#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

// A table into which files of any folder enter what they have, each by a static object. Who reads it includes none of
// them:
//
//   struct MenuAction : engine::Entry<MenuAction> { ... };                    // the table, in a header
//   const MenuAction harvest("HarvestObject", [](const MenuTap& tap) {...});  // an entry, in the file that does it
//   if (const auto* action = MenuAction::Find(tapped.name)) action->run(tap);
//
// A second entry of a name throws, which ends the program as it starts.
template <class T>
class Entry {
 public:
  Entry(const Entry&) = delete;
  Entry& operator=(const Entry&) = delete;

  const std::string name;

  static const T* Find(std::string_view name) {  // null when nobody has entered it
    const auto found = All().find(name);
    return found == All().end() ? nullptr : static_cast<const T*>(found->second);
  }

 protected:
  explicit Entry(std::string_view name) : name(name) {
    if (!All().emplace(this->name, this).second) throw std::logic_error("There are two entries " + this->name);
  }
  ~Entry() { All().erase(name); }

 private:
  static std::map<std::string, const Entry*, std::less<>>& All() {
    static auto& all = *new std::map<std::string, const Entry*, std::less<>>;  // entries of libraries end after statics
    return all;
  }
};

}  // namespace engine
