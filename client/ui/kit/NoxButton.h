/*
 * Declares a button that is configured in code by Initialize and clicked through its template,
 * which reaches OnClick by its described name.
 */
#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// A plain button with a text. The template calls OnClick.
class NoxButton : public engine::Component {
 public:
  void Initialize(int width, std::string_view message, const Hux::Action<>& onClickCallback);
  void OnClick();
  // Initialize looks up the label, so this is of use only after that call.
  toolkit::Label* Label() const { return label.Get(); }

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(onClickCallback);
  }

  static void describe(auto& type) { type.method("OnClick", &NoxButton::OnClick); }

 private:
  engine::Ref<toolkit::Label> label;
  Hux::Action<> onClickCallback;
};
