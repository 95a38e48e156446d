#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/sequences/Runtime.h"
#include "engine/scene/Component.h"

namespace Hux::Sequence {

// Values by name, which all sequences share.
class VariableManager : public engine::Component {
 public:
  using Values = std::map<std::string, Value>;

  static VariableManager* Instance();  // the latest; null when there is none

  void AddNode(Runtime::Node& node, const std::string& name);  // it hears of each new value
  void RmvNode(Runtime::Node& node, const std::string& name);

  void SetVariable(const std::string& name, Value value);
  virtual Value GetVariable(const std::string& name) const;
  // What is absent or no number becomes `usual`, of which everybody hears.
  float GetNumber(const std::string& name, float usual);
  std::string GetString(const std::string& name, const std::string& usual);
  void RemoveVariable(const std::string& name) { _values.erase(name); }
  // Nobody hears of these.
  void Save(Values& table) const;
  void Load(Values table) { _values = std::move(table); }

 protected:
  void OnCreate() override;

 private:
  Values _values;
  std::unordered_map<std::string, std::vector<Runtime::Node*>> _listeners;
};

}  // namespace Hux::Sequence

class SequenceVariableManager : public Hux::Sequence::VariableManager {};
