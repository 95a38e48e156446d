/*
 * Runs a small world in steps of a tenth of a second and reads the results back from the global
 * shader values. The start of the fog serves as the probe: each record has its own distance, so
 * the value shows which settings are in use and how far they are blended. Further tests cover the
 * limit of one update per frame, hidden scenes, the decal camera and the blending of single
 * values.
 */
#include "client/world/render/SceneHelper.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Time.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Globals.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::render::Globals;

engine::Held<TimeOfDaySettings> Record(float fogNear) {
  auto* record = engine::MakeAsset<TimeOfDaySettings>();
  record->fogDepthNear = fogNear;
  // Without a push, the fog begins exactly where the record says, wherever the camera is.
  record->fogPushMaxRange = 0;
  return record;
}

// A scene whose fog begins at 100 by day and at 200 by night. Ten frames a second.
struct SceneHelperTest : testing::Test {
  SceneHelperTest() {
    engine::screen::SetSize(100, 100);
    helper.DaySettingsUTC = Record(100);
    helper.NightSettingsUTC = Record(200);
    clock.IsAlwaysSunny = true;
    // The first frame starts the components, so that the tests begin with a helper that is
    // registered and has its sun.
    Frame();
  }

  float Frame(int count = 1) {  // returns where the fog begins afterwards
    world.RunFrames(count);
    return Globals().GetFloat("_FogDepthNear");
  }

  // The world comes first, because the objects below are created in it, and it is destroyed after
  // the other members.
  engine::World world;
  engine::DirectionalLight& sun = *SceneObject::Create("KingDirectionalLight")->Add<engine::DirectionalLight>();
  VerdanceClock& clock = *SceneObject::Create("Clock")->Add<VerdanceClock>();
  SceneHelper& helper = *SceneObject::Create("Light")->Add<SceneHelper>();
  const engine::time::FixedStep step{0.1f};
};

TEST_F(SceneHelperTest, LightFollowsTheClockAndOverridesFadeInAndOut) {
  EXPECT_EQ(Frame(), 100);
  const auto other = Record(300);
  other->sunIntensity = 3;
  SceneHelper::SetTodOverride(other, nullptr, 1);
  // Five frames are half of the fade, so the fog is halfway between 100 and 300.
  EXPECT_NEAR(Frame(5), 200, 1);
  SceneHelper::SetTodOverride(Record(900), nullptr, 0);  // ignored, because there is an override already
  // Eleven frames in total go just past the end of the fade, so rounding of the time doesn't
  // matter.
  EXPECT_EQ(Frame(6), 300);
  EXPECT_EQ(sun.intensity, 3);
  clock.IsAlwaysSunny = false;
  clock.IsAlwaysNight = true;
  EXPECT_EQ(Frame(), 200);  // the override has no night settings
  EXPECT_EQ(Globals().GetFloat("_timeOfDay"), 1);
  clock.IsAlwaysNight = false;
  clock.IsAlwaysSunny = true;
  SceneHelper::ExitTodOverride(1);
  EXPECT_NEAR(Frame(5), 200, 1);
  EXPECT_EQ(Frame(6), 100);
  // This one is accepted, because the first override was removed after its fade-out. With a
  // duration of 0 it applies in full at once.
  SceneHelper::SetTodOverride(Record(900), nullptr, 0);
  EXPECT_EQ(Frame(), 900);
}

TEST_F(SceneHelperTest, DayAndNightBlendEvenlyHalfwayThroughDusk) {
  clock.IsAlwaysSunny = false;
  clock.verdanceDaysPerDay = 1;
  clock.dawnDuration = clock.duskDuration = 7200;
  // Halfway through dusk, which takes the last two hours before the night.
  const double now = static_cast<double>(Hux::Time::NowMS() % 86'400'000) / 1000;
  // Shifts the clock to one hour before the night, the middle of a dusk of two hours. The fog is
  // then halfway between 100 and 200.
  clock.debugOffset = static_cast<float>(86400 * clock.nightStartUTC - 3600 - now);
  // Moves a negative offset to the same time on the next day: -8800 becomes 77600.
  if (clock.debugOffset < 0) clock.debugOffset += 86400;
  EXPECT_NEAR(Frame(), 150, 1);
}

TEST_F(SceneHelperTest, ShaderValuesAreSetOncePerFrame) {
  engine::PropertyBlock properties;
  // The fixture has already run this frame, so the call must leave the block empty.
  helper.UpdateShaders(properties);
  EXPECT_TRUE(properties.IsEmpty());
  engine::time::BeginFrame();
  helper.UpdateShaders(properties);
  EXPECT_EQ(properties.GetFloat("_FogDepthNear"), 100);
  // A frame must not allocate memory once the first ones have run.
  EXPECT_EQ(engine::CountAllocations([&] { Frame(); }), 0);
}

TEST_F(SceneHelperTest, LoadingSceneStaysDarkUntilItIsShown) {
  SceneHelper::Disable();
  auto* laterHelper = SceneObject::Create("Later")->Add<SceneHelper>();
  // The later helper starts in this frame: it becomes the current one, but deactivates its object.
  Frame();
  EXPECT_EQ(SceneHelper::Instance(), laterHelper);
  EXPECT_FALSE(laterHelper->Owner().IsActive());
  SceneHelper::Enable();
  EXPECT_TRUE(laterHelper->Owner().IsActive());
  engine::DestroyNow(laterHelper);
  EXPECT_EQ(SceneHelper::Instance(), &helper);
}

TEST_F(SceneHelperTest, DecalsAreRenderedFromAboveWhereCameraLooks) {
  auto* king = SceneObject::Create("KingCamera")->Add<engine::Camera>();
  king->Owner().SetPosition({50, 20, 50});
  king->Owner().SetRotation(engine::FromEuler({90, 0, 0}));
  // The helper started before this camera existed, so it has to look for it again.
  helper.Reinit();
  SceneHelper::SetEnableDynamicDecals(true);
  Frame();
  const auto* decalCamera = world.Find("DynamicDecalCamera");
  ASSERT_TRUE(decalCamera);
  EXPECT_NEAR(glm::distance(decalCamera->Position(), engine::Vector3(50, 50, 50)), 0, 0.01);
  const engine::Vector4 decalCoords = Globals().GetVector("_DynamicDecalCoords");
  // The camera looks straight down from a height of 20 with half its field of view at 30 degrees,
  // so it sees 2 * 20 * 0.577 = 23.1 units of ground.
  EXPECT_NEAR(decalCoords.w, 2 * 20 * std::tan(glm::radians(30.0f)), 0.1);
  king->Owner().SetPosition({0, 20, 0});  // half of its view is beyond the ground
  Frame();
  // The view would reach from -11.5 to 11.5, but the ground begins at 0.
  EXPECT_NEAR(Globals().GetVector("_DynamicDecalCoords").w, decalCoords.w / 2, 0.1);
  SceneHelper::SetEnableDynamicDecals(false);
  Frame();
  EXPECT_FALSE(world.Find("DynamicDecalCamera"));
}

TEST(TimeOfDay, BlendingTurnsSunTheShortWay) {
  TimeOfDayValues a, b;
  a.sunDirection = {40, 350, 0};
  b.sunDirection = {40, 10, 0};
  a.reflectionOverride = engine::Texture::White();
  const TimeOfDayValues halfway = TimeOfDayValues::Lerp(a, b, 0.5f);
  const TimeOfDayValues quarter = TimeOfDayValues::Lerp(a, b, 0.25f);
  // 350 and 10 degrees are 20 apart by way of 0, so the middle is 0 and not 180. The remainder
  // also accepts a result just below 360.
  EXPECT_NEAR(std::remainder(halfway.sunDirection.y, 360), 0, 1e-2);
  // Only one side has a reflection texture. The color lerp rises to 0.5 after a quarter of the
  // blend and to 1 at the middle, where the texture is dropped.
  EXPECT_EQ(halfway.reflectionColorLerp, 1);
  EXPECT_FALSE(halfway.reflectionOverride);
  EXPECT_EQ(quarter.reflectionColorLerp, 0.5f);
  EXPECT_EQ(quarter.reflectionOverride, a.reflectionOverride);
}

}  // namespace
