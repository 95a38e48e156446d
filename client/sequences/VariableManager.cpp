/*
 * Keeps a table of named values and, beside it, the nodes to notify for each name. SetVariable
 * stores first and then notifies, so a listener that reads the value gets the new one. GetNumber
 * and GetString write the default through SetVariable when they find nothing usable, so even a
 * read can notify. Listeners are raw pointers, so a node must be removed before it is destroyed.
 */
#include "client/sequences/VariableManager.h"

#include "engine/core/Find.h"
#include "engine/core/Text.h"

REGISTER_CLASS(Hux::Sequence::VariableManager, engine::Component);
REGISTER_CLASS(SequenceVariableManager, Hux::Sequence::VariableManager);

namespace Hux::Sequence {

static Ref<VariableManager> latestManager;

VariableManager* VariableManager::Instance() { return latestManager.Get(); }
void VariableManager::OnCreate() { latestManager = this; }

void VariableManager::AddNode(Runtime::Node& node, const std::string& name) {
  // Keeps a node at most once per name, so that adding it twice doesn't notify it twice.
  RmvNode(node, name);
  _listeners[name].push_back(&node);
}

void VariableManager::RmvNode(Runtime::Node& node, const std::string& name) {
  if (auto* listeners = engine::FindByKey(_listeners, name)) std::erase(*listeners, &node);
}

void VariableManager::SetVariable(const std::string& name, Value value) {
  _values[name] = std::move(value);
  const auto* listeners = engine::FindByKey(_listeners, name);
  if (!listeners) return;
  // Walks the list in place, so GlobalValueChanged must not add or remove listeners of this name.
  for (Runtime::Node* listener : *listeners) listener->GlobalValueChanged();
}

Value VariableManager::GetVariable(const std::string& name) const {
  const Value* value = engine::FindByKey(_values, name);
  return value ? *value : Value();
}

double VariableManager::GetNumber(const std::string& name, double defaultValue) {
  if (const auto number = engine::TextToNumber(GetVariable(name).Text())) return *number;
  // The table gets the default in float precision, while the caller gets the double unchanged.
  SetVariable(name, static_cast<float>(defaultValue));
  return defaultValue;
}

std::string VariableManager::GetString(const std::string& name, const std::string& defaultValue) {
  const Value value = GetVariable(name);
  if (!value.IsEmpty()) return value.Text();
  SetVariable(name, defaultValue);
  return defaultValue;
}

void VariableManager::Save(Values& table) const {
  for (const auto& [name, value] : _values) table[name] = value;
}

}  // namespace Hux::Sequence
