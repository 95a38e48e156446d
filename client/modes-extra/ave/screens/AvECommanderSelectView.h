#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/core/runtime/Action.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvECommanderSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  std::shared_ptr<const AvE::InstanceData> instanceData;
  std::vector<std::string> selectedCommanderIds;
  int selectedSlotIndex = 0;
  Hux::Action<int> onSlotSelected;
  Hux::Action<const std::string&> onCommanderSelected;  // receives the commander chosen for the selected slot
};

// The slots for commanders, and details of the commander in the selected slot.
class AvECommanderSelectView : public ReactiveViewLayer::View<AvECommanderSelectProperties> {
 public:
  // Texts for a commander: the name, and how many featured units the commander strengthens. Empty for an empty id.
  static std::string NameOf(const std::string& commanderId);
  static std::string DescriptionOf(const std::string& commanderId, const AvE::InstanceData* instance);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string IdAt(int slot) const;  // empty: free slot
  ReactiveViewLayer::ElementPtr RenderSlot(int slot, int openSlots) const;
  void OnChangeClicked();
};

struct FeaturedTroopData {
  std::string unitId;
  int commanderBuffAmount = 0;  // additional levels from the commander
};

struct AvECommanderSelectFeaturedTroopsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<FeaturedTroopData> featuredTroops;
};

// The units that the run's difficulty favors, and the levels that the commander adds to them.
class AvECommanderSelectFeaturedTroopsView
    : public ReactiveViewLayer::View<AvECommanderSelectFeaturedTroopsProperties> {
 public:
  static std::vector<FeaturedTroopData> TroopsFor(const AvE::InstanceData& instance, const std::string& commanderId);

  ReactiveViewLayer::ElementPtr Render() override;
};

struct AvECommanderListModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  std::string initialSelectionId;
  Hux::Action<const std::string&> onCommanderConfirmed;
};

// Lets the player choose a commander from a list.
class AvECommanderListModalView : public ReactiveViewLayer::View<AvECommanderListModalProperties> {
 public:
  static void Open(std::vector<ArmySelect::CommanderInfo> commanders, const std::string& initialSelectionId,
                   const Hux::Action<const std::string&>& onCommanderConfirmed);

  explicit AvECommanderListModalView(const Properties& properties) : selectCommanderId(properties.initialSelectionId) {}
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  bool IsConfirmEnabled() const;
  const char* UnavailableReason() const;
  void OnCommanderPressed(const std::string& id);
  void OnConfirm();

  ReactiveViewLayer::FromStore<AvEStore> ave{this};
  std::string selectCommanderId;
};
