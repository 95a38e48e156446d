/*
 * Switches a slot between a lock icon, nothing and a child widget created from a prefab. State and
 * data may be set before the component has started: they are only stored then, and OnCreate
 * applies them through Refresh once the child exists. SetData does not touch the view here, so a
 * filled slot needs its data first and SetState(Active) after it.
 */
#pragma once

#include <stdexcept>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/UIHelper.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

// A slot that is locked, empty or filled. If it is filled, a `Widget` shows its `Data`, a pointer or an optional.
//
//   class RecoverySlot : public LockedContainerWidget<CommanderWidget, std::shared_ptr<CommanderData>> { ... };
template <class Widget, class Data>
class LockedContainerWidget : public engine::Component {
 public:
  enum class State { Locked, Unlocked, Active };

  Hux::Action<> onClick;

  const Data& GetData() const { return data; }
  virtual void SetData(Data newData) { data = std::move(newData); }
  State GetState() const { return state; }
  virtual void SetState(State newState) {  // throws if Active is set without data
    state = newState;
    // The widget reference is assigned in OnCreate, so refreshing earlier would go through an
    // empty reference.
    if (hasStarted) Refresh();
  }
  // Unlocking leads to the empty state even if data is present; showing the data takes a separate
  // SetState(Active).
  void SetLocked(bool isLocked) { SetState(isLocked ? State::Locked : State::Unlocked); }
  void Refresh() {
    if (state == State::Active && !data) {
      throw std::logic_error("LockedContainerWidget failed: data is null when state is being set to Active!");
    }
    widget->Owner().SetActive(state == State::Active);
    LockIcon->Owner().SetActive(state == State::Locked);
  }

  static void describe(auto& type) {
    Fields<&LockedContainerWidget::WidgetPrefab, &LockedContainerWidget::LockIcon>(type);
  }

 protected:
  void OnCreate() override {
    // A repeated call must not add a second click handler or a second child.
    if (std::exchange(hasStarted, true)) return;
    toolkit::Listener::Get(Owner()).onClick += {this, &LockedContainerWidget::OnClick};
    widget = UIHelper::AddChild(&Owner(), WidgetPrefab.Get())->template Get<Widget>();
    Refresh();
  }

  engine::Ref<Widget> widget;

 private:
  void OnClick(engine::SceneObject*) {
    if (onClick) onClick();
  }

  engine::Held<engine::SceneObject> WidgetPrefab;
  engine::Ref<toolkit::Sprite> LockIcon;
  bool hasStarted = false;
  State state = State::Locked;
  Data data{};
};
