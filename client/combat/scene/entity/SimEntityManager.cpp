#include "client/combat/scene/entity/SimEntityManager.h"

#include "client/combat/scene/preview/DeployPreview.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/kernel/CogManager.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using engine::Vector3;

static Vec3 ToSimulation(const Vector3& point) { return {point.x, point.y, point.z}; }
static Vector3 FromSimulation(const Vec3& point) { return {point.x, point.y, point.z}; }

// ---- Battles that come and go

void SimEntityManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  m_inputRelay = &mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumLogic>()->GetMember<WylCombatSim::InputRelay>();
  m_deployPrevMgr.Init(*this);
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent += {this, &SimEntityManager::SimCtxt_Event};
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}

void SimEntityManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent -= {this, &SimEntityManager::SimCtxt_Event};
  EndBattle();
}

void SimEntityManager::SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) {
  if (event == WylCombatSim::SIMCTXT_ToForeBegun) BeginBattle(knob);
  if (event == WylCombatSim::SIMCTXT_Death && m_foregroundSimKnob.get() == &knob) EndBattle();
}

void SimEntityManager::BeginBattle(Knob& knob) {
  EndBattle();
  m_foregroundSimKnob = knob.shared_from_this();
  m_freeEntityRoot = engine::SceneObject::Create("FreeEntityRoot");
}

void SimEntityManager::EndBattle() {
  m_foregroundSimKnob = nullptr;
  engine::Destroy(m_freeEntityRoot);
  m_assetCache.dispose();
}

void SimEntityManager::SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) {
  PlayerManager::GetInstance()->ApplyLogicSnapshot(knob, frame);
}

// ---- What the player does

void SimEntityManager::HandlePress(const Vector3& pos, bool tap) {
  if (m_foregroundSimKnob) m_inputRelay->HandlePress(ToSimulation(pos), *m_foregroundSimKnob, tap);
}

bool SimEntityManager::HandleDragDrop(const Vector3& pos, std::int32_t playerIdx,
                                      std::shared_ptr<WylCombatSim::DeployPreview> preview) {
  return m_foregroundSimKnob &&
         m_inputRelay->HandleDragDrop(ToSimulation(pos), *m_foregroundSimKnob, playerIdx, std::move(preview));
}

bool SimEntityManager::DebugDeploy(const Vector3& pos, std::int32_t playerIdx, WylCombatSim::UniqId unitId) {
  return m_foregroundSimKnob && m_inputRelay->DebugDeploy(*m_foregroundSimKnob, unitId, ToSimulation(pos), playerIdx);
}

std::int32_t SimEntityManager::GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vector3& pos,
                                                std::int32_t playerIdx) {
  ids.assign(static_cast<std::size_t>(maxIds), {});
  if (!m_foregroundSimKnob) return 0;
  return m_inputRelay->GetDeployThreats(ids, maxIds, ToSimulation(pos), playerIdx, *m_foregroundSimKnob);
}

bool SimEntityManager::GetDeployPreviewData(PreviewData& data, const Vector3& tapPos, std::int32_t squadSize,
                                            std::int32_t playerIdx) {
  static WylCombatSim::InputRelay::DeployPreviewData found;
  data.fixedPos = Vector3(0);
  if (!m_foregroundSimKnob || !m_inputRelay->GetDeployPreview(found, ToSimulation(tapPos), squadSize, playerIdx,
                                                              *m_foregroundSimKnob)) {
    return false;
  }
  data.positions.clear();
  for (const Vec3& place : found.positions) data.positions.push_back(FromSimulation(place));
  data.willCover.assign(found.willCover.begin(), found.willCover.end());
  data.fixedPos = FromSimulation(found.fixedPosition);
  return true;
}

}  // namespace WylGameplay
