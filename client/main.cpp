#include "engine/app/App.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/World.h"

int main(int argc, char** argv) {
  engine::Options options{.scene = "Island"};
  if (const auto exitCode = options.Read({argv + 1, argv + argc})) return *exitCode;
  engine::QualitySettings::Instance().multisampling = 4;
  engine::App app(std::move(options));
  engine::World::Instance().buildScenes = {"Island"};
  return app.Run();
}
