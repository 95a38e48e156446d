/*
 * Initializes the manager from short lists and checks the settings, the lookups and the logged
 * errors.
 */
#include "client/ui/window/layers/WindowLayerManager.h"

#include <gtest/gtest.h>

#include "engine/core/LogForTest.h"

namespace Hux::UI {
namespace {

TEST(WindowLayerManagerTest, ReadsLayersAndLogsMissingOnes) {
  engine::LogForTest log;
  // Strings are accepted for flags and numbers, and the null entry takes index 1 with default
  // settings.
  WindowLayerManager::Initialize(R"([{"Name": "Screen", "Persistent": "true", "ZOffset": "2.5"}, null,
    {"Name": "Loading", "Persistent": 0.5, "Blockable": 0}, {"Name": "BusyBlocker", "Blockable": false}])");
  EXPECT_EQ(log.TakeText(), "Error! 'Critical' layer is required by the UI Framework!\n");
  const WindowLayerManager* layers = WindowLayerManager::Instance();
  const WindowLayer* screen = layers->GetByName("Screen");
  ASSERT_NE(screen, nullptr);
  EXPECT_TRUE(screen->Persistent);
  EXPECT_EQ(screen->ZOffset, 2.5f);
  // The number 0.5 does not count as true.
  EXPECT_FALSE(layers->GetByName("Loading")->Persistent);
  EXPECT_EQ(layers->GetByName("screen"), nullptr);
  EXPECT_EQ(layers->GetByValue(1)->Name, "UNNAMED");
  EXPECT_EQ(layers->GetByValue(-1), nullptr);
  EXPECT_EQ(layers->GetByValue(4), nullptr);
  EXPECT_EQ(static_cast<int>(*layers->GetByName("Loading")), 2);
  // Layers 3 and 2 are not blockable, by false and by 0, so the search from the top ends at layer
  // 1, which is blockable by default.
  EXPECT_EQ(layers->GetHighestBlockableLayer(), layers->GetByValue(1));

  WindowLayerManager::Initialize("{}");
  EXPECT_THAT(
      log.TakeText(),
      testing::StartsWith(
          "Incorrectly formatted JSON given as WindowLayerManager data. JSON follows:\n{}\nError! 'BusyBlocker'"));
  // `screen` can still be read here, because replaced layers are not freed.
  EXPECT_EQ(static_cast<int>(*screen), -1) << "a layer of a replaced list must lose its value";
}

}  // namespace
}  // namespace Hux::UI
