/*
 * Runs the make_package program on small folders written by each test, and reads its output back
 * through the loaders of the engine and the client. One test mounts a package and looks up its
 * files, bundle and scene; the other follows the manifest of content on demand to the bundles
 * inside an archive. Both also expect an empty log at the end.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/assets/AssetBundle.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/WebRequest.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Stream.h"

namespace {

using namespace engine;
using namespace Hux::FileSystem;
using Hux::Assets;

// Covers the whole way, from the written text to what the game loads.
TEST(MakePackageTest, TheGameFindsItsContentInThePackage) {
  LogForTest log;
  OwnContentForTest files;
  files.Write("text/Plain.txt", "plain");
  files.Write("assets/Cinematics/Intro.txt", "a cinematic");
  files.Write("textures/Star.png", "a picture");
  files.Write("bundles/Battle/text/Battle/Rules.txt", "be brave");
  files.Write("bundles/Battle/templates/Scenes/Field.json", "{}");
  files.Write("sprites/UI/drawing.svg", "");
  const TemporaryFolder target;
  // The program is expected in the same folder as the package data.
  const std::string tool = std::filesystem::path(files.packageData).parent_path() / "make_package";
  const std::string package = target.Path() + "/base.apk";
  ASSERT_EQ(std::system(fmt::format("'{}' '{}' '{}'", tool, package, files.content.Path()).c_str()), 0);

  directories::SetPackageData(package);
  resources::Reload();
  World world;
  EXPECT_EQ(resources::Load<TextAsset>("plain")->Text(), "plain");
  // The text is in a bundle, and no bundle is mounted yet. The same address must load after the
  // mount below.
  EXPECT_EQ(resources::Find<TextAsset>("Battle/Rules"), nullptr);

  Manager manager;
  manager.GetDriver<ZipDriver>()->AddSearchPath(package, "textures/", SearchOrder::Last);
  PackDriver& packs = *manager.GetDriver<PackDriver>();
  // Mounting takes several steps, so frames run until it ends; only then can the bundle be used.
  const auto mount = packs.Mount("Content", "", SearchOrder::First);
  while (mount.IsRunning()) world.RunFrame();
  EXPECT_EQ(Assets::Load<TextAsset>("Battle/Rules")->Text(), "be brave");
  // The scene is named after templates/Scenes/Field.json, without folder and extension.
  EXPECT_THAT(Assets::Scenes(), testing::ElementsAre("Field"));
  const auto textAt = [&](const std::string& name) {
    // These options let "cinematics/intro" find Cinematics/Intro.txt.
    const auto request = manager.GetWWW(name, FindOptions::IgnoreCase | FindOptions::IgnoreExt);
    if (!request) return std::string("nowhere");
    request->Wait();
    return request->Text();
  };
  EXPECT_EQ(textAt("cinematics/intro"), "a cinematic");
  EXPECT_EQ(textAt("star"), "a picture");
  EXPECT_EQ(textAt("drawing"), "nowhere");
  EXPECT_EQ(log.TakeText(), "");
}

TEST(MakePackageTest, ContentOnDemandIsPublishedWithAManifest) {
  LogForTest log;
  OwnContentForTest files;
  // Both bundles have a text at the same address, and each text is the name of its bundle in lower
  // case. A wrong offset in the manifest would therefore show up as the wrong text.
  files.Write("Season/bundles/Ships/text/a.txt", "ships");
  files.Write("Season/bundles/Flags/text/a.txt", "flags");
  files.Write("Season/assets/Cinematics/Intro.txt", "a cinematic");
  // The names are in lower case because make_package looks them up by the bundle's file name,
  // which it converts.
  files.Write("Season/needs.json", R"({"ships": ["flags"]})");
  const TemporaryFolder target;
  const std::string tool = std::filesystem::path(files.packageData).parent_path() / "make_package";
  ASSERT_EQ(std::system(fmt::format("'{}' --wad '{}' '{}'", tool, target.Path(), files.content.Path()).c_str()), 0);

  const Json wads = ReadJson(AsText(ReadFile(target.Path() + "/manifest.json"))).value;
  // One entry is for Season, the other for the table of contents.
  ASSERT_EQ(wads.Items().size(), 2u);
  const Json& season = wads.Items().front();
  const ZipArchive download(target.Path() + "/" + std::string(season["url"].Text()));
  const std::string wad = target.Path() + "/season.wad";
  // The archive must be taken out of its zip file first, since the offsets of the bundles count
  // from the start of the archive.
  WriteFile(wad, download.Read("season.wad"));
  EXPECT_EQ(season["size"].Integer(), static_cast<std::int64_t>(std::filesystem::file_size(wad)));
  World world;
  for (const Json& bundle : season["bundles"].Items()) {
    AssetBundle* loaded = AssetBundle::FromFile(wad, static_cast<std::uint64_t>(bundle["offset"].Integer()));
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->Load<TextAsset>("a")->Text(), bundle["name"].Text());
  }
  // The name no longer starts with "assets/", which make_package removes for content on demand.
  EXPECT_EQ(season["raw"].Items().front()["name"].Text(), "Cinematics/Intro.txt");
  // The table is nested twice: toc.zip contains toc.wad, which contains toc.txt.
  const ZipArchive tables(ZipArchive(target.Path() + "/toc.zip").Read("toc.wad"), "toc");
  const Json toc = ReadJson(AsText(tables.Read("toc.txt"))).value;
  EXPECT_EQ(toc["bundles"]["Ships"]["file"].Text(), "ships.assetbundle");
  EXPECT_EQ(log.TakeText(), "");
}

}  // namespace
