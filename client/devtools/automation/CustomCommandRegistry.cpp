/*
 * Runs cheats given as text by looking up their lower-case verb in a static map of handlers. At
 * startup, the engine driver's cheat hook is set to a function that adds the built-in cheats and
 * passes the text to the interop handler or, if there is none, to the registry. The built-in
 * handlers don't change the game themselves but queue player commands.
 */
#include "client/devtools/automation/CustomCommandRegistry.h"

#include <map>
#include <utility>

#include "client/session/commands/PlayerCommands.h"
#include "client/session/ZindleManager.h"
#include "engine/app/Driver.h"
#include "engine/core/Class.h"
#include "engine/core/Entry.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Vardel::Gorvane {
namespace {

using Arguments = CustomCommandRegistry::Arguments;

// Turns a function that makes a player command into a handler. It is a template argument, so it
// can be a lambda written in place, but one without captures.
template <auto make>
void Send(const Arguments& arguments) {
  ZindleManager::QueueCommand(make(arguments));
}

// Missing arguments read as empty text: "redeem x" passes "x" and "".
std::string ArgumentAt(const Arguments& arguments, std::size_t index) {
  return index < arguments.size() ? arguments[index] : "";
}

std::map<std::string, CustomCommandRegistry::Handler, std::less<>>& _commandHandlers() {
  // Created on first use, so that handlers can be registered during static initialization in any
  // order.
  static std::map<std::string, CustomCommandRegistry::Handler, std::less<>> handlers;
  return handlers;
}

// Adds the cheats that scripts can use, unless a cheat of the same name is already registered.
void AddScriptCheats() {
  using namespace Zindle::Player;
  auto& handlers = _commandHandlers();
  handlers.try_emplace("grant", GorvaneCheats::GrantResource);
  handlers.try_emplace(
      "redeem",
      Send<[](const Arguments& a) { return std::make_shared<CheatRedeemers>(ArgumentAt(a, 0), ArgumentAt(a, 1)); }>);
  handlers.try_emplace("clearinventory",
                       Send<[](const Arguments&) { return std::make_shared<CheatClearInventory>(); }>);
}

bool RunScriptCheat(const std::string& text) {
  using Interop = GorvaneCheatCommandInterop;
  // Runs for each cheat. From the second time on, the names are taken and the existing handlers
  // stay.
  AddScriptCheats();
  if (!Interop::CheatCommandHandler) return CustomCommandRegistry::TryToExecuteCommand(text);
  // Must come before the call: a handler may finish at once and set the flag, and a later reset
  // would lose that.
  Interop::CheatFinished = false;
  Interop::CheatCommandHandler(text);
  return true;
}

const engine::AtStart takeCheats([] { engine::Driver::cheat = RunScriptCheat; });

}  // namespace

void CustomCommandRegistry::RegisterCommand(std::string_view name, Handler handler) {
  // A later registration of the same name replaces the earlier one.
  _commandHandlers()[engine::ToLower(name)] = std::move(handler);
}

bool CustomCommandRegistry::TryToExecuteCommand(const std::string& commandText) {
  engine::log::Info("GORVANE: Attempting to execute custom command [{}]", commandText);
  std::string text(engine::Trim(commandText));
  // The position stays put after an erase, so longer runs of spaces shrink to one. Otherwise, the
  // split below could produce empty arguments.
  for (std::size_t at = 0; (at = text.find("  ", at)) != std::string::npos;) text.erase(at, 1);
  // A view into the text, which therefore must not change until the arguments are copied.
  std::string_view rest = text;
  const std::string verb = engine::ToLower(engine::TakeUntil(' ', rest));
  Arguments arguments;
  for (const std::string_view argument : engine::Split(rest, ' ')) arguments.emplace_back(argument);

  const auto* handler = engine::FindByKey(_commandHandlers(), verb);
  if (!handler) {
    engine::log::Error("GORVANE: No command handler for verb [{}] was found", verb);
    return false;
  }
  try {
    (*handler)(arguments);
  } catch (const std::exception&) {
    engine::log::Error("GORVANE: Error executing custom command [{}]: {}", verb,
                       engine::log::Describe(std::current_exception()));
    return false;
  }
  // Listeners get the tidied text: "  Give    xp  10 " arrives as "Give xp 10", with its upper
  // case intact.
  engine::NotifyAll("CustomCommandRegistry.OnExecuted", OnExecuted, text);
  return true;
}

}  // namespace Vardel::Gorvane

REGISTER_CLASS(QuorrelConsoleManager, engine::Component);

void GorvaneCheats::GrantResource(const Vardel::Gorvane::CustomCommandRegistry::Arguments& arguments) {
  if (arguments.size() < 2 || arguments[0].empty() || arguments[1].empty()) {
    return engine::log::Warning(
        "AddXp command didn't specify resource name and amount to add as parameters - ignoring. Expected syntax is: "
        "grant <NAME> <AMOUNT>. For example: grant xp 10");
  }
  // Text that is no 32-bit integer counts as 0, and the command is queued all the same. Negative
  // amounts pass.
  const std::int64_t amount = engine::TextToInteger<std::int32_t>(arguments[1]).value_or(0);
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::CheatDeltaResource>(arguments[0], amount));
  engine::log::Warning("Granted {} {}", amount, arguments[0]);
}
