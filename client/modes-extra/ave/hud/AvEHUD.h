#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "client/modes-extra/ave/map/AvEFogHelper.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/GlobalValues.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraStore.h"

struct AvENodeUIConfig;

// Overlays and menus over the islands, and indicators for islands off the screen. Requires "worldCamera" and "uiCamera"
// in the view context.
class AvEHUD : public ReactiveViewLayer::View<> {
 public:
  using Node = AvE::NodeData;
  using Items = std::vector<MenuItemData>;

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  // ---- Menu items and targets
  static Items GetMenuItems(const Node& node);
  static const Node* GetNearestClaimableNode(const AvE::InstanceData& instance,
                                             const AvE::InstanceParticipantData* participant);
  static const Node* GetNextBossNode(const AvEState& state);
  // Returns the island's icon in the strategy view, or null if it has none. Sets `spriteIdx` to the index into the
  // icon's sprites, or to -1.
  static const GlobalValues::StrategyPipInfo* GetPipInfo(const AvE::InstanceData& instance, const Node& node,
                                                         int& spriteIdx);

 private:
  using ViewElement = ReactiveViewLayer::ViewElement;
  using Vector3 = engine::Vector3;

  static MenuItemData GetPrimaryButton(const Node& node);
  static MenuItemData AvEAttackButton();

  std::shared_ptr<const Node> SharedNode(const Node& node) const { return {aveState->InstanceData, &node}; }
  const Vector3* FindIslandPosition(HexPos pos) const;  // null if there is no island
  bool IsNear() const { return camera->mode == WorldCameraMode::Local; }
  void AddSelection(ViewElement& root, const Node& node, const Vector3& island) const;
  void AddMap(ViewElement& root, ViewElement& overlays, const Node* selected);
  void AddNodeOverlaysAndIndicators(ViewElement& overlays, bool isNodeSelected);
  void AddBookmarks(ViewElement& root, const Node* selected) const;
  void AddParticipantOverlays(ViewElement& root, const Node* selected) const;
  std::int32_t LocalPlayerArmyPower();
  template <class... Args>
  void ClearArmyPower(Args...) {
    armyPower_.reset();
  }

  // ---- Strategy view, from far away: AvEHUDStrategy.cpp
  void AddStratMap(ViewElement& root);
  void AddPip(ViewElement& root, const Node& node, float revealTime) const;
  void AddConnections(ViewElement& root, const Node& node, float revealTime) const;
  void AddParticipantIcons(ViewElement& root) const;
  bool IsRevealedByReplay(const Node& node) const;  // whether the island is revealed during the current replay
  static float GetDynamicStratPipScale();

  ReactiveViewLayer::FromStore<AvEStore> aveState{this};
  ReactiveViewLayer::FromStore<MenuStore> menuState{this};
  ReactiveViewLayer::FromStore<WorldCameraStore> camera{this};
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
  AvEStratMapNodeStatusHelper statusHelper;
  std::optional<std::int32_t> armyPower_;  // cached; cleared by every change that affects it
};

struct AvEHUDReplayOverlay : ReactiveViewLayer::View<> {  // tells the player that a replay is running
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  FromScreen screen{this};
};

struct AvETopLeftHUD : ReactiveViewLayer::View<> {  // shows how many bosses are defeated
  static constexpr const char* kPrefab = "UI/SharedComponents/AvE/AvETopLeftHUD";

  ReactiveViewLayer::ElementPtr Render() override;
};
