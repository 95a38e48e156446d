#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Enum.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/RecordReader.h"

// Defines, for each type of described members, how they are read, written and copied. To support another type,
// specialize FieldTypeFor; records with a `describe` function need no specialization. There are hundreds of types, so
// code that is the same for all of them is in FieldType.cpp, where it is compiled only once.
namespace engine {

class Class;

// Finds the engine object that a string in a file refers to, by its path in the template or by an asset's address.
class RefResolver {
 public:
  virtual ~RefResolver() = default;
  // `fits` returns whether an object has the member's type. Returns null if no object is found that fits.
  virtual Object* Resolve(const Json& data, const std::type_info& wanted, bool (*fits)(const Object&)) = 0;
};

// Called for each engine object that a member refers to; its result replaces the object.
using RefMapper = std::function<Object*(Object*)>;

class FieldType {
 public:
  virtual const std::type_info& Type() const = 0;
  virtual Json Write(const void* member) const = 0;
  // Reads data strictly, as in templates. Returns false if it does not fit, and leaves the member as it was.
  virtual bool Read(void* member, const Json& data, RefResolver* refs) const = 0;
  // Reads data by the rules of RecordReader, which receives the errors.
  virtual void Fill(void* member, const Json& data, RecordReader& reader) const {
    if (!reader.IsAbsent(data) && !Read(member, data, nullptr)) reader.ReportError("invalid value");
  }
  virtual void Copy(const void* from, void* to) const = 0;

  // For members that refer to engine objects, alone or in a list:
  virtual bool HoldsRefs() const { return false; }
  virtual void MapRefs(void* /*member*/, const RefMapper& /*map*/) const {}
  virtual bool Fits(const Object& /*object*/) const { return false; }

  // For code that converts data by rules of its own:
  virtual std::shared_ptr<void> Make() const = 0;  // a new default-constructed value
  virtual bool IsEnum() const { return false; }
  virtual std::span<const EnumMember> EnumValues() const { return {}; }
  virtual const Class* Record() const { return nullptr; }  // the class of a record; null for other types
  // For std::optional and std::shared_ptr:
  virtual const FieldType* ValueType() const { return nullptr; }
  virtual const void* Value(const void* /*member*/) const { return nullptr; }  // null if the member is empty
  virtual void* MakeValue(void* /*member*/) const { return nullptr; }          // replaces the old value with a new one
  // For lists:
  virtual const FieldType* ItemType() const { return nullptr; }
  virtual void VisitItems(const void* /*list*/, const std::function<void(const void* item)>& /*visit*/) const {}
  virtual void Append(void* /*list*/, const void* /*item*/) const {}

 protected:
  ~FieldType() = default;  // the types are static objects, and never destroyed
};

template <class M>
struct FieldTypeFor;

template <class M>
const FieldType* FieldTypeOf() {
  static const FieldTypeFor<M> type;
  return &type;
}

// Takes ownership of a value. Unlike std::make_shared, this does not generate another class for each type.
std::shared_ptr<void> OwnValue(void* value, void (*destroy)(void* value));

template <class M, class Base = FieldType>
struct MemberType : Base {
  const std::type_info& Type() const override { return typeid(M); }
  void Copy(const void* from, void* to) const override { *static_cast<M*>(to) = *static_cast<const M*>(from); }
  std::shared_ptr<void> Make() const override {
    return OwnValue(new M(), [](void* value) { delete static_cast<M*>(value); });
  }

 protected:
  ~MemberType() = default;
  static M& At(void* member) { return *static_cast<M*>(member); }
  static const M& At(const void* member) { return *static_cast<const M*>(member); }
};

template <>
struct FieldTypeFor<bool> final : MemberType<bool> {
  Json Write(const void* member) const override { return At(member); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    if (data.GetKind() != Json::Kind::Bool) return false;
    At(member) = data.Bool();
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override { reader.FillBool(At(member), data); }
};

template <class M>
requires(std::is_arithmetic_v<M> && !std::is_same_v<M, bool>) struct FieldTypeFor<M> final : MemberType<M> {
  Json Write(const void* member) const override { return this->At(member); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    if (!data.IsNumber()) return false;
    if constexpr (std::is_floating_point_v<M>) {
      this->At(member) = static_cast<M>(data.Number());
    } else {
      const std::int64_t value = data.Integer();
      if (!std::in_range<M>(value)) return false;
      this->At(member) = static_cast<M>(value);
    }
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override {
    reader.FillNumber(this->At(member), data);
  }
};

template <class M>
requires std::is_enum_v<M>
struct FieldTypeFor<M> final : MemberType<M> {
  Json Write(const void* member) const override { return static_cast<std::int64_t>(this->At(member)); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    if (data.IsText()) {
      const auto value = ParseEnum<M>(data.Text());
      if (value) this->At(member) = *value;
      return value.has_value();
    }
    if (!data.IsNumber()) return false;
    this->At(member) = static_cast<M>(data.Integer());
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override {
    std::int64_t value = 0;
    if (reader.FillEnum(value, data, EnumMembers<M>)) this->At(member) = static_cast<M>(value);
  }
  bool IsEnum() const override { return true; }
  std::span<const EnumMember> EnumValues() const override { return EnumMembers<M>(); }
};

template <>
struct FieldTypeFor<std::string> final : MemberType<std::string> {
  Json Write(const void* member) const override { return At(member); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    if (!data.IsText()) return false;
    At(member) = data.Text();
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override { reader.FillText(At(member), data); }
};

// Stored in Base64.
template <>
struct FieldTypeFor<Bytes> final : MemberType<Bytes> {
  Json Write(const void* member) const override;
  bool Read(void* member, const Json& data, RefResolver*) const override;
};

template <>
struct FieldTypeFor<Json> final : MemberType<Json> {
  Json Write(const void* member) const override { return At(member); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    At(member) = data;
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader&) const override { At(member) = data; }
};

// Vectors, rotations, colors and rectangles are stored as a list of their numbers.
template <class M>
concept FloatTuple = std::is_same_v<M, Vector2> || std::is_same_v<M, Vector3> || std::is_same_v<M, Vector4> ||
    std::is_same_v<M, Color> || std::is_same_v<M, Rect> || std::is_same_v<M, Quaternion>;
template <FloatTuple M>
struct FieldTypeFor<M> final : MemberType<M> {
  static constexpr std::size_t kNumbers = sizeof(M) / sizeof(float);
  Json Write(const void* member) const override {
    const auto* numbers = static_cast<const float*>(member);
    return Json::List(std::vector<Json>(numbers, numbers + kNumbers));
  }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    const bool opaque = std::is_same_v<M, Color> && data.Size() == 3;
    if (!data.IsList() || (data.Size() != kNumbers && !opaque)) return false;
    for (const Json& item : data.Items()) {
      if (!item.IsNumber()) return false;
    }
    auto* numbers = static_cast<float*>(member);
    for (const Json& item : data.Items()) *numbers++ = static_cast<float>(item.Number());
    if (opaque) *numbers = 1;
    return true;
  }
};

// Types whose members can be empty, which is stored as null.
struct OptionalType : FieldType {
  Json Write(const void* member) const override;
  bool Read(void* member, const Json& data, RefResolver* refs) const override;
  void Fill(void* member, const Json& data, RecordReader& reader) const override;

 protected:
  ~OptionalType() = default;
};

template <class M>
struct FieldTypeFor<std::optional<M>> final : MemberType<std::optional<M>, OptionalType> {
  bool HoldsRefs() const override { return FieldTypeOf<M>()->HoldsRefs(); }
  void MapRefs(void* member, const RefMapper& map) const override {
    if (this->At(member)) FieldTypeOf<M>()->MapRefs(&*this->At(member), map);
  }
  const FieldType* ValueType() const override { return FieldTypeOf<M>(); }
  const void* Value(const void* member) const override { return this->At(member) ? &*this->At(member) : nullptr; }
  void* MakeValue(void* member) const override { return &this->At(member).emplace(); }
};

// A copy of the member shares the value.
template <class M>
struct FieldTypeFor<std::shared_ptr<M>> final : MemberType<std::shared_ptr<M>, OptionalType> {
  const FieldType* ValueType() const override { return FieldTypeOf<M>(); }
  const void* Value(const void* member) const override { return this->At(member).get(); }
  void* MakeValue(void* member) const override {
    auto& value = this->At(member);
    value = std::make_shared<M>();
    return value.get();
  }
};

template <class M, class T>
struct RefField : MemberType<M> {
  Json Write(const void* member) const override {
    return this->At(member) ? Json(dynamic_cast<const Object*>(this->At(member).Get())->Name()) : Json();
  }
  bool Read(void* member, const Json& data, RefResolver* refs) const override {
    if (data.IsNull()) {
      this->At(member) = nullptr;
      return true;
    }
    Object* found = refs ? refs->Resolve(data, typeid(T), IsKindOf<T>) : nullptr;
    if (found) this->At(member) = dynamic_cast<T*>(found);
    return found != nullptr;
  }
  bool HoldsRefs() const override { return true; }
  void MapRefs(void* member, const RefMapper& map) const override {
    M& ref = this->At(member);
    if (!ref) return;
    Object* from = dynamic_cast<Object*>(ref.Get());
    Object* to = map(from);
    if (to != from) ref = dynamic_cast<T*>(to);
  }
  bool Fits(const Object& object) const override { return IsKindOf<T>(object); }

 protected:
  ~RefField() = default;
};
template <class T>
struct FieldTypeFor<Ref<T>> final : RefField<Ref<T>, T> {};
template <class T>
struct FieldTypeFor<Held<T>> final : RefField<Held<T>, T> {};

struct ListType : FieldType {
  Json Write(const void* list) const override;
  bool Read(void* list, const Json& data, RefResolver* refs) const override;
  void Fill(void* list, const Json& data, RecordReader& reader) const override;
  bool HoldsRefs() const override { return ItemType()->HoldsRefs(); }
  void MapRefs(void* list, const RefMapper& map) const override;
  bool Fits(const Object& object) const override { return ItemType()->Fits(object); }
  void VisitItems(const void* list, const std::function<void(const void* item)>& visit) const override;
  void Append(void* list, const void* item) const override;

 protected:
  ~ListType() = default;
  virtual std::size_t Size(const void* list) const = 0;
  virtual void Resize(void* list, std::size_t size) const = 0;
  virtual void* ItemAt(void* list, std::size_t index) const = 0;
  virtual void Swap(void* list, void* other) const = 0;
};

template <class Item>
struct FieldTypeFor<std::vector<Item>> final : MemberType<std::vector<Item>, ListType> {
  const FieldType* ItemType() const override { return FieldTypeOf<Item>(); }

 private:
  std::size_t Size(const void* list) const override { return this->At(list).size(); }
  void Resize(void* list, std::size_t size) const override { this->At(list).resize(size); }
  void* ItemAt(void* list, std::size_t index) const override { return this->At(list).data() + index; }
  void Swap(void* list, void* other) const override { this->At(list).swap(this->At(other)); }
};

// Not a ListType, because the bits in a std::vector<bool> have no addresses.
template <>
struct FieldTypeFor<std::vector<bool>> final : MemberType<std::vector<bool>> {
  Json Write(const void* list) const override;
  bool Read(void* list, const Json& data, RefResolver*) const override;
  void Fill(void* list, const Json& data, RecordReader& reader) const override;
  const FieldType* ItemType() const override { return FieldTypeOf<bool>(); }
  void VisitItems(const void* list, const std::function<void(const void* item)>& visit) const override;
  void Append(void* list, const void* item) const override { At(list).push_back(*static_cast<const bool*>(item)); }
};

// Maps are stored as tables, whose names are the keys.
template <class M>
struct MapField : MemberType<M> {
  using Key = typename M::key_type;
  using Item = typename M::mapped_type;

  Json Write(const void* member) const override {
    Json table = Json::Table();
    for (const auto& [key, item] : this->At(member)) {
      table.Set(RecordReader::KeyText(FieldTypeOf<Key>()->Write(&key)), FieldTypeOf<Item>()->Write(&item));
    }
    return table;
  }
  bool Read(void* member, const Json& data, RefResolver* refs) const override {
    if (!data.IsTable()) return false;
    M items;
    for (const auto& [name, value] : data.Members()) {
      Key key{};
      if (!RecordReader::ReadKey(*FieldTypeOf<Key>(), &key, name)) return false;
      if (!FieldTypeOf<Item>()->Read(&items[std::move(key)], value, refs)) return false;
    }
    this->At(member) = std::move(items);
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override {
    M& items = this->At(member);
    items.clear();
    for (const auto& [name, value] : reader.ReadMembers(data)) {
      const RecordReader::PathScope pathScope(reader, name);
      Key key{};
      if constexpr (std::is_same_v<Key, std::string>) {
        key = name;
      } else {
        FieldTypeOf<Key>()->Fill(&key, name, reader);
      }
      FieldTypeOf<Item>()->Fill(&items[std::move(key)], value, reader);
    }
  }
  bool HoldsRefs() const override { return FieldTypeOf<Item>()->HoldsRefs(); }
  void MapRefs(void* member, const RefMapper& map) const override {
    if (!HoldsRefs()) return;
    for (auto& [key, item] : this->At(member)) FieldTypeOf<Item>()->MapRefs(&item, map);
  }

 protected:
  ~MapField() = default;
};
template <class Key, class Item, class... Rest>
struct FieldTypeFor<std::map<Key, Item, Rest...>> final : MapField<std::map<Key, Item, Rest...>> {};
template <class Key, class Item, class... Rest>
struct FieldTypeFor<std::unordered_map<Key, Item, Rest...>> final : MapField<std::unordered_map<Key, Item, Rest...>> {};

// Records with a describe are stored as a table of their fields.
struct RecordType : FieldType {
  Json Write(const void* record) const override;
  bool Read(void* record, const Json& data, RefResolver* refs) const override;
  void Fill(void* record, const Json& data, RecordReader& reader) const override;
  bool HoldsRefs() const override { return true; }
  void MapRefs(void* record, const RefMapper& map) const override;

 protected:
  ~RecordType() = default;
};

Json WriteFields(const Class& type, const void* record);
template <class M>
const Class& RecordClass();

template <class M>
requires requires {
  RecordClass<M>();
} && std::is_class_v<M> &&(!std::is_base_of_v<Object, M>)&&(!FloatTuple<M>)struct FieldTypeFor<M> final
    : MemberType<M, RecordType> {
  const Class* Record() const override { return &RecordClass<M>(); }
};

}  // namespace engine
