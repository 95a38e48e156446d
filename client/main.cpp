#include "engine/app/App.h"

int main(int argc, char** argv) {
  engine::Options options{.scene = "0_start"};
  const auto exitCode = options.Read({argv + 1, argv + argc});
  return exitCode ? *exitCode : engine::App(std::move(options)).Run();
}
