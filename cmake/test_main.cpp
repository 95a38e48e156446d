// The main function of all test programs. Tests write to a temporary folder, and always run in the same language and
// time zone. The zone differs from UTC, so that tests fail if local time is mistaken for UTC.

#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"

int main(int argc, char** argv) {
  setenv("LC_ALL", "en_US.UTF-8", 1);
  setenv("TZ", "IST-5:30", 1);
  testing::InitGoogleMock(&argc, argv);
  const engine::TemporaryFolder folder;
  engine::directories::SetWritable(folder.Path());
  return RUN_ALL_TESTS();
}
