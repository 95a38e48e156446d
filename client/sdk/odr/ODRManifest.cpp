/*
 * Turns the JSON of a published build into archive records and lookup tables, and lists the
 * dependencies of bundles. Each archive is parsed and stored first; `Index` then fills the tables
 * that the finders read. Dependency lists normally come from `BuildChain`, which keeps repeated
 * names, and from `CollectUniqueDependencies` when there would be too many of them. An unusable
 * entry either throws, which abandons the whole manifest, or is logged or skipped so that the rest
 * stays usable.
 */
#include "client/sdk/odr/ODRManifest.h"

#include <algorithm>
#include <iterator>
#include <unordered_set>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

using engine::Json;

// ---- Archives

ZentroZipEntry::ZentroZipEntry(const Json& entry)
    : Name(entry["name"].Text()),
      Index(Dot::Long("index", entry, -1)),
      Offset(static_cast<std::uint64_t>(std::max<std::int64_t>(Dot::Long("offset", entry), 0))) {
  if (!entry.IsTable()) throw engine::RecordError("an entry of an archive must be a table: " + entry.ToText());
}

// Throws if the entry has no name, because bundles and files are looked up by name.
static const Json& RequireName(const Json& entry) {
  if (entry["name"].Text().empty()) throw engine::RecordError("an entry of an archive has no name: " + entry.ToText());
  return entry;
}

AssetBundleData::AssetBundleData(const Json& entry) : ZentroZipEntry(RequireName(entry)) {
  const Json& dependencies = entry["deps"];
  if (!dependencies.IsNull() && !dependencies.IsList()) {
    engine::log::Error("AssetBundle: {} has dependencies that are not an ArrayList", Name);
  }
  for (const Json& name : dependencies.Items()) {
    // Null names are skipped, but any other value that is not text throws and so stops the whole
    // manifest from being created.
    if (name.IsNull()) continue;
    if (!name.IsText()) throw engine::RecordError("a dependency of a bundle is not a name: " + entry.ToText());
    Dependencies.emplace_back(name.Text());
  }
}

RawData::RawData(const Json& entry) : ZentroZipEntry(RequireName(entry)), Size(Dot::Long("size", entry, -1)) {}

// Only the path is essential, since it becomes the lookup key. A file without a URL is logged and
// kept.
RawDataMount::RawDataMount(const Json& entry) : Path(entry["name"].Text()), Url(entry["url"].Text()) {
  if (Path.empty()) throw engine::RecordError("a file has no path: " + entry.ToText());
  if (Url.empty()) engine::log::Error("RawDataMount: Path: {} has null URL - for data: {}", Path, entry.ToText());
}

WADManifest::WADManifest(const Json& wad)
    : Name(Dot::String("name", wad)),
      Url(wad["url"].Text()),
      ZipSize(Dot::Long("zip_size", wad)),
      Filename(wad["filename"].Text()),
      Size(Dot::Long("size", wad)),
      Crc(Dot::Long("crc", wad)) {
  if (Name.empty()) engine::log::Error("WadManifest has no name! {}", wad.ToText());
  constexpr std::string_view dotSubstitute = "\u2024";  // published names have this character instead of dots
  // Must happen before the archive is stored, because `WadManifests` uses the name as its key:
  // "ui․atlas" has to be found as "ui.atlas".
  engine::ReplaceAll(Name, dotSubstitute, ".");
  for (const Json& entry : wad["bundles"].Items()) {
    // An entry that is not a table is skipped here, whereas in `tocs` or `raw` it throws. If a
    // name occurs twice in one archive, `Set` lets the later entry replace the earlier one.
    if (entry.IsTable()) AssetBundles.Set(AssetBundleData(entry));
  }
  for (const Json& entry : wad["tocs"].Items()) Tocs.emplace_back(entry);
  for (const Json& entry : wad["raw"].Items()) RawDataEntries.emplace_back(entry);
  for (const Json& entry : wad["mount_direct"].Items()) RawDataMounts.emplace_back(entry);
  if (Url.empty()) engine::log::Error("WADManifest: WAD: {} is missing a valid URL", Name);
}

// ---- The manifest of a build

ODRManifest::ODRManifest(const Json& build)
    : BuildConfig(Dot::String("build_config", build)),
      CL(Dot::String("cl", build)),
      Platform(Dot::String("platform", build)),
      BuildMachine(Dot::String("build_machine", build)) {
  const Json& wads = build["manifest"];
  if (!wads.IsList()) engine::log::Error("ODRManifest: published build is missing manifest data");
  for (const Json& each : wads.Items()) {
    if (!each.IsTable()) {
      engine::log::Error("wad: has null manifest");
      continue;
    }
    WADManifest wad(each);
    AllWadsSize += wad.Size;
    WadManifests.Set(std::move(wad));
  }
  // Indexing waits until all archives are stored, because the tables keep pointers and string
  // views into them. An archive that replaces one of the same name would otherwise leave the
  // tables pointing to destroyed bundles.
  for (WADManifest& wad : WadManifests) Index(wad);
}

// Adds the archive's bundles and files to the lookup tables. If several archives contain the same name, the last one
// provides the bundle or file.
void ODRManifest::Index(WADManifest& wad) {
  for (const AssetBundleData& bundle : wad.AssetBundles) {
    // A new slot starts as null, so a pointer that is already set means that an earlier archive
    // has this bundle. In that case `AssetBundlesByName` has an entry as well, and `FindBundle`
    // below cannot return null.
    WADManifest*& wadOfBundle = AssetBundlesToWads[bundle.Name];
    if (wadOfBundle) {
      engine::log::Error("BuildAssetBundleDependencyChain: found: {} again in our WAD's with existing dependency: {}",
                         bundle.Name, Json(FindBundle(bundle.Name)->Dependencies).ToText());
    }
    wadOfBundle = &wad;
    // Keeps the entries of all archives, in order. So `FindBundle` returns the first archive's
    // entry, although `AssetBundlesToWads` names the last archive.
    AssetBundlesByName[bundle.Name].push_back(&bundle);
  }
  for (const RawData& raw : wad.RawDataEntries) {
    // The keys are views into the stored names. Files that differ only in their extension share
    // one key in the second map, where the later one wins.
    RawDataMap[raw.Name] = RawDataNoFileExtMap[GetFilePathWithoutExtension(raw.Name)] = {&wad, &raw};
  }
  for (const RawDataMount& mount : wad.RawDataMounts) {
    RawDataMountMap[mount.Path] = RawDataMountNoFileExtMap[GetFilePathWithoutExtension(mount.Path)] = &mount;
  }
}

WADManifest* ODRManifest::GetWadForAssetBundle(std::string_view bundle) const {
  return engine::FindByKey(AssetBundlesToWads, bundle);
}

const std::vector<const AssetBundleData*>& ODRManifest::FindBundles(std::string_view name) const {
  // Gives the function something to refer to when the name is unknown, so callers can loop over
  // the result without a check.
  static const std::vector<const AssetBundleData*> none;
  const auto* found = engine::FindByKey(AssetBundlesByName, name);
  return found ? *found : none;
}

const AssetBundleData* ODRManifest::FindBundle(std::string_view name) const {
  const auto& bundles = FindBundles(name);
  return bundles.empty() ? nullptr : bundles.front();
}

std::size_t ODRManifest::IgnoringCase::operator()(std::string_view path) const {
  // Paths that `EqualsIgnoringCase` treats as equal must have equal hashes: 'A' (0x41) and 'a'
  // (0x61) both become 0x61. The bit also merges some other characters, such as '@' and '`', but
  // that only causes collisions, which the comparison resolves. The cast keeps bytes above 0x7f
  // from being sign-extended.
  std::uint64_t hash = 0xcbf29ce484222325;  // FNV-1a; `| 0x20` makes letters lower case
  for (const char character : path) hash = (hash ^ (static_cast<std::uint8_t>(character) | 0x20)) * 0x100000001b3;
  return hash;
}

ODRManifest::RawFile ODRManifest::FindRawFile(std::string_view path) const {
  // The full path takes precedence. The requested path itself is never shortened, so a request for
  // "a.jpg" does not find "a.png", but "a" does.
  for (const auto* files : {&RawDataMap, &RawDataNoFileExtMap}) {
    if (const auto found = files->find(path); found != files->end()) return found->second;
  }
  return {};
}

const RawDataMount* ODRManifest::FindMount(std::string_view path) const {
  for (const auto* mounts : {&RawDataMountMap, &RawDataMountNoFileExtMap}) {
    if (const RawDataMount* found = engine::FindByKey(*mounts, path)) return found;
  }
  return nullptr;
}

std::string_view ODRManifest::GetFilePathWithoutExtension(std::string_view path) {
  const std::size_t dot = path.rfind('.');
  // A dot counts only if something follows it and no '/' does: "images/b.tar.gz" becomes
  // "images/b.tar", while "v1.2/file" and "file." stay as they are. The result is a view into
  // `path` and lives no longer than its text.
  const bool isExtension = dot != path.npos && dot + 1 < path.size() && path.find('/', dot) == path.npos;
  return isExtension ? path.substr(0, dot) : path;
}

// ---- Dependencies of bundles

static constexpr std::size_t kMaxNames = 10'000;  // limits repeated names when many bundles share dependencies

// Adds the direct and indirect dependencies of `bundle` to `chain`. If several archives have the same dependency, adds
// what each of them lists for it. Returns false if there are too many names.
bool ODRManifest::BuildChain(const AssetBundleData& bundle, std::vector<std::string_view>& branch,
                             std::size_t& nameCount, Chain& chain) const {
  // `nameCount` covers the whole walk, not just this branch. Nested calls are made only for
  // bundles that have dependencies, so each adds at least one name and the limit also bounds the
  // depth of the recursion.
  nameCount += bundle.Dependencies.size();
  if (nameCount > kMaxNames) return false;
  // A list is added before the lists of the bundles it names. Read backwards, the chain therefore
  // has dependencies first.
  chain.push_back(&bundle.Dependencies);
  branch.push_back(bundle.Name);
  for (const std::string& name : bundle.Dependencies) {
    // `branch` holds only the bundles from the root down to this one, so a bundle shared by two
    // branches is not mistaken for a cycle. A name that closes a cycle stays in the list already
    // added, but is not followed again.
    if (engine::Contains(branch, name)) {
      engine::log::Error(
          "RecurseAssetBundleDependencyChain: dreaded cyclic dependencies!! for AssetBundle: {} when about to add: {} "
          "dependencies: {}",
          bundle.Name, name, Json(branch).ToText());
      continue;
    }
    for (const AssetBundleData* dependency : FindBundles(name)) {
      if (!dependency->Dependencies.empty() && !BuildChain(*dependency, branch, nameCount, chain)) return false;
    }
  }
  // Skipped when the limit is hit, which leaves `branch` and `chain` incomplete; the caller must
  // then discard both.
  branch.pop_back();
  return true;
}

// Walks depth first with its own stack and adds a bundle once all its dependencies are done.
// Unlike `BuildChain`, it follows only the first archive's entry of each bundle, and it passes
// over cycles without logging them.
std::vector<std::string> ODRManifest::CollectUniqueDependencies(const AssetBundleData& bundle) const {
  struct Step {
    const AssetBundleData* bundle;
    std::size_t next = 0;  // index in its Dependencies
  };
  std::vector<std::string> names;
  // The views refer to names stored in the manifest, not to `names`, whose strings may move as it
  // grows. Starting with the bundle itself keeps a cycle from listing it.
  std::unordered_set<std::string_view> visited{bundle.Name};
  for (std::vector<Step> steps{{&bundle}}; !steps.empty();) {
    Step& step = steps.back();
    if (step.next == step.bundle->Dependencies.size()) {
      // The last remaining step is the requested bundle, which the caller adds if wanted.
      if (steps.size() > 1) names.push_back(step.bundle->Name);
      steps.pop_back();
      continue;
    }
    const std::string& name = step.bundle->Dependencies[step.next++];
    if (!visited.insert(name).second) continue;
    if (const AssetBundleData* dependency = FindBundle(name)) {
      // This may reallocate `steps`, so `step` must not be used afterwards.
      steps.push_back({dependency});
    } else {
      // No archive has this bundle, but its name is still reported.
      names.push_back(name);
    }
  }
  return names;
}

std::vector<std::string> ODRManifest::GetFlattenedAssetBundleDependencies(std::string_view bundle, bool addSelf) const {
  const AssetBundleData* root = FindBundle(bundle);
  // An unknown bundle gives an empty list even if `addSelf` is set.
  if (!root) return {};
  std::vector<std::string> names;
  std::vector<std::string_view> branch;
  std::size_t count = 0;
  Chain chain;
  if (BuildChain(*root, branch, count, chain)) {
    names.reserve(count + 1);
    // If A needs B and C, B needs D, and C needs E and D, the chain is [B, C], [D], [E, D] and the
    // result is E, D, D, B, C.
    std::for_each(chain.rbegin(), chain.rend(),
                  [&](const auto* level) { names.insert(names.end(), level->begin(), level->end()); });
  } else {
    engine::log::Info("ODRManifest: {} needs the same bundles in too many ways; each counts once", bundle);
    names = CollectUniqueDependencies(*root);
  }
  if (addSelf) names.emplace_back(bundle);
  return names;
}

std::vector<std::string> ODRManifest::GetFlattenedAssetBundleDependencies() const {
  std::vector<std::string> all;
  for (const WADManifest& wad : WadManifests) {
    for (const AssetBundleData& bundle : wad.AssetBundles) {
      // Compares addresses, so a name that several archives share is handled once, at its first
      // entry.
      if (FindBundle(bundle.Name) != &bundle) continue;  // an earlier archive has it, too
      std::ranges::move(GetFlattenedAssetBundleDependencies(bundle.Name, /*addSelf=*/true), std::back_inserter(all));
    }
  }
  return all;
}

}  // namespace Hux::Zentro
