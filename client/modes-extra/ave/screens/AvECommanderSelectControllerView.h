/*
 * Declares the popup that holds a draft of the commander choice for one run. Open passes the
 * starting ids in, the private handlers edit the draft, and OnConfirm hands it over.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AvECommanderSelectControllerProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  std::shared_ptr<const AvE::InstanceData> instanceData;
  std::vector<std::string> initialSelectedCommanderIds;
};

// Lets the player choose commanders for a run. Nothing changes until they confirm.
class AvECommanderSelectControllerView : public ReactiveViewLayer::View<AvECommanderSelectControllerProperties> {
 public:
  static void Open(std::shared_ptr<const AvE::InstanceData> instanceData,
                   std::vector<ArmySelect::CommanderInfo> commanders, std::vector<std::string> initialSelected);

  // The ids are copied once, at construction, so a later render does not overwrite what the player
  // has picked.
  explicit AvECommanderSelectControllerView(const Properties& properties)
      : SelectedCommanderIds(properties.initialSelectedCommanderIds) {}
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnSlotSelected(int index);
  void OnCommanderSelected(const std::string& id);
  void OnConfirm();

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  std::vector<std::string> SelectedCommanderIds;  // by slot
  // May be equal to or above the number of ids, which means that an empty slot is selected.
  int SelectedSlotIndex = 0;
};
