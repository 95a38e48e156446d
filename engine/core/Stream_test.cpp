/*
 * Checks that a file stream either stores everything in order or reports an error.
 */
#include "engine/core/Stream.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(FileStream, KeepsWhatWasWrittenOrThrows) {
  const std::string path = testing::TempDir() + "FileStream_test";
  FileStream file = FileStream::Create(path);
  file.Write(AsBytes("some"));
  file.Write(AsBytes(" text"));
  file.Close();
  file.Close();
  EXPECT_THROW(file.Write(AsBytes("more")), std::logic_error);
  EXPECT_EQ(AsText(ReadFile(path)), "some text");
  std::filesystem::remove(path);
  EXPECT_THROW(ReadFile(path), std::system_error);

  // On Linux, every write to this device fails for lack of space. Write may still accept the
  // bytes, so Close has to report the loss.
  FileStream full = FileStream::Create("/dev/full");
  full.Write(AsBytes("lost"));
  EXPECT_THROW(full.Close(), std::system_error);
}

}  // namespace
}  // namespace engine
