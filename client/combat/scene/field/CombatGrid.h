#pragma once

#include <array>
#include <cstddef>
#include <memory>

#include "client/combat/sim/GridGenerationUtil.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// Shows where the player may deploy the dragged card: a square for each cell of the ground, in a circle that grows
// around the finger.
class CombatGrid : public engine::Component {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using Vector3 = engine::Vector3;

  // Seconds to fade in, to fade out, and until the circle covers everything.
  float m_birthDuration = 1, m_deathDuration = 1, m_growDuration = 1;
  engine::Ref<engine::SceneObject> m_borderObject;  // around the field; fades with the squares; may be null
  engine::Held<engine::Mesh> m_squareMesh;          // flat, and 1 wide
  engine::Held<engine::Material> m_normSquareMat, m_fullSquareMat, m_occuSquareMat;
  bool m_useSquares = true;                       // false: shows m_gridObject instead
  engine::Ref<engine::SceneObject> m_gridObject;  // may be null
  bool enableNormRenderer = true, enableFullRenderer = true, enableOccuRenderer = true;  // which squares are drawn
  bool globalSkipRenderer = false;                                                       // true: draws no squares

  void Show(std::shared_ptr<Knob> simKnob);
  void Hide();
  bool IsShown() const { return m_state == kGS_Birth || m_state == kGS_Idle; }
  void SetIsBuildingDeploy(bool isBuilding);  // for buildings, cells next to obstacles count as occupied

  Vector3 posXY_RadiusZ{0};  // the visible circle: x and z of its center, and its radius

  static void describe(auto& type) {
    Fields<&CombatGrid::m_birthDuration, &CombatGrid::m_deathDuration, &CombatGrid::m_growDuration,
           &CombatGrid::m_borderObject, &CombatGrid::m_squareMesh, &CombatGrid::m_normSquareMat,
           &CombatGrid::m_fullSquareMat, &CombatGrid::m_occuSquareMat, &CombatGrid::m_useSquares,
           &CombatGrid::m_gridObject, &CombatGrid::enableNormRenderer, &CombatGrid::enableFullRenderer,
           &CombatGrid::enableOccuRenderer, &CombatGrid::globalSkipRenderer>(type);
  }

 protected:
  void OnStart() override;

 private:
  enum eGridState { kGS_Hidden, kGS_Birth, kGS_Idle, kGS_Death };
  enum eSquare { kNormal, kFull, kOccupied, kSquares };

  void OnLateUpdate() override;
  void UpdateFade();
  void BuildSquareMeshes();
  eSquare KindOf(std::size_t cell) const;  // kSquares: no square is shown
  bool IsSkirtSquare(std::size_t cell) const;
  void Draw();

  std::shared_ptr<Knob> m_simKnob;
  eGridState m_state = kGS_Hidden;
  float m_timeElapsed = 0;  // seconds in the current state
  float m_percentVisible = 0;
  bool m_isBuildingDeploy = false, m_isBuildingChanged = false;
  WYL::Combat::Config::MapData m_lastGridData;
  std::array<engine::Held<engine::Mesh>, kSquares> m_squares;  // one combined mesh per kind
  std::array<bool, kSquares> m_hasSquares{};
};
