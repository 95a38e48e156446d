/*
 * Checks the components by running frames of a small scene, and the cache of template copies by
 * the order in which it hands them out. Expected values sit close to the limits in the code, such
 * as the panel's alpha of 0.5.
 */
#include "client/ui/kit/Behaviours.h"

#include <gtest/gtest.h>

#include "client/ui/kit/GameObjectCache.h"
#include "client/ui/kit/KitTest.h"
#include "engine/core/LogForTest.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

using BehavioursTest = KitTest;

TEST_F(BehavioursTest, BackgroundGlidesAwayAndBack) {
  auto* hill = Create("Hill")->Add<UIReactiveBackgroundElement>();
  hill->MoveToPosition = {10, 0, 0};
  // Lets OnStart record the original position; run later, it would overwrite the target set by
  // GoToMovePosition.
  game.RunFrames(1);
  hill->GoToMovePosition(true);
  game.RunFrames(60);
  // The movement ends within 0.1 of the target, at about 9.903, and not at 10.
  EXPECT_NEAR(hill->Owner().LocalPosition().x, 9.9f, 0.05f);
  hill->GoToMovePosition(false);
  game.RunFrames(200);
  EXPECT_NEAR(hill->Owner().LocalPosition().x, 0, 0.1f);
}

TEST_F(BehavioursTest, ModelIsHiddenWithItsPanel) {
  auto& panel = Create("Panel")->GetOrAdd<toolkit::Panel>();
  // Exactly 0.5 still counts as hidden; 0.51 below is just enough.
  panel.alpha = 0.5f;
  SceneObject* prefab = SceneObject::CreateTemplate("Model");
  // The reference points into the template, so the copy works only if instantiating redirects it
  // to the copy's own child.
  prefab->Add<SetActiveBasedOnParentPanelAlpha>()->Object = SceneObject::Create("Ship", prefab);
  const SceneObject* model = prefab->Instantiate(&panel.Owner());
  game.RunFrames(2);
  EXPECT_FALSE(model->Child(0)->IsActive());
  panel.alpha = 0.51f;
  game.RunFrames(2);
  EXPECT_TRUE(model->Child(0)->IsActive());
}

TEST_F(BehavioursTest, LocalizesOnlyIds) {
  SceneObject* screen = Create("Screen");
  auto* id = SceneObject::Create("Id", screen)->Add<toolkit::Label>();
  auto* text = SceneObject::Create("Text", screen)->Add<toolkit::Label>();
  id->SetText("ID_UI_AVAILABLE_SOON");
  text->SetText("Available");
  LocalizationUtil::LocalizeUI(*screen, /*trim=*/true);
  EXPECT_EQ(id->Text(), Hux::Localizer::GetString("ID_UI_AVAILABLE_SOON"));
  // Without this, the test would also pass if the id had no localized text and came back
  // unchanged.
  EXPECT_NE(id->Text(), "ID_UI_AVAILABLE_SOON");
  EXPECT_EQ(text->Text(), "Available");
}

TEST_F(BehavioursTest, CacheReusesLastReturnedCopyFirst) {
  GameObjectCache cache;
  const engine::LogForTest log;
  // Before its prototype is loaded, a template gives no instance.
  EXPECT_FALSE(cache.PickInstance("Kit/Button"));
  cache.LoadPrototype("Kit/Button", /*async=*/false);
  SceneObject* first = cache.PickInstance("Kit/Button");
  SceneObject* second = cache.PickInstance("Kit/Button");
  ASSERT_TRUE(first && second && first != second);
  cache.PutBackInstance("Kit/Button", *first);
  cache.PutBackInstance("Kit/Button", *second);
  // The copy returned last comes out first: `second` was put back after `first`.
  EXPECT_EQ(cache.PickInstance("Kit/Button"), second);
  EXPECT_EQ(cache.PickInstance("Kit/Button"), first);

  cache.LoadPrototype("Kit/CloseButton", /*async=*/true);
  // An asynchronous load needs frames to finish, unlike the one above, whose copies are available
  // at once.
  game.RunFrames(3);
  EXPECT_TRUE(cache.IsLoaded("Kit/CloseButton"));
}

}  // namespace
