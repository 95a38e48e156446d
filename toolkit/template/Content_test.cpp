#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/assets/Resources.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Text.h"

namespace toolkit {
namespace {

using engine::SceneObject;

// Whether a warning is logged only because this test has no texts, no graphics settings and no input.
bool IsFromThisTest(const std::string& warning) {
  return warning.starts_with("Missing String") || engine::ContainsText(warning, "scene not found") ||
         warning == "Event Dispatcher system does not exist yet";
}

// Any warning or error about a template means that something is missing: a class, a sprite, a font or an address.
TEST(ContentTest, EveryTemplateLoadsAndShowsWithoutWarnings) {
  engine::LogForTest log;
  engine::Headless game({.scene = "Stage"});
  game.RunFrames(1);
  SceneObject* stage = engine::World::Instance().Find("Screen/Stage");
  int count = 0;
  for (const std::string& address : engine::resources::Content().Addresses()) {
    const SceneObject* loaded = engine::resources::Find<SceneObject>(address);
    if (loaded && !address.starts_with("scenes/")) {  // scenes do not belong on a stage
      const engine::Ref<SceneObject> instance = loaded->Instantiate(stage);
      game.RunFrames(2);
      engine::DestroyNow(instance);  // does nothing if it has destroyed itself
    }
    count += loaded != nullptr;
    std::vector<std::string> warnings = log.Take(engine::log::Level::Warning);
    std::erase_if(warnings, IsFromThisTest);
    EXPECT_THAT(warnings, testing::IsEmpty()) << address;
  }
  EXPECT_GT(count, 5);
}

}  // namespace
}  // namespace toolkit
