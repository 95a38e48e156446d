// Where every test program starts. What tests keep goes into a folder that ends with them. They run in one language and
// time zone, whatever the machine's; the zone is one that shows where local time is taken for UTC.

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
