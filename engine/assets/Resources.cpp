/*
 * Keeps one shared catalog of the shipped files, which is created on first use and dropped by
 * Reload, so that the next access opens the package again.
 */
#include "engine/assets/Resources.h"

#include "engine/assets/Package.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/platform/Directories.h"

namespace engine::resources {

static std::shared_ptr<Catalog>& TheContent() {
  static NeverDestroyed<std::shared_ptr<Catalog>> content;
  return *content;
}

Catalog& Content() {
  auto& content = TheContent();
  if (!content) content = std::make_shared<Catalog>(OpenPackage(directories::PackageData()));
  return *content;
}

Asset* RegisterAsset(std::unique_ptr<Asset> asset, const std::string& name) {
  if (asset->Name().empty()) asset->SetName(name);
  // Taken before the move, which leaves `asset` empty.
  Asset* owned = asset.get();
  AddAsset(std::move(asset));
  return owned;
}

void Reload() { TheContent() = nullptr; }

SceneObject* FindScene(std::string_view name) {
  const std::string address = "Scenes/" + std::string(name);
  Object* scene = LoadOrLog([&] { return Content().LoadReferenced(address, WantedType::Of<SceneObject>()); });
  // The wanted type passed above makes this downcast valid; null stays null.
  return static_cast<SceneObject*>(scene);
}

}  // namespace engine::resources
