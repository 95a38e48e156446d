#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace Vardel::Gorvane {

// Cheats that developers enter as text, such as "grant sc 500". The built-in ones are registered when a script or the
// recorder first uses a cheat, as in "cheat grant sc 500".
struct CustomCommandRegistry {
  using Arguments = std::vector<std::string>;
  using Handler = std::function<void(const Arguments&)>;

  static void RegisterCommand(std::string_view name, Handler handler);  // the name is case-insensitive
  static bool TryToExecuteCommand(const std::string& commandText);
  static inline engine::Action<const std::string&> OnExecuted;  // called after each command that succeeds
  static void ExecuteCommand(const std::string& commandText) { TryToExecuteCommand(commandText); }
};

// If a handler is set here, it executes the cheats of scripts and tests instead of the registry above.
struct GorvaneCheatCommandInterop {
  static inline std::function<void(const std::string& commandText)> CheatCommandHandler;
  // If true, the next step of a test waits until the handler has set CheatFinished.
  static inline bool WaitForCheatToFinish = false;
  static inline bool CheatFinished = false;
  static void UseGorvane() { CheatCommandHandler = CustomCommandRegistry::ExecuteCommand; }
};

}  // namespace Vardel::Gorvane

struct GorvaneCheats {
  static void Init() {}
  static void GrantResource(const Vardel::Gorvane::CustomCommandRegistry::Arguments& arguments);  // name and amount
};

struct QuorrelConsoleManager : engine::Component {};  // does nothing, but templates may contain it
