/*
 * Mounts packs from real files in a content folder and checks what can be found, loaded and logged
 * afterwards. The fixture's Mount writes "toc.txt" and steps the world until the routine has
 * ended; its Find then asks the pack driver in both ways it offers. All packs mounted this way
 * share one "toc.txt", so each mount has to finish before the next table is written. TakeText also
 * empties the log, so each check sees only new messages.
 */
#include "client/assets/vfs/PackDriver.h"

#include <gmock/gmock.h>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/Assets.h"
#include "client/assets/vfs/FileDriver.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/WebRequest.h"
#include "engine/assets/Zip.h"
#include "engine/core/Await.h"

namespace Hux::FileSystem {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr FindOptions kLoose = FindOptions::IgnoreCase | FindOptions::IgnoreExt;

struct PackTest : engine::ContentTest {
  // The packs don't read files themselves, so the file driver has to know the content folder.
  PackTest() { manager.GetDriver<FileDriver>()->AddSearchPath(content.Path(), SearchOrder::Last); }

  void Finish(const PackDriver::RoutineHandle& routine) {
    // The routine advances only while the world is stepped, which Until does.
    EXPECT_TRUE(Until(world, [&] { return !routine.IsRunning(); }));
  }
  void Mount(const std::string& name, std::string_view toc, SearchOrder order = SearchOrder::First) {
    Write("toc.txt", toc);
    Finish(packs.Mount(name, "", order));
  }
  // Returns where the packs find the file, relative to the content folder; empty if they don't.
  std::string Find(const std::string& name, FindOptions options = FindOptions::None) {
    std::string url;
    const bool exists = packs.Exists(name, url, options);
    EXPECT_EQ(exists, !url.empty());
    std::vector<bool> answers;
    // PrepExists must agree with Exists, both in its return value and in exactly one callback.
    EXPECT_EQ(packs.PrepExists(name, options, [&](bool answer) { answers.push_back(answer); }), exists);
    EXPECT_THAT(answers, ElementsAre(exists));
    return url.empty() ? "" : url.substr(("file://" + content.Path() + "/").size());
  }

  Manager manager;
  // Initialized from `manager`, so it must be declared after it.
  PackDriver& packs = *manager.GetDriver<PackDriver>();
};

TEST_F(PackTest, FindOptionsDecideWhichNamesMatch) {
  // "gone.txt" is listed below but not written, to show that being listed is not enough.
  for (const char* file : {"Data/Items.json", "data/items.json", "UI/Star.png", "UI/Star.jpg"}) Write(file, "");
  Mount("Core", R"({"files": ["Data/Items.json", "data/items.json", "UI/Star.png", "UI/Star.jpg", "gone.txt"]})");
  struct Case {
    const char* name;
    FindOptions options;
    const char* found;
  };
  // "DATA/items" is lowered to "data/items", a key of the first listed file. IgnoreExt alone
  // shortens the listed names but not the request, so "data/items.json" finds nothing with it.
  // "toc.txt" exists but is not listed.
  const Case cases[] = {
      {"data/items.json", FindOptions::None, "data/items.json"},
      {"data/items.json", FindOptions::IgnoreCase, "Data/Items.json"},  // the first match in the list
      {"DATA/items", kLoose, "Data/Items.json"},
      {"data/items.json", FindOptions::IgnoreExt, ""},
      {"UI/Star", FindOptions::IgnoreExt | FindOptions::NoExtract, "UI/Star.png"},
      {"ui/star", FindOptions::IgnoreExt, ""},
      {"pack://UI/Star.png", FindOptions::None, ""},  // in this URL, UI is the host
      {"gone.txt", FindOptions::None, ""},
      {"toc.txt", FindOptions::None, ""},
  };
  for (const Case& c : cases) EXPECT_EQ(Find(c.name, c.options), c.found) << c.name;
}

TEST_F(PackTest, FirstPackWinsAndNewPackReplacesOneOfTheSameName) {
  // Both names have the key "a.txt" when case is ignored, so the spelling that is found tells
  // which pack has won.
  Write("a.txt", "");
  Write("A.txt", "");
  Mount("Core", R"({"files": ["a.txt"]})");
  Mount("Back", R"({"files": ["A.txt", "b.txt"]})", SearchOrder::Last);
  // Back was added at the end and must not take the key from Core.
  EXPECT_EQ(Find("a.txt", FindOptions::IgnoreCase), "a.txt");
  Mount("Front", R"({"files": ["A.txt", "b.txt"]})");
  EXPECT_EQ(Find("a.txt", FindOptions::IgnoreCase), "A.txt");
  EXPECT_THAT(packs.LoadedPacks(), ElementsAre("Front", "Core", "Back"));
  // The new Front lists no files and moves to the end. Core's "a.txt" must become visible again,
  // although the old Front had overwritten its entry in the index.
  Mount("Front", "{}", SearchOrder::Last);
  EXPECT_THAT(packs.LoadedPacks(), ElementsAre("Core", "Back", "Front"));
  EXPECT_EQ(Find("a.txt", FindOptions::IgnoreCase), "a.txt");
}

TEST_F(PackTest, BundlesAndScenesComeWithTheirPack) {
  // The table gives no file for "Heroes", so the name is derived from the bundle's and lowered.
  Write("heroes.assetbundle", engine::AsText(engine::Zip({{"text/Ann.txt", "a hero"}})));
  Write("scenes/Harbour.assetbundle", "");
  // "Gone" and "Moon" have no file in storage. Each is skipped with a message, and the rest of the
  // pack is still mounted.
  Mount("Core", R"({"tags": ["a", "b"],
                    "bundles": {"Heroes": {"mount": "Auto", "paths": {"ann": "ann"}},
                                "Virtual": {"nobundle": true},
                                "Gone": {"file": "Lost.bundle"}},
                    "scenes": {"Harbour": "scenes/Harbour.assetbundle", "Moon": "scenes/Moon.assetbundle"}})");
  const auto* text = AssetBundleManager::Instance().Load<engine::TextAsset>("Ann");
  ASSERT_TRUE(text) << "mounting a pack must load its bundles that have the mount mode Auto";
  EXPECT_EQ(text->Text(), "a hero");
  EXPECT_TRUE(AssetBundleManager::Instance().IsBundleLoaded("Virtual"));
  EXPECT_THAT(AssetBundleManager::Instance().GetSceneUrl("Harbour"), HasSubstr("/scenes/Harbour.assetbundle"));
  EXPECT_THAT(Assets::Scenes(), ElementsAre("Harbour"));
  EXPECT_THAT(manager.GetDriver<OdrDriver>()->GetTags(), ElementsAre("a", "b"));
  // Bundle files are reported in lower case, as they were searched, while scene paths keep their
  // spelling.
  EXPECT_EQ(
      log.TakeText(),
      "[HuxFileSys]|E| PackDriver: Missing asset bundle file: lost.bundle info.driver: Hux.FileSystem.FileDriver\n"
      "[HuxFileSys]|E| PackDriver: Missing scene bundle file: scenes/Moon.assetbundle\n");
}

// An invalid table mounts an empty pack or none. Paths that lead outside the pack are ignored.
TEST_F(PackTest, HostileTableGivesNoAccessOutsideThePack) {
  Write("inside/a.txt", "");
  Write("secret.txt", "");
  // Puts a search path one level below the secret file, so that "../secret.txt" would lead to a
  // file that really exists.
  manager.GetDriver<FileDriver>()->AddSearchPath(content.Path() + "/inside", SearchOrder::First);
  const std::string secret = content.Path() + "/secret.txt";
  struct Case {
    std::string toc;
    bool isMounted;
    const char* log;
  };
  // Text that is no table gives an empty pack, and so do fields of the wrong type. A list with an
  // item that isn't text prevents the mount. A path outside the pack costs only that entry. The
  // name with a file scheme is accepted without a message, but the lookups below must still not
  // find it.
  const Case cases[] = {
      {"", true, ""},
      {"no table", true, ""},
      {"[1, 2]", true, ""},
      {std::string(5000, '['), true, ""},
      {R"({"files": {"a": 1}, "bundles": [1], "scenes": "x"})", true, ""},
      {R"({"files": ["a.txt", 1]})", false, "must be texts"},
      {R"({"tags": [null]})", false, "must be texts"},
      {R"({"files": ["../secret.txt"]})", true, "outside"},
      {R"({"files": ["a/../../secret.txt"]})", true, "outside"},
      {R"({"files": ["..\\secret.txt"]})", true, "outside"},
      {R"({"files": ["C:/secret.txt"]})", true, "outside"},
      {R"({"files": [")" + secret + R"("]})", true, "outside"},
      {R"({"files": ["file://)" + secret + R"("]})", true, ""},
      {R"({"bundles": {"a": {"file": "../secret.txt"}}})", true, "Missing asset bundle"},
      {R"({"bundles": {"../secret": {"file": ")" + secret + R"("}}})", true, "Missing asset bundle"},
      {R"({"bundles": {"a": 1}})", true, ""},
      {R"({"scenes": {"a": "../secret.txt", "b": ")" + secret + R"(", "c": 5}})", true, "Missing scene bundle"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.toc.substr(0, 100));
    Mount(c.toc.substr(0, 100), c.toc);
    // The pack is named after the start of its table and mounted first, so the front of the list
    // shows whether this case was mounted.
    EXPECT_EQ(!packs.LoadedPacks().empty() && packs.LoadedPacks().front() == c.toc.substr(0, 100), c.isMounted);
    // HasSubstr would accept any log when no message is expected, so those cases demand an empty
    // one.
    EXPECT_THAT(log.TakeText(), *c.log ? HasSubstr(c.log) : testing::Matcher<std::string>(IsEmpty()));
    // Packs from earlier cases remain mounted, so this also covers what they may have added to the
    // index.
    for (const std::string& name : {std::string("../secret.txt"), std::string("a/../../secret.txt"), secret,
                                    "file://" + secret, std::string("secret.txt")}) {
      EXPECT_EQ(Find(name), "") << name;
    }
  }
  EXPECT_THAT(Assets::Scenes(), IsEmpty());
}

TEST_F(PackTest, PackMayListItsOwnTable) {
  Write("a.txt", "");
  // Once "One" is mounted, the pack driver can itself answer the search for "toc.txt". The later
  // packs must then use the file driver behind it, or the lookup of "a.txt" would never end.
  for (const char* name : {"One", "Two", "Three"}) Mount(name, R"({"files": ["toc.txt", "a.txt"]})");
  EXPECT_EQ(Find("a.txt"), "a.txt");
}

TEST_F(PackTest, PackWithoutTableIsNotMounted) {
  std::vector<Error> errors;
  manager.OnFatalError += [&](Error error) { errors.push_back(error); };
  // Calls the driver directly, because the fixture's Mount would write a table.
  Finish(packs.Mount("Core", "", SearchOrder::First));
  EXPECT_THAT(packs.LoadedPacks(), IsEmpty());
  // The manager reports the missing required file, while the log line below comes from the pack
  // driver.
  EXPECT_THAT(errors, ElementsAre(Error::Missing));
  EXPECT_EQ(log.TakeText(), "[HuxFileSys]|E| Failed to load toc.txt\n");
}

TEST_F(PackTest, PackCanBeInsideAnArchive) {
  const engine::Bytes archive = engine::Zip({{"toc.txt", R"({"files": ["UI/Star.txt"]})"}, {"UI/Star.txt", "shines"}});
  Write("more.zip", engine::AsText(archive));
  // The archive holds the only "toc.txt", so the zip driver becomes the storage of the pack.
  manager.GetDriver<ZipDriver>()->AddSearchPath(content.Path() + "/more.zip", "", SearchOrder::First);
  Finish(packs.Mount("More", "", SearchOrder::First));
  // The zip driver ignores case but not extensions, so "ui/star" can be resolved to "UI/Star.txt"
  // only through the pack.
  const auto request = manager.GetWWW("ui/star", kLoose);
  ASSERT_TRUE(request);
  request->Wait();
  EXPECT_EQ(request->Text(), "shines");
}

TEST_F(PackTest, OnDemandPacksHaveTablesOfTheirOwn) {
  Write("maps/toc.txt", R"({"tags": ["maps"]})");
  // Valid JSON, but a list instead of a table, so it is refused after loading. "None" below fails
  // earlier, because it has no file at all.
  Write("broken/toc.txt", "[]");
  Finish(packs.MountOdr("Maps", "maps", SearchOrder::First));
  Finish(packs.MountOdr("Broken", "broken", SearchOrder::First));
  Finish(packs.MountOdr("None", "none", SearchOrder::First));
  // The table is passed as text, so there is no request to wait for, and the pack is mounted when
  // the call returns.
  packs.MountOdr("Given", R"({"tags": ["given"]})");
  packs.MountOdr("NotGiven", "");
  // "Given" was mounted last and goes in front. The tags below are in the order of mounting
  // instead.
  EXPECT_THAT(packs.LoadedPacks(), ElementsAre("Given", "Maps"));
  EXPECT_THAT(manager.GetDriver<OdrDriver>()->GetTags(), ElementsAre("maps", "given"));
  const std::string logText = log.TakeText();
  EXPECT_THAT(logText, HasSubstr("tocFileName: broken/toc.txt IS NULL!!!  url: file://"));
  EXPECT_THAT(logText, HasSubstr("Failed to load none/toc.txt"));
  EXPECT_THAT(logText, HasSubstr("tocFileName: NotGiven IS NULL!!!\n"));
}

}  // namespace
}  // namespace Hux::FileSystem
