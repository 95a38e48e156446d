/*
 * Declares the view of the player's currencies, which gets the menu state from its parent and
 * renders again after events that can change an amount.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
class ResourcesStatus;
}

struct CombatOutcomeEvent;

struct PlayerCurrencyOverlayProps : ReactiveViewLayer::GameObjectProperties {
  // Must be set, because Render and OverlayPosition read its flags without checking for null.
  std::shared_ptr<const MenuState> menuState;
  bool isRendering = true;
};

// The currencies for the current screen, in the upper right corner.
class PlayerCurrencyOverlay : public ReactiveViewLayer::View<PlayerCurrencyOverlayProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  engine::Vector3 OverlayPosition() const;
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { MarkDirty(); }
  void OnCombatOutcome(const CombatOutcomeEvent&) { MarkDirty(); }
  void OnInventoryChange(std::string_view, std::int32_t) { MarkDirty(); }
};
