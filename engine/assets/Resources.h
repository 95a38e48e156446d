#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"
#include "engine/scene/SceneObject.h"

// What ships with the game, by address. Each load of one address gives the same object:
//
//   resources::Load<SceneObject>("UI/Popups/HarvesterPopup")    content/templates/UI/Popups/HarvesterPopup.json
//   resources::Load<TextAsset>("Languages/de")                  content/text/Languages/de.txt
//   resources::Load<StyleGuideConfig>("Config/StyleGuide")      content/data/Config/StyleGuide.json
//
// An address is the path below the folder of its kind without the ending, with "/" between folders; letter case is
// ignored. What is absent or broken gives null and one log line that names the file and the place; callers carry on
// without it. A component's class finds the template that has the component.
namespace engine::resources {

Object* LoadObject(std::string_view address, const std::type_info& type, Catalog::Fits fits);
Object* FindObject(std::string_view address, const std::type_info& type, Catalog::Fits fits);
std::vector<Object*> LoadObjects(std::string_view folder, const std::type_info& type, Catalog::Fits fits);

template <class T>
bool IsA(const Object& object) {
  return dynamic_cast<const T*>(&object) != nullptr;
}

template <class T>
T* Load(std::string_view address) {
  return dynamic_cast<T*>(LoadObject(address, typeid(T), IsA<T>));
}

// The same for who looks in several places: no log line when there is nothing at the address.
template <class T>
T* Find(std::string_view address) {
  return dynamic_cast<T*>(FindObject(address, typeid(T), IsA<T>));
}

// All of a type in a folder and those below it, in the order of their addresses.
template <class T>
std::vector<T*> LoadAll(std::string_view folder) {
  std::vector<T*> found;
  for (Object* object : LoadObjects(folder, typeid(T), IsA<T>)) found.push_back(dynamic_cast<T*>(object));
  return found;
}

// A template: an object tree outside every scene, never drawn or told anything. Changes to it persist for later copies.
inline SceneObject* LoadTemplate(std::string_view address) { return Load<SceneObject>(address); }
// For World::findScene: scenes are the templates below Scenes/.
SceneObject* FindScene(std::string_view name);

// Adds a kind of asset that lies in a folder of its own below content/. `load` makes one of a file, or throws what is
// wrong with the file. Call it from a static initialiser:
//
//   const bool added = resources::AddLoader<Texture>("textures", [](const AssetFile& file) { return Decode(file); });
template <class T>
bool AddLoader(std::string folder, std::function<std::unique_ptr<T>(const AssetFile&)> load) {
  AssetKind::Add({std::move(folder), typeid(T), [load = std::move(load)](const AssetFile& file) -> Object* {
                    std::unique_ptr<T> asset = load(file);
                    T* made = asset.get();
                    AddAsset(std::move(asset));
                    return made;
                  }});
  return true;
}

// Forgets all that was loaded and looks at content/ anew. What others hold stays as it is.
void Reload();

}  // namespace engine::resources
