/*
 * Converts C++ values to Json and back by following the engine's runtime description of their
 * types. Serialize and Read try the kinds of types in the same order: registered callbacks,
 * holders of an optional value, lists, enumerations, records, and finally plain values. Reading
 * fills new objects and copies them to their target when they are complete, so a failed
 * Deserialize leaves the result as it was. The callbacks, the defaults and the field lists of
 * classes are shared by the whole process, each behind a lock.
 */
#include "client/core/data/Serialization.h"

#include <cmath>
#include <mutex>
#include <shared_mutex>
#include <stdexcept>
#include <unordered_map>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "engine/core/Format.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::Class;
using engine::Field;
using engine::FieldType;
using engine::Json;

// With both functions empty, as Registry returns it for an unknown type, it means that the type
// has no converters.
struct SerializationCallbacks {
  Serialization::SerializeDelagate serialize;
  Serialization::DeserializeDelagate deserialize;
};

// A map that threads may read at the same time, while a writer gets it alone.
template <class Key, class Value>
class Registry {
 public:
  void Set(const Key& key, Value value) {
    std::unique_lock lock(mutex_);
    values_[key] = std::move(value);
  }
  // Returns a copy, so the lock is released before the caller uses the value. A callback can
  // therefore call Serialize or register something itself without a deadlock. An unknown key gives
  // an empty value.
  Value Get(const Key& key) const {
    std::shared_lock lock(mutex_);
    const auto found = values_.find(key);
    return found == values_.end() ? Value() : found->second;
  }

 private:
  mutable std::shared_mutex mutex_;
  std::unordered_map<Key, Value> values_;
};

// Registers converters for a type that consists of floats. Its table has a one-letter name for each of them.
template <class T>
void AddNumbers(Registry<std::type_index, SerializationCallbacks>& callbacks, std::string_view names) {
  // T must hold exactly one float for each letter, in that order and without gaps, because its
  // memory is read as an array: {1, 2} with "xy" becomes {"x":1,"y":2}. The lambdas keep just a
  // view of the names, so these must be string literals or live as long.
  callbacks.Set(typeid(T), {[=](const void* value) {
                              Json table;
                              const auto* numbers = static_cast<const float*>(value);
                              for (const char& name : names) table.Set({&name, 1}, *numbers++);
                              return table;
                            },
                            [=](const Json& data, void* value) {
                              auto* numbers = static_cast<float*>(value);
                              for (const char& name : names) *numbers++ = Dot::Single(std::string_view(&name, 1), data);
                              return true;
                            }});
}

Json SerializeColor(const void* value) {
  const auto& color = *static_cast<const engine::Color*>(value);
  // Channels are written as whole numbers: 0.5 is 127.5, which rounds to the even 128 and comes
  // back as 128 / 255, about 0.502. Values outside 0 to 1 are not clamped.
  const auto channel = [](float part) { return static_cast<int>(std::nearbyint(part * 255)); };
  return Json::Table(
      {{"r", channel(color.r)}, {"g", channel(color.g)}, {"b", channel(color.b)}, {"a", channel(color.a)}});
}

bool DeserializeColor(const Json& data, void* value) {
  const auto channel = [&](const char* name) { return static_cast<float>(Dot::Integer(name, data, 255)) / 255; };
  *static_cast<engine::Color*>(value) = {channel("r"), channel("g"), channel("b"), channel("a")};
  return true;
}

auto& Callbacks() {
  static engine::NeverDestroyed<Registry<std::type_index, SerializationCallbacks>> callbacks;
  // Runs once, before the registry is first handed out. Converters registered later for the same
  // type thus replace these, and are never overwritten by them.
  static const bool isFilled = [] {
    AddNumbers<engine::Vector2>(*callbacks, "xy");
    AddNumbers<engine::Vector3>(*callbacks, "xyz");
    AddNumbers<engine::Quaternion>(*callbacks, "xyzw");
    AddNumbers<engine::Vector4>(*callbacks, "xyzw");
    callbacks->Set(typeid(engine::Color), {SerializeColor, DeserializeColor});
    AddNumbers<engine::Rect>(*callbacks, "xywh");
    // A member of type Json reads as a table in any case: a list or a number becomes an empty one.
    // Null does not get this far, because Read returns before.
    callbacks->Set(typeid(Json), {[](const void* table) { return *static_cast<const Json*>(table); },
                                  [](const Json& data, void* table) {
                                    *static_cast<Json*>(table) = data.IsTable() ? data : Dot::EmptyObject();
                                    return true;
                                  }});
    return true;
  }();
  (void)isFilled;
  return *callbacks;
}

// The values have lost their type. Each must point to an object of the type it is registered
// under, since SerializeRecord reads it with the fields of that type.
auto& Defaults() {
  static engine::NeverDestroyed<Registry<std::type_index, std::shared_ptr<const void>>> defaults;
  return *defaults;
}

// Reading goes through text, which is why a number is accepted both as 5 and as "5".
std::string TextOf(const Json& data) { return engine::Printable(data).ToText(); }

// ---- Writing

// Returns whether numbers of this type are written as numbers. Numbers of other types are written as strings.
bool IsWrittenAsNumber(const std::type_info& type) {
  for (const std::type_info* numeric : {&typeid(std::int16_t), &typeid(std::int32_t), &typeid(std::int64_t),
                                        &typeid(double), &typeid(float), &typeid(std::uint8_t)}) {
    if (type == *numeric) return true;
  }
  return false;
}

Json SerializePlain(const FieldType& type, const void* value) {
  // Handled apart from the other integers, because its upper half fits no signed 64-bit integer,
  // and a double would lose digits.
  if (type.Type() == typeid(std::uint64_t)) return std::to_string(*static_cast<const std::uint64_t*>(value));
  const Json data = type.Write(value);
  // An std::uint16_t of 7 becomes "7", while an int of 7 stays a number.
  return data.IsNumber() && !IsWrittenAsNumber(type.Type()) ? Json(TextOf(data)) : data;
}

Json SerializeRecord(const FieldType& type, const Class& record, const void* value, bool skipDefaults) {
  // Null if defaults are to be written or none is registered for the type. All fields are written
  // then.
  const auto defaults = skipDefaults ? Defaults().Get(type.Type()) : nullptr;
  Json table = Json::Table();
  for (const auto& [key, field] : Serialization::GetClassInfo(record).fields) {
    const void* member = static_cast<const char*>(value) + field->offset;
    if (defaults) {
      const Json defaultValue = field->Get(defaults.get());
      // Leaves out a field that equals its default. ReadRecord fills such a gap from a newly made
      // object, so the registered default should match what type.Make() creates, or the field
      // comes back with another value. A field whose default is null is written even when it is
      // unchanged.
      if (!defaultValue.IsNull() && defaultValue == field->Get(value)) continue;
    }
    table.Set(key, Serialization::Serialize(*field->type, member, skipDefaults));
  }
  return table;
}

// ---- Reading

// Returns false if the data holds no value, such as null or an unknown name of an enumeration. Throws if a number does
// not fit the type.
bool Read(const FieldType& type, void* member, const Json& data);

bool ReadList(const FieldType& type, void* member, const Json& data) {
  // Accepts a plain list as well as a table that has the list under "items".
  const Json& items = data.IsTable() ? data["items"] : data;
  if (!items.IsList()) {
    Debug::LogError("Failed to deserialize array of type:{0}", type.Type().name());
    return false;
  }
  const auto list = type.Make();
  for (const Json& item : items.Items()) {
    const auto newItem = type.ItemType()->Make();
    // Items without a value are dropped and later ones move up: [1,null,3] gives two items. A
    // number that does not fit throws instead and ends the whole list.
    if (Read(*type.ItemType(), newItem.get(), item)) type.Append(list.get(), newItem.get());
  }
  type.Copy(list.get(), member);
  return true;
}

// Reads names or numbers separated by |. A leading | is skipped if another | follows; otherwise it makes the name
// invalid.
bool ReadEnum(const FieldType& type, void* member, std::string_view text) {
  if (text.empty()) return false;
  std::int64_t flags = 0;
  // "A|B" is split, and values of 1 and 4 combine to 5. In "|A" there is no further | after the
  // first character, so the whole text is looked up as one name.
  const bool isSplit = text.find('|', 1) != text.npos;
  while (!text.empty()) {
    // Without a split, this takes the whole text and thereby ends the loop.
    const std::string_view piece = isSplit ? engine::TakeUntil('|', text) : std::exchange(text, {});
    if (piece.empty()) continue;
    const auto value = engine::ParseEnum(type.EnumValues(), piece);
    if (!value) return false;
    flags |= *value;
  }
  return type.Read(member, flags, nullptr);
}

bool ReadRecord(const FieldType& type, const Class& record, void* member, const Json& data) {
  const auto newRecord = type.Make();
  for (const auto& [key, field] : Serialization::GetClassInfo(record).fields) {
    // The result is ignored on purpose: a field that is missing or null keeps the value that
    // type.Make() gave it. Names in the data that match no field are not looked at.
    Read(*field->type, field->Member(newRecord.get()), data[key]);
  }
  type.Copy(newRecord.get(), member);
  return true;
}

// Converts the data to the kind of value that the member is written as, such as a number or a string.
bool ReadPlain(const FieldType& type, void* member, const Json& data) {
  const std::string text = TextOf(data);
  bool isValid = true;
  // The member's present value is written just to learn its kind, so the member must already be a
  // valid object.
  switch (type.Write(member).GetKind()) {
    // Whatever is neither 1 nor true counts as false. Unlike a bad number, it does not throw.
    case Json::Kind::Bool: return type.Read(member, text == "1" || engine::EqualsIgnoringCase(text, "true"), nullptr);
    case Json::Kind::Integer:
      if (type.Type() == typeid(std::uint64_t)) {
        // Parsed as unsigned, to match SerializePlain: 18446744073709551615 would not fit the
        // signed integer used below.
        const auto integer = engine::TextToInteger<std::uint64_t>(text);
        isValid = integer.has_value();
        *static_cast<std::uint64_t*>(member) = integer.value_or(0);
      } else {
        const auto integer = engine::TextToInteger<std::int64_t>(text);
        isValid = integer && type.Read(member, *integer, nullptr);
      }
      break;
    case Json::Kind::Single:
    case Json::Kind::Double: {
      const auto number = engine::TextToNumber(text);
      isValid = number && type.Read(member, *number, nullptr);
      break;
    }
    case Json::Kind::Table: return type.Read(member, data, nullptr);  // a map
    default: return type.Read(member, text, nullptr);
  }
  // Deserialize catches this, so one bad number discards the whole value that is being read and
  // not just its field.
  if (!isValid) throw std::invalid_argument("\"" + text + "\" is not a number that the field can hold");
  return true;
}

bool Read(const FieldType& type, void* member, const Json& data) {
  // The text "null" counts as null too, even for a member that is a string.
  if (data.IsNull() || data.Text() == "null") return false;
  // Comes before the other kinds, so a type with a converter is never taken apart into items or
  // fields.
  if (const auto callbacks = Callbacks().Get(type.Type()); callbacks.deserialize) {
    return callbacks.deserialize(data, member);
  }
  if (const FieldType* valueType = type.ValueType()) {
    const auto newValue = valueType->Make();
    if (!Read(*valueType, newValue.get(), data)) return false;
    // The holder gets its value after the read has succeeded. If it fails, an empty one stays
    // empty.
    valueType->Copy(newValue.get(), type.MakeValue(member));
    return true;
  }
  if (type.ItemType()) return ReadList(type, member, data);
  if (type.IsEnum()) return ReadEnum(type, member, TextOf(data));
  if (const Class* record = type.Record()) return ReadRecord(type, *record, member, data);
  // Reached if none of the kinds above applies. Such a type needs registered callbacks to be read
  // or written.
  if (type.HoldsRefs()) {
    Debug::Log("missing serialization attribute {0}", type.Type().name());
    return false;
  }
  return ReadPlain(type, member, data);
}

}  // namespace

Json Serialization::Serialize(const FieldType& type, const void* value, bool skipDefaults) {
  if (const auto callbacks = Callbacks().Get(type.Type()); callbacks.serialize) return callbacks.serialize(value);
  if (const FieldType* valueType = type.ValueType()) {
    const void* innerValue = type.Value(value);
    // An empty holder is written as null, which Read later takes as "no value".
    return innerValue ? Serialize(*valueType, innerValue, skipDefaults) : Json();
  }
  if (const FieldType* itemType = type.ItemType()) {
    Json list = Json::List();
    type.VisitItems(value, [&](const void* item) { list.Append(Serialize(*itemType, item, skipDefaults)); });
    return list;
  }
  if (type.IsEnum()) return type.Write(value);
  if (const Class* record = type.Record()) return SerializeRecord(type, *record, value, skipDefaults);
  if (type.HoldsRefs()) {
    Debug::Log("missing serialization attribute {0}", type.Type().name());
    return "";
  }
  return SerializePlain(type, value);
}

bool Serialization::Deserialize(const FieldType& type, const Json& value, void* result) {
  try {
    // Works on a new object, because Read can throw halfway through. Callers get false for a
    // missing value as well as for an error, and just the error is logged here.
    const auto newValue = type.Make();
    if (!Read(type, newValue.get(), value)) return false;
    type.Copy(newValue.get(), result);
    return true;
  } catch (const std::exception& error) {
    Debug::Log("Failed to deserialize: {0}", error.what());
    return false;
  }
}

void Serialization::CopyFields(const Class& type, void* dest, const void* src) {
  // Copies the fields that would be serialized and leaves the others in dest alone. Both pointers
  // must refer to objects of this class. FieldType::Copy takes the source first, the reverse of
  // this method's parameters.
  for (const auto& [key, field] : GetClassInfo(type).fields) {
    field->type->Copy(static_cast<const char*>(src) + field->offset, field->Member(dest));
  }
}

void Serialization::RegisterCallbacks(std::type_index type, SerializeDelagate serialize,
                                      DeserializeDelagate deserialize) {
  // Replaces both functions of an earlier registration, so passing an empty one removes that
  // direction.
  Callbacks().Set(type, {std::move(serialize), std::move(deserialize)});
}

void Serialization::RegisterDefault(std::type_index type, std::shared_ptr<const void> value) {
  Defaults().Set(type, std::move(value));
}

// Looks at the writing direction alone: a type with just a deserialize function gives false.
bool Serialization::HasCallbacks(std::type_index type) { return bool(Callbacks().Get(type).serialize); }

const Serialization::CachedClassInfo& Serialization::GetClassInfo(const Class& type) {
  static engine::NeverDestroyed<std::mutex> mutex;
  static engine::NeverDestroyed<std::unordered_map<const Class*, CachedClassInfo>> cache;
  // Held while a new entry is filled, so no other thread sees an incomplete list.
  std::lock_guard lock(*mutex);
  const auto [found, isNew] = cache->try_emplace(&type, CachedClassInfo{&type, {}});
  auto& fields = found->second.fields;
  // The reference may be used after the lock is gone: an unordered_map does not move its elements
  // when it grows, and an entry does not change once it is filled.
  if (!isNew) return found->second;
  for (const Field& field : type.Fields()) {
    // SerializeRecord and CopyFields read members directly by their offset, so a field that is
    // computed by a getter is left out.
    if (!field.stored || field.getter) continue;
    std::string key = field.tag.empty() ? field.name : field.tag;
    // A tag is used exactly as given, while a name loses its underscores: unlock_level_ becomes
    // unlocklevel.
    if (field.tag.empty()) std::erase(key, '_');
    const auto conflictingField = std::ranges::find(fields, key, &std::pair<std::string, const Field*>::first);
    if (conflictingField == fields.end()) {
      fields.emplace_back(std::move(key), &field);
    } else {
      Debug::LogError("Error: Type {0} contains conflicting field name {1}", type.ShortName(), key);
      // The later field takes over the key and its place in the order. With _hp and hp, both of
      // which become hp, just the second is written and read.
      conflictingField->second = &field;
    }
  }
  return found->second;
}

}  // namespace Hux
