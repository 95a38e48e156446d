#include "engine/assets/AssetBundle.h"

#include <charconv>
#include <filesystem>

#include "engine/assets/Resources.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/Find.h"
#include "engine/core/ScopedTimer.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

namespace fs = std::filesystem;
using Archive = std::shared_ptr<const ZipArchive>;

const bool isBundleAdded = resources::AddDecoder<AssetBundle>(
    "bundles", [](AssetFile file) { return std::make_shared<ZipArchive>(std::move(file.bytes), file.name); });

Archive OpenArchive(const fs::path& path, std::uint64_t offset) {
  const ScopedTimer timer(Job::Bundle, [&] { return path.string(); });
  fs::path file = path;  // the bundle, or the archive that contains it
  while (!fs::is_regular_file(file) && file.has_relative_path()) file = file.parent_path();
  if (file == path || !file.has_relative_path()) return std::make_shared<ZipArchive>(path, offset);
  const std::string entry = path.lexically_relative(file).generic_string();
  return std::make_shared<ZipArchive>(ZipArchive(file).Read(entry), path.string());
}

AssetBundle* MakeBundle(const Archive& archive) { return MakeAsset<AssetBundle>(archive); }

std::int32_t Fnv1(std::string_view text) {
  std::uint32_t hash = 0x811c9dc5;
  for (const char character : text) hash = (hash * 0x01000193) ^ static_cast<std::uint8_t>(character);
  return static_cast<std::int32_t>(hash);
}

}  // namespace

AssetBundle* AssetBundle::FromFile(const std::string& path, std::uint64_t offset) {
  return static_cast<AssetBundle*>(LoadOrLog([&] { return MakeBundle(OpenArchive(path, offset)); }));
}

AssetBundle* AssetBundle::FromMemory(Bytes bytes, std::string name) {
  const auto make = [&] { return MakeBundle(std::make_shared<ZipArchive>(std::move(bytes), std::move(name))); };
  return static_cast<AssetBundle*>(LoadOrLog(make));
}

AssetBundle::AssetBundle(std::shared_ptr<const ZipArchive> archive) {
  keep = true;
  SetName(fs::path(archive->Name()).stem().string());
  files_ = std::make_shared<Catalog>(std::move(archive));
  for (const std::string& address : files_->Addresses()) byHash_.emplace(Fnv1(address), address);
}

std::string_view AssetBundle::AddressOf(std::string_view name) const {
  std::int32_t hash = 0;
  const char* end = name.data() + name.size();
  if (std::from_chars(name.data(), end, hash).ptr != end) return name;
  const std::string* address = FindByKey(byHash_, hash);
  return address ? std::string_view(*address) : name;
}

void AssetBundle::Unload(bool destroysAssets) {
  if (destroysAssets) files_->DestroyLoaded();
  DestroyNow(this);
}

}  // namespace engine
