// Builds object trees from template files. content/README.md shows how such a file is written.

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <stdexcept>

#include "engine/assets/Catalog.h"
#include "engine/assets/TemplateKey.h"
#include "engine/assets/TemplateNode.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using Key = TemplateNode::Key;

// ---- Objects by name

// Returns the first descendant of `top`, level by level, for which `matches` is true.
SceneObject* FindBelow(const SceneObject& top, auto&& matches) {
  std::deque<const SceneObject*> queue{&top};
  for (; !queue.empty(); queue.pop_front()) {
    for (const auto& child : queue.front()->Children()) {
      if (matches(*child)) return child.get();
      queue.push_back(child.get());
    }
  }
  return nullptr;
}

// Whether a field that the file does not mention refers to objects of this name, as `m_titleLabel` does to
// "TitleLabel".
bool IsNamedLike(std::string_view object, std::string_view field) {
  if (field.starts_with("m_")) field.remove_prefix(2);
  if (field.starts_with('_')) field.remove_prefix(1);
  if (object.size() != field.size() || object.empty()) return false;
  return (object[0] | 0x20) == (field[0] | 0x20) && object.substr(1) == field.substr(1);
}

std::string PathBelow(const SceneObject& root, const SceneObject& object) {
  if (&object == &root) return "";
  const std::string parentPath = PathBelow(root, *object.Parent());
  return parentPath.empty() ? object.Name() : parentPath + "/" + object.Name();
}

// ---- References

// Resolves a reference: "." is the node itself, and any other string is the path of an object below the node or below
// one of its ancestors. If there is no such object, the string is the address of an asset.
class ReferenceResolver : public RefResolver {
 public:
  ReferenceResolver(SceneObject& node, Catalog& catalog) : node_(node), catalog_(catalog) {}

  Object* Resolve(const Json& data, const std::type_info& wanted, bool (*fits)(const Object&)) override {
    if (!data.IsText()) return nullptr;
    if (data.Text() == ".") return FindSelfOrComponent(&node_, fits);
    for (const SceneObject* from = &node_; from; from = from->Parent()) {
      if (Object* part = FindSelfOrComponent(from->Find(data.Text()), fits)) return part;
    }
    return catalog_.LoadReferenced(data.Text(), {wanted, fits});
  }

 private:
  SceneObject& node_;
  Catalog& catalog_;
};

// Resolves references to the given objects, one after the other.
class GivenObjects : public RefResolver {
 public:
  explicit GivenObjects(std::vector<Object*> objects) : objects_(std::move(objects)) {}
  Object* Resolve(const Json&, const std::type_info&, bool (*)(const Object&)) override { return objects_.at(next_++); }

 private:
  std::vector<Object*> objects_;
  std::size_t next_ = 0;
};

// ---- Built-in keys

template <class T>
bool ReadAs(const Json& data, T& value) {
  return FieldTypeOf<T>()->Read(&value, data, nullptr);
}

bool SetPosition(SceneObject& object, const Json& value) {
  Vector3 position{0};
  Vector2 flat{0};
  const bool isFlat = ReadAs(value, flat);
  if (!isFlat && !ReadAs(value, position)) return false;
  object.SetLocalPosition(isFlat ? Vector3(flat, 0) : position);
  return true;
}

bool SetRotation(SceneObject& object, const Json& value) {
  Vector3 angles{0};
  if (!ReadAs(value, angles.z) && !ReadAs(value, angles)) return false;
  object.SetLocalRotation(FromEuler(angles));
  return true;
}

bool SetScale(SceneObject& object, const Json& value) {
  Vector3 scale{1};
  float factor = 1;
  const bool isUniform = ReadAs(value, factor);
  if (!isUniform && !ReadAs(value, scale)) return false;
  object.SetLocalScale(isUniform ? Vector3(factor) : scale);
  return true;
}

bool SetLayer(SceneObject& object, const Json& value) {
  const int layer = layers::Find(value.Text());
  object.SetLayer(std::max(layer, 0));
  return layer >= 0;
}

bool SetOff(SceneObject& object, const Json& value) {
  object.SetActive(!value.Bool());
  return value.GetKind() == Json::Kind::Bool;
}

struct BuiltInKey {
  std::string_view name;
  bool (*apply)(SceneObject& object, const Json& value);  // false if the value is invalid
};
constexpr BuiltInKey kBuiltInKeys[] = {
    {"pos", SetPosition},  // [x, y] or [x, y, z]
    {"rot", SetRotation},  // degrees about z, or Euler angles
    {"scale", SetScale},   // one factor or three
    {"off", SetOff},       // true: it starts inactive
    {"layer", SetLayer},   // by name; children inherit it
    {"tag", [](SceneObject& object, const Json& value) { return ReadAs(value, object.tag); }},
};

const BuiltInKey* FindBuiltInKey(std::string_view name) { return Find(kBuiltInKeys, name, &BuiltInKey::name); }

// ---- Building the tree

class Builder {
 public:
  explicit Builder(Catalog& catalog) : catalog_(catalog) {}

  SceneObject* Build(const TemplateNode& root) {
    root_ = SceneObject::CreateTemplate(std::string(root.name));
    try {
      AddNode(root, *root_);
      for (const Part& part : parts_) SetFields(part);
      for (const Part& part : parts_) FillReferences(part);
      ApplyDeferredKeys();
    } catch (...) {
      DestroyNow(root_);
      throw;
    }
    return root_;
  }

 private:
  struct Part {  // a component, and the node whose keys describe it
    SceneObject* object;
    const TemplateNode* node;
    std::string_view name;
    const Class* type;
    void* self;  // the component's address, as Field::Set takes it
  };
  struct DeferredKey {
    const TemplateKey* handler;
    SceneObject* object;
    const Key* key;
  };

  void AddNode(const TemplateNode& node, SceneObject& object) {
    for (const Key& key : node.keys) {
      if (IsComponentKey(key.name)) {
        AddComponent(node, key, object);
      } else if (const BuiltInKey* builtInKey = FindBuiltInKey(key.name)) {
        if (!builtInKey->apply(object, key.value)) FailWithInvalidValue(object, key, key.name, key.value);
      }
    }
    for (const TemplateNode& kid : node.kids) {
      SceneObject* child = SceneObject::Create(std::string(kid.name), &object);
      child->SetLayer(object.Layer());
      AddNode(kid, *child);
    }
    for (const Key& key : node.keys) {
      if (IsComponentKey(key.name) || FindBuiltInKey(key.name)) continue;
      const TemplateKey* handler = TemplateKey::Find(key.name);
      if (!handler) Fail(object, key, fmt::format("unknown key {}", key.name));
      if (handler->prepare) handler->prepare(object);
      deferredKeys_.push_back({handler, &object, &key});
    }
    for (const TemplateKey* handler : TemplateKey::OfAllNodes()) {
      const bool isGiven = Contains(node.keys, handler->name, &Key::name);
      if (!isGiven) deferredKeys_.push_back({handler, &object, &kAbsentKey});
    }
  }

  void AddComponent(const TemplateNode& node, const Key& key, SceneObject& object) {
    const std::span before(node.keys.data(), &key);
    if (Contains(before, key.name, &Key::name)) return;  // added for an earlier key; this one only sets fields
    const Class* type = Class::Find(key.name);
    Component* component = type && type->IsA(*Class::Of<Component>()) ? object.Add(*type) : nullptr;
    if (!component) {
      Fail(object, key, fmt::format("unknown component {}; if several have this name, use the full one", key.name));
    }
    parts_.push_back({&object, &node, key.name, type, type->Self(component)});
  }

  void SetFields(const Part& part) {
    for (const Key& key : part.node->keys) {
      if (key.name != part.name) continue;
      if (key.value.IsTable()) {
        for (const auto& [name, value] : key.value.Members()) {
          SetField(part, key, part.type->FindField(name), name, value);
        }
      } else {
        SetField(part, key, part.type->MainField(), "main", key.value);
      }
    }
  }

  void SetField(const Part& part, const Key& key, const Field* field, std::string_view name, const Json& value) {
    if (!field || !field->stored) Fail(*part.object, key, fmt::format("{} has no {} field", key.name, name));
    ReferenceResolver resolver(*part.object, catalog_);
    if (field->Set(part.self, value, &resolver)) return;
    FailWithInvalidValue(*part.object, key, fmt::format("{}.{}", key.name, field->name), value);
  }

  // Sets each reference field that no file mentions to the descendant with a matching name, see IsNamedLike.
  void FillReferences(const Part& part) {
    if (part.object->ChildCount() == 0) return;
    for (const Field& field : part.type->Fields()) {
      if (!field.stored || !field.type->HoldsRefs() || IsMentioned(part, field)) continue;
      const std::vector<Object*> targets = ObjectsNamedLike(field, *part.object);
      if (targets.empty()) continue;
      GivenObjects resolver(targets);
      const Json anyText = "";  // GivenObjects ignores it
      field.Set(part.self, field.type->ItemType() ? Json::List(std::vector<Json>(targets.size(), anyText)) : anyText,
                &resolver);
    }
  }

  static bool IsMentioned(const Part& part, const Field& field) {
    return std::ranges::any_of(part.node->keys, [&](const Key& key) {
      return key.name == part.name && (key.value.IsTable() ? key.value.Has(field.name) : field.isMain);
    });
  }

  // Returns what the field refers to: the object that is named like it or, for a list, the children of that object.
  static std::vector<Object*> ObjectsNamedLike(const Field& field, const SceneObject& owner) {
    const auto fitsField = [&](const Object& object) { return field.type->Fits(object); };
    const bool isList = field.type->ItemType() != nullptr;
    const auto matches = [&](SceneObject& object) {
      if (object.Name() != field.refId && !IsNamedLike(object.Name(), field.name)) return false;
      return isList || FindSelfOrComponent(&object, fitsField);
    };
    SceneObject* named = field.refId.empty() ? nullptr : owner.Find(field.refId);
    if (!named) named = FindBelow(owner, matches);
    std::vector<Object*> found;
    if (named && !isList) found.push_back(FindSelfOrComponent(named, fitsField));
    if (named && isList) {
      for (const auto& child : named->Children()) found.push_back(FindSelfOrComponent(child.get(), fitsField));
    }
    std::erase(found, nullptr);
    return found;
  }

  void ApplyDeferredKeys() {
    std::ranges::stable_sort(deferredKeys_, {}, [](const DeferredKey& it) { return it.handler->order; });
    for (const auto& [handler, object, key] : deferredKeys_) {
      bool isApplied = false;
      try {
        isApplied = handler->apply(*object, key->value);
      } catch (const std::exception& error) {
        Fail(*object, *key, fmt::format("{}: {}", handler->name, error.what()));
      }
      if (!isApplied) FailWithInvalidValue(*object, *key, handler->name, key->value);
    }
  }

  [[noreturn]] void FailWithInvalidValue(const SceneObject& object, const Key& key, std::string_view what,
                                         const Json& value) const {
    Fail(object, key, fmt::format("{} cannot be {:.60}", what, value.ToText()));
  }
  [[noreturn]] void Fail(const SceneObject& object, const Key& key, const std::string& what) const {
    throw std::runtime_error(TemplateNode::ErrorPrefix(PathBelow(*root_, object), key.from) + what);
  }

  inline static const Key kAbsentKey{};

  Catalog& catalog_;
  SceneObject* root_ = nullptr;
  std::vector<Part> parts_;
  std::vector<DeferredKey> deferredKeys_;
};

AssetMaker ReadTemplate(AssetFile file) {
  return
      [file = std::move(file)](Catalog& catalog) { return Builder(catalog).Build(TemplateNode::Read(file, catalog)); };
}

const bool isTemplateAdded = AssetKind::Add({"templates", typeid(SceneObject), ReadTemplate});

}  // namespace
}  // namespace engine
