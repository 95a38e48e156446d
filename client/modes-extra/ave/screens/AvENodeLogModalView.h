#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "client/rules/ave/AvEData.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvENodeLogModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::NodeData> node;
};

// The battles for an island, the latest first.
class AvENodeLogModalView : public ReactiveViewLayer::View<AvENodeLogModalProperties> {
 public:
  static void Open(std::shared_ptr<const AvE::NodeData> node);

  ReactiveViewLayer::ElementPtr Render() override;
};

struct AvENodeLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::int32_t npcIndex = 0;    // index of the enemy on the island
  std::int32_t npcCount = 0;    // number of enemies on the island
  std::int32_t entryIndex = 0;  // index of the battle against that enemy
  std::shared_ptr<const AvE::NodeData> nodeData;

  const AvE::NPCData& Enemy() const { return nodeData->npcData.at(npcIndex); }
  const AvE::NPCLogEntry& LogEntry() const { return Enemy().log.at(entryIndex); }
};

// A battle in the log, which can be shared and watched.
class AvENodeLogEntryView : public ReactiveViewLayer::View<AvENodeLogEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string GetBattleNameText() const;
  void OnShareButtonClicked();
  void OnWatchButtonClicked();

  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};  // renders again when names arrive
};
