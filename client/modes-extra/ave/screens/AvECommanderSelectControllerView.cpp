#include "client/modes-extra/ave/screens/AvECommanderSelectControllerView.h"

#include "client/ui/kit/ReactPopup.h"

void AvECommanderSelectControllerView::Open(std::shared_ptr<const AvE::InstanceData> instanceData,
                                            std::vector<ArmySelect::CommanderInfo> commanders,
                                            std::vector<std::string> initialSelected) {
  Properties props;
  props.instanceData = std::move(instanceData);
  props.commanders = std::move(commanders);
  props.initialSelectedCommanderIds = std::move(initialSelected);
  ReactPopup::Open<AvECommanderSelectControllerView>("ID_AVE_COMMANDER_SELECT_TITLE", "", HUDVisibilityFlags::Minimal,
                                                     HUDCurrencyFlags::Minimal, std::move(props));
}

ReactiveViewLayer::ElementPtr AvECommanderSelectControllerView::Render() { return GetComponentRoot(); }
