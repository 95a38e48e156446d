#include "engine/app/App.h"
#include "engine/render/QualitySettings.h"

int main(int argc, char** argv) {
  engine::Options options{.scene = "Island"};
  if (const auto exitCode = options.Read({argv + 1, argv + argc})) return *exitCode;
  engine::QualitySettings::Instance().multisampling = 4;
  return engine::App(std::move(options)).Run();
}
