#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/view/ViewComponent.h"

struct UnitIconProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { Small, Large, ExtraLarge };

  engine::Color backgroundColor{0, 0, 0, 0};  // transparent: no background
  std::string unitId;                         // empty: an empty slot
  std::int32_t level = 0;
  bool isBuffed = false;  // `level` includes buffs
  bool isDelta = false;   // `level` is shown as a gain, such as "+2"
  bool showBadge = false, showLevel = false, showBorder = false, showGlow = false;
  bool isAvailable = true;
  bool showTroopDetailsButtonOnInfoModal = true;
  bool showLockedIcon = false;
  Style style = Style::Small;
};

// A unit's icon. A tap opens its description.
struct UnitIconView {
  using Properties = UnitIconProperties;
  using Style = Properties::Style;
  static ReactiveViewLayer::ElementPtr Element(std::string id, const Properties& props);
  static void OnClick(const UnitConfig* unit, bool showTroopDetailsButton, std::int32_t level);
};

// The units of a deck, four in a row.
struct UnitGridView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const std::vector<UnitIconProperties>& units,
                                               const engine::Vector3& offset);
};

struct UnitInfoProperties : ReactiveViewLayer::GameObjectProperties {
  const UnitConfig* unitConfig = nullptr;
  std::string description;
  std::string buttonText;  // empty: there is no button
  Hux::Action<> onClick;
  std::int32_t level = -1;  // below 1: hidden
};

// A popup that describes a unit.
struct UnitInfoControllerView : ReactiveViewLayer::View<UnitInfoProperties> {
  static void Open(const std::string& title, UnitInfoProperties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void OnOkayClicked();
};
