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

// The fog over the map of a squad. Each hex has a color that tells how far play has got there; all of them are stamped
// into one small picture, the mask, which the plane beside it is drawn by. It is drawn anew only while a color changes.
class AvEFogController : public engine::Component {
 public:
  using NodeStatus = AvE::NodeStatus;

  // A hex on its way from one status to another one.
  struct HexInfo {
    std::uint32_t ID = 0;                             // the later it came, the higher
    NodeStatus m_statusCurrent = NodeStatus::Hidden;  // where it began
    NodeStatus m_statusPreferred = NodeStatus::Hidden;
    float m_lerpValue = 0;       // its share of the way; below 0 while it waits
    float m_localLerpValue = 0;  // of the way between two neighboring statuses
    engine::Color m_currentColor;
    engine::Vector2 center{0};  // in pixels of the mask, as is the next
    float radius = 0;
    bool isActive = false;  // somebody has given it a status

    bool Toggle(NodeStatus target, bool animated, float delay);    // false when it has that target already
    bool Advance(float step, const AvEFogController& controller);  // false when it rests
    int DrawOrder() const;
  };

  int NumHexesX = 16, NumHexesY = 16;
  bool InitOnAwake = false;
  float TransitionSpeed = 1;  // ways in a second
  engine::Held<engine::Material> HexStampMaterial;
  engine::Color ColorHidden{0, 0, 0, 1}, ColorRevealed{0, 0, 0, 1}, ColorActionable{0, 0, 0, 1},
      ColorCleared{0, 0, 0, 1};
  float DefaultFogCutoutScale = 1.25f, WatchTowerFogCutoutScale = 2;  // of what is stamped for a hex

  void Init(int width, int height);  // so many hexes, all of them hidden
  // The same for a picture of the map, in which only the layer "Default" is seen. UpdateMesh then places the plane.
  void InitForCapture(int width, int height);
  HexInfo& GetHex(int x, int y);
  void SetScaleOverride(HexPos pos, float scale);  // for a hex that nobody has asked for yet
  // Sends it to that status. In ways: how long it waits first. False when it has that target already.
  bool UpdateHex(HexInfo& hex, NodeStatus status, bool animate, float delay);
  void UpdateMesh(const engine::Camera& camera);
  const engine::Color& GetColor(NodeStatus status) const;

  // From the world to the mask: what x and z are multiplied by, and what is then added. The second counts from the top.
  engine::Vector4 CalcWorldToFogMaskScaleAndOffset(float xPixelCount, float yPixelCount) const;
  engine::RenderTexture* Mask() const { return m_rt.Get(); }

  static void describe(auto& type) {
    Fields<&AvEFogController::NumHexesX, &AvEFogController::NumHexesY, &AvEFogController::InitOnAwake,
           &AvEFogController::TransitionSpeed, &AvEFogController::HexStampMaterial, &AvEFogController::ColorHidden,
           &AvEFogController::ColorRevealed, &AvEFogController::ColorActionable, &AvEFogController::ColorCleared,
           &AvEFogController::DefaultFogCutoutScale, &AvEFogController::WatchTowerFogCutoutScale>(type);
  }

 private:
  static constexpr float HEX_PIXEL_SIZE = 4;  // from the middle to a corner
  static constexpr float HEX_PIXEL_WIDTH = 6.928203f, HEX_PIXEL_HEIGHT = 8, HEX_PIXEL_VERTICAL_OFFSET = 6;

  void OnCreate() override;
  void OnUpdate() override;
  void MakeCamera();
  void DrawMask();

  int m_textureSize = 0;  // of each side of the mask
  engine::Held<engine::RenderTexture> m_rt;
  WorldShared::HexGrid<std::optional<HexInfo>> m_hexes;
  std::unordered_map<HexPos, float> m_scaleMultipliers;
  std::vector<HexInfo*> m_activeHexes;
  std::uint32_t m_nextId = 0;
  bool m_isChanging = false;

  engine::Held<engine::Mesh> m_stamps;  // all hexes, the last one on top
  engine::CommandList m_drawing;
  engine::Ref<engine::Camera> m_camera;  // into the mask
  std::vector<engine::Vector3> m_corners;
  std::vector<engine::Color> m_colors;
  std::vector<std::uint32_t> m_triangles;
};

// The plane that shows the fog. It lies wherever the camera sees the ground.
class AvEFogMeshGenerator : public engine::Component {
 public:
  engine::Held<engine::Material> FogMaterial;
  int SubDivisions = 3;    // it moves by whole cells of these, so that it does not swim
  float YValueOffset = 0;  // so far below the islands
  AvERenderState renderState{};

  void CalculateMeshMatrix(const engine::Camera* camera = nullptr);  // null: that of the world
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
  engine::Vector3 MeetFloor(const engine::Ray& ray, float most) const;

  engine::Ref<engine::SceneObject> m_fogObj;
  engine::PropertyBlock m_values;
};
