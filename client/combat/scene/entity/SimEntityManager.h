#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/preview/DeployPreviewManager.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "engine/core/Math.h"

class Entity;
namespace WylCombatSim {
class DeployPreview;
class InputRelay;
}  // namespace WylCombatSim

namespace WylGameplay {

// Gives each of the simulation's entities its view, and takes what is done on the battlefield to the simulation. Main
// thread.
class SimEntityManager : public WylCommon::Cog<SimEntityManager>,
                         public WylCombatSim::ISimContextEarlobe,
                         public IApplySimLogic {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using EntityId = WylCombatSim::EntityId;

  // ---- What is seen of the battle on the screen
  Entity* GetEntity(const Knob&, EntityId) const { return nullptr; }              // null for one that is not seen
  engine::SceneObject* FreeEntityRoot() const { return m_freeEntityRoot.Get(); }  // above all of it; null without a battle
  AssetCache& Assets() { return m_assetCache; }
  WylCombatSim::DeployPreviewManager& DeployPreviews() { return m_deployPrevMgr; }
  void PauseAllAnimations(const Knob&, bool /*pause*/) {}
  void HideAllThreatIndicators() {}

  // ---- What the player does there. Nothing happens, and false, while no battle is on the screen.
  void HandlePress(const engine::Vector3& pos, bool tap);
  bool HandleDragDrop(const engine::Vector3& pos, std::int32_t playerIdx,
                      std::shared_ptr<WylCombatSim::DeployPreview> preview);
  bool DebugDeploy(const engine::Vector3& pos, std::int32_t playerIdx, WylCombatSim::UniqId unitId);
  // The enemies that could hit what is deployed there. Fills in as many as there are, and returns their number.
  std::int32_t GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const engine::Vector3& pos,
                                std::int32_t playerIdx);
  struct PreviewData {
    std::vector<engine::Vector3> positions;  // of each member of the squad
    std::vector<bool> willCover;
    engine::Vector3 fixedPos{0};  // where they would really come down
  };
  bool GetDeployPreviewData(PreviewData& data, const engine::Vector3& tapPos, std::int32_t squadSize,
                            std::int32_t playerIdx);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) override;
  void SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) override;

 private:
  void BeginBattle(Knob& knob);
  void EndBattle();

  WylCombatSim::InputRelay* m_inputRelay = nullptr;
  std::shared_ptr<Knob> m_foregroundSimKnob;  // whose frames are shown; null outside battles
  engine::Ref<engine::SceneObject> m_freeEntityRoot;
  AssetCache m_assetCache;
  WylCombatSim::DeployPreviewManager m_deployPrevMgr;
};

}  // namespace WylGameplay
