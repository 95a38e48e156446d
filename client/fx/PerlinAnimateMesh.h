#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Lets waves run over a mesh, such as a pool's surface. It changes each point in every frame, so the mesh should be
// small.
class PerlinAnimateMesh : public engine::Component {
 public:
  float perlinScale = 4.56f;  // a higher value gives more and narrower waves
  float waveSpeed = 1;        // never 0
  float waveHeight = 2;
  engine::Held<engine::Mesh> mesh;  // null: the mesh of the object's MeshFilter

  void StartAnimation();
  void StopAnimation() { StopRoutine("UpdateCor"); }
  void SetWaveSpeed(float speed);  // keeps the phase, so that the waves do not jump
  void AnimateMesh();

  static void describe(auto& type) {
    Fields<&PerlinAnimateMesh::perlinScale>(type);
    type.prop("waveSpeed", &PerlinAnimateMesh::WaveSpeed, &PerlinAnimateMesh::SetWaveSpeed);
    Fields<&PerlinAnimateMesh::waveHeight, &PerlinAnimateMesh::mesh>(type);
    type.method("StartAnimation", &PerlinAnimateMesh::StartAnimation);
    type.method("StopAnimation", &PerlinAnimateMesh::StopAnimation);
  }

 private:
  float WaveSpeed() const { return waveSpeed; }
  engine::Routine UpdateCor();

  float timeOffset = 0;
  std::vector<engine::Vector3> points_;
};
