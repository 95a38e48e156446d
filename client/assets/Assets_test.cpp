#include "client/assets/Assets.h"

#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/render/Camera.h"

namespace Hux {
namespace {

struct AssetsTest : engine::ContentTest {};

TEST_F(AssetsTest, EachLoadIsAUseThatIsGivenBack) {
  Write("text/Words.txt", "one two");
  const engine::Ref<engine::TextAsset> words = Assets::Load<engine::TextAsset>("Words");
  ASSERT_TRUE(words);
  EXPECT_EQ(Assets::Load<engine::TextAsset>("WORDS"), words.Get());
  EXPECT_EQ(Assets::GetUseCounts().at(0).Item2, 2);
  EXPECT_FALSE(Assets::Unload("words"));
  EXPECT_TRUE(Assets::Unload("Words"));
  EXPECT_FALSE(Assets::Unload("Words"));
  world.RunFrame();
  EXPECT_FALSE(words) << "nobody else held it";
  EXPECT_TRUE(Assets::Load<engine::TextAsset>("Words"));
}

TEST_F(AssetsTest, ATemplateIsFoundByItsComponent) {
  Write("templates/Eye.json", R"({ "Camera": {} })");
  EXPECT_TRUE(Assets::Load<engine::Camera>("Eye"));
  EXPECT_TRUE(Assets::Load<engine::SceneObject>("Eye"));
  EXPECT_EQ(Assets::Load<CoreAssets>("Eye"), nullptr);
  EXPECT_EQ(Assets::Load<engine::Camera>("Ear"), nullptr);
  EXPECT_EQ(Assets::GetLoadedAssets(), std::vector<std::string>{"eye"});
}

TEST_F(AssetsTest, OneSweepServesAllWhoAsk) {
  const auto sweep = Assets::UnloadUnusedAssets();
  EXPECT_EQ(Assets::UnloadUnusedAssets(), sweep);
  world.RunFrame();
  EXPECT_TRUE(sweep->IsDone());
  EXPECT_NE(Assets::UnloadUnusedAssets(), sweep);
}

}  // namespace
}  // namespace Hux
