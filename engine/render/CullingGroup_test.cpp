/*
 * Draws frames with a group attached to a camera at the origin and checks the reported changes as
 * text: sphere index, visibility before and after, band before and after.
 */
#include "engine/render/CullingGroup.h"

#include <gmock/gmock.h>

#include "engine/render/Frame.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(CullingGroupTest, ReportsOnlyChangesForItsCamera) {
  const World world;
  auto* camera = SceneObject::Create("Camera")->Add<Camera>();
  SceneObject::Create("Another")->Add<Camera>();
  std::vector<std::string> changes;
  CullingGroup group;
  group.camera = camera;
  group.bands = {50, 150};
  group.onChanged = [&](const CullingGroup::Change& it) {
    changes.push_back(fmt::format("{} {}>{} {}>{}", it.index, it.wasVisible, it.isVisible, it.lastBand, it.band));
  };
  // The near sides are at distances 19, 95, 199 and 8, which gives bands 0, 1, 2 and 0. The last
  // sphere is behind the camera and in band 0, just as it started, so it is not reported.
  group.SetSpheres({{{0, 0, 20}, 1}, {{0, 0, 100}, 5}, {{0, 0, -200}, 1}, {{0, 0, -9}, 1}});
  const auto draw = [&] {
    changes.clear();
    render::DrawFrame();
    return changes;
  };
  EXPECT_THAT(draw(), ElementsAre("0 false>true 0>0", "1 false>true 0>1", "2 false>false 0>2"));
  EXPECT_THAT(draw(), IsEmpty());
  // 54 - 5 = 49, just below the end of band 0.
  group.Spheres()[1].position.z = 54;  // distance is measured to its near side
  group.Spheres()[3].position.z = 0;   // surrounds the camera
  EXPECT_THAT(draw(), ElementsAre("1 true>true 1>0", "3 false>true 0>0"));
  group.enabled = false;
  camera->Owner().SetLocalRotation(AngleAxis(180, {0, 1, 0}));
  EXPECT_THAT(draw(), IsEmpty());
}

}  // namespace
}  // namespace engine
