/*
 * Points PATH at a temporary folder, so that the test decides whether xdg-open exists and whether
 * it succeeds.
 */
#include "client/core/runtime/Canvas.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/core/Await.h"
#include "engine/platform/Platform.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

TEST(Canvas, ReportsPageThatCannotBeOpened) {
  engine::World world;
  const engine::TemporaryFolder desktop;
  // Copied before setenv, which may invalidate the string from getenv, and restored at the end
  // because the whole process shares the environment.
  const std::string programs = std::getenv("PATH");
  setenv("PATH", desktop.Path().c_str(), 1);
  engine::platform::Begin(true);
  std::string told;
  Canvas::NotOpened = [&](const std::string& url) { told += url + " "; };

  Canvas::OpenURL("https://no.program");
  EXPECT_EQ(told, "https://no.program ");
  // /bin/true exits with 0, so this URL counts as shown and must not appear in `told`.
  std::filesystem::create_symlink("/bin/true", desktop.Path() + "/xdg-open");
  Canvas::OpenURL("https://shown");
  std::filesystem::remove(desktop.Path() + "/xdg-open");
  // /bin/false exits with a failure, which is only known once it has run; hence the wait below.
  std::filesystem::create_symlink("/bin/false", desktop.Path() + "/xdg-open");
  Canvas::OpenURL("https://no.browser");
  EXPECT_TRUE(Until(world, [&] { return told.ends_with("https://no.browser "); }));
  EXPECT_EQ(told, "https://no.program https://no.browser ");

  Canvas::NotOpened = {};
  engine::platform::Begin(false);
  setenv("PATH", programs.c_str(), 1);
}

}  // namespace
}  // namespace Hux
