#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/sequences/Runtime.h"
#include "engine/scene/Component.h"

namespace Hux::Sequence {

// Named values, shared by all sequences.
class VariableManager : public engine::Component {
 public:
  using Values = std::map<std::string, Value>;

  static VariableManager* Instance();  // the newest one, or null

  void AddNode(Runtime::Node& node, const std::string& name);  // notifies the node of each new value
  void RmvNode(Runtime::Node& node, const std::string& name);

  void SetVariable(const std::string& name, Value value);
  virtual Value GetVariable(const std::string& name) const;
  // Returns the value as a number. If it is missing or not a number, sets it to `defaultValue` and notifies listeners.
  double GetNumber(const std::string& name, double defaultValue);
  // Returns the value as a string. If it is missing, sets it to `defaultValue` and notifies listeners.
  std::string GetString(const std::string& name, const std::string& defaultValue);
  void RemoveVariable(const std::string& name) { _values.erase(name); }
  void Save(Values& table) const;
  void Load(Values table) { _values = std::move(table); }  // doesn't notify listeners

 protected:
  void OnCreate() override;

 private:
  Values _values;
  std::unordered_map<std::string, std::vector<Runtime::Node*>> _listeners;
};

}  // namespace Hux::Sequence

class SequenceVariableManager : public Hux::Sequence::VariableManager {};
