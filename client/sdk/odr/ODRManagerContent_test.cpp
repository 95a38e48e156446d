/*
 * Runs the on-demand content manager against a local file server, from the manifest in the login
 * data to loaded bundles and extracted files. Each test first calls Publish, which writes an
 * archive to the served folder and adds its description to the manifest. Begin then logs in with
 * that manifest and returns the manager. Finish and Until advance the game's world until a routine
 * or condition is done. The server's response count shows whether something was downloaded more
 * often than needed.
 */
#include <zlib.h>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/download/HashFile.h"
#include "client/assets/vfs/Manager.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/odr/ODRManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/WebRequest.h"
#include "engine/assets/Zip.h"
#include "engine/core/AtomicFile.h"
#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/FileServer.h"

namespace Hux::Zentro {
namespace {

using Files = std::vector<std::pair<std::string, std::string>>;
using Needs = std::map<std::string, std::vector<std::string>>;  // each bundle's dependencies

// Without compression, the content appears unchanged in the archive. Publish relies on that to
// find a bundle's offset.
std::string Pack(const Files& files) { return std::string(engine::AsText(engine::Zip(files, /*compressed=*/false))); }

// A file server has archives for the game, and the backend lists them.
struct ODRManagerContentTest : FixedRepliesTest {
  // The manager has to be in the configuration before Begin logs in.
  ODRManagerContentTest() { config.GameComponents = {CreateManager<ODRManager>}; }

  // Serves the files as a WAD inside a ZIP and describes both in the manifest. Must be called
  // before Begin, which puts the collected descriptions into the login data.
  void Publish(const std::string& name, const Files& files, const Needs& needs = {}) {
    const std::string wad = Pack(files);
    const std::string filename = name + ".wad";
    const std::string zip = Pack({{filename, wad}});
    engine::WriteFile(served.Path() + "/" + name + ".zip", engine::AsBytes(zip));
    Json bundles, tocs, raw;
    for (const auto& [file, text] : files) {
      if (file.ends_with(".assetbundle")) {
        const std::string bundle = ODRManager::FormatAssetBundleName(file);
        const auto found = needs.find(bundle);
        const Json needed = found == needs.end() ? Json() : Json(found->second);
        // The offset is the position of the bundle's bytes in the WAD, not in the ZIP around it,
        // because the manager opens the unpacked WAD file at that place.
        bundles.Append(Json::Table({{"name", bundle}, {"offset", wad.find(text)}, {"deps", needed}}));
      } else {
        (file == "toc.txt" ? tocs : raw).Append(Json::Table({{"name", file}, {"size", text.size()}}));
      }
    }
    // The checksum covers the unpacked WAD, as does "size", while "zip_size" is the length of what
    // is transferred.
    const auto crc = crc32_z(0, reinterpret_cast<const Bytef*>(wad.data()), wad.size());
    wads.Append(Json::Table({{"name", name},
                             {"url", server.Url() + "/" + name + ".zip"},
                             {"zip_size", zip.size()},
                             {"filename", filename},
                             {"size", wad.size()},
                             {"crc", crc},
                             {"bundles", bundles},
                             {"tocs", tocs},
                             {"raw", raw}}));
  }
  ODRManager& Begin() {
    // All published archives go into the manifest of a single build.
    const Json data = Json::Table({{"build", Json::List({Json::Table({{"manifest", wads}})})}});
    loginData.Set("odr", Json::Table({{"check", "1"}, {"refresh", 0}, {"odr", data}}));
    Login();
    return *ODRManager::Instance();
  }
  // The expectation fails if the routine is still running when Until gives up, so a routine that
  // hangs shows up as a failed test.
  void Finish(engine::Routine routine) {
    const auto running = Coroutines::Run(std::move(routine));
    EXPECT_TRUE(Until(world, [&] { return !running.IsRunning(); }));
  }
  // Returns the text in the bundle, or "nothing" if it can't be loaded.
  std::string Load(const std::string& bundle) {
    std::string heard;
    // The text is appended rather than assigned, so a callback that came twice would give
    // "shipsships", and one that never came an empty string.
    Finish(ODRManager::Instance()->LoadAssetBundle(bundle, [&](engine::AssetBundle* loaded) {
      heard += loaded ? loaded->Load<engine::TextAsset>("a")->Text() : "nothing";
    }));
    return heard;
  }
  std::string Read(const std::string& url) {
    const auto request = engine::WebRequest::Send({.url = url});
    EXPECT_TRUE(Until(world, [&] { return request->IsDone(); }));
    return std::string(request->Text());
  }

  // Must be declared before the server, whose initializer uses the folder's path. Members are
  // destroyed in reverse order, so the folder also outlasts the server.
  const engine::TemporaryFolder served;
  standins::FileServer server{served.Path()};
  Json wads = Json::List();
};

// The dependency of "ships" lies in another archive and is written with folder and extension, so
// it must be formatted before it is found. "of the game" is in no archive and must not hinder
// loading.
TEST_F(ODRManagerContentTest, LoadsDependenciesAndReportsFailureOnce) {
  Publish("fleet",
          {{"Build/Ships.assetbundle", Pack({{"text/a.txt", "ships"}})}, {"broken.assetbundle", "no archive at all"}},
          {{"ships", {"UI/Flags.assetbundle", "of the game"}}});
  Publish("cloth", {{"flags.assetbundle", Pack({{"text/a.txt", "flags"}})}});
  Begin();
  EXPECT_EQ(Load("UI/Ships.assetbundle"), "ships");
  // One response for "fleet" and one for "cloth".
  EXPECT_EQ(server.ResponseCount(), 2);
  EXPECT_EQ(Load("flags"), "flags");
  // The WAD of the broken bundle is already complete on disk, so each attempt reopens the file
  // without asking the server.
  EXPECT_EQ(Load("broken"), "nothing");
  EXPECT_EQ(Load("unknown"), "nothing");
  EXPECT_EQ(server.ResponseCount(), 2) << "nothing may be downloaded a second time";

  // A single step is enough: the bundle is already loaded, so the callback runs before the routine
  // first suspends.
  ODRManager::Instance()->LoadAssetBundle("ships", [](engine::AssetBundle* ships) { ships->Unload(true); }).Step();
  EXPECT_EQ(Load("ships"), "ships") << "a bundle that was unloaded must load again";
}

// The first load tries the broken dependency, gives up and goes on to "ships". The second finds
// "ships" loaded and returns before it requests anything.
TEST_F(ODRManagerContentTest, LoadedBundleDoesNotRequestItsBrokenDependencyAgain) {
  Publish("fleet",
          {{"ships.assetbundle", Pack({{"text/a.txt", "ships"}})}, {"broken.assetbundle", "no archive at all"}},
          {{"ships", {"broken"}}});
  const ODRManager& manager = Begin();
  EXPECT_EQ(Load("ships"), "ships");
  EXPECT_EQ(Load("ships"), "ships");
  EXPECT_FALSE(manager.HasRequests()) << "other downloads would wait forever";
}

TEST_F(ODRManagerContentTest, FindsFilesInTablesOfContents) {
  // The table lists a bundle "Missing" that no archive contains, to check that a listed but absent
  // bundle gives null and doesn't stall.
  Publish("toc", {{"toc.txt", R"({"files": ["Season/Hero.txt"],
                                  "bundles": {"Ships": {"paths": {"ui/ship": "a"}}, "Missing": {}}})"}});
  Publish("season", {{"Season/Hero.txt", "a hero"},
                     {"Season/Map.PNG", "a map"},
                     {"Season/Notes.txt", "notes"},
                     {"ships.assetbundle", Pack({{"text/a.txt", "ships"}})}});
  ODRManager& odr = Begin();
  odr.SetODREnabled(true);
  int tables = 0;
  // Kept in a named variable so that the same action can be removed below. TocLoaded is static,
  // and a listener left behind would refer to a local variable that is gone.
  const Action<const std::string&, const std::string&> count = [&](const auto&, const auto&) { ++tables; };
  ODRManager::TocLoaded += count;
  EXPECT_FALSE(odr.TocWadLoaded());
  std::string ship;  // requested before its table of contents is loaded
  // The path differs in case from "ui/ship" in the table, which maps it to asset "a" in the bundle
  // "Ships".
  AssetBundleManager::Instance().LoadAsync<engine::TextAsset>(
      "UI/Ship", [&](engine::TextAsset* text) { ship = text ? text->Text() : "nothing"; });
  // With false, only the tables are loaded. The bundle therefore has to come through the request
  // made above.
  Finish(odr.DownloadAndOpenWads(false));
  EXPECT_TRUE(odr.TocWadLoaded());
  // Reads the same table again. LoadToc compares the text with what it has stored and doesn't
  // notify the listeners a second time.
  Finish(odr.LoadAllTocs());
  ODRManager::TocLoaded -= count;
  EXPECT_EQ(tables, 1) << "a table that has not changed must be loaded only once";

  EXPECT_TRUE(Until(world, [&] { return !ship.empty(); }));
  EXPECT_EQ(ship, "ships");
  EXPECT_FALSE(AssetBundleManager::Instance().LoadBundle("Missing"));
  EXPECT_EQ(Read(FileSystem::Manager::Instance().GetUrl(
                "season/hero", FileSystem::FindOptions::IgnoreCase | FileSystem::FindOptions::IgnoreExt)),
            "a hero");

  std::string copy;
  // A text file is extracted if it is asked for by path, although extracting all raw files leaves
  // it out.
  Finish(odr.GetExtractedFilePath("Season/Hero", [&](const std::string& path) { copy = path; }));
  EXPECT_EQ(engine::AsText(engine::ReadFile(copy)), "a hero");
  Finish(odr.OpenWads(ODRManager::OpenArchiveOptions::RawFiles));
  const auto folder = std::filesystem::path(copy).parent_path();
  // The extension in capitals checks that the file type is recognised regardless of case.
  EXPECT_EQ(engine::AsText(engine::ReadFile(folder / "Map.PNG")), "a map");
  EXPECT_FALSE(std::filesystem::exists(folder / "Notes.txt")) << "only images, sounds and videos must be extracted";
}

TEST_F(ODRManagerContentTest, DownloadsTheArchiveThatHasTheFile) {
  Publish("files", {{"Season/Map.txt", "a map"}});
  Publish("bundles", {{"ships.assetbundle", Pack({{"text/a.txt", "ships"}})}});
  ODRManager& odr = Begin();
  // Lists the WADs that have been downloaded, in the order of the manifest and each followed by a
  // space. That is why "files" comes before "bundles" at the end, although it arrived later.
  const auto come = [&] {
    std::string names;
    for (const WADManifest& wad : odr.SelectedOdrManifest()->WadManifests) {
      if (!wad.DownloadedFile.empty()) names += wad.Name + " ";
    }
    return names;
  };
  // Neither name is in the manifest, so these calls must end without a download.
  Finish(odr.DownloadWadForFile("Season/None"));
  Finish(odr.DownloadWadForAssetBundle("none"));
  EXPECT_EQ(come(), "");
  Finish(odr.DownloadWadForAssetBundle("ui/Ships.assetbundle"));
  EXPECT_EQ(come(), "bundles ");
  Finish(odr.DownloadWadForFile("Season/Map"));
  EXPECT_EQ(come(), "files bundles ");
}

TEST_F(ODRManagerContentTest, ExtractsFileAfterItsArchiveHasCome) {
  Publish("season", {{"Season/Hero.txt", "a hero"}});
  ODRManager& odr = Begin();
  // Starts as true to show that the call really writes false.
  bool isCached = true;
  // The WAD isn't there yet, so no path can be given, but the call starts the download that the
  // next step waits for.
  EXPECT_EQ(odr.GetExtractedFilePath("Season/Hero", true, isCached), "");
  EXPECT_FALSE(isCached);
  EXPECT_TRUE(Until(world, [&] { return !odr.GetUrl("Season/Hero").empty(); })) << "the archive must be downloaded";
  std::string results;
  // True as soon as the path is known; the copy is still to be written, and the callback reports
  // it later.
  EXPECT_TRUE(
      odr.PrepExtractedFilePath("Season/Hero", true, [&](bool isReady) { results += isReady ? "ready" : "no"; }));
  EXPECT_TRUE(Until(world, [&] { return !results.empty(); }));
  const std::string copy = odr.GetExtractedFilePath("Season/Hero", /*extract=*/false, isCached);
  EXPECT_TRUE(isCached);
  EXPECT_EQ(engine::AsText(engine::ReadFile(copy)), "a hero");
  // Results are appended, so this also checks that the callback came just once.
  EXPECT_EQ(results, "ready");
}

// A copy from before the start counts only if its recorded checksum matches the entry in the
// archive.
TEST_F(ODRManagerContentTest, CopiesOfAnEarlierRunCountUnlessOutdated) {
  Publish("season", {{"Season/Song.txt", "a song"}, {"Season/Verse.txt", "verse 2"}});
  const std::string folder = engine::directories::TemporaryCache() + "/odr/Season/";
  const auto write = [&](const std::string& name, std::string_view text) {
    engine::WriteFile(folder + name, engine::AsBytes(text));
    // Puts a checksum next to each copy, computed from the text that was written, so that the copy
    // looks like one from an earlier extraction.
    HashFile(folder + name)
        .Write(static_cast<std::int64_t>(crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size())));
  };
  write("Song.txt", "a song");
  // "verse 1" and "verse 2" both have 7 bytes, so the size test passes and only the checksum can
  // tell that this copy is outdated.
  write("Verse.txt", "verse 1");
  ODRManager& odr = Begin();
  // Old copies are examined only once the WAD is there, since the comparison needs its entry.
  Finish(odr.DownloadWads());
  bool isCached = false;
  EXPECT_EQ(odr.GetCachedExtractedFile("Season/Song", /*extract=*/false, isCached), folder + "Song.txt");
  EXPECT_TRUE(isCached);
  odr.GetCachedExtractedFile("Season/Verse", /*extract=*/false, isCached);
  EXPECT_FALSE(isCached);
}

TEST_F(ODRManagerContentTest, InvalidArchiveIsDownloadedOnlyOnce) {
  Publish("season", {{"Season/Hero.txt", "a hero"}});
  Json season = wads.Items().front();
  // The published WAD itself is intact; only the checksum in the manifest is made wrong, so the
  // download arrives but is rejected.
  season.Set("crc", 1);
  wads = Json::List({season});
  ODRManager& odr = Begin();
  int frames = 0;
  // Asks for the URL in 300 successive checks, like a caller that polls in every frame. After the
  // failure, HasFailed must keep BeginDownload from starting again.
  Until(world, [&] {
    odr.GetUrl("Season/Hero.txt");
    return ++frames == 300;
  });
  EXPECT_EQ(server.ResponseCount(), 1);
}

// The entry's path leads out of the download folder, so ExtractEntry must refuse it and leave the
// result empty.
TEST_F(ODRManagerContentTest, EntryNamesCannotEscapeTheFolder) {
  Publish("evil", {{"../../escaped.txt", "evil"}});
  // A start value other than "" distinguishes an empty result from a callback that never came.
  std::string copy = "not heard";
  Finish(Begin().GetExtractedFilePath("../../escaped.txt", [&](const std::string& path) { copy = path; }));
  EXPECT_EQ(copy, "");
}

}  // namespace
}  // namespace Hux::Zentro
