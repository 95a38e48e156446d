#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"
#include "engine/scene/SceneObject.h"

// Loads assets that ship with the game, by address:
//
//   resources::Load<SceneObject>("UI/Popups/HarvesterPopup")    content/templates/UI/Popups/HarvesterPopup.json
//   resources::Load<TextAsset>("Languages/de")                  content/text/Languages/de.txt
//   resources::Load<StyleGuideConfig>("Config/StyleGuide")      content/data/Config/StyleGuide.json
//
// Catalog describes the addresses, content/README.md the files.
namespace engine::resources {

Catalog& Content();
// Hands a new asset to the table of all assets. If it has no name yet, it gets `name`.
Asset* RegisterAsset(std::unique_ptr<Asset> asset, const std::string& name);

template <class T>
T* Load(std::string_view address) {
  return Content().Load<T>(address);
}
template <class T>
T* Find(std::string_view address) {
  return Content().Find<T>(address);
}
template <class T>
bool IsLoaded(std::string_view address) {
  return Content().IsLoaded<T>(address);
}
template <class T>
std::vector<T*> LoadAll(std::string_view folder) {
  return Content().LoadAll<T>(folder);
}
template <class T>
std::shared_ptr<Loading<T>> LoadAsync(std::string_view address) {
  return Content().LoadAsync<T>(address);
}

// Loads a template: an object tree outside all scenes, which is never drawn or updated. Changes to it affect later
// copies.
inline SceneObject* LoadTemplate(std::string_view address) { return Load<SceneObject>(address); }
// Implements World::findScene. Scenes are the templates below Scenes/, in content/ or in any bundle.
SceneObject* FindScene(std::string_view name);

// Forgets all loaded assets and scans content/ again. Assets that are still held elsewhere stay as they are.
void Reload();

// Adds a kind of asset that has its own folder below content/. `load` creates an asset from a file, or throws if the
// file is broken. Call it from a static initializer:
//
//   const bool added = resources::AddLoader<Mesh>("meshes", [](const AssetFile& file) { return ReadMesh(file); });
template <class T>
bool AddLoader(std::string folder, std::function<std::unique_ptr<T>(const AssetFile&)> load) {
  return AssetKind::Add({std::move(folder), typeid(T), [load = std::move(load)](AssetFile file) -> AssetMaker {
                           return [load, file = std::move(file)](Catalog& catalog) mutable {
                             file.catalog = &catalog;
                             return RegisterAsset(load(file), file.name);
                           };
                         }});
}

// Like AddLoader, for assets that take long to decode: `decode` runs on any thread and may move from the file; the
// asset is constructed from its result.
template <class T, class Decode>
bool AddDecoder(std::string folder, Decode decode) {
  return AssetKind::Add({std::move(folder), typeid(T), [decode](AssetFile file) -> AssetMaker {
                           const std::string name = file.name;
                           using Decoded = std::invoke_result_t<Decode, AssetFile>;
                           const auto decoded = std::make_shared<Decoded>(decode(std::move(file)));
                           return [decoded, name](Catalog&) {
                             return RegisterAsset(std::make_unique<T>(std::move(*decoded)), name);
                           };
                         }});
}

}  // namespace engine::resources
