#pragma once

#include <memory>
#include <vector>

#include "client/world/render/scenery/QuadTree.h"
#include "engine/gui/DevGui.h"
#include "engine/render/Mesh.h"

// Grass and similar clutter on a field at the world's origin. The copies on each patch are combined into one mesh, and
// only patches near the camera are drawn.
class ClutterRenderer2 : public engine::Component {
 public:
  static constexpr float CLUTTER_SIZE = 300;  // side length of the field, which has a corner at the origin

  struct ClutterInfo {
    engine::Held<engine::Mesh> Mesh;
    float Divergence = 0;  // maximum rotation of the copies, in degrees
    float MinSize = 1, MaxSize = 1;
    int Density = 1;  // copies on a patch
    bool CastShadows = true, ReceiveShadows = true;

    static void describe(auto& type) {
      using Self = ClutterInfo;
      Fields<&Self::Mesh, &Self::Divergence, &Self::MinSize, &Self::MaxSize, &Self::Density, &Self::CastShadows,
             &Self::ReceiveShadows>(type);
    }
  };
  struct ClutterCollection {
    std::vector<ClutterInfo> Infos;
    static void describe(auto& type) { Fields<&ClutterCollection::Infos>(type); }
  };
  std::vector<ClutterCollection> Collection;  // only the first clutter of the first collection is used
  engine::Held<engine::Material> Material;
  float ClusterSize = 100;  // side length of a patch
  int DensityMultiplier = 1;
  float FadeStartDist = 25, FadeEndDist = 50;  // distances from the camera between which the clutter fades out
  bool Debug = false;                          // shows the quad tree, and how much of it is drawn

  static void describe(auto& type) {
    using Self = ClutterRenderer2;
    Fields<&Self::Collection, &Self::Material, &Self::ClusterSize, &Self::DensityMultiplier, &Self::FadeStartDist,
           &Self::FadeEndDist, &Self::Debug>(type);
  }

 protected:
  void OnStart() override;
  void OnLateUpdate() override;
  void OnEnable() override { engine::DevGui::OnDraw += {this, &ClutterRenderer2::DrawDebug}; }
  void OnDisable() override { engine::DevGui::OnDraw -= {this, &ClutterRenderer2::DrawDebug}; }

 private:
  void DrawDebug();

  std::vector<std::unique_ptr<ClutterRendererUtils::QuadTreeLeaf>> patches_;
  std::unique_ptr<ClutterRendererUtils::QuadTree> quadTree_;
  engine::Held<engine::Material> ownMaterial_;
};
