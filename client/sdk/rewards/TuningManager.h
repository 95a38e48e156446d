#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/SubSystem.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

// Holds the backend's tuning values by dotted path, and writes them into described records:
//
//   tuning.Apply(harvest, "region.harvest");  // sets harvest.speed to "region.harvest.speed", if there is one
//
// Available, but not used by this game's hub: the game's numbers come with its rules.
class TuningManager : public SubSystem {
 public:
  static constexpr int TuningAPIVersion = 2;

  std::string GetString(std::string_view path, std::string_view defaultValue = {}) const {
    return Dot::String(path, _data, defaultValue);
  }
  std::int32_t GetInt(std::string_view path, std::int32_t defaultValue = 0) const {
    return Dot::Integer(path, _data, defaultValue);
  }
  bool GetBool(std::string_view path, bool defaultValue = false) const { return Dot::Bool(path, _data, defaultValue); }
  float GetFloat(std::string_view path, float defaultValue = 0) const { return Dot::Single(path, _data, defaultValue); }

  // Sets booleans, numbers, strings, enumerations, colors and data trees, also in nested records. Other fields are left
  // alone.
  template <class Record>
  void Apply(Record& record, const std::string& prefix) const {
    Apply(&record, *engine::FieldTypeOf<Record>(), prefix);
  }

  void Refresh();

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  int Version() const override { return TuningAPIVersion; }
  std::string Name() const override { return "tuning"; }

 private:
  void OnRefresh(const std::string& error, const Json& list);
  void Apply(void* value, const engine::FieldType& type, const std::string& path) const;
  Json Tuned(const Json& current, const std::string& path) const;

  Json _data = Json::Table();
};

}  // namespace Hux::Zentro
