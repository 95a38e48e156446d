/*
 * Checks on a real folder that readers see either the old or the new content, and that PathInside
 * refuses names that lead out of a folder.
 */
#include "engine/core/AtomicFile.h"

#include <gmock/gmock.h>

#include "engine/core/PathInside.h"
#include "engine/platform/TemporaryFolder.h"

namespace engine {
namespace {

TEST(AtomicFile, LeavesTheOldFileUntilTheNewOneIsComplete) {
  const TemporaryFolder folder;
  const std::filesystem::path path = folder.Path() + "/deep/file";
  WriteFile(path, AsBytes("old"));
  {
    // Destroyed without Close, so its two bytes must not reach the path.
    AtomicFile half(path);
    half.Write(AsBytes("ne"));
    half.Flush();
    EXPECT_EQ(AsText(ReadFile(path)), "old");
  }
  EXPECT_EQ(AsText(ReadFile(path)), "old");
  {
    // Both are open at once under different temporary names, and the last Close wins.
    AtomicFile one(path), other(path);
    one.Write(AsBytes("one"));
    other.Write(AsBytes("another"));
    one.Close();
    EXPECT_EQ(AsText(ReadFile(path)), "one");
    other.Close();
  }
  EXPECT_EQ(AsText(ReadFile(path)), "another");
  // One entry remains, so no temporary file was left behind.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(path.parent_path()), {}), 1);
}

TEST(PathInsideTest, KeepsNamesFromOutsideInTheirFolder) {
  for (const std::string name :
       {"", ".", "..", "../a", "a/../../b", "/etc/passwd", "\\a", "..\\a", "C:a", "C:\\a", "a/..", "a/"}) {
    EXPECT_FALSE(PathInside("/out", name)) << name;
  }
  // The explicit length keeps the zero byte, at which a plain literal would end.
  EXPECT_FALSE(PathInside("/out", std::string_view("a\0b", 3)));
  EXPECT_EQ(PathInside("/out", "a/b.txt"), "/out/a/b.txt");
  // "a/.." cancels out, while "..b" is an ordinary name that merely starts with dots.
  EXPECT_EQ(PathInside("/out", "a/../..b/./c"), "/out/..b/c");
}

}  // namespace
}  // namespace engine
