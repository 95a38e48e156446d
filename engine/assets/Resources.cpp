#include "engine/assets/Resources.h"

#include <filesystem>

#include "engine/assets/ZipArchive.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace engine::resources {
namespace {

struct Package : ZipArchive {
  using ZipArchive::ZipArchive;
  std::string Name() const override { return "content"; }  // as the folder that it was made of
  std::string UrlOf(const std::string& file) const override {
    return "jar:file://" + ZipArchive::Name() + "!/" + file;
  }
};

// A package that is broken is as good as an empty folder.
std::shared_ptr<const FileSet> OpenPackage(const std::string& path) {
  std::shared_ptr<const FileSet> files = std::make_shared<Folder>(path);
  if (std::filesystem::is_regular_file(path)) {
    Guarded("what ships with the game", [&] { files = std::make_shared<Package>(std::filesystem::path(path)); });
  }
  return files;
}

}  // namespace

// Never destroyed: it holds assets.
static std::shared_ptr<Catalog>& TheContent() {
  static auto& content = *new std::shared_ptr<Catalog>;
  return content;
}

Catalog& Content() {
  auto& content = TheContent();
  if (!content) content = std::make_shared<Catalog>(OpenPackage(directories::PackageData()));
  return *content;
}

Asset* Own(std::unique_ptr<Asset> asset, const std::string& name) {
  if (asset->Name().empty()) asset->SetName(name);
  Asset* owned = asset.get();
  AddAsset(std::move(asset));
  return owned;
}

void Reload() { TheContent() = nullptr; }

SceneObject* FindScene(std::string_view name) {
  const std::string address = "Scenes/" + std::string(name);
  Object* scene = LoadOrLog([&] { return Content().Refer(address, Wanted::A<SceneObject>()); });
  return static_cast<SceneObject*>(scene);
}

}  // namespace engine::resources
