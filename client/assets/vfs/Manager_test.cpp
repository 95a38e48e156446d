/*
 * Checks which driver answers for a name and which URL it returns, using a manager with its
 * standard drivers and files in a temporary folder. Some tests also load the URL, to show that a
 * web request accepts it and reads the right content. The last tests cover the on-demand driver's
 * tags and the log's formatting on their own, without the fixture.
 */
#include "client/assets/vfs/Manager.h"

#include <gmock/gmock.h>

#include <fstream>

#include "client/assets/vfs/FileDriver.h"
#include "client/assets/vfs/HuxFSLog.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/assets/WebRequest.h"
#include "engine/assets/Zip.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/TemporaryFolder.h"

namespace Hux::FileSystem {
namespace {

using testing::ElementsAre;

struct FileSystemTest : testing::Test {
  std::string Write(const std::string& name, std::string_view text) {
    const std::string path = folder.Path() + "/" + name;
    std::ofstream(path) << text;
    return path;
  }
  static std::string Load(const std::string& url) {
    const auto request = engine::WebRequest::Send({.url = url});
    // Blocks until the request is over, so that tests need no frames.
    request->Wait();
    return request->Text();
  }

  // Declared before the manager so that it is destroyed after it: the files outlast the drivers
  // that use them.
  const engine::TemporaryFolder folder;
  Manager manager;
};

TEST_F(FileSystemTest, FindsFilesByPathAndUrl) {
  const std::string file = Write("a.txt", "in a file");
  const std::string zip = Write("more.zip", engine::AsText(engine::Zip({{"root/Zipped.txt", "in an archive"}})));
  manager.GetDriver<FileDriver>()->AddSearchPath(folder.Path(), SearchOrder::Last);
  manager.GetDriver<ZipDriver>()->AddSearchPath(zip, "root/", SearchOrder::First);
  // A text file in place of an archive must not disturb the lookups, although it is put first in
  // the archive driver's list.
  manager.GetDriver<ZipDriver>()->AddSearchPath(file, "", SearchOrder::First);  // not an archive

  struct Case {
    std::string name, driver, url;
  };
  // Archives are searched without regard to case, but the URL keeps the spelling that was asked
  // for, after the prefix "root/". "foo" has no driver, so the search list gets the name, and the
  // file driver uses only its path. "https" has none either, and the "http" driver isn't on the
  // list. A folder doesn't count as a file.
  const Case cases[] = {
      {file, "file", "file://" + file},
      {"file://" + file, "file", "file://" + file},
      {"a.txt", "file", "file://" + file},
      {"zipped.TXT", "zip", "jar:file://" + zip + "!/root/zipped.TXT"},
      {"http://host/a?b=c", "http", "http://host/a?b=c"},
      {"https://host/a", "", ""},  // there is no "https" driver
      {"foo://host" + file, "file", "file://" + file},
      {"file:///zipped.txt", "", ""},
      {"odr://a/none.txt", "", ""},
      {folder.Path(), "", ""},
      {"CMakeLists.txt", "", ""},  // exists in the working directory
      {"", "", ""},
  };
  for (const Case& c : cases) {
    // Starts with a leftover value to show that a failed search clears it.
    std::string url = "old";
    const Driver* driver = manager.Find(c.name, url);
    EXPECT_EQ(driver ? driver->Name() : "", c.driver) << c.name;
    EXPECT_EQ(url, c.url) << c.name;
  }
  // The URL has a different case from the entry "root/Zipped.txt", so loading must ignore case
  // too.
  EXPECT_EQ(Load(manager.GetUrl("zipped.TXT")), "in an archive");
  EXPECT_EQ(manager.GetUrl("http://host\\a"), "http://host/a");
}

TEST_F(FileSystemTest, CallbackReceivesTheAnswerOfEachDriver) {
  const std::string zip = Write("more.zip", engine::AsText(engine::Zip({{"a.txt", ""}})));
  manager.GetDriver<ZipDriver>()->AddSearchPath(zip, "", SearchOrder::First);
  std::vector<bool> answers;
  manager.PrepUrl("a.txt", FindOptions::None, [&](bool exists) { answers.push_back(exists); });
  // Packs and plain files say no, then the archive says yes. The on-demand driver, last in the
  // list, is no longer asked.
  EXPECT_THAT(answers, ElementsAre(false, false, true));
}

TEST_F(FileSystemTest, MissingFileIsFatalOnlyIfRequired) {
  std::vector<Error> errors;
  manager.OnFatalError += [&](Error error) { errors.push_back(error); };
  EXPECT_EQ(manager.GetUrl("none.txt"), "");
  EXPECT_THAT(errors, ElementsAre());
  // Even for a required file the call returns normally, with an empty URL; the error reaches only
  // the handler.
  EXPECT_EQ(manager.GetUrl("none.txt", FindOptions::Required), "");
  EXPECT_THAT(errors, ElementsAre(Error::Missing));
}

TEST_F(FileSystemTest, SplitPackageTakesPrecedenceOverBasePackage) {
  const std::string package = Write("base.apk", engine::AsText(engine::Zip({{"assets/a", "base"}, {"assets/b", "b"}})));
  std::string url;
  // This driver is created while the base package is alone. "A" finds "assets/a", so a package's
  // files are looked up below "assets/" and without regard to case.
  EXPECT_TRUE(ZipDriver(package).Exists("A", url, FindOptions::None));
  EXPECT_EQ(Load(url), "base");
  const std::string split = Write("split_global.apk", engine::AsText(engine::Zip({{"assets/a", "split"}})));
  // Given only the base package's path, the new driver must find the split package next to it. "a"
  // then comes from the split, while "b", which the split lacks, still comes from the base.
  ZipDriver both(package);
  EXPECT_TRUE(both.Exists("a", url, FindOptions::None));
  EXPECT_EQ(Load(url), "split");
  EXPECT_TRUE(both.Exists("b", url, FindOptions::None));
  EXPECT_EQ(url, "jar:file://" + package + "!/assets/b");
}

TEST(OdrDriver, KeepsEachTagOnce) {
  OdrDriver driver;
  driver.AddTags({"a", "b"});
  driver.AddTags({"b", "c", "c"});
  // Duplicates are dropped both between calls ("b") and within one call ("c"), and the order of
  // first appearance is kept.
  EXPECT_THAT(driver.GetTags(), ElementsAre("a", "b", "c"));
}

// The warning is below the default threshold, so four messages remain. "{x}" has no arguments and
// "{1}" has no second one; both must appear unchanged rather than be lost. The "{0}" in the
// exception's own text must not be replaced either.
TEST(HuxFSLog, WritesOnlyErrors) {
  engine::LogForTest log;
  HuxFSLog::LogWarn("x");
  HuxFSLog::LogError("{x}");
  HuxFSLog::LogError("a {0}", "b");
  HuxFSLog::LogError("a {1}", "b");
  HuxFSLog::LogException(std::make_exception_ptr(std::runtime_error("{0}")), /*suppressed=*/true, "in {0}", "c");
  EXPECT_THAT(log.Take(),
              ElementsAre("[HuxFileSys]|E| {x}", "[HuxFileSys]|E| a b", "[HuxFileSys]|E| a {1}",
                          "[HuxFileSys]|E| Exception Report (Suppressed: True) in c\nstd.runtime_error: {0}\n"));
}

}  // namespace
}  // namespace Hux::FileSystem
