#include "engine/assets/AssetKind.h"

#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/core/Find.h"
#include "engine/core/Json.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Json AssetFile::AsJson() const {
  ParsedJson text = ReadJson(AsText(bytes));
  if (!text.error.empty()) throw std::runtime_error(text.error);
  return std::move(text.value);
}

// Created on first use, because static initializers fill it.
static std::vector<std::unique_ptr<const AssetKind>>& TheKinds() {
  static NeverDestroyed<std::vector<std::unique_ptr<const AssetKind>>> kinds;
  return *kinds;
}

template <class Member>
static const AssetKind* FindBy(Member member, const auto& value) {
  return Find(TheKinds(), value, [member](const auto& kind) { return (*kind).*member; });
}

bool AssetKind::Add(AssetKind kind) {
  TheKinds().push_back(std::make_unique<const AssetKind>(std::move(kind)));
  return true;
}
const AssetKind* AssetKind::Find(std::string_view folder) { return FindBy(&AssetKind::folder, folder); }
const AssetKind* AssetKind::Find(std::type_index type) { return FindBy(&AssetKind::type, type); }

bool WantedType::CanBeIn(const AssetKind& kind) const {
  const AssetKind* kindOfType = AssetKind::Find(type);
  return !kindOfType || kindOfType == &kind;
}

Object* FindSelfOrComponent(Object* object, const std::function<bool(const Object&)>& fits) {
  if (!object || fits(*object)) return object;
  const auto* owner = dynamic_cast<SceneObject*>(object);
  if (!owner) return nullptr;
  return FindIf(owner->Components(), [&](const auto& part) { return fits(*part); });
}

}  // namespace engine
