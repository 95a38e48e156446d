/*
 * Checks for a recorded crash on each main tick and reports it once. The report is a blocking
 * message whose button quits the game or, if no message can be shown, a log entry followed by
 * quitting at once.
 */
#include "client/session/ErrorReporterCog.h"

#include "client/assets/vfs/Manager.h"
#include "client/core/runtime/BugReport.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"
#include "engine/core/Enum.h"
#include "engine/platform/Platform.h"

namespace WylApp {

void ErrorReporterCog::ReportFileSystemError(Hux::FileSystem::Error error) {
  log.Error("Filesystem Error: " + std::string(engine::EnumName(error)));
}

void ErrorReporterCog::CheckAndDisplayExceptions() {
  if (flagDidShowCrash || !Hux::BugReport::DidCrash()) return;
  // Set before reporting, so that later ticks don't repeat the message while the player reads it.
  flagDidShowCrash = true;
  const auto quit = [] { engine::platform::Quit(EXIT_FAILURE); };
  std::string text = Hux::BugReport::GetData("condition").value_or("");
  if (!text.empty()) text += '\n';
  // Puts a blank line between the parts: "A" and "B" give "A\n\nB". Without a condition, the text
  // starts with a single line break.
  text += '\n' + Hux::BugReport::GetData("stack").value_or("");
  auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>();
  if (!flagWinMgrAvailable || !network) {
    log.Error(text);
    return quit();
  }
  network->SetState(NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Disconnected,
                    NetworkStateManager::IssueProps{
                        .Description = text, .ButtonCallback = quit, .VisualBlock = true, .UIInputBlock = true});
}

}  // namespace WylApp
