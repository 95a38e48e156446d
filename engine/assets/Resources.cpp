#include "engine/assets/Resources.h"

#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace engine::resources {
namespace {

// Never destroyed: it holds assets.
std::unique_ptr<Catalog>& TheContent() {
  static auto& content = *new std::unique_ptr<Catalog>;
  return content;
}

Catalog& Content() {
  auto& content = TheContent();
  if (!content) content = std::make_unique<Catalog>(std::make_shared<Folder>(directories::PackageData()));
  return *content;
}

}  // namespace

void Reload() { TheContent() = nullptr; }

// False when something is broken; that has been logged then.
static bool LoadFrom(Catalog& catalog, std::string_view address, const std::type_info& type, Catalog::Fits fits,
                     Object*& found) {
  try {
    found = catalog.Load(address, type, fits);
    return true;
  } catch (const std::exception& fault) {
    log::Error("{}", fault.what());
    return false;
  }
}

Object* FindObject(std::string_view address, const std::type_info& type, Catalog::Fits fits) {
  Object* found = nullptr;
  LoadFrom(Content(), address, type, fits, found);
  return found;
}

Object* LoadObject(std::string_view address, const std::type_info& type, Catalog::Fits fits) {
  Object* found = nullptr;
  if (LoadFrom(Content(), address, type, fits, found) && !found) {
    log::Error("there is no {} at {}", TypeName(type), address);
  }
  return found;
}

std::vector<Object*> LoadObjects(std::string_view folder, const std::type_info& type, Catalog::Fits fits) {
  std::vector<Object*> found;
  for (const std::string& address : Content().AddressesBelow(folder, type)) {
    if (Object* object = FindObject(address, type, fits)) found.push_back(object);
  }
  return found;
}

SceneObject* FindScene(std::string_view name) { return Find<SceneObject>("Scenes/" + std::string(name)); }

}  // namespace engine::resources
