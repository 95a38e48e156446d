#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/preview/DeployPreviewManager.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"
#include "engine/core/Math.h"

class Entity;
namespace WylCombatSim {
class DeployPreview;
struct SimContextKnob;
}  // namespace WylCombatSim

namespace WylGameplay {

// Gives each of the simulation's entities its view, and takes what is done on the battlefield to the simulation. Main
// thread.
class SimEntityManager : public WylCommon::Cog<SimEntityManager> {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using EntityId = WylCombatSim::EntityId;

  // ---- What is seen of the battle on the screen
  Entity* GetEntity(const Knob& knob, EntityId id) const;                    // null for one that is not seen
  engine::SceneObject* FreeEntityRoot() const { return m_freeEntityRoot.Get(); }  // above all of it; null without a battle
  AssetCache& Assets() { return m_assetCache; }
  WylCombatSim::DeployPreviewManager& DeployPreviews() { return m_deployPrevMgr; }
  void PauseAllAnimations(const Knob& knob, bool pause);
  void HideAllThreatIndicators();

  // ---- What the player does there. Nothing happens, and false, while no battle is on the screen.
  void HandlePress(const engine::Vector3& pos, bool tap);
  bool HandleDragDrop(const engine::Vector3& pos, std::int32_t playerIdx,
                      std::shared_ptr<WylCombatSim::DeployPreview> preview);
  bool DebugDeploy(const engine::Vector3& pos, std::int32_t playerIdx, WylCombatSim::UniqId unitId);
  std::int32_t GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const engine::Vector3& pos,
                                std::int32_t playerIdx);
  struct PreviewData {
    std::vector<engine::Vector3> positions;  // of each member of the squad
    std::vector<bool> willCover;
    engine::Vector3 fixedPos{0};  // where they would really come down
  };
  bool GetDeployPreviewData(PreviewData& data, const engine::Vector3& tapPos, std::int32_t squadSize,
                            std::int32_t playerIdx);

 private:
  engine::Ref<engine::SceneObject> m_freeEntityRoot;
  AssetCache m_assetCache;
  WylCombatSim::DeployPreviewManager m_deployPrevMgr;
};

}  // namespace WylGameplay
