// Where every test program starts. What tests keep goes into a folder that ends with them.

#include <gmock/gmock.h>

#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  const engine::TemporaryFolder folder;
  engine::directories::SetWritable(folder.Path());
  return RUN_ALL_TESTS();
}
