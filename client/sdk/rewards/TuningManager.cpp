/*
 * Loads tables of tuned values and lays them over values that the game already has. Connect uses
 * the tables in the login data if they are there and otherwise requests them; both ways end in
 * OnRefresh, which rebuilds `_data`. Apply then walks a value by its type and looks up each part
 * in `_data` by its dotted path, leaving parts without a tuned value as they are.
 */
#include "client/sdk/rewards/TuningManager.h"

#include <cmath>

#include "client/core/data/StringUtil.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

void TuningManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["tuning"];
  if (loginSection.IsList()) {
    OnRefresh("", loginSection);
  } else {
    Refresh();
  }
}

void TuningManager::Refresh() { Hub().ApiEndPoint()->Get("/tuning", {}, InSession({this, &TuningManager::OnRefresh})); }

// If several tables define the same value, the last one wins.
void TuningManager::OnRefresh(const std::string& error, const Json& list) {
  if (!error.empty()) return FatalError(error);
  SetState(SubSystemState::Connected);
  // Starting from an empty table drops values that the backend no longer sends.
  _data = Json::Table();
  for (const Json& table : list.Items()) {
    // Merges a copy, so that `_data` doesn't share nested tables with `list`, which may belong to
    // the login data.
    if (table.IsTable()) Dot::DeepCopy(table.DeepCopy(), _data);
  }
  engine::log::Info("Got data: {}", _data.ToText());
}

static engine::Color TunedColor(const engine::Color& color, const engine::Json& data) {
  const auto channel = [&](const char* name, float value) {
    // Tuned channels are integers out of 255, so 51 becomes 0.2. A missing channel falls back to
    // the current one, rounded to the same steps: 0.5 gives 128 / 255, about 0.502.
    return static_cast<float>(Dot::Integer(name, data, static_cast<int>(std::lround(value * 255)))) / 255;
  };
  return {channel("r", color.r), channel("g", color.g), channel("b", color.b), channel("a", color.a)};
}

void TuningManager::Apply(void* value, const engine::FieldType& type, const std::string& path) const {
  if (const engine::Class* record = type.Record()) {
    for (const engine::Field& field : record->Fields()) {
      // Only stored fields without a getter are written directly through their member pointer.
      const bool isPlain = field.stored && !field.getter;
      if (isPlain) Apply(field.Member(value), *field.type, path + "." + StringUtil::SafeKey(field.Key()));
    }
    return;
  }
  if (const engine::FieldType* inner = type.ValueType()) {
    // A wrapped value keeps the path of its wrapper. If there is no inner value, nothing is
    // created.
    if (void* innerValue = const_cast<void*>(type.Value(value))) Apply(innerValue, *inner, path);
    return;
  }
  const Json& tunedValue = Dot::Find(path, _data);
  if (tunedValue.IsNull()) return;
  if (type.Type() == typeid(Json)) {
    auto& tree = *static_cast<Json*>(value);
    tree = Tuned(tree, path);
  } else if (type.Type() == typeid(engine::Color)) {
    auto& color = *static_cast<engine::Color*>(value);
    if (tunedValue.IsTable()) color = TunedColor(color, tunedValue);
  } else if (!tunedValue.IsTable() && !tunedValue.IsList()) {
    engine::RecordReader::Findings ignoredFindings;  // an invalid value leaves the field unchanged
    engine::RecordReader("tuning", &ignoredFindings).Read(type, value, tunedValue);
  }
}

// Returns a copy in which tuned values replace existing ones of the same type.
engine::Json TuningManager::Tuned(const Json& current, const std::string& path) const {
  if (current.IsTable()) {
    Json table = Json::Table();
    // The walk follows `current`, so keys that exist only in the tuned data aren't added.
    for (const auto& [key, value] : current.Members()) table.Set(key, Tuned(value, path + "." + std::string(key)));
    return table;
  }
  if (current.IsList()) {
    Json list = Json::List();
    // The size before appending is the item's index: the third item of "a" is looked up at "a.2".
    for (const Json& value : current.Items()) list.Append(Tuned(value, path + "." + std::to_string(list.Size())));
    return list;
  }
  switch (current.GetKind()) {
    case Json::Kind::Bool: return GetBool(path, current.Bool());
    case Json::Kind::Integer: return Dot::Long(path, _data, current.Integer());
    case Json::Kind::Single:
    case Json::Kind::Double: return Dot::Double(path, _data, current.Number());
    case Json::Kind::Text: return GetString(path, current.Text());
    default: return current;
  }
}

}  // namespace Hux::Zentro
