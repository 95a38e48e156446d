#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"
#include "engine/scene/SceneObject.h"

// What ships with the game, by address:
//
//   resources::Load<SceneObject>("UI/Popups/HarvesterPopup")    content/templates/UI/Popups/HarvesterPopup.json
//   resources::Load<TextAsset>("Languages/de")                  content/text/Languages/de.txt
//   resources::Load<StyleGuideConfig>("Config/StyleGuide")      content/data/Config/StyleGuide.json
//
// Catalog says more of addresses, content/README.md of the files.
namespace engine::resources {

Catalog& Content();

template <class T>
T* Load(std::string_view address) {
  return Content().Load<T>(address);
}
template <class T>
T* Find(std::string_view address) {
  return Content().Find<T>(address);
}
template <class T>
std::vector<T*> LoadAll(std::string_view folder) {
  return Content().LoadAll<T>(folder);
}
template <class T>
std::shared_ptr<Loading<T>> LoadAsync(std::string_view address) {
  return Content().LoadAsync<T>(address);
}

// A template: an object tree outside every scene, never drawn or told anything. Changes to it persist for later copies.
inline SceneObject* LoadTemplate(std::string_view address) { return Load<SceneObject>(address); }
// For World::findScene. Scenes are the templates below Scenes/, in content/ or in any bundle.
SceneObject* FindScene(std::string_view name);

// Forgets all that was loaded and looks at content/ anew. What others hold stays as it is.
void Reload();

// Adds a kind of asset that lies in a folder of its own below content/. `unpack` takes a file apart on any thread, or
// throws what is wrong with it; the asset is made of what that returns. Call it from a static initialiser:
//
//   const bool added = resources::AddLoader<Texture>("textures", [](const AssetFile& file) { return Decode(file.bytes); });
template <class T, class Unpack>
bool AddLoader(std::string folder, Unpack unpack) {
  return AssetKind::Add({std::move(folder), typeid(T), [unpack](const AssetFile& file) -> AssetMaker {
                           const auto unpacked = std::make_shared<decltype(unpack(file))>(unpack(file));
                           return [unpacked, name = file.name](Catalog&) {
                             T* made = MakeAsset<T>(std::move(*unpacked));
                             made->SetName(name);
                             return made;
                           };
                         }});
}

}  // namespace engine::resources
