/*
 * Runs the floating text window through stretches of game time and checks where its texts are, how
 * visible they are, and when their objects are reused or destroyed. The fixture opens the window,
 * and the tests read the container's children. The waiting times are chosen to fit the table in
 * GetFadeParamsForMotion().
 */
#include "client/fx/FloatingTextManager.h"

#include "client/fx/FloatingItem.h"
#include "client/ui/kit/KitTest.h"
#include "engine/core/Time.h"
#include "toolkit/core/Root.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

struct FloatingTextTest : KitTest {
  FloatingTextTest() {
    FloatingTextManager::Initialize();
    EXPECT_TRUE(Until([] { return FloatingTextManager::Instance(); }));
    manager = FloatingTextManager::Instance()->GetContainer();
  }
  toolkit::Label* Text(std::size_t index = 0) const {
    return Hux::Util::FindComponent<toolkit::Label>(manager->Child(index));
  }

  SceneObject* manager = nullptr;
  const engine::time::FixedStep step{0.1f};
};

TEST_F(FloatingTextTest, ATextRisesStaysAndFades) {
  FloatingTextManager::SpawnTextUI("ID_CANCEL");
  EXPECT_EQ(Text()->Alpha(), 0);
  const float below = manager->Child(0)->LocalPosition().y;
  game.RunSeconds(0.5f);
  EXPECT_EQ(Text()->GetColor(), engine::Color());
  EXPECT_GT(manager->Child(0)->LocalPosition().y, below + 30);
  // 2.7 s in total, inside the fade-out from 2.5 to 2.8 s. The next run goes past its end.
  game.RunSeconds(2.2f);
  EXPECT_LT(Text()->Alpha(), 1);
  game.RunSeconds(0.3f);
  EXPECT_FALSE(manager->Child(0)->IsActive());

  FloatingTextManager::SpawnTextUI("Again", engine::Color{1, 0, 0, 1});
  FloatingTextManager::SpawnTextUI("Elsewhere", {}, 0.5f, 0.2f);
  EXPECT_EQ(manager->ChildCount(), 2);  // the first text's object is reused
  EXPECT_EQ(Text()->Text(), "Again");
  game.RunSeconds(0.5f);
  EXPECT_EQ(Text()->GetColor(), (engine::Color{1, 0, 0, 1}));
}

TEST_F(FloatingTextTest, ATextStaysOnTheScreen) {
  FloatingTextManager::SpawnTextUI("Far to the right", {}, 0.95f);
  game.RunSeconds(0.5f);
  const float half = static_cast<float>(windows->GetUiRoot()->GetInParents<toolkit::Root>()->ActiveWidth()) / 2;
  // 644 is the standard width of 660 less the buffer of 16. The text's right edge must end 30
  // units inside the screen's right edge.
  EXPECT_NEAR(manager->Child(0)->LocalPosition().x + 644 / 2, half - 30, 1);
}

TEST_F(FloatingTextTest, AWorldTextNeedsACamera) {
  FloatingTextManager::SpawnText(HexPos{0, 1}, "+5");
  EXPECT_EQ(manager->ChildCount(), 0);
  auto* eye = SceneObject::Create("Eye")->Add<engine::Camera>();
  eye->Owner().tag = "MainCamera";
  eye->Owner().SetPosition({8.66f, 0, -10});
  FloatingTextManager::SpawnText(HexPos{0, 1}, "+5");
  // After the fade-in of 2.5 s and before the fade-out at 3.25 s, so the text is at rest and fully
  // opaque.
  game.RunSeconds(2.6f);
  EXPECT_NEAR(manager->Child(0)->LocalPosition().x, 0, 1);
  EXPECT_EQ(Text()->Alpha(), 1);
}

TEST_F(FloatingTextTest, PanelIsDestroyedAfterItFades) {
  const engine::Ref<SceneObject> panel = Create("Progress");
  FloatingTextManager::SpawnPrefab(*panel, 0.5f, 0.7f, FloatingTextManager::Appearance::QuestComplete);
  // QuestComplete ends at 2 + 0.5 = 2.5 s: the panel still exists at 2.4 s and is gone at 2.7 s.
  game.RunSeconds(2.4f);
  EXPECT_TRUE(panel);
  game.RunSeconds(0.3f);
  EXPECT_FALSE(panel);
}

}  // namespace
