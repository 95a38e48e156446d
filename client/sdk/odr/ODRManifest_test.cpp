/*
 * Builds small manifests from JSON and checks the order of dependencies, which archive wins when
 * names repeat, the fallback for graphs with too many paths, and the lookup of files. The fixture
 * captures the log, so tests can also check that an error is reported or that none is.
 */
#include "client/sdk/odr/ODRManifest.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "engine/core/LogForTest.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct ODRManifestTest : testing::Test {
  engine::LogForTest log;
};

TEST_F(ODRManifestTest, DependenciesComeFirst) {
  const ODRManifest build(JSON::Parse(R"({"manifest": [
    {"name": "one", "url": "u", "bundles": [
      {"name": "A", "deps": ["B", "C"]}, {"name": "B", "deps": ["D"]}, {"name": "C", "deps": ["E", "D"]}, {"name": "D"},
      {"name": "egg", "deps": ["hen"]}]},
    {"name": "two", "url": "u", "bundles": [{"name": "hen", "deps": ["egg"]}, {"name": "self", "deps": ["self"]}]}]})"));
  // D appears twice because both B and C need it; repeats are kept as long as the limit is not
  // reached.
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("A", /*addSelf=*/true),
              ElementsAre("E", "D", "D", "B", "C", "A"));
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("D", /*addSelf=*/false), IsEmpty());
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("nobody", /*addSelf=*/true), IsEmpty());
  // Sharing D must not be reported as a cycle.
  EXPECT_EQ(log.TakeText(), "");
  // The walk lists hen, then hen's own list with egg, and stops there. Reversed, that puts the
  // requested bundle itself first, even without `addSelf`.
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("egg", /*addSelf=*/false), ElementsAre("egg", "hen"));
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("self", /*addSelf=*/false), ElementsAre("self"));
  EXPECT_THAT(log.TakeText(), HasSubstr("cyclic dependencies!! for AssetBundle: hen when about to add: egg"));
}

TEST_F(ODRManifestTest, DependenciesOfBundleInSeveralArchives) {
  const ODRManifest build(JSON::Parse(R"({"manifest": [
    {"name": "one", "url": "u", "bundles": [{"name": "A", "deps": ["B"]}, {"name": "B", "deps": ["C"]}]},
    {"name": "two", "url": "u", "bundles": [{"name": "A", "deps": ["X"]}, {"name": "B", "deps": ["D"]}]}]})"));
  // The last archive provides the bundle, but the list below starts from the first archive's entry
  // of A, so X is missing. For B, the lists of both archives count, which adds C and D.
  EXPECT_EQ(build.GetWadForAssetBundle("A")->Name, "two");
  EXPECT_THAT(build.GetFlattenedAssetBundleDependencies("A", /*addSelf=*/false), ElementsAre("D", "C", "B"));
}

// A chain of 25 diamonds, with 33 million paths to the last bundle.
TEST_F(ODRManifestTest, ListsDependenciesOnceIfThereAreTooManyPaths) {
  engine::Json bundles;
  const auto add = [&](const std::string& name, const std::vector<std::string>& needed) {
    bundles.Append(engine::Json::Table({{"name", name}, {"deps", needed}}));
  };
  for (int i = 0; i < 25; ++i) {
    const std::string number = std::to_string(i);
    const std::string next = "top" + std::to_string(i + 1);
    add("top" + number, {"left" + number, "right" + number});
    add("left" + number, {next});
    add("right" + number, {next});
  }
  const engine::Json wad = engine::Json::Table({{"name", "w"}, {"url", "u"}, {"bundles", bundles}});
  const ODRManifest build(engine::Json::Table({{"manifest", engine::Json::List({wad})}}));
  const auto names = build.GetFlattenedAssetBundleDependencies("top0", /*addSelf=*/true);
  // There are 25 left, 25 right and 26 top bundles, each listed once.
  ASSERT_EQ(names.size(), 76u);
  // No bundle is defined for top25; its name must be listed all the same, before everything that
  // leads to it.
  EXPECT_EQ(names.front(), "top25");
  EXPECT_EQ(names.back(), "top0");
}

TEST_F(ODRManifestTest, FindsFilesInAnyCaseAndWithoutExtension) {
  // The null archive must be skipped without affecting the others. The number in `cl` and the text
  // in `size` check that values are converted, and the first archive's name contains the
  // substitute for a dot.
  const ODRManifest build(JSON::Parse(R"({"cl": 123456, "manifest": [null,
    {"name": "ui․atlas", "url": "u", "size": "40", "raw": [{"name": "Images/A.png"}, {"name": "images/b.tar.gz"}]},
    {"name": "late", "url": "u", "size": 2, "raw": [{"name": "images/a.PNG", "size": 7}],
     "mount_direct": [{"name": "Cinematics/Intro.mp4", "url": "https://cinematics"}]}]})"));
  EXPECT_EQ(build.CL, "123456");
  EXPECT_EQ(build.AllWadsSize, 42);
  EXPECT_TRUE(build.WadManifests.Find("ui.atlas"));
  EXPECT_EQ(build.FindRawFile("IMAGES/a.png").wad->Name, "late") << "of two files with one name, the later must win";
  EXPECT_EQ(build.FindRawFile("images/A").raw->Size, 7);
  // Only the last extension may be left out, so "images/b.tar" finds "images/b.tar.gz".
  EXPECT_EQ(build.FindRawFile("images/b.tar").wad->Name, "ui.atlas");
  EXPECT_FALSE(build.FindRawFile("images").wad);
  EXPECT_EQ(build.FindMount("Cinematics/Intro")->Url, "https://cinematics");
  // Unlike files in archives, mounted files are looked up with exact case.
  EXPECT_FALSE(build.FindMount("cinematics/Intro"));
}

}  // namespace
}  // namespace Hux::Zentro
