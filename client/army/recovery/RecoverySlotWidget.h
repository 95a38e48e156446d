/*
 * Extends a lockable container around a commander widget with an info label and a further group,
 * and takes the slot's index and unlocked flag separately from its commander.
 */
#pragma once

#include <memory>

#include "client/army/commanders/CommanderWidget.h"
#include "client/rules/data/CommanderData.h"
#include "client/ui/items/LockedContainerWidget.h"
#include "toolkit/text/Label.h"

// A bed of the hospital.
class RecoverySlotWidget : public LockedContainerWidget<CommanderWidget, std::shared_ptr<CommanderData>> {
 public:
  void SetData(std::shared_ptr<CommanderData> newData) override;
  void ShowAvailability(int index, bool isUnlocked);

  static void describe(auto& type) {
    // Without this call the fields of the base would be missing from the description.
    LockedContainerWidget::describe(type);
    Fields<&RecoverySlotWidget::InfoLabel, &RecoverySlotWidget::AvailableGroup>(type);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<toolkit::Label> InfoLabel;
  engine::Ref<toolkit::Widget> AvailableGroup;
};
