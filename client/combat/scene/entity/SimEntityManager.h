#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/preview/DeployPreviewManager.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "engine/core/Math.h"

class Entity;
class RulesIndexer;
struct EntityConfig;
namespace WylCombatSim {
class DeployPreview;
class InputRelay;
}  // namespace WylCombatSim

namespace WylGameplay {

// Keeps a view for each of the simulation's entities, and forwards the player's actions on the battlefield to the
// simulation. While no battle is on the screen, the functions for player input do nothing, and return false or 0. Main
// thread.
class SimEntityManager : public WylCommon::Cog<SimEntityManager>,
                         public WylCombatSim::ISimContextEarlobe,
                         public IApplySimLogic {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using EntityId = WylCombatSim::EntityId;

  // ---- Views of the battle on the screen
  Entity* GetEntity(const Knob& knob, EntityId id) const;  // null if it has no view
  // Returns the object of the first entity of this kind, or null.
  static engine::SceneObject* GetEntityObject(std::string_view configId);
  // Returns the parent of all views; null without a battle.
  engine::SceneObject* FreeEntityRoot() const { return m_freeEntityRoot.Get(); }
  AssetCache& Assets() { return m_assetCache; }
  WylCombatSim::DeployPreviewManager& DeployPreviews() { return m_deployPrevMgr; }
  void PauseAllAnimations(const Knob& knob, bool pause);
  void HideAllThreatIndicators();
  void ForEachEntity(const std::function<void(Entity&)>& call) const;

  // ---- Player input
  void HandlePress(const engine::Vector3& pos, bool tap);
  bool HandleDragDrop(const engine::Vector3& pos, std::int32_t playerIdx,
                      std::shared_ptr<WylCombatSim::DeployPreview> preview);
  bool DebugDeploy(const engine::Vector3& pos, std::int32_t playerIdx, WylCombatSim::UniqId unitId);
  // Fills `ids` with the enemies that could hit a unit deployed at `pos`, and returns their number.
  std::int32_t GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const engine::Vector3& pos,
                                std::int32_t playerIdx);
  struct PreviewData {
    std::vector<engine::Vector3> positions;  // one per member of the squad
    std::vector<bool> willCover;
    engine::Vector3 fixedPos{0};  // where the squad would actually be deployed
  };
  bool GetDeployPreviewData(PreviewData& data, const engine::Vector3& tapPos, std::int32_t squadSize,
                            std::int32_t playerIdx);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) override;
  void SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) override;

 private:
  // The view of an entity. Views are sorted by id; ids are never reused.
  struct View {
    EntityId id;
    engine::Ref<Entity> entity;
    bool isSeen = true;  // has a record in the latest frame
  };

  void BeginBattle(Knob& knob);
  void EndBattle();

  std::vector<View>::iterator FindViewById(EntityId id);
  void ApplyRecords(const WylCombatSim::SimLogicFrame& frame);
  void ApplyRecord(const WylCombatSim::EntityInfo& info, const WylCombatSim::SimLogicFrame& frame);
  // Runs `step` for an entity. If it throws, that entity is no longer shown; all others are unaffected.
  template <class Step>
  void Attempt(EntityId id, WylCombatSim::UniqId kind, Step&& step);
  Entity* ReuseView(const WylCombatSim::EntityInfo& info);
  Entity* MakeView(const WylCombatSim::EntityInfo& info, std::int32_t frame);
  Entity* MakeObject(const EntityConfig& config, const WylCombatSim::EntityInfo& info, std::int32_t frame);
  void DestroyEntity(EntityId id);
  void DestroyVanished(std::int32_t frame);

  bool IsKnownBuilding(std::int32_t playerIdx, std::int32_t persistentId) const;
  void AddKnownBuilding(std::int32_t playerIdx, std::int32_t persistentId);
  bool StartsDead(const WylCombatSim::EntityInfo& info) const;
  void CreateRubble(const std::string& configId, engine::Vector3 pos, const engine::Quaternion& rot);
  void CreateEarlierRubble(const WylCombatSim::PlayerFrameDataInfo& players);

  WylCombatSim::InputRelay* m_inputRelay = nullptr;
  std::shared_ptr<Knob> m_foregroundSimKnob;                 // the battle on the screen; null outside battles
  std::vector<std::shared_ptr<const RulesIndexer>> m_rules;  // kept because views refer to their rows
  engine::Ref<engine::SceneObject> m_freeEntityRoot;
  std::vector<View> m_views;
  std::vector<const WylCombatSim::EntityInfo*> m_childInfos;  // mounted entities in the current frame
  // For each player, the buildings that already have a view or rubble.
  std::array<std::vector<std::int32_t>, WylCombatSim::PlayerFrameDataInfo::NUM_PLAYERS> m_persistentIds;
  std::unordered_set<EntityId> m_failedEntities;        // entities that cannot be shown
  std::unordered_set<WylCombatSim::UniqId> m_reported;  // configs whose failure has been logged
  bool m_isRubblePlaced = false;
  AssetCache m_assetCache;
  WylCombatSim::DeployPreviewManager m_deployPrevMgr;
};

}  // namespace WylGameplay
