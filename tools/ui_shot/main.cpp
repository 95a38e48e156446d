// ui_shot TEMPLATE OUT.png [--language German] [switches of the client]: a picture of any template, on a screen of its own.

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "client/ui/text/TextSetup.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/World.h"

int main(int argc, char** argv) {
  if (argc < 3) {
    fmt::print("Usage: ui_shot TEMPLATE OUT.png [--language German] [--size WIDTHxHEIGHT] [--script FILE] ...\n"
               "Shows content/templates/TEMPLATE.json and saves the picture. All switches of play can follow.\n");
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

  bool isGood = true;
  const auto listening = engine::log::Listen([&](const engine::log::Line& line) {
    if (line.level != engine::log::Level::Log) isGood = false;
  });
  engine::Options options{.scene = "Stage"};
  if (const auto exitCode = options.Read(switches)) return *exitCode;
  engine::QualitySettings::Instance().multisampling = 4;
  engine::App app(std::move(options));
  Hux::SetUpTexts(language);
  app.RunFrame();
  engine::SceneObject* shown = engine::resources::LoadTemplate(address);
  if (!shown) return 1;
  shown->Instantiate(engine::World::Instance().Find("Screen/Stage"));
  const int exitCode = app.Run();
  return isGood ? exitCode : 1;
}
