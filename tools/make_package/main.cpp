// make_package PACKAGE FOLDER...: packs the folders, which are structured like content/, into the archive PACKAGE. Each
// folder in their bundles/ becomes an asset bundle. "assets/packs.txt" names the pack for the game, and
// "assets/toc.txt" lists its bundles, the other files in assets/, and the pictures in textures/.
//
// make_package --wad TARGET FOLDER: turns FOLDER into content on demand, as files in TARGET that a backend publishes.
// Each folder in FOLDER becomes an archive, inside a zip file for the download: its bundles/ become asset bundles, and
// the files in its assets/ stay as they are. Its "needs.json" lists the bundles that each bundle needs. One more
// archive, "toc", lists everything for the game, and "manifest.json" does so for the backend.

#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/assets/Catalog.h"
#include "engine/assets/Zip.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"

namespace {

namespace fs = std::filesystem;
using engine::Json;
using Files = std::vector<std::pair<std::string, std::string>>;

constexpr std::string_view kAssets = "assets/", kTextures = "textures/", kOnDemand = "OnDemand";
constexpr std::string_view kForDevelopers = "DevTools";  // a bundle that the game loads only for developers

// Reads the files in the subfolders of a folder, except for bundles, and for drawings, which are in the atlases. Files
// directly in the folder, such as README.md, are not part of the content.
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

std::set<fs::path> Folders(const fs::path& folder) {
  std::error_code ignored;
  const fs::directory_iterator found(folder, ignored);
  std::set<fs::path> folders(begin(found), end(found));
  std::erase_if(folders, [](const fs::path& each) { return !fs::is_directory(each); });
  return folders;
}

struct Package {
  const char* mount = "Auto";  // when bundles are loaded: "Auto" with the package, "None" when they are needed
  Files files = {};
  Json bundles = Json::Table();
  Json scenes = Json::Table();

  void Add(const fs::path& folder) {
    for (auto& file : Read(folder)) files.push_back(std::move(file));
    for (const fs::path& bundle : Folders(folder / "bundles")) {
      if (bundle.filename() != kOnDemand) AddBundle(bundle);
    }
  }

  void AddBundle(const fs::path& folder) {
    const Files contents = Read(folder);
    const engine::Bytes archive = engine::Zip(contents, /*compressed=*/false);
    const std::string name = folder.filename();
    const std::string file = engine::ToLower(name) + ".assetbundle";
    Json paths = Json::Table();
    const auto catalog = std::make_shared<engine::Catalog>(std::make_shared<engine::ZipArchive>(archive, name));
    for (const std::string& address : catalog->Addresses()) paths.Set(address, address);
    bundles.Set(name,
                Json::Table({{"file", file}, {"mount", name == kForDevelopers ? "None" : mount}, {"paths", paths}}));
    for (const auto& [path, text] : contents) {
      if (path.starts_with("templates/Scenes/")) scenes.Set(fs::path(path).stem().string(), file);
    }
    files.emplace_back(std::string(kAssets) + file, engine::AsText(archive));
  }

  Json Toc() const {
    Json names = Json::List();
    for (const auto& [file, text] : files) {
      if (file.starts_with(kAssets)) names.Append(file.substr(kAssets.size()));
      if (file.starts_with(kTextures)) names.Append(file.substr(kTextures.size()));
    }
    return Json::Table({{"files", names}, {"bundles", bundles}, {"scenes", scenes}});
  }
};

void Pack(const fs::path& target, const std::vector<fs::path>& folders) {
  Package package;
  for (const fs::path& folder : folders) package.Add(folder);
  package.files.emplace_back("assets/toc.txt", package.Toc().ToText());
  package.files.emplace_back("assets/packs.txt", Json::Table({{"packs", Json::Table({{"Content", ""}})}}).ToText());
  // Replaces the whole file, so that a running game can keep using the old one.
  engine::WriteFile(target, engine::Zip(package.files, /*compressed=*/false));
}

// ---- Content on demand

// Writes an archive of these files, and returns its entry for the backend's manifest.
Json Publish(const fs::path& target, const std::string& name, const Files& files, const Json& needs) {
  const std::string file = name + ".wad";
  const engine::Bytes wad = engine::Zip(files, /*compressed=*/false);
  const engine::Bytes download = engine::Zip({{file, std::string(engine::AsText(wad))}});
  engine::WriteFile(target / (name + ".zip"), download);
  Json bundles = Json::List();
  Json tocs = Json::List();
  Json raw = Json::List();
  std::size_t end = 0;  // end of the previous file in the archive, where files follow each other uncompressed
  for (std::size_t i = 0; i < files.size(); ++i) {
    const auto& [path, text] = files[i];
    const std::string stem = fs::path(path).stem();
    const std::size_t offset = engine::AsText(wad).find(text, end);
    end = offset + text.size();
    Json entry = Json::Table({{"name", path}, {"offset", offset}, {"index", i}});
    if (path.ends_with(".assetbundle")) {
      entry.Set("name", stem);
      entry.Set("deps", needs[stem].IsList() ? needs[stem] : Json::List());
      bundles.Append(entry);
    } else if (path.ends_with("toc.txt")) {
      tocs.Append(entry);
    } else {
      entry.Set("size", text.size());
      raw.Append(entry);
    }
  }
  const engine::ZipArchive outer(download, file);
  return Json::Table({{"name", name},
                      {"url", name + ".zip"},
                      {"zip_size", download.size()},
                      {"filename", file},
                      {"size", wad.size()},
                      {"crc", outer.Find(file)->crc},
                      {"bundles", bundles},
                      {"tocs", tocs},
                      {"raw", raw}});
}

void PublishAll(const fs::path& target, const fs::path& folder) {
  engine::directories::RequireWritable(target);
  Json wads = Json::List();
  Package package{.mount = "None"};
  for (const fs::path& subfolder : Folders(folder)) {
    const std::size_t first = package.files.size();
    package.Add(subfolder);
    Files contents(package.files.begin() + static_cast<std::ptrdiff_t>(first), package.files.end());
    for (auto& [path, text] : contents) path.erase(0, kAssets.size());
    const auto needsText =
        fs::exists(subfolder / "needs.json") ? engine::Folder(subfolder).Read("needs.json") : engine::Bytes();
    const Json needs = engine::ReadJson(engine::AsText(needsText)).value;
    wads.Append(Publish(target, engine::ToLower(subfolder.filename().string()), contents, needs));
  }
  wads.Append(Publish(target, "toc", {{"toc.txt", package.Toc().ToText()}}, {}));
  const std::string manifest = wads.ToText();
  engine::WriteFile(target / "manifest.json", engine::AsBytes(manifest));
}

}  // namespace

int main(int argc, char** argv) {
  const bool isOnDemand = argc > 1 && argv[1] == std::string_view("--wad");
  if (argc < 3 || (isOnDemand && argc != 4)) {
    std::fputs("make_package PACKAGE FOLDER...\nmake_package --wad TARGET FOLDER\n", stderr);
    return 2;
  }
  try {
    if (isOnDemand) {
      PublishAll(argv[2], argv[3]);
    } else {
      Pack(argv[1], {argv + 2, argv + argc});
    }
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", argv[1], error.what());
    return 1;
  }
}
