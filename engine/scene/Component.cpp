/*
 * Turns changes of a component's state into notifications. UpdateActivity compares the current
 * state with what the component was last told, and sends the difference. Destruction passes
 * through NotifyDestroyed, which lets OnDisable precede OnDestroy, and then RemoveFromObject.
 * Callbacks may change or destroy the component at any point, so flags change before a notice is
 * sent and are read again after it.
 */
#include "engine/scene/Component.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace engine {

REGISTER_CLASS(Component, NoBase);

const std::string& Component::ObjectName() const { return owner_->Name(); }

void Component::SetEnabled(bool enabled) {
  if (enabled == enabled_) return;
  enabled_ = enabled;
  // Without an owner only the flag is stored; a later UpdateActivity takes it into account.
  if (owner_) UpdateActivity();
}

void Component::Remember(InitialState& initialState) {
  initialState.Add([this, enabled = enabled_] { SetEnabled(enabled); });
}

bool Component::IsActiveAndEnabled() const { return enabled_ && !ending_ && owner_ && owner_->IsActiveInHierarchy(); }

void Component::UpdateActivity() {
  if (!IsAlive()) return;
  // A callback moved its object out of a tree that is being destroyed, but only after OnDestroy.
  if (destroyed_) return RemoveFromObject();
  // Being enabled does not matter here: a disabled component on an active object receives
  // OnCreate, but not OnEnable.
  if (!created_ && !ending_ && owner_->IsActiveInHierarchy()) {
    created_ = true;
    SendNotice(&Component::OnCreate);
  }
  if (on_ != IsActiveAndEnabled()) {
    // Flipped before the notice, so that a callback that calls SetEnabled compares with the new
    // state and the same notice is not sent twice.
    on_ = !on_;
    owner_->MarkTreeChanged();
    if (on_) World::Instance().ScheduleNotifications(*this);
    SendNotice(on_ ? &Component::OnEnable : &Component::OnDisable);
  }
  if (!owner_->IsActiveInHierarchy()) StopAllRoutines();
}

void Component::NotifyDestroyed() {
  UpdateActivity();  // it may still have to receive OnDisable
  // OnDisable, sent by the line above, may itself have led to the destruction.
  if (destroyed_) return;
  ending_ = destroyed_ = true;
  if (created_) SendNotice(&Component::OnDestroy);
  StopAllRoutines();
}

void Component::RemoveFromObject() {
  auto& components = owner_->components_;
  const auto self = std::ranges::find(components, this, &std::unique_ptr<Component>::get);
  // The world takes over the memory until the end of the frame, because a callback of this
  // component may still be running. Only the emptied pointer is erased.
  World::Instance().FreeAtEndOfFrame(std::move(*self));
  components.erase(self);
  EndLife();
}

RoutineHandle Component::StartRoutine(Routine routine, std::string name) {
  if (!IsAlive() || !owner_->IsActiveInHierarchy()) {
    log::Error("{} of {} cannot start: the object is not active", name.empty() ? "a routine" : name, DescribeForLog());
    return {};
  }
  // Set before the start, because the first step runs at once and may call StopAllRoutines, which
  // returns early without this flag.
  hasRoutines_ = true;
  return World::Instance().scheduler_.Start(*this, std::move(routine), std::move(name));
}

void Component::StopRoutine(const RoutineHandle& handle) {
  if (handle.IsRunning()) Scheduler::Stop(*handle.Run());
}

void Component::StopRoutine(std::string_view name) {
  World::Instance().scheduler_.StopAll(*this, [name](const RoutineRun& run) { return run.name == name; });
}

void Component::StopAllRoutines() {
  if (!std::exchange(hasRoutines_, false)) return;
  World::Instance().scheduler_.StopAll(*this, [](const RoutineRun&) { return true; });
}

void Component::CarryOutDestruction() {
  if (ending_ || !IsAlive()) return;
  // Makes IsActiveAndEnabled false, so that NotifyDestroyed sends a due OnDisable and no OnCreate.
  // It also ends nested calls at the check above.
  ending_ = true;
  NotifyDestroyed();
  if (IsAlive()) RemoveFromObject();  // otherwise one of its callbacks destroyed the whole object
}

std::string Component::DescribeForLog() const { return fmt::format("{} on {}", TypeName(typeid(*this)), ObjectName()); }

void Component::OnPhysicsStep() { MarkUnused(FrameNotice::PhysicsStep); }
void Component::OnUpdate() { MarkUnused(FrameNotice::Update); }
void Component::OnLateUpdate() { MarkUnused(FrameNotice::LateUpdate); }

}  // namespace engine
