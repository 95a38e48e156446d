/*
 * Declares a dialog view whose properties supply the text, the commander and a callback for its
 * closing. Render creates the named elements, and the Child members give the mount code access to
 * the widgets behind them.
 */
#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

struct HeroProtectedProperties : ReactiveViewLayer::GameObjectProperties {
  std::string description, commanderId;
  Hux::Action<> onClose;
};

// Says that a commander is protected, and offers to heal them.
class HeroProtectedView : public ReactiveViewLayer::View<HeroProtectedProperties> {
 public:
  static constexpr const char* kPath = "UI/SharedComponents/HeroProtectedView";

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  std::string FindReason() const;
  void OnHeal();

  // The names given here must match those that Render binds.
  ReactiveViewLayer::Child<toolkit::Label> textLabel{this, "InfoText"};
  ReactiveViewLayer::Child<Hux::UITextureRef> commanderIcon{this, "CommanderIcon"};
  std::string commanderCantBeHealedReason;  // text id; empty: can be healed
};
