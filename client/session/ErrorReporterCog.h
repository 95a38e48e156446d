#pragma once

#include "client/kernel/Cog.h"
#include "client/kernel/WylLogger.h"

namespace Hux::FileSystem {
enum class Error;  // defined in client/assets/vfs/Manager.h
}

namespace WylApp {

// Tells the player of the first crash, after which the game cannot go on.
class ErrorReporterCog : public WylCommon::Cog<ErrorReporterCog> {
 public:
  // Until there is a window manager, a crash ends the game without a message.
  void WindowManagerAvailable(bool isAvailable) { flagWinMgrAvailable = isAvailable; }
  void ReportFileSystemError(Hux::FileSystem::Error error);

  void Cog_UpdateTickMain(WylCommon::CogManager&, float) override { CheckAndDisplayExceptions(); }

 private:
  void CheckAndDisplayExceptions();

  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<ErrorReporterCog>();
  bool flagDidShowCrash = false;
  bool flagWinMgrAvailable = false;
};

}  // namespace WylApp
