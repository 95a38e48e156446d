#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/view/ViewComponent.h"

struct UnitIconProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { Small, Large, ExtraLarge };

  engine::Color backgroundColor{0, 0, 0, 0};  // behind it; transparent: there is none
  std::string unitId;                // empty: a free place
  std::int32_t level = 0;
  bool isBuffed = false;  // the level counts some that others add
  bool isDelta = false;   // it is so many levels more
  bool showBadge = false, showLevel = false, showBorder = false, showGlow = false;
  bool isAvailable = true;
  bool showTroopDetailsButtonOnInfoModal = true;
  bool showLockedIcon = false;
  Style style = Style::Small;
};

// A unit. A tap explains it.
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
  std::int32_t level = -1;  // below 1: none is shown
};

// Explains a unit.
struct UnitInfoControllerView : ReactiveViewLayer::View<UnitInfoProperties> {
  static void Open(const std::string& title, UnitInfoProperties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void OnOkayClicked();
};
