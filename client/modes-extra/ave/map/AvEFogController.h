#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/rules/world/HexGrid.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandList.h"

enum class AvERenderState;

// The fog over the map of a squad. Each hex has the color of its status. All hexes are stamped into a small texture,
// the mask, from which the fog plane is drawn. The mask is redrawn only while a color changes.
class AvEFogController : public engine::Component {
 public:
  using NodeStatus = AvE::NodeStatus;

  // A hex, which may be in transition from one status to another.
  struct HexInfo {
    std::uint32_t ID = 0;                             // in order of creation
    NodeStatus m_statusCurrent = NodeStatus::Hidden;  // old status during a transition
    NodeStatus m_statusPreferred = NodeStatus::Hidden;
    float m_lerpValue = 0;       // progress of the transition, up to 1; negative while it is delayed
    float m_localLerpValue = 0;  // progress between two adjacent statuses
    engine::Color m_currentColor;
    engine::Vector2 center{0};  // in pixels of the mask, like the radius
    float radius = 0;
    bool isActive = false;  // whether it was ever given a status

    bool Toggle(NodeStatus target, bool animated, float delay);    // false if the hex already has that target
    bool Advance(float step, const AvEFogController& controller);  // false if it is not in transition
    int DrawOrder() const;
  };

  int NumHexesX = 16, NumHexesY = 16;
  bool InitOnAwake = false;
  float TransitionSpeed = 1;  // transitions per second
  engine::Held<engine::Material> HexStampMaterial;
  engine::Color ColorHidden{0, 0, 0, 1}, ColorRevealed{0, 0, 0, 1}, ColorActionable{0, 0, 0, 1},
      ColorCleared{0, 0, 0, 1};
  float DefaultFogCutoutScale = 1.25f, WatchTowerFogCutoutScale = 2;  // size of the stamps, relative to a hex

  void Init(int width, int height);  // creates a map of this size in hexes, with all hexes hidden
  // Like Init, but for a snapshot of the map, whose camera renders only the layer "Default". The fog plane does not
  // follow this camera by itself, so call UpdateMesh.
  void InitForCapture(int width, int height);
  HexInfo& GetHex(int x, int y);
  void SetScaleOverride(HexPos pos, float scale);  // call before the first GetHex() of that position
  // Starts the transition to a status, after `delay` times the duration of a transition. Returns false if the hex
  // already has this status as its target.
  bool UpdateHex(HexInfo& hex, NodeStatus status, bool animate, float delay);
  void UpdateMesh(const engine::Camera& camera);
  const engine::Color& GetColor(NodeStatus status) const;

  // Returns how to map world space to the mask: multiply the world's x and z by the vector's x and y, then add the
  // vector's z and w. The mask's y counts from the top.
  engine::Vector4 CalcWorldToFogMaskScaleAndOffset(float xPixelCount, float yPixelCount) const;
  engine::RenderTexture* Mask() const { return m_rt.Get(); }

  static void describe(auto& type) {
    Fields<&AvEFogController::NumHexesX, &AvEFogController::NumHexesY, &AvEFogController::InitOnAwake,
           &AvEFogController::TransitionSpeed, &AvEFogController::HexStampMaterial, &AvEFogController::ColorHidden,
           &AvEFogController::ColorRevealed, &AvEFogController::ColorActionable, &AvEFogController::ColorCleared,
           &AvEFogController::DefaultFogCutoutScale, &AvEFogController::WatchTowerFogCutoutScale>(type);
  }

 private:
  static constexpr float HEX_PIXEL_SIZE = 4;  // distance from the center to a corner
  static constexpr float HEX_PIXEL_WIDTH = 6.928203f, HEX_PIXEL_HEIGHT = 8, HEX_PIXEL_VERTICAL_OFFSET = 6;

  void OnCreate() override;
  void OnUpdate() override;
  void MakeCamera();
  void DrawMask();

  int m_textureSize = 0;  // width and height of the mask, in pixels
  engine::Held<engine::RenderTexture> m_rt;
  WorldShared::HexGrid<std::optional<HexInfo>> m_hexes;
  std::unordered_map<HexPos, float> m_scaleMultipliers;
  std::vector<HexInfo*> m_activeHexes;
  std::uint32_t m_nextId = 0;
  bool m_isChanging = false;

  engine::Held<engine::Mesh> m_stamps;  // all hexes, the last one on top
  engine::CommandList m_drawing;
  engine::Ref<engine::Camera> m_camera;  // renders the mask
  std::vector<engine::Vector3> m_corners;
  std::vector<engine::Color> m_colors;
  std::vector<std::uint32_t> m_triangles;
};

// The plane that shows the fog. It follows the part of the ground that the camera sees.
class AvEFogMeshGenerator : public engine::Component {
 public:
  engine::Held<engine::Material> FogMaterial;
  int SubDivisions = 3;    // cells per side; the plane moves by whole cells, so that the fog does not swim
  float YValueOffset = 0;  // distance below the islands
  AvERenderState renderState{};

  void CalculateMeshMatrix(const engine::Camera* camera = nullptr);  // null: the world's camera
  void ShowMask(engine::RenderTexture* mask, const engine::Vector4& worldToMask);

  static void describe(auto& type) {
    Fields<&AvEFogMeshGenerator::FogMaterial, &AvEFogMeshGenerator::SubDivisions, &AvEFogMeshGenerator::YValueOffset>(
        type);
  }

 private:
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDestroy() override;
  engine::Mesh* GenerateMesh() const;
  engine::Vector3 IntersectFloor(const engine::Ray& ray, float maxDistance) const;

  engine::Ref<engine::SceneObject> m_fogObj;
  engine::PropertyBlock m_values;
};
