#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AvEOverviewModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveId;
};

// Shows the state of a run and of each of its squads.
class AvEOverviewModal : public ReactiveViewLayer::View<AvEOverviewModalProperties> {
 public:
  static void Open(const std::string& aveId);
  explicit AvEOverviewModal(const Properties& properties);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentWillUnmount() override;

 private:
  bool IsSquadTab() const { return activeIndex > 0; }
  const std::string& SquadId() const { return aveData->instanceIds[activeIndex - 1]; }
  void SetInstance(const AvEManager::Instance& instance);
  void UpdateIndex(int index);

  ReactiveViewLayer::ElementPtr RenderTabGrid();
  ReactiveViewLayer::ElementPtr RenderLeaderboard() const;
  ReactiveViewLayer::ElementPtr RenderBossHeader() const;
  ReactiveViewLayer::ElementPtr RenderBossGrid() const;
  ReactiveViewLayer::ElementPtr RenderBossProgressGrid() const;
  ReactiveViewLayer::ElementPtr RenderStratSnapView() const;
  std::string TimeText() const;

  void OnTabClicked(int index);
  void OnInfoClicked();
  void OnRewardsButtonClicked();
  void OnFeaturedTroopsButtonClicked();
  void OnGoToMapClicked();

  std::shared_ptr<const AvE::AvEData> aveData;            // state when the window opened; null: unknown run
  std::shared_ptr<const AvE::InstanceData> instanceData;  // the selected squad's map; null until it is loaded
  WorldShared::HexGrid<std::uint8_t> openNodeMap;         // 1 where the selected map has an island
  int activeIndex = 0;                                    // 0: all squads
  ReactiveViewLayer::FromStore<AvEStore> store{this};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};
