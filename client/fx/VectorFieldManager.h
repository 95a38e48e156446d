#pragma once

#include <array>
#include <chrono>
#include <cstddef>
#include <vector>

#include "engine/gui/DevTool.h"
#include "engine/render/Texture.h"

// Makes the ground glow and ripple where the player drags a finger. Materials with the shader World/Ripples show it:
// they read the texture "_VectorFieldTexture", which covers the world from 0 to 10 along x and z.
class VectorFieldManager : public engine::DevTool {
 public:
  using Vector3 = engine::Vector3;
  static constexpr int FIELD_SIZE = 32;        // cells along each side
  static constexpr float FIELD_COVERAGE = 10;  // units along each side
  static constexpr float FIELD_RATIO = FIELD_COVERAGE / FIELD_SIZE;

  struct Point {
    int X = 0, Y = 0;
    bool operator==(const Point&) const = default;
  };
  struct VectorForce {
    Vector3 Center{0};
    float Intensity = 0, Range = 0;
  };

  void ApplyForce(const VectorForce& force);
  void OnTouch(const Vector3& position);
  void OnNoTouch(const Vector3& /*position*/) {}  // does nothing: the ground comes to rest by itself
  static Point World2Coord(const Vector3& position);
  static Vector3 Coord2World(int x, int y);

  bool IsAtRest() const { return m_activeInstances.empty(); }
  // Red and green store how far the ground is pushed along x and z, each as v / 4 + 0.5. Blue is the glow.
  const engine::Texture* Field() const { return m_texture.Get(); }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  struct VectorInstance {              // a cell
    Vector3 m_direction{0};            // direction of the push, away from the touch
    float m_intensity = 0;             // strength of the ripples
    float m_perbutationIntensity = 0;  // phase of the ripples; it decreases with time
    float m_bioIntensity = 0;          // the glow
    bool isActive = false;
  };
  static bool Step(VectorInstance& cell, engine::Pixel& pixel);  // false: the cell is at rest
  void Draw() override;                                          // shows the field to developers

  std::array<VectorInstance, FIELD_SIZE * FIELD_SIZE> m_field;  // row by row
  std::vector<std::size_t> m_activeInstances;                   // indices of the cells that are not at rest
  engine::Picture m_pixels{FIELD_SIZE, FIELD_SIZE};
  engine::Held<engine::Texture> m_texture;
  engine::Ref<engine::SceneObject> m_vfxObj;  // follows the finger
  Vector3 m_previousPosition{0};
  std::chrono::steady_clock::duration m_elapsed{};  // duration of the last update
};
