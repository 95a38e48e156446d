#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// A tab of the real-money store. Items name the tabs that they appear on.
struct PaymentsTab {
  std::string ID;
  std::string Name;  // in the player's language
  bool Selected = false;
  bool ShowInvisible = false;  // also lists items that are hidden elsewhere
  bool HideIfEmpty = false;
  std::string EmptyText;  // shown if the tab is empty

  static const PaymentsTab kDefaultPaymentsTab;  // lists all visible items

  PaymentsTab() = default;
  explicit PaymentsTab(const engine::Json& data);

  bool IsValid() const { return !ID.empty() && !Name.empty(); }
  std::string ToString() const;
};
inline const PaymentsTab PaymentsTab::kDefaultPaymentsTab;

}  // namespace Hux::Zentro
