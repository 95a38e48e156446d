#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// A department of the shop for real money. What is sold names those that it stands in.
struct PaymentsTab {
  std::string ID;
  std::string Name;  // in the player's language
  bool Selected = false;
  bool ShowInvisible = false;  // it also has what is not shown elsewhere
  bool HideIfEmpty = false;
  std::string EmptyText;  // for when there is nothing in it

  static const PaymentsTab kDefaultPaymentsTab;  // has all that is shown

  PaymentsTab() = default;
  explicit PaymentsTab(const engine::Json& data);

  bool IsValid() const { return !ID.empty() && !Name.empty(); }
  std::string ToString() const;
};
inline const PaymentsTab PaymentsTab::kDefaultPaymentsTab;

}  // namespace Hux::Zentro
