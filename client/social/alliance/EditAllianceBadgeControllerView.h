/*
 * Declares the badge editor, which works on its own copy of a badge id and hands it over on
 * confirmation.
 */
#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct EditAllianceBadgeProps : ReactiveViewLayer::GameObjectProperties {
  std::int32_t initialBadgeId = 0;
  Hux::Action<std::int32_t> onBadgeConfirmed;
};

// The badge editor, see AllianceBadge.
class EditAllianceBadgeControllerView : public ReactiveViewLayer::View<EditAllianceBadgeProps> {
 public:
  explicit EditAllianceBadgeControllerView(const Properties& properties) : badgeId(properties.initialBadgeId) {}

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTab(int tab);
  void OnChosen(int index);
  // Does not close the editor; the receiver of the callback has to do that.
  void OnConfirm() { props->onBadgeConfirmed(badgeId); }

  std::int32_t badgeId;
  int tab_ = 0;
};
