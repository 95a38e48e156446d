#pragma once

#include <string>

#include "client/startup/IStartFrag.h"

namespace Hux::Zentro {
class LoginManager;
struct User;
}  // namespace Hux::Zentro

namespace WylApp {

// Identifies the player to the analytics services, unless they have opted out.
class StartFrag_StartSession : public IStartFrag {
 public:
  StartFrag_StartSession();
  ~StartFrag_StartSession() override;

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static bool coldStart;  // true until the first session of this run

  void StoreCrashReporterSwitch();
  static void StartTracking(Hux::Zentro::LoginManager& login, const Hux::Zentro::User& user);
  static void AppsFlyerOnAppLaunch(const Hux::Zentro::LoginManager& login, const std::string& userId);
  static void AdjustInit(const Hux::Zentro::LoginManager& login, const std::string& userId);
};

}  // namespace WylApp
