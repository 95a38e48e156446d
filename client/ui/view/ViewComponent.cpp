/*
 * Hands what the renderer produces to the members of a component, and passes requests for a new
 * render to its root. Fields form a linked list that starts at the component; children and
 * parameters reach them by a walk along it that compares ids. References are kept apart from the
 * fields, in a map.
 */
#include "client/ui/view/ViewComponent.h"

#include "client/ui/view/ViewRoot.h"
#include "engine/core/Find.h"

namespace ReactiveViewLayer {

// Puts the field at the head of its owner's list. The id is not copied, so its text must outlive
// the field, as a string literal does.
ViewField::ViewField(ViewComponent* owner, std::string_view id) : id_(id), next_(std::exchange(owner->fields_, this)) {}

void ViewComponent::MarkDirty() {
  isDirty_ = true;
  if (root_) root_->SetDirty();
}

void ViewComponent::ReceiveChild(std::string_view id, engine::Object* child) {
  // The walk goes on after a match, so several fields can share an id.
  for (ViewField* field = fields_; field; field = field->next_) {
    if (field->id_ == id) field->ReceiveChild(child);
  }
}

void ViewComponent::ReceiveParameters(const Parameters& parameters) {
  for (ViewField* field = fields_; field; field = field->next_) {
    const auto parameter = parameters.find(field->id_);
    if (parameter != parameters.end()) field->ReceiveParameter(parameter->second);
  }
}

engine::Object* ViewComponent::References::Get(std::string_view id) const {
  if (!HasRefs()) {
    engine::log::Error("ViewComponent has no refs, you need to explicitly request them when calling CreateElement");
  }
  return TryGetRef(id);
}

engine::Object* ViewComponent::References::TryGetRef(std::string_view id) const {
  return engine::FindByKey(objects_, id);
}

void ViewComponent::References::Set(const std::string& id, const Ref<engine::Object>& object) {
  hasRefs_ = true;
  Ref<engine::Object>& reference = objects_[id];
  // A reference to another existing object is kept, and the new object is only logged as an error.
  // A null reference, as for a new id, is filled.
  if (reference && reference != object) {
    engine::log::Error(
        "Reference changed! We don't handle this for dictionary lookup references. Consider using a field "
        "or method reference instead");
  } else {
    reference = object;
  }
}

void ViewComponent::References::Remove(std::string_view id) {
  const auto reference = objects_.find(id);
  if (reference != objects_.end()) objects_.erase(reference);
}

ElementPtr PureViewComponent::Render() {
  ElementPtr root = GetComponentRoot();
  for (const ElementPtr& child : children) root->Add(child);
  return root;
}

}  // namespace ReactiveViewLayer
