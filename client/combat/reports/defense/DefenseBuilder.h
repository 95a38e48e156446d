#pragma once

#include <optional>

#include "client/combat/reports/defense/DefenseBuilderStatsView.h"
#include "client/ui/kit/ReactPopup.h"

// What the screens have in common on which the player chooses who defends him.
struct DefenseBuilder {
  // Army select offers those who can, with the deck that the gate has.
  static void Prepare();

  // Of the view T. Once it has closed, army select knows of no defence any more.
  template <class T>
  static Hux::WindowInfoPtr Open(typename T::Properties props = {}, const std::string& title = Title()) {
    return ForgetWhenClosed(ReactPopup::Open<T>(title, Subtitle(), HUDVisibilityFlags::Minimal,
                                                HUDCurrencyFlags::Minimal, std::move(props)));
  }

  // Who can be chosen, and beside it what the choice is good for, with the button that takes it. That button works
  // while the chosen commander can go, or as told.
  static ReactiveViewLayer::ElementPtr Layout(const char* headerText, const char* saveButtonText,
                                              Hux::Action<> onSaveClicked, std::optional<bool> isSaveEnabled = {});

 private:
  static std::string Title(), Subtitle();
  static Hux::WindowInfoPtr ForgetWhenClosed(Hux::WindowInfoPtr window);
};
