#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/modes-extra/ave/hud/AvEGuitarPick.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraStore.h"

struct AvENodeOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  AvEPickType pickType = AvEPickType::None;
  std::shared_ptr<const AvE::NodeData> node;
  engine::Vector3 worldPos{0};            // position of the island
  std::int32_t localPlayerArmyPower = 0;  // 0: the player is only a spectator
  WorldCameraState cameraState;
  const AvE::AvEDifficultyConfig* difficultyConfig = nullptr;
};

// The overlay of an island: its enemy's power, who has won it, and what can be claimed there. Requires "worldCamera"
// and "uiCamera" in the view context.
class AvENodeOverlay : public ReactiveViewLayer::View<AvENodeOverlayProperties> {
 public:
  enum class OverlayType { ArmyPower, ArmyPowerAndHealth, CombatStack, Boss, ArmyPowerIconOnly };
  enum PowerVisibilityFlags { None = 0, Text = 1, Icon = 2, HealthBar = 4, Background = 8, All = 0x0FFF'FFFF };

  // Returns the color for an enemy's power, depending on how it compares with the player's own.
  static engine::Color PowerColor(std::int32_t ownPower, std::int32_t enemyPower);
  static bool IsWounded(const AvE::NPCData& npc) { return npc.commanderHealth > 0 && npc.commanderHealth < 1; }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  struct RenderedState {  // everything that rendering depends on, except for player names
    std::shared_ptr<const AvE::NodeData> node;
    AvE::NodeStatus status = AvE::NodeStatus::Hidden;
    AvEPickType pickType = AvEPickType::None;
    WorldCameraMode mode = WorldCameraMode::Local;
    std::int32_t power = 0;
    bool operator==(const RenderedState&) const = default;
  };

  bool IsNear() const { return props->cameraState.mode == WorldCameraMode::Local; }
  ElementPtr EnemyOverlay();  // null if there is nothing to show
  ElementPtr MiniBossOverlay();
  ElementPtr ArmyPowerOverlay(const AvE::NPCData& npc);
  ElementPtr CombatStackOverlay(const AvE::NPCData& npc, std::int32_t battleNumber, bool isAllCleared);
  ElementPtr BossOverlay(const AvE::NPCData& npc);
  static void AddDefeatedBy(ReactiveViewLayer::ViewElement& overlay, std::int64_t uid);  // uid 0 hides the winner
  ElementPtr ClearedByCard(std::int64_t uid) const;
  ElementPtr GenericOverlay(OverlayType type, const AvE::NPCData& npc, int flags);
  std::int32_t GetEnemyPower(const AvE::NPCData& npc);
  void Tick();  // each frame
  void OnPickClicked();

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<AvEGuitarPick> pick{this, "AvEGuitarPick"};
  ReactiveViewLayer::Child<engine::SceneObject> powerOverlay{this, "ArmyPowerOverlay"};
  std::optional<UIPositionHelper> uiHelper;
  RenderedState rendered_;
  // Caches the last result of GetEnemyPower() and its arguments: the calculation is slow, and every camera change
  // renders.
  std::string powerNpcId_;
  const AvE::AvEDifficultyConfig* powerDifficulty_ = nullptr;
  std::int32_t power_ = 0;
};
