/*
 * Runs the popup in which the player fills the commander slots for one run. Open names the window
 * after the squad and passes in the candidates and the starting picks. The picks and the selected
 * slot live in this view; the child views receive them as properties and report back through
 * callbacks, which change the fields and mark the view dirty so that it renders again. Only
 * OnConfirm sends the result out, as a dispatched action.
 */
#include "client/modes-extra/ave/screens/AvECommanderSelectControllerView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/screens/AvECommanderSelectView.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::ElementPtr;

// Returns the squad's number, from 1; 0 if its run does not list it.
static int NumberOfSquad(const AvE::InstanceData& instance) {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  const auto run = runs ? runs->GetAvEData(instance.aveId) : nullptr;
  if (!run) return 0;
  // The index counts from 0 and the squads from 1: the third id in the list has index 2 and gives
  // 3.
  return engine::IndexOf(run->instanceIds, instance._id) + 1;
}

void AvECommanderSelectControllerView::Open(std::shared_ptr<const AvE::InstanceData> instanceData,
                                            std::vector<ArmySelect::CommanderInfo> commanders,
                                            std::vector<std::string> initialSelected) {
  // Without an instance no window opens, since both the squad number and Render dereference it.
  if (!instanceData) return;
  // The name has to be built before instanceData is moved into the props below, which leaves this
  // pointer empty.
  const std::string squad =
      Hux::Localizer::GetString("ID_AVE_INSTANCE_NAME_" + std::to_string(NumberOfSquad(*instanceData)));
  Properties props;
  props.instanceData = std::move(instanceData);
  props.commanders = std::move(commanders);
  props.initialSelectedCommanderIds = std::move(initialSelected);
  ReactPopup::Open<AvECommanderSelectControllerView>(
      "ID_AVE_COMMANDER_SELECT_TITLE", squad, HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, std::move(props));
}

ElementPtr AvECommanderSelectControllerView::Render() {
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/AvE/AvECommanderSelectLayoutWidget"));
  AvECommanderSelectProperties select;
  select.commanders = props->commanders;
  select.instanceData = props->instanceData;
  select.selectedCommanderIds = SelectedCommanderIds;
  select.selectedSlotIndex = SelectedSlotIndex;
  select.onSlotSelected = {this, &AvECommanderSelectControllerView::OnSlotSelected};
  select.onCommanderSelected = {this, &AvECommanderSelectControllerView::OnCommanderSelected};
  layout->Add(Bind("CommanderSelectContainer"))
      ->Add(Element<AvECommanderSelectView>("AvECommanderSelectView", std::move(select)));

  // The selected slot may lie past the end of the picks. It then has no commander, and an empty id
  // is passed on.
  const auto slot = static_cast<std::size_t>(SelectedSlotIndex);
  const std::string commanderId = slot < SelectedCommanderIds.size() ? SelectedCommanderIds[slot] : "";
  layout->Add(Bind("FeaturedTroopsContainer"))
      ->Add(Element<AvECommanderSelectFeaturedTroopsView>(
          "AvECommanderSelectFeaturedTroopsView",
          {.featuredTroops = AvECommanderSelectFeaturedTroopsView::TroopsFor(*props->instanceData, commanderId)}));
  layout->Add(Bind("ButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ConfirmButton",
          {.label1 = "ID_CONFIRM",
           .style = SelectedCommanderIds.empty() ? CTAButton::Style::Disabled : CTAButton::Style::Active,
           .onClick = {this, &AvECommanderSelectControllerView::OnConfirm}}));
  return root;
}

void AvECommanderSelectControllerView::OnSlotSelected(int index) {
  SelectedSlotIndex = index;
  MarkDirty();
}

// Replaces the commander of a filled slot, or appends when the selected slot is empty. With one
// pick and slot 2 selected, the new id lands at index 1, so the list never gets a gap.
void AvECommanderSelectControllerView::OnCommanderSelected(const std::string& id) {
  const auto slot = static_cast<std::size_t>(SelectedSlotIndex);
  if (slot < SelectedCommanderIds.size()) {
    SelectedCommanderIds[slot] = id;
  } else {
    SelectedCommanderIds.push_back(id);
  }
  MarkDirty();
}

void AvECommanderSelectControllerView::OnConfirm() {
  // The button can look disabled and still call this, so an empty choice is refused here with a
  // message and the window stays open.
  if (SelectedCommanderIds.empty()) return FloatingTextManager::SpawnTextUI("ID_AVE_SELECT_ATLEAST_ONE_COMMANDER");
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::ConfirmCommanderSelection{SelectedCommanderIds});
  if (*window) (*window)->CloseWindow();
}
