/*
 * Checks flights of rewards by running the game a fixed number of frames and then comparing
 * positions, child counts and label texts. Tests with the fixture share an open DooberManager
 * window and a time step of 0.05 seconds, so their frame counts are really durations: 20 frames
 * make one second. The last two tests need neither window nor frames, since they call pure
 * calculations. Changing the time step or the speed of a flight therefore means checking the frame
 * counts again.
 */
#include "client/fx/rewards/DooberManager.h"

#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberProjectile.h"
#include "client/fx/rewards/Easing.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/harvest/CollectionTargetRack.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using Amounts = DooberManager::Amounts;

struct DooberTest : PlayerGoodsTest {
  DooberTest() {
    DooberManager::Initialize();
    // Initialize may return before the window is open, so the fixture waits for the instance
    // before keeping it.
    EXPECT_TRUE(Until([] { return DooberManager::Instance(); }));
    manager = DooberManager::Instance();
  }

  const DataForTest data{{"Items.json", R"({"sc": {"id": "sc", "spriteName": "icn_wood_01", "faction": "All"}})"}};
  SceneObject& screen = *Create("Screen");
  engine::Ref<DooberManager> manager;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(DooberTest, RewardsFlyToTheirCounterAndDisappear) {
  const std::size_t before = manager->Owner().ChildCount();
  DooberManager::SpawnDoobersUI({0, -200, 0},
                                std::vector<RedeemerObject>{{"inv", "sc", 5}, {"gsi", "wins", 1}, {"inv", "sc", 1}});
  ASSERT_EQ(manager->Owner().ChildCount(), before + 2) << "a statistic must not fly like a reward";
  // New children are appended, so the index `before` is the first card. It is held as a Ref
  // because the card is gone by the end of the test.
  const engine::Ref<SceneObject> card = manager->Owner().Child(before);
  game.RunFrames(3);
  EXPECT_GT(card->LocalPosition().y, -200);
  // Together with the 3 frames above this makes 60 frames, or 3 seconds, within which both cards
  // must have landed and been removed.
  game.RunFrames(57);
  EXPECT_EQ(manager->Owner().ChildCount(), before);
}

TEST_F(DooberTest, HarvestFliesToCounterOfItsGood) {
  FloatingTextManager::Initialize();
  ASSERT_TRUE(Until([] { return FloatingTextManager::Instance(); }));
  const SceneObject& sky = *FloatingTextManager::Instance()->GetContainer();
  const std::size_t before = sky.ChildCount();
  RegionViewUtils::SpawnDoobers("sc", 25, {0, -200, 0}, 1);
  EXPECT_EQ(sky.ChildCount(), before + 10) << "a harvest of 25 must fly as ten icons";
  SceneObject& counter = *CollectionTargetRack::Instance()->Owner().Find("ResourceWidgets/First");
  game.RunFrames(50);
  // Ten icons stand for 25 goods, so the label proves that the amounts they carry add up to the
  // whole harvest, not to the number of icons.
  EXPECT_EQ(TextOf(counter, "Label"), "+25");
  EXPECT_EQ(sky.ChildCount(), before);
  game.RunFrames(20);
  EXPECT_FALSE(counter.Get<toolkit::Widget>()->IsRendering()) << "the counter must hide after the last icon has landed";
}

TEST_F(DooberTest, IconsAreReused) {
  const auto spawn = [&] {
    return manager->SpawnDoober({}, screen, {.itemId = "sc", .prefab = DooberManager::PrefabType::Sprite},
                                {.target = Vector3(300, 0, 0), .delay = 0});
  };
  SceneObject* first = spawn();
  // The first icon is still flying here, so the pool cannot hand it out again and a different
  // object must come back.
  SceneObject* second = spawn();
  EXPECT_NE(first, second);
  game.RunFrames(60);
  EXPECT_EQ(screen.ChildCount(), 0u);
  // Both icons are back in the pool by now, and the one spawned first must be the one reused.
  EXPECT_EQ(spawn(), first);
  EXPECT_TRUE(first->IsActiveInHierarchy());
}

TEST_F(DooberTest, FlightFollowsTargetAndCanContinue) {
  SceneObject& counter = *Create("Counter");
  counter.SetLocalPosition({400, 0, 0});
  SceneObject& star = *Create("Star", &screen);
  auto& flight = *star.Add<CollectMotionController>();
  const CollectMotionController::Motion motion{
      .MinSpeed = 100, .MaxSpeed = 100, .MaxHomingSpeed = 2000, .VelocityFadeRate = 2};
  std::string heard;
  flight.Initialize(&counter, motion);
  // The callback starts a second flight on the same controller and gives it a callback of its own,
  // which is how one object can visit several targets in turn.
  flight.OnDestinationReached = [&](CollectMotionController* landed) {
    heard += "counter ";
    EXPECT_EQ(star.LocalPosition(), Vector3(400, 100, 0));
    landed->Initialize(Vector3(-100, 0, 0), motion);
    landed->OnDestinationReached = [&](CollectMotionController*) { heard += "end "; };
  };
  game.RunFrames(5);
  // The counter moves up by 100 in mid-flight. Landing at (400, 100, 0) rather than (400, 0, 0)
  // shows that the flight follows the object instead of remembering its first position.
  counter.SetLocalPosition({400, 100, 0});
  game.RunFrames(60);
  EXPECT_EQ(heard, "counter end ");
  EXPECT_EQ(star.LocalPosition(), Vector3(-100, 0, 0));
  // The cast selects the target type for objects; a null one must be refused with an exception.
  EXPECT_THROW(flight.Initialize(static_cast<SceneObject*>(nullptr), motion), std::invalid_argument);
}

TEST_F(DooberTest, ThrownObjectComesToRestOnGround) {
  SceneObject& stone = *Create("Stone");
  stone.SetLocalPosition({0, 5, 0});
  auto& throwing = *stone.Add<DooberProjectile>();
  throwing.SetGround(2);
  throwing.Fling({10, 10, 0});
  game.RunFrames(5);
  EXPECT_GT(stone.LocalPosition().y, 6);
  game.RunFrames(100);
  EXPECT_EQ(stone.LocalPosition().y, 2);
  // Each step adds 10 * 0.05 = 0.5 to x. Step 45 ends at y = 2.14, just above the ground, and step
  // 46 at about 1.52, so the fall ends at x = 46 * 0.5 = 23. Settling on the ground changes only
  // y.
  EXPECT_NEAR(stone.LocalPosition().x, 23, 1);
}

TEST_F(DooberTest, DebugLabelShowsTouchedWidgets) {
  InputManager& input = *SceneObject::Create("Input")->Add<InputManager>();
  const auto* label = Hux::Util::FindComponent<toolkit::Label>(&manager->Owner(), "DebugLabel");
  SceneObject& button = *Create("Button", &screen);
  // The ray reports colliders, so without one the button would not be hit.
  button.Add<engine::BoxCollider>();
  game.RunFrames(2);
  const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
  const engine::Vector2 position(eye->WorldToScreen(button.Position()));
  manager->ActivateDebugLabelForTouchInput();
  input.EventDispatcher().PressUnfiltered(position);
  // Searches for a part of the text because the report begins with a frame number that differs
  // between runs.
  EXPECT_NE(label->Text().find("Hit: Button.Screen."), std::string::npos) << label->Text();
  manager->DeactivateDebugLabelForTouchInput();
  EXPECT_FALSE(label->Owner().IsActive());
}

TEST(Doobers, FewRewardsRepresentLargeAmounts) {
  // The pairs 20 and 21, 42 and 43, 159 and 160, 474 and 475 lie on both sides of a change in the
  // mix. No amount here takes more than 15 rewards: 9999 gives 3 + 5 + 7.
  const std::pair<int, Amounts> cases[] = {{0, {0, 0, 0}},   {3, {3, 0, 0}},   {5, {3, 1, 0}},   {20, {11, 2, 0}},
                                           {21, {12, 0, 0}}, {42, {12, 3, 0}}, {43, {9, 5, 0}},  {159, {9, 5, 1}},
                                           {160, {4, 7, 0}}, {474, {4, 7, 4}}, {475, {3, 5, 4}}, {9999, {3, 5, 7}}};
  for (const auto& [amount, chips] : cases) EXPECT_EQ(DooberManager::GetDooberAmounts(amount), chips) << amount;
}

TEST(Doobers, EasingStaysWithinItsRange) {
  EXPECT_EQ(Easing::CubicEaseOut(2, 3, 10, 1), 10);
  EXPECT_EQ(Easing::QuadEaseOut(-1, 3, 10, 1), 3);
  // Halfway through, the cubic curve has covered 0.5^3 = 1/8 of the way from 10 to 18, which is
  // 11.
  EXPECT_FLOAT_EQ(Easing::CubicEaseIn(1, 10, 18, 2), 11);
}

}  // namespace
