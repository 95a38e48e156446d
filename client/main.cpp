/*
 * Starts the client: reads the options, stores them where other code looks for them, sets up the
 * app, texts, windows and content, and then runs either the game or the automated tests. Missing
 * content, failed windows and exceptions end it with exit code 1.
 */
#include <fmt/format.h>

#include <exception>

#include "client/core/runtime/Version.h"
#include "client/devtools/automation/GorvaneTestRunner.h"
#include "client/devtools/benchmarker/Benchmarker.h"
#include "client/session/BuildConstants.h"
#include "client/startup/ContentSetup.h"
#include "client/startup/UiSetup.h"
#include "client/store/practice/PracticeBilling.h"
#include "client/ui/text/TextSetup.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/app/App.h"
#include "engine/scene/World.h"

int main(int argc, char** argv) try {
  engine::Options options{.scene = "Start"};
  // The check is whether there is a code, not what it is, so a code of 0 ends the program here
  // too.
  if (const auto exitCode = options.Read({argv + 1, argv + argc})) return *exitCode;
  if (!Hux::HasContent()) return 1;
  BuildConstants::backend = options.backend;
  DeveloperSettings& developer = DeveloperSettings::Instance();
  developer.isOn = !options.developer.empty();
  // "Select" turns developer mode on without a default; any other text is stored as the default,
  // even an empty one.
  if (options.developer != "Select") developer.defaultModeOrScene = options.developer;
  using Vardel::Benchmarker::Benchmarker;
  const bool isMeasured = Benchmarker::IsActive();
  if (isMeasured) Benchmarker::Begin();
  // Copied because the options are moved into the app on the next line and must not be read
  // afterwards.
  const std::string tests = options.tests;
  engine::App app(std::move(options));
  Hux::SetUpTexts(Hux::Version::GetDefaultLanguageFromLanguageCode());
  if (!Hux::SetUpWindows()) return 1;
  Hux::MountContent(developer.isOn);
  if (const std::string shop = BuildConstants::PracticeShop(); !shop.empty()) {
    PracticeBilling::Install(std::make_unique<PracticeBilling>(shop));
  }
  engine::World::Instance().buildScenes = {"Start", "1_loader"};
  const int exitCode = tests.empty() ? app.Run() : Vardel::Gorvane::AutomationRunner::Run(app, tests);
  if (isMeasured) fmt::print("{}", Benchmarker::Report());
  return exitCode;
} catch (const std::exception& error) {  // startup failed; the message is written for the player
  fmt::print("{}\n", error.what());
  return 1;
}
