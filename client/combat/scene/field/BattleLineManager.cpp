#include "client/combat/scene/field/BattleLineManager.h"

#include "client/assets/BundleManager.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/kernel/CogManager.h"
#include "engine/scene/World.h"

using WylApp::SimulacrumAdmin;
using WylCombatSim::SimulacrumDepot;

void BattleLineManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<SimulacrumDepot>()->noticeKnobEvent += {this, &BattleLineManager::SimCtxt_Event};
  mgrCogs.CogMgr_GetCog<SimulacrumAdmin>()->AttachEarlobe(this);
}

void BattleLineManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<SimulacrumAdmin>()->DetachEarlobe(this);
  mgrCogs.CogMgr_GetCog<SimulacrumDepot>()->noticeKnobEvent -= {this, &BattleLineManager::SimCtxt_Event};
}

static bool IsCombatContext(const WylCombatSim::SimContextKnob& knob) {
  return knob.simContextType > SimBridge::SIMCTXT_Combat;
}

void BattleLineManager::SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) {
  if (!IsCombatContext(knob)) return;
  if (event == WylCombatSim::SIMCTXT_Death || event == WylCombatSim::SIMCTXT_ToForeEnded) {
    for (const auto& line : m_battleLines) {
      if (line) engine::Destroy(&line->Owner());
    }
    m_battleLines.clear();
  }
  if (event != WylCombatSim::SIMCTXT_ToForeBegun) return;
  m_battleLines.clear();  // lines of an earlier battle were destroyed with its root
  const engine::SceneObject* prefab = BundleManager::Load<engine::SceneObject>("ent_neu_battleLine_01_pre");
  engine::SceneObject* root = WylGameplay::SimEntityManager::GetInstance()->FreeEntityRoot();
  for (float turn : {0.0f, 180.0f}) {
    if (!prefab) return;
    engine::SceneObject* line = prefab->Instantiate(engine::Vector3(0), engine::AngleAxis(turn, {0, 1, 0}), root);
    m_battleLines.emplace_back(line->Get<BattleLine>());
  }
}

void BattleLineManager::SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) {
  if (!IsCombatContext(knob)) return;
  for (int index = 0; index < 2; ++index) {
    const float x = frame.simBlob.battlefieldInfo.m_battleLineX[index];
    knob.userData.battleLineX[index] = x;
    if (static_cast<std::size_t>(index) >= m_battleLines.size()) continue;
    const auto& line = m_battleLines[index];
    // Slightly higher, so that the first line covers the second.
    if (line) line->SetLinePos(knob, index, x, index == 0 ? 0.01f : 0);
  }
}

bool BattleLineManager::ValidForDeploy(const Knob& knob, std::int32_t playerIdx, float x) {
  const float line = knob.userData.battleLineX[playerIdx % 2];
  return playerIdx % 2 == 0 ? x <= line : x >= line;
}
