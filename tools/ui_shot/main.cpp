// ui_shot TEMPLATE OUT.png [--language German] [--counts] [switches of the client]: saves a picture of any template,
// shown alone. TEMPLATE can also be the results of a made-up battle, such as initFake2to1.

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "client/assets/Assets.h"
#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/hud/results/CombatTransitionOverlay.h"
#include "client/startup/ContentSetup.h"
#include "client/startup/UiSetup.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/app/App.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/render/Frame.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/World.h"

using engine::SceneObject;

static void ShowResults(const std::string& scenario) {
  const auto results = std::make_shared<CombatResultsWidgetInfo>();
  results->battleKnobId = scenario;
  const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
  initInfo->data = results;
  CombatTransitionOverlay::Open(initInfo, [] {});
}

// Adds a plain background behind windows.
static void AddBackground() {
  auto* background = SceneObject::Create("Background")->Add<engine::Camera>();
  background->clear = engine::Camera::Clear::Color;
  background->background = {0.42f, 0.5f, 0.56f, 1};
}

// Opens a window as in the game, or puts any other template on the stage. Returns false if that fails.
static bool Show(const std::string& address, engine::App& app) {
  if (engine::ContainsText(address, "Fake")) {
    AddBackground();
    if (!Hux::SetUpWindows()) return false;
    ShowResults(address);
    return true;
  }
  const SceneObject* source = Hux::Assets::Load<SceneObject>(address);
  if (!source) return false;
  if (!source->Get<Hux::Window>()) {
    engine::World::Instance().LoadScene("Stage");
    app.RunFrame();
    source->Instantiate(engine::World::Instance().Find("Screen/Stage"));
    return true;
  }
  AddBackground();
  if (!Hux::SetUpWindows()) return false;
  auto& windows = *Hux::WindowManager::Instance();
  for (const Hux::WindowLayer* layer : windows.GetWindowLayers()) {
    const std::string folder = windows.GetLayerPath(layer);
    if (!address.starts_with(folder)) continue;
    windows.Open(layer, address.substr(folder.size()), {}, {}, /*forceSyncLoad=*/true);
    return true;
  }
  engine::log::Error("{} is a window, but its folder belongs to no layer", address);
  return false;
}

int main(int argc, char** argv) {
  if (argc < 3) {
    fmt::print(
        "Usage: ui_shot TEMPLATE OUT.png [--language German] [--counts] [--size WIDTHxHEIGHT] [--script FILE] ...\n"
        "Shows content/templates/TEMPLATE.json and saves the picture. All switches of play can follow.\n"
        "--counts prints the number of draw calls, triangles and so on.\n"
        "TEMPLATE can also be the results of a battle, from initFake0to0 to initFake3to2.\n");
    return 2;
  }
  const char* address = argv[1];
  std::vector<const char*> switches{"--headless", "--picture", argv[2]};
  switches.insert(switches.end(), argv + 3, argv + argc);

  auto language = Hux::Language::English;
  const auto at = std::ranges::find(switches, std::string_view("--language"));
  if (at != switches.end() && at + 1 != switches.end()) {
    language = engine::ParseEnum<Hux::Language>(at[1]).value_or(language);
    switches.erase(at, at + 2);
  }
  const bool isCounted = std::erase(switches, std::string_view("--counts")) > 0;

  engine::Options options;
  if (const auto exitCode = options.Read(switches)) return *exitCode;
  engine::App app(std::move(options));
  engine::QualitySettings::Instance().multisampling = 4;  // after `app`, which resets the settings
  // These calls come before `listening`, because SetUpTexts logs an error for languages without a code, such as Dutch,
  // and PerformanceManager warns that there is no scene yet.
  Hux::SetUpTexts(language);
  PerformanceManager::Instance();
  bool isGood = true;
  const auto listening = engine::log::Listen([&](const engine::log::Line& line) {
    if (line.level != engine::log::Level::Log) isGood = false;
  });
  Hux::MountContent(true);
  while (isGood && !Hux::Assets::IsInitialized()) app.RunFrame();
  if (!Show(address, app)) return 1;
  const int exitCode = app.Run();
  if (isCounted) fmt::print("{}", engine::render::LastStatistics().ToText());
  return isGood ? exitCode : 1;
}
