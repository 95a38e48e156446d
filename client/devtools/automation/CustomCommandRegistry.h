#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Callback.h"

namespace Vardel::Gorvane {

// What developers can ask for by a text, such as "grant sc 500". Scripts say "cheat grant sc 500".
struct CustomCommandRegistry {
  using Arguments = std::vector<std::string>;
  using Handler = std::function<void(const Arguments&)>;

  static void RegisterCommand(std::string_view name, Handler handler);  // letter case does not count
  static bool TryToExecuteCommand(const std::string& commandText);
  static inline engine::Action<const std::string&> OnExecuted;  // one that went well
  static void ExecuteCommand(const std::string& commandText) { TryToExecuteCommand(commandText); }
};

// Who does the cheats of scripts and tests in place of the one above, if somebody does.
struct GorvaneCheatCommandInterop {
  static inline std::function<void(const std::string& commandText)> CheatCommandHandler;
  static inline bool WaitForCheatToFinish = false;  // the next step of a test waits until the handler has set CheatFinished
  static inline bool CheatFinished = false;
  static void UseGorvane() { CheatCommandHandler = CustomCommandRegistry::ExecuteCommand; }
};

}  // namespace Vardel::Gorvane

struct GorvaneCheats {
  static void GrantResource(const Vardel::Gorvane::CustomCommandRegistry::Arguments& arguments);  // its name, how much
};
