#pragma once

#include "client/core/runtime/Action.h"
#include "toolkit/text/Label.h"

// A button that counts from 1 up to a limit, and then starts over. The template calls OnClick.
class GenericToggler : public engine::Component {
 public:
  Hux::Action<int> OnTogglerClicked;  // receives the index, which starts at 0

  void Initialize(int maxOptions, int initialIndex);
  void OnClick();
  void RefreshLabel();
  int Index() const { return m_index; }
  toolkit::Widget* Widget() const { return Owner().Get<toolkit::Widget>(); }

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(OnTogglerClicked, m_index, m_maxIndex);
  }

  static void describe(auto& type) { type.method("OnClick", &GenericToggler::OnClick); }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<toolkit::Label> m_label;
  int m_index = 0, m_maxIndex = 0;
};
