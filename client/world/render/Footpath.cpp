#include "client/world/render/Footpath.h"

#include "client/world/render/MeadowPaths.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(Footpath, engine::Component);

using engine::Vector3;

void Footpath::OnUpdate() {
  if (const Vector3 position = Owner().Position(); engine::SetIfChanged(from_, position)) Lead();
}

void Footpath::Lead() {
  constexpr float kStep = 2, kFurthest = 40, kOnPath = 1;
  constexpr int kWays = 24;
  for (float length = kStep; length <= kFurthest; length += kStep) {
    for (int i = 0; i < kWays; ++i) {
      const engine::Quaternion turn = engine::AngleAxis(360.f / kWays * static_cast<float>(i), {0, 1, 0});
      const Vector3 end = from_ + turn * Vector3(0, 0, length);
      if (MeadowPaths::Distance({end.x, end.z}) > kOnPath) continue;
      Owner().SetRotation(turn);
      return Owner().SetLocalScale({1, 1, length});
    }
  }
  Owner().SetLocalScale({0, 1, 0});
}
