#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/army/select/ArmySelectView.h"
#include "client/combat/reports/defense/DefenseBuilderStatsView.h"
#include "client/ui/kit/ReactPopup.h"

// Shared parts of the screens on which the player chooses a defender.
struct DefenseBuilder {
  // Fills the ArmySelectStore with the commanders that can defend. Selects the gate's current deck, and `commanderId`
  // unless it is empty.
  static void Prepare(const std::string& commanderId = {});

  // Opens a popup with the view T. When it closes, the commanders in the ArmySelectStore are cleared.
  template <class T>
  static void Open(typename T::Properties props = {}) {
    ArmySelectView::SetWindow(ReactPopup::Open<T>(Title(), Subtitle(), HUDVisibilityFlags::Minimal,
                                                  HUDCurrencyFlags::Minimal, std::move(props)));
  }

  // Lists the commanders to choose from, and next to them the stats of the selection with the save button. By default,
  // that button is enabled while the selected commander is available; `isSaveEnabled` overrides this. `onSaveClicked`
  // is also called while the button is disabled, so it must check the choice.
  static ReactiveViewLayer::ElementPtr Layout(const char* headerText, const char* saveButtonText,
                                              Hux::Action<> onSaveClicked, std::optional<bool> isSaveEnabled = {});

  static bool IsCommanderAvailable();  // whether the player has selected a commander who is free

 private:
  static std::string Title(), Subtitle();
};
