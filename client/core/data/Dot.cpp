#include "client/core/data/Dot.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <stdexcept>

#include "client/core/runtime/ValueUtil.h"
#include "engine/core/Format.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::Json;
using engine::Saturate;
using engine::TextToInteger;

constexpr int kLastIndex = 65535;  // keeps an untrusted path from creating a huge list

std::string TextOf(const Json& node) { return engine::Printable(node).ToText(); }

// Returns the converted data of the first path for which `convert` succeeds.
template <class T, class Convert>
T FirstOf(const Dot::Paths& paths, const Json& obj, T defaultValue, Convert convert) {
  for (const std::string_view path : paths) {
    if (const auto value = convert(Dot::Find(path, obj))) return *value;
  }
  return defaultValue;
}

std::optional<double> ToNumber(const Json& node) {
  return node.IsNumber() ? node.Number() : engine::TextToNumber(node.Text());
}

std::optional<bool> ToBool(const Json& node) {
  if (node.GetKind() == Json::Kind::Bool) return node.Bool();
  const std::string text = TextOf(node);
  for (const bool value : {true, false}) {
    if (engine::EqualsIgnoringCase(engine::Trim(text), value ? "true" : "false")) return value;
  }
  const auto number = TextToInteger(text);
  return number ? std::optional(*number != 0) : std::nullopt;
}

void FlattenInto(Json& flat, std::string& path, const Json& node, int depth) {
  if (depth > Json::kMaxDepth) throw std::length_error("a data tree is nested too deeply");
  const auto descend = [&](std::string_view segment, const Json& child) {
    const std::size_t length = path.size();
    if (depth > 0) path += '.';
    path += segment;
    FlattenInto(flat, path, child, depth + 1);
    path.resize(length);
  };
  for (const auto& [name, value] : node.Members()) descend(name, value);
  for (std::size_t i = 0; i < node.Items().size(); ++i) descend(std::to_string(i), node[i]);
  if (!node.IsNull() && !node.IsTable() && !node.IsList()) flat.Set(path, node);
}

Json Merge(const Json& source, Json dest, int depth) {
  if (depth > Json::kMaxDepth) throw std::length_error("a data tree is nested too deeply");
  if (!source.IsTable()) return source;
  if (!dest.IsTable()) throw std::invalid_argument("a table can only be copied into a table");
  for (const auto& [name, value] : source.Members()) {
    dest.Set(name, dest.Has(name) ? Merge(value, dest[name], depth + 1) : value);
  }
  return dest;
}

// Returns the same container to all callers. Replaces it if a caller has added something to it, which is forbidden.
Json SharedEmptyContainer(Json& shared, Json (*make)()) {
  static engine::NeverDestroyed<std::mutex> mutex;
  std::lock_guard lock(*mutex);
  if (shared.IsNull() || shared.Size() > 0) shared = make();
  return shared;
}

}  // namespace

engine::Function<std::string, std::string_view, const Json&, std::string_view> Dot::LocOverride;
engine::Function<std::string, const Json&> Dot::GetLocalization;

const Json& Dot::Find(std::string_view path, const Json& obj) {
  const Json* node = &obj;
  while (!path.empty()) {
    const std::string_view segment = engine::TakeUntil('.', path);
    if (segment.empty()) continue;
    if (node->IsTable()) {
      node = &(*node)[segment];
    } else if (const auto index = node->IsList() ? TextToInteger(segment) : std::nullopt) {
      if (*index < 0 || static_cast<std::size_t>(*index) >= node->Size()) {
        Debug::Log("Hux.Dot.Find > out of array bounds [index {0} vs. arr size {1}], stopping", *index, node->Size());
      }
      node = &(*node)[*index];  // null if out of range
    }
  }
  return *node;
}

const Json& Dot::First(const Paths& paths, const Json& obj) {
  for (const std::string_view path : paths) {
    const Json& found = Find(path, obj);
    if (!found.IsNull()) return found;
  }
  static constinit const Json null;
  return null;
}

Json Dot::Object(const Paths& paths, const Json& obj, const Json& defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) { return node.IsTable() ? &node : nullptr; });
}

Json Dot::Array(const Paths& paths, const Json& obj, const Json& defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) { return node.IsList() ? &node : nullptr; });
}

std::string Dot::String(const Paths& paths, const Json& obj, std::string_view defaultValue,
                        const Json& lookupTableData) {
  return String(paths, obj, std::nullopt, lookupTableData).value_or(std::string(defaultValue));
}

std::optional<std::string> Dot::String(const Paths& paths, const Json& obj, std::nullopt_t,
                                       const Json& lookupTableData) {
  const Json& found = First(paths, obj);
  if (found.IsNull()) return {};
  return lookupTableData.IsNull() ? TextOf(found) : GetLookupValue(TextOf(found), lookupTableData);
}

std::int32_t Dot::Integer(const Paths& paths, const Json& obj, std::int32_t defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) {
    const auto number = ToNumber(node);
    return number ? std::optional(Saturate<std::int32_t>(*number)) : std::nullopt;
  });
}

std::uint32_t Dot::UInteger(const Paths& paths, const Json& obj, std::uint32_t defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) {
    return node.IsNumber() ? static_cast<std::uint32_t>(Saturate<std::int32_t>(node.Number()))
                           : TextToInteger<std::uint32_t>(node.Text());
  });
}

std::int64_t Dot::Long(const Paths& paths, const Json& obj, std::int64_t defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) {
    return node.IsNumber() ? node.Integer() : TextToInteger<std::int64_t>(node.Text());
  });
}

float Dot::Single(const Paths& paths, const Json& obj, float defaultValue) {
  return static_cast<float>(Double(paths, obj, defaultValue));
}

double Dot::Double(const Paths& paths, const Json& obj, double defaultValue) {
  return FirstOf(paths, obj, defaultValue, ToNumber);
}

bool Dot::Bool(const Paths& paths, const Json& obj, bool defaultValue) {
  return FirstOf(paths, obj, defaultValue, ToBool);
}

engine::Color Dot::Colour(const Paths& paths, const Json& obj, const engine::Color& defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) {
    const auto channel = [&](const char* name) { return static_cast<float>(Integer(name, node, 255)) / 255; };
    if (!node.IsTable()) return Util::ParseColour(TextOf(node));
    return std::optional(engine::Color{channel("r"), channel("g"), channel("b"), Single("a", node, 1)});
  });
}

std::vector<std::string> Dot::StringList(const Paths& paths, const Json& obj,
                                         const std::vector<std::string>& defaultValue, const Json& lookupTableData) {
  const Json& found = First(paths, obj);
  if (found.IsNull()) return defaultValue;
  std::vector<std::string> texts;
  const auto add = [&](const Json& item) {
    if (item.IsText()) texts.push_back(GetLookupValue(item.Text(), lookupTableData));
  };
  add(found);
  std::ranges::for_each(found.Items(), add);
  return texts;
}

std::vector<std::int32_t> Dot::IntegerList(const Paths& paths, const Json& obj,
                                           const std::vector<std::int32_t>& defaultValue) {
  return FirstOf(paths, obj, defaultValue, [](const Json& node) -> std::optional<std::vector<std::int32_t>> {
    if (!node.IsList()) return {};
    std::vector<std::int32_t> numbers;
    for (const Json& item : node.Items()) {
      if (const auto number = ToNumber(item)) numbers.push_back(Saturate<std::int32_t>(*number));
    }
    return numbers;
  });
}

std::string Dot::Loc(const Paths& paths, const Json& obj, std::string_view defaultValue, bool useOverride) {
  const auto localize = [](const Json& node) {
    if (node.IsNull()) return std::string();
    return GetLocalization ? GetLocalization(node) : std::string(node.Text(node["en"].Text()));
  };
  for (const std::string_view path : paths) {
    std::string text;
    if (useOverride && LocOverride) {
      text = LocOverride(path, obj, defaultValue);
    } else {
      text = localize(Find(std::string(path) + "_loc", obj));
      if (text.empty()) text = localize(Find(path, obj));
    }
    if (!text.empty()) return text;
  }
  return std::string(defaultValue);
}

std::string Dot::Image(std::string_view name, std::string_view cdn, const Json& obj, std::string_view defaultValue,
                       std::string_view cdnName) {
  const std::string image = Loc(name, obj, defaultValue);
  const std::string flag = cdnName.empty() ? "s3" + std::string(name) : std::string(cdnName);
  return !image.empty() && Bool(flag, obj) ? std::string(cdn) + "/" + image : image;
}

std::string Dot::GetLookupValue(std::string_view key, const Json& lookupTableData) {
  const std::string_view prefix = Find("keyPrefix", lookupTableData).Text();
  if (prefix.empty() || !key.starts_with(prefix)) return std::string(key);
  const Json& value = Find(key, Find("lookupMap", lookupTableData));
  return value.IsNull() ? std::string(key) : TextOf(value);
}

bool Dot::Set(std::string_view path, Json obj, const Json& value) {
  const auto skipDots = [&] { path.remove_prefix(std::min(path.find_first_not_of('.'), path.size())); };
  skipDots();
  while (!obj.IsNull() && !path.empty()) {
    const std::string_view segment = engine::TakeUntil('.', path);
    skipDots();
    const auto index = TextToInteger(segment);
    if (!obj.IsTable() && !obj.IsList()) {
      Debug::LogError("Unsupported type {0} in set!", engine::EnumName(obj.GetKind()));
      return false;
    }
    if (obj.IsList() && (!index || *index < 0 || *index > kLastIndex)) {
      Debug::LogError("Invalid index name: {0}", segment);
      return false;
    }
    const auto setChild = [&](const Json& child) {
      if (obj.IsTable()) {
        obj.Set(segment, child);
      } else {
        obj.Set(static_cast<std::size_t>(*index), child);
      }
    };
    if (path.empty()) {
      setChild(value);
      return true;
    }
    Json child = obj.IsTable() ? obj[segment] : obj[*index];
    if (child.IsNull()) {
      std::string_view rest = path;
      child = TextToInteger(engine::TakeUntil('.', rest)) ? Json::List() : Json::Table();
      setChild(child);
    }
    obj = child;
  }
  return false;
}

Json Dot::Flatten(const Json& obj) {
  Json flat = Json::Table();
  std::string path;
  FlattenInto(flat, path, obj, 0);
  return flat;
}

Json Dot::DeepCopy(const Json& source, Json dest) { return Merge(source, std::move(dest), 0); }

Json Dot::EmptyArray() {
  static engine::NeverDestroyed<Json> shared;
  return SharedEmptyContainer(*shared, [] { return Json::List(); });
}

Json Dot::EmptyObject() {
  static engine::NeverDestroyed<Json> shared;
  return SharedEmptyContainer(*shared, [] { return Json::Table(); });
}

const std::vector<std::string>& Dot::EmptyStringList() {
  static const engine::NeverDestroyed<std::vector<std::string>> empty;
  return *empty;
}

}  // namespace Hux
