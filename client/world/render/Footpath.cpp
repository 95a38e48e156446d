/*
 * Turns and stretches its object until it reaches a meadow path near by. OnUpdate starts a new
 * search only when the position has changed, since ConnectToPath may test up to 480 points.
 */
#include "client/world/render/Footpath.h"

#include "client/world/render/MeadowPaths.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(Footpath, engine::Component);

using engine::Vector3;

void Footpath::OnUpdate() {
  if (const Vector3 position = Owner().Position(); engine::SetIfChanged(from_, position)) ConnectToPath();
}

void Footpath::ConnectToPath() {
  constexpr float kStep = 2, kMaxLength = 40, kMaxDistanceToPath = 1;
  constexpr int kDirectionCount = 24;
  // Length grows in the outer loop, so the first hit is the shortest connection, to within a step
  // of 2.
  for (float length = kStep; length <= kMaxLength; length += kStep) {
    for (int i = 0; i < kDirectionCount; ++i) {
      const engine::Quaternion rotation = engine::AngleAxis(360.f / kDirectionCount * static_cast<float>(i), {0, 1, 0});
      const Vector3 end = from_ + rotation * Vector3(0, 0, length);
      if (MeadowPaths::Distance({end.x, end.z}) > kMaxDistanceToPath) continue;
      Owner().SetRotation(rotation);
      return Owner().SetLocalScale({1, 1, length});
    }
  }
  // With no path in reach, zero width and length make the mesh vanish.
  Owner().SetLocalScale({0, 1, 0});
}
