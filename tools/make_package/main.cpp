// make_package PACKAGE FOLDER...: packs the folders, which are laid out as content/ is, into the archive PACKAGE. Each
// folder in their bundles/ becomes an asset bundle in it. "assets/packs.txt" and "assets/toc.txt" tell the game of these,
// of the other files in assets/, and of the pictures in textures/.

#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/assets/Catalog.h"
#include "engine/assets/Zip.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/Json.h"
#include "engine/core/NewFile.h"
#include "engine/core/Text.h"

namespace {

namespace fs = std::filesystem;
using engine::Json;
using Files = std::vector<std::pair<std::string, std::string>>;

constexpr std::string_view kRaw = "assets/", kPictures = "textures/";

// Without the notes for people, the drawings that have become atlases, and the bundles.
Files Read(const fs::path& path) {
  const engine::Folder folder(path);
  Files files;
  for (const std::string& file : folder.List()) {
    const std::string top = file.substr(0, file.find('/'));
    if (top == file || top == "sprites" || top == "bundles") continue;
    files.emplace_back(file, engine::AsText(folder.Read(file)));
  }
  return files;
}

struct Package {
  Files files;
  Json bundles = Json::Table(), scenes = Json::Table();

  void AddBundle(const fs::path& folder) {
    const Files inside = Read(folder);
    const engine::Bytes archive = engine::Zip(inside, false);
    const std::string name = folder.filename(), file = engine::ToLower(name) + ".assetbundle";
    Json paths = Json::Table();
    const auto catalog = std::make_shared<engine::Catalog>(std::make_shared<engine::ZipArchive>(archive, name));
    for (const std::string& address : catalog->Addresses()) paths.Set(address, address);
    bundles.Set(name, Json::Table({{"file", file}, {"mount", "Auto"}, {"paths", paths}}));
    for (const auto& [path, text] : inside) {
      if (path.starts_with("templates/Scenes/")) scenes.Set(fs::path(path).stem().string(), file);
    }
    files.emplace_back(std::string(kRaw) + file, engine::AsText(archive));
  }

  void AddTables() {
    Json names = Json::List();
    for (const auto& [file, text] : files) {
      if (file.starts_with(kRaw)) names.Append(file.substr(kRaw.size()));
      if (file.starts_with(kPictures)) names.Append(file.substr(kPictures.size()));
    }
    const Json toc = Json::Table({{"files", names}, {"bundles", bundles}, {"scenes", scenes}});
    const Json packs = Json::Table({{"packs", Json::Table({{"Content", ""}})}});
    files.emplace_back("assets/toc.txt", toc.ToText());
    files.emplace_back("assets/packs.txt", packs.ToText());
  }
};

void Pack(const fs::path& target, const std::vector<fs::path>& folders) {
  Package package;
  for (const fs::path& folder : folders) {
    for (auto& file : Read(folder)) package.files.push_back(std::move(file));
    std::error_code absent;
    const fs::directory_iterator bundles(folder / "bundles", absent);
    for (const fs::path& bundle : std::set<fs::path>(begin(bundles), end(bundles))) package.AddBundle(bundle);
  }
  package.AddTables();
  engine::WriteFile(target, engine::Zip(package.files, false));  // a game that is running keeps the one it has
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) {
    std::fputs("make_package PACKAGE FOLDER...\n", stderr);
    return 2;
  }
  try {
    Pack(argv[1], {argv + 2, argv + argc});
    return 0;
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s: %s\n", argv[1], fault.what());
    return 1;
  }
}
