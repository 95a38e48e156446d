/*
 * Moves the height of the mesh's points through noise that shifts with scene time, one step per
 * frame in a named routine.
 */
#include "client/fx/PerlinAnimateMesh.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(PerlinAnimateMesh, engine::Component);

void PerlinAnimateMesh::StartAnimation() {
  if (!Owner().IsActiveInHierarchy()) return;
  // A second call replaces the running routine, so the mesh is not animated twice per frame.
  StopAnimation();
  StartRoutine(UpdateCor(), "UpdateCor");
}

engine::Routine PerlinAnimateMesh::UpdateCor() {
  while (true) {
    AnimateMesh();
    co_await engine::NextFrame();
  }
}

void PerlinAnimateMesh::SetWaveSpeed(float speed) {
  const float now = engine::time::Scene();
  // Solves for the offset that leaves the shift unchanged. At time 10 with offset 0, going from
  // speed 1 to 2 gives -5, and (10 - 5) * 2 is still 10.
  timeOffset = (now + timeOffset) * waveSpeed / speed - now;
  waveSpeed = speed;
}

void PerlinAnimateMesh::AnimateMesh() {
  if (const auto* filter = Owner().Get<engine::MeshFilter>(); !mesh && filter) mesh = filter->mesh;
  if (!mesh) return;
  const float shift = (engine::time::Scene() + timeOffset) * waveSpeed;
  points_.assign(mesh->Vertices().begin(), mesh->Vertices().end());
  for (engine::Vector3& point : points_) {
    const float noise = engine::random::Noise(point.x * perlinScale + shift, point.z * perlinScale + shift);
    point.y = (noise - 0.5f) * waveHeight;
  }
  mesh->SetVertices(points_);
  mesh->RecalculateNormals();
}
