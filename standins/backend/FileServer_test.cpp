#include "standins/backend/FileServer.h"

#include <gmock/gmock.h>

#include "engine/assets/WebStream.h"
#include "engine/core/AtomicFile.h"
#include "engine/platform/TemporaryFolder.h"

namespace standins {
namespace {

using engine::AsBytes;
using engine::AsText;
using engine::WebStream;

struct FileServerTest : testing::Test {
  FileServerTest() { engine::WriteFile(folder.Path() + "/a b.txt", AsBytes("0123456789")); }

  // Returns the status and the body, with "..." if the response is incomplete.
  std::string Get(const std::string& query, const std::string& range = "",
                  std::chrono::milliseconds patience = WebStream::kDefaultTimeout) {
    std::string got;
    try {
      engine::WebCall call{.url = server.Url() + "/a%20b.txt" + query};
      if (!range.empty()) call.headers = {{"Range", range}};
      WebStream answer(std::move(call), {}, patience);
      got = std::to_string(answer.Code()) + " ";
      std::uint8_t part[3];
      while (const std::size_t count = answer.Read(part)) got += AsText({part, count});
      return got;
    } catch (const std::exception&) {
      return got + "...";
    }
  }

  const engine::TemporaryFolder folder;
  FileServer server{folder.Path()};
};

TEST_F(FileServerTest, ServesFilesAndFaults) {
  EXPECT_EQ(Get(""), "200 0123456789");
  EXPECT_EQ(Get("", "bytes=4-"), "206 456789");
  EXPECT_EQ(Get("?ranges=no", "bytes=4-"), "200 0123456789");
  EXPECT_TRUE(Get("", "bytes=10-").starts_with("416"));
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Get("?drop=2"), "200 01234...");
  EXPECT_EQ(Get("?drop=2"), "200 0123456789");
  EXPECT_EQ(Get("?length=long"), "200 0123456789...");
  EXPECT_EQ(Get("?length=short"), "200 01234");
  EXPECT_EQ(Get("?stall=yes", "", std::chrono::seconds(1)), "200 01234...");
}

TEST_F(FileServerTest, RejectsFilesOutsideItsFolderAndInvalidRequests) {
  for (const std::string path : {"/", "/none", "/%2e%2e/%2e%2e/etc/hostname", "//etc/hostname"}) {
    EXPECT_EQ(WebStream({.url = server.Url() + path}).Code(), 404) << path;
  }
  EXPECT_EQ(WebStream({.url = server.Url() + "/%zz"}).Code(), 400);
  EXPECT_EQ(WebStream({.url = server.Url() + "/a%20b.txt", .headers = {{"X", std::string(70'000, 'x')}}}).Code(), 431);
  EXPECT_EQ(WebStream({.url = server.Url() + "/", .isPost = true, .headers = {{"Content-Length", "99999999"}}}).Code(),
            413);
  EXPECT_EQ(Get(""), "200 0123456789");
}

}  // namespace
}  // namespace standins
