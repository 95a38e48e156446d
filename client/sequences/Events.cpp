/*
 * Decides which reported events the event nodes accept. Component::Activate passes an instigator
 * and a target to nodes of the reported type, and CheckActivate answers whether the node fires.
 * Output variables are set only after the filters pass, so a rejected event leaves their earlier
 * values in place.
 */
#include "client/sequences/Events.h"

#include "client/sequences/Component.h"
#include "client/sequences/Utils.h"

using Hux::Sequence::Utils;

REGISTER_CLASS(SequenceEvent_Enter, Hux::Sequence::Runtime::Event);
// Inherits the check of Enter; only the type given to Activate sets the two apart.
REGISTER_CLASS(SequenceEvent_Leave, SequenceEvent_Enter);
REGISTER_CLASS(SequenceEvent_GameEvent, Hux::Sequence::Runtime::Event);
REGISTER_CLASS(SequenceEvent_SequenceStarted, Hux::Sequence::Runtime::Event);
REGISTER_CLASS(SequenceEvent_SequenceKilled, SequenceEvent_SequenceStarted);

using Subject = engine::Ref<engine::SceneObject>;

bool SequenceEvent_Enter::CheckActivate(const Subject& instigator, const Hux::Sequence::Value& target) {
  if (!Utils::Filter(*Source, instigator) || !Utils::Filter(*Target, target.IfObject())) return false;
  SourceOut->SetValue(instigator);
  TargetOut->SetValue(target.IfObject());
  return true;
}

bool SequenceEvent_GameEvent::CheckActivate(const Subject& instigator, const Hux::Sequence::Value& target) {
  // The target carries the event's name here, not an object.
  if (target.Text() != eventName) return false;
  Instigator->SetValue(instigator);
  return true;
}

bool SequenceEvent_SequenceStarted::CheckActivate(const Subject& instigator, const Hux::Sequence::Value&) {
  return Sequence->IsNull() ? instigator == &Parent->Owner() : Utils::Contains(Sequence->GetValue(), instigator);
}
