#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// Draws a streak behind a figure, along its movement in the last frames. The message "StreakHelperUpdateState" turns it
// on and off.
class StreakHelper : public engine::Component {
 public:
  static constexpr const char* SHADER_PBR = "Quillwave/PBR";
  static constexpr const char* SHADER_STREAK = "Quillwave/PBRStreak";
  using Materials = std::vector<engine::Held<engine::Material>>;

  float StreakMultiplier = 1;

  void StreakHelperUpdateState(bool isStreaking) {
    if (isStreaking) {
      Init();
    } else {
      Deinit();
    }
  }
  void Init();
  void Deinit();  // fades the streak out

  // Replaces the shader `name` in the materials on and below an object. Returns all materials that have the replacement
  // now.
  static Materials ReplaceShader(const engine::SceneObject& object, std::string_view name,
                                 std::string_view replacement);

  static void describe(auto& type) {
    Fields<&StreakHelper::StreakMultiplier>(type);
    type.method("StreakHelperUpdateState", &StreakHelper::StreakHelperUpdateState);
  }

 private:
  enum class State { INIT, ACTIVE, RAMP_DOWN, IDLE };
  static constexpr int NUM_VALUES = 10;

  void OnUpdate() override;
  void Begin();
  void UpdateStreakVector(const engine::Vector3& backwardStep);

  std::array<engine::Vector3, NUM_VALUES> m_vectorArray{};  // the last movements, each pointing backwards
  int m_arrayIndex = 0, m_rampDownIndex = 0;
  engine::Vector3 m_previousPos{0};
  Materials m_materials;
  State m_state = State::IDLE;
};
