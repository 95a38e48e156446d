#include "client/combat/scene/field/CombatGrid.h"

#include <algorithm>

#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Time.h"
#include "engine/render/Frame.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(CombatGrid, engine::Component);

// ---- Showing and hiding

void CombatGrid::OnStart() {
  if (m_gridObject) m_gridObject->SetActive(false);
}

void CombatGrid::Show(std::shared_ptr<Knob> simKnob) {
  m_simKnob = std::move(simKnob);
  m_state = kGS_Birth;
  m_timeElapsed = m_percentVisible * m_birthDuration;
}

void CombatGrid::Hide() {
  m_state = kGS_Death;
  m_timeElapsed = (1 - m_percentVisible) * m_deathDuration;
}

void CombatGrid::SetIsBuildingDeploy(bool isBuilding) {
  m_isBuildingChanged = m_isBuildingChanged || isBuilding != m_isBuildingDeploy;
  m_isBuildingDeploy = isBuilding;
}

static float ProgressOf(float time, float duration) { return duration > 0 ? std::min(time / duration, 1.0f) : 1; }

void CombatGrid::UpdateFade() {
  constexpr float kMaxRadius = 100;
  m_timeElapsed += engine::time::FrameTime();
  if (m_state == kGS_Birth) {
    m_percentVisible = ProgressOf(m_timeElapsed, m_birthDuration);
    posXY_RadiusZ.z = kMaxRadius * ProgressOf(m_timeElapsed, m_growDuration);
    if (m_timeElapsed > std::max(m_birthDuration, m_growDuration)) m_state = kGS_Idle;
  } else if (m_state == kGS_Death) {
    m_percentVisible = 1 - ProgressOf(m_timeElapsed, m_deathDuration);
    if (m_timeElapsed > m_deathDuration) {
      m_state = kGS_Hidden;
      m_simKnob = nullptr;
      posXY_RadiusZ.z = 0;
      for (const auto& object : {m_borderObject, m_gridObject}) {
        if (object) object->SetActive(false);
      }
    }
  }
}

void CombatGrid::OnLateUpdate() {
  if (m_state == kGS_Hidden) return;
  UpdateFade();
  if (!m_simKnob) return;
  if (IsShown()) {
    auto map = WYL::Combat::Config::GridGenerationUtil::GetGridMapDataFromSim(*m_simKnob);
    if (m_isBuildingChanged || map.GridData != m_lastGridData.GridData) {
      m_isBuildingChanged = false;
      m_lastGridData = std::move(map);
      BuildSquareMeshes();
    }
  }
  Draw();
}

// ---- Squares

constexpr int kNoneFlag = 1 << SimBridge::kGF_None, kGroundFlag = 1 << SimBridge::kGF_Ground,
              kStructureFlag = 1 << SimBridge::kGF_Structure, kLaneFlag = 1 << SimBridge::kGF_Lane;

CombatGrid::eSquare CombatGrid::KindOf(std::size_t cell) const {
  const int flags = m_lastGridData.GridData[cell];
  const bool isNone = (flags & kNoneFlag) != 0;
  if ((flags & (kGroundFlag | kStructureFlag | kLaneFlag)) == 0) return isNone ? kSquares : kFull;
  return !isNone && m_isBuildingDeploy && IsSkirtSquare(cell) ? kOccupied : kNormal;
}

// Returns whether the cell touches something that cannot be walked on.
bool CombatGrid::IsSkirtSquare(std::size_t cell) const {
  const int width = m_lastGridData.GridWidth, height = m_lastGridData.GridHeight;
  const int column = static_cast<int>(cell) % width, row = static_cast<int>(cell) / width;
  for (int z = std::max(row - 1, 0); z <= std::min(row + 1, height - 1); ++z) {
    for (int x = std::max(column - 1, 0); x <= std::min(column + 1, width - 1); ++x) {
      const int flags = m_lastGridData.GridData[z * width + x];
      if ((flags & (kNoneFlag | kGroundFlag | kLaneFlag)) == 0) return true;
    }
  }
  return false;
}

void CombatGrid::BuildSquareMeshes() {
  std::array<std::vector<engine::Mesh::Piece>, kSquares> pieces;
  const auto& map = m_lastGridData;
  const Vector3 size(map.Precision);
  for (std::size_t cell = 0; m_squareMesh && cell < map.GridData.size(); ++cell) {
    const eSquare kind = KindOf(cell);
    if (kind == kSquares) continue;
    const auto column = static_cast<float>(cell % static_cast<std::size_t>(map.GridWidth));
    const auto row = static_cast<float>(cell / static_cast<std::size_t>(map.GridWidth));
    const Vector3 position(map.OffsetX + column * map.Precision, 0.1f, map.OffsetZ + row * map.Precision);
    pieces[kind].push_back({m_squareMesh.Get(), 0, engine::Compose(position, engine::kNoRotation, size)});
  }
  for (std::size_t kind = 0; kind < kSquares; ++kind) {
    if (!m_squares[kind]) m_squares[kind] = engine::MakeAsset<engine::Mesh>();
    m_hasSquares[kind] = !pieces[kind].empty();
    if (m_hasSquares[kind]) m_squares[kind]->Combine(pieces[kind]);
  }
}

// Draws the squares after all opaque objects, one kind after the other. Gives the border, and the grid that may replace
// the squares, the same colors and visible area.
void CombatGrid::Draw() {
  constexpr int kFirstQueue = 2501;  // opaque objects use the render queues up to 2500
  const MainGameCamera* camera = MainGameCamera::Instance();
  if (!camera) return;
  const auto& colors = config::CombatColors::Instance();
  const int localIndex = WylGameplay::PlayerManager::GetInstance()->UnsafeLocalPlayerIndex();
  const bool isLeft = localIndex % 2 == 0;
  engine::PropertyBlock values;
  values.SetColor("_ColorTint", {m_percentVisible, m_percentVisible, m_percentVisible, 1});
  values.SetColor("GridLeftColor", isLeft ? colors.Grid_Local : colors.Grid_Enemy);
  values.SetColor("GridRightColor", isLeft ? colors.Grid_Enemy : colors.Grid_Local);
  values.SetFloat("_WorldBattleLineCutoff", m_simKnob->userData.battleLineX[isLeft ? 0 : 1]);
  values.SetVector("_WorldRadialCutoff", {posXY_RadiusZ, 0});
  const std::array materials{m_normSquareMat, m_fullSquareMat, m_occuSquareMat};
  const std::array isKindEnabled{enableNormRenderer, enableFullRenderer, enableOccuRenderer};
  const bool hasSquares = m_useSquares && !globalSkipRenderer;
  for (std::size_t kind = 0; kind < kSquares; ++kind) {
    if (!hasSquares || !isKindEnabled[kind] || !m_hasSquares[kind] || !materials[kind]) continue;
    engine::render::DrawCall call{m_squares[kind], materials[kind]};
    call.camera = camera->Camera();
    call.queue = kFirstQueue + static_cast<int>(kind);
    call.values = &values;
    engine::render::Draw(call);
  }
  for (const auto& object : {m_borderObject, m_gridObject}) {
    if (!object) continue;
    std::vector<engine::Renderer*> renderers;
    object->GetAllInChildren(renderers, engine::Inactive::Included);
    for (auto* renderer : renderers) renderer->SetPropertyBlock(&values);
    object->SetActive(object == m_borderObject || !m_useSquares);
  }
}
