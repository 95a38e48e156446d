/*
 * Keeps one table of described classes and answers lookups of classes, fields and methods by name.
 * Static Registration objects call Add, which indexes each class by type, full name and short
 * name. A class takes over its base's members only when Fields, Methods or Keys is first called,
 * since the base may be registered later; all three go through Complete. Field then reads, writes
 * or copies a member at the object's address plus an offset, or through the functions of a
 * property.
 */
#include "engine/core/Class.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/core/Find.h"
#include "engine/core/Intern.h"
#include "engine/core/NeverDestroyed.h"

namespace engine {
namespace {

struct Registry {
  std::vector<std::unique_ptr<Class>> all;
  std::unordered_map<std::type_index, const Class*> byType;
  // The keys are views of the name_ inside each Class, so a name must not change once its class is
  // registered.
  std::unordered_map<std::string_view, const Class*> byName;
  std::unordered_map<std::string_view, const Class*> byShortName;  // null if several classes share the name
};

// Created on first use, because static initializers fill it.
Registry& TheRegistry() {
  static NeverDestroyed<Registry> registry;
  return *registry;
}

}  // namespace

// A property starts with offset 0, but an inherited one carries the base's offset, so its getter
// still receives the address of the part that described it.
Json Field::Get(const void* object) const {
  if (getter) return getter(static_cast<const char*>(object) + offset);
  return type->Write(static_cast<const char*>(object) + offset);
}

bool Field::Set(void* object, const Json& data, RefResolver* refs) const {
  if (setter) return setter(static_cast<char*>(object) + offset, data, refs, nullptr);
  return type->Read(static_cast<char*>(object) + offset, data, refs);
}

void Field::Copy(const void* from, void* to, const RefMapper& map) const {
  const void* source = static_cast<const char*>(from) + offset;
  void* target = static_cast<char*>(to) + offset;
  // A property's copier maps the references itself before it calls the setter.
  if (copier) return copier(source, target, map);
  type->Copy(source, target);
  // References are mapped in the target after the copy, so the source keeps its own.
  if (type->HoldsRefs()) type->MapRefs(target, map);
}

std::string_view Class::ShortName() const {
  const std::string_view name = name_;
  // Without a dot, rfind returns npos, and npos + 1 wraps to 0, so the whole name is kept.
  return name.substr(name.rfind('.') + 1);
}

const Class* Class::Base() const { return Of(base_); }

bool Class::IsA(const Class& other) const {
  for (const Class* at = this; at; at = at->Base()) {
    if (at == &other) return true;
  }
  return false;
}

void Class::Complete() const {
  std::call_once(completed_, [this] {
    // The base's members must be added first: keys_ stores pointers into fields_, which a later
    // push_back could invalidate.
    if (const Class* base = Base()) AddMembersOf(*base);
    for (const Field& field : fields_) {
      if (field.stored) keys_.push_back({Intern(field.Key()), &field});
    }
    for (const Field& field : fields_) {
      if (!field.otherTag.empty()) keys_.push_back({Intern(field.otherTag), &field});
    }
  });
}

void Class::AddMembersOf(const Class& base) const {
  for (Field field : base.Fields()) {
    // The base counts offsets from its own start. If it lies 16 bytes into this class, its field
    // at 8 becomes 24 here.
    field.offset += baseOffset_;
    const auto matches = [&](const Field& existing) {
      return existing.name == field.name && existing.offset == field.offset;
    };
    const bool isDescribed = std::ranges::any_of(fields_, matches);  // `describe` may have called the base's
    if (!isDescribed) fields_.push_back(std::move(field));
  }
  for (Method method : base.Methods()) {
    if (std::ranges::any_of(methods_, [&](const Method& existing) { return existing.name == method.name; })) continue;
    method.offset += baseOffset_;
    methods_.push_back(std::move(method));
  }
}

const std::vector<Field>& Class::Fields() const {
  Complete();
  return fields_;
}

const std::vector<Method>& Class::Methods() const {
  Complete();
  return methods_;
}

const std::vector<Class::Key>& Class::Keys() const {
  Complete();
  return keys_;
}

const Field* Class::FindKey(std::string_view key) const {
  const Key* found = engine::Find(Keys(), key, &Key::text);
  return found ? found->field : nullptr;
}

const Field* Class::FindField(std::string_view name) const { return engine::Find(Fields(), name, &Field::name); }

const Method* Class::FindMethod(std::string_view name) const { return engine::Find(Methods(), name, &Method::name); }

const Field* Class::MainField() const { return engine::Find(Fields(), /*value=*/true, &Field::isMain); }

std::unique_ptr<Object> Class::CreateObject() const { return createObject_ ? createObject_() : nullptr; }
std::shared_ptr<void> Class::Create() const { return create_ ? create_() : nullptr; }

Field& Class::AddField(std::string_view name, const FieldType* type, std::ptrdiff_t offset) {
  Field& field = fields_.emplace_back();
  field.name = name;
  field.type = type;
  field.offset = offset;
  // The reference holds only until the next AddField, because fields_ may reallocate.
  return field;
}

const Class& Class::FindOrDescribe(std::type_index type, void (*describe)(Class& record)) {
  if (const Class* registered = Of(type)) return *registered;
  // The record stays out of the registry, so Find and FindSelfAndDerived do not return it.
  auto* record = new Class;  // never destroyed, because other threads may still read records while the process exits
  describe(*record);
  return *record;
}

void Class::Add(std::unique_ptr<Class> newClass) {
  Registry& registry = TheRegistry();
  const Class* it = newClass.get();
  if (!registry.byType.emplace(it->type_, it).second || !registry.byName.emplace(it->Name(), it).second) {
    throw std::logic_error("class " + it->Name() + " is registered twice");
  }
  const auto [entry, isNew] = registry.byShortName.emplace(it->ShortName(), it);
  // A third class with the same short name also ends up here, so the name stays ambiguous.
  if (!isNew) entry->second = nullptr;
  registry.all.push_back(std::move(newClass));
}

const Class* Class::Find(std::string_view name) {
  const Class* byFullName = FindByKey(TheRegistry().byName, name);
  return byFullName ? byFullName : FindByKey(TheRegistry().byShortName, name);
}

const Class* Class::Of(std::type_index type) { return FindByKey(TheRegistry().byType, type); }

std::vector<const Class*> Class::FindSelfAndDerived(const Class& base) {
  std::vector<const Class*> family;
  for (const auto& it : TheRegistry().all) {
    if (it->IsA(base)) family.push_back(it.get());
  }
  return family;
}

}  // namespace engine
