/*
 * Tests web requests against a small HTTP server on the local machine, and against files and
 * archives in a temporary folder. The server runs in its own thread and looks up complete,
 * prepared responses by path, so a test fills `responses` before it sends a request. SendAndWait
 * blocks until the request is done, after which its results and the server's last request can be
 * checked.
 */
#include "engine/assets/WebRequest.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/BundleCache.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/Zip.h"

namespace engine {
namespace {

// A local server that answers each request by its path, and records the last request.
class ServerForTest {
 public:
  // The port is left at 0, so the system picks a free one, and getsockname then reads it back for
  // the URL. The thread starts last, when the socket is already listening.
  ServerForTest() {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
    listen(socket_, 10);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this] { Serve(); });
  }
  ~ServerForTest() {
    // Wakes the thread from `accept`, which then fails and ends the loop in Serve. The socket is
    // closed after the join, so the thread never uses a closed descriptor.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }

  std::string url;
  std::map<std::string, std::string> responses;  // complete HTTP responses, by path
  std::string lastRequest;                       // read it only after the response

 private:
  void Serve() {
    // Serves one connection at a time and closes it after one response. The next client has to
    // wait for that.
    for (int peer = 0; (peer = accept(socket_, nullptr, nullptr)) >= 0; close(peer)) {
      std::string request;
      char part[4096];
      // A request may arrive in several parts. The count starts at 1 to enter the loop, and
      // becomes 0 or negative if the client closes the connection or receiving fails.
      for (ssize_t count = 1; count > 0 && !IsWhole(request);) {
        count = recv(peer, part, sizeof(part), 0);
        if (count > 0) request.append(part, static_cast<std::size_t>(count));
      }
      lastRequest = request;
      // In "GET /a HTTP/1.1" the first space is at 3 and " HTTP" at 6, so 6 - 3 - 1 = 2 characters
      // are taken from position 4: "/a". A query stays part of the path.
      const std::string path = request.substr(request.find(' ') + 1, request.find(" HTTP") - request.find(' ') - 1);
      const auto response = responses.find(path);
      const std::string text =
          response == responses.end() ? "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone" : response->second;
      // A canceled client may have closed its end already. Without the flag, sending to it could
      // raise SIGPIPE and end the test program.
      send(peer, text.data(), text.size(), MSG_NOSIGNAL);
    }
  }
  // A request is whole once its blank line has arrived and, if it announces a length, that many
  // bytes after it. The 16 is the length of "Content-Length: ", and the 4 skips the blank line.
  static bool IsWhole(const std::string& request) {
    const std::size_t end = request.find("\r\n\r\n");
    const std::size_t length = request.find("Content-Length: ");
    if (end == std::string::npos) return false;
    return length == std::string::npos || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
  }

  int socket_ = socket(AF_INET, SOCK_STREAM, 0);
  std::thread thread_;
};

std::string OkResponse(const std::string& body) {
  return "HTTP/1.1 200 OK\r\nX-Kind: Test\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

struct WebRequestTest : ContentTest {
  std::shared_ptr<WebRequest> SendAndWait(WebCall call) {
    auto request = WebRequest::Send(std::move(call));
    request->Wait();
    return request;
  }
  ServerForTest server;
  // The path for downloads to a file; the folder starts empty, so a leftover is easy to notice.
  const std::string file = content.Path() + "/answer";
};

TEST_F(WebRequestTest, ReturnsTheResponseOrAnError) {
  // "/moved" leads to "/a", "/out" tries to redirect to a local file, and "/cut" announces 100
  // bytes but sends 4 before the connection closes.
  server.responses = {{"/a", OkResponse("text")},
                      {"/moved", "HTTP/1.1 302 Found\r\nLocation: /a\r\nContent-Length: 0\r\n\r\n"},
                      {"/out", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n"},
                      {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"}};
  const auto moved = SendAndWait({.url = server.url + "/moved", .headers = {{"X-Who", "me"}}});
  EXPECT_TRUE(moved->IsOk());
  EXPECT_EQ(moved->Text(), "text");
  EXPECT_EQ(moved->Header("x-kind"), "Test");
  EXPECT_EQ(moved->Progress(), 1);
  EXPECT_THAT(server.lastRequest, testing::HasSubstr("X-Who: me\r\n"));

  SendAndWait({.url = server.url + "/a", .isPost = true, .body = {'b', 0, 'c'}});
  // The body has a zero byte in the middle, so the expected string is given its length: 4
  // characters of line breaks and 3 of body.
  EXPECT_TRUE(server.lastRequest.starts_with("POST /a ") &&
              server.lastRequest.ends_with(std::string("\r\n\r\nb\0c", 7)));

  // An error page must be readable through Text and must not be stored as the requested file,
  // which the check of the empty folder confirms at the end.
  const auto absent = SendAndWait({.url = server.url + "/none", .file = file});
  EXPECT_TRUE(absent->IsHttpError() && !absent->IsNetworkError());
  EXPECT_EQ(absent->Code(), 404);
  EXPECT_EQ(absent->Error(), "HTTP/1.1 404 Not Found");
  EXPECT_EQ(absent->Text(), "none");

  // None of these yields a complete response: a cut one, a forbidden redirect, a port where
  // connecting should fail, two schemes that are not HTTP, and an empty URL.
  for (const std::string& url : {server.url + "/cut", server.url + "/out", std::string("http://127.0.0.1:1/"),
                                 std::string("ftp://127.0.0.1/a"), std::string("gopher:x"), std::string()}) {
    const auto failed = SendAndWait({.url = url, .file = file});
    EXPECT_TRUE(failed->IsNetworkError() && !failed->IsHttpError()) << url;
    EXPECT_NE(failed->Error(), "");
  }
  EXPECT_TRUE(std::filesystem::is_empty(content.Path()));  // no partial files are left
}

TEST_F(WebRequestTest, HeadersCannotContainOthers) {
  // If the value were sent as it is, the server would see a second header "C: d". The call must
  // fail instead.
  EXPECT_TRUE(SendAndWait({.url = server.url, .headers = {{"A", "b\r\nC: d"}}})->IsNetworkError());
}

TEST_F(WebRequestTest, ReadsFilesAndArchives) {
  Write("a b.txt", "plain");
  Write("base.apk", AsText(Zip({{"assets/x y.txt", "packed"}})));
  const std::string folder = content.Path();
  // Names work both with plain spaces and with %20, in files and in archives. The last case reads
  // from a folder through the archive form of the address.
  const std::pair<std::string, std::string> cases[] = {
      {"file://" + folder + "/a b.txt", "plain"},
      {"file://" + folder + "/a%20b.txt", "plain"},
      {"jar:file://" + folder + "/base.apk!/assets/x y.txt", "packed"},
      {"jar:file://" + folder + "/base.apk!/assets/x%20y.txt", "packed"},
      {"jar:file://" + folder + "!/a b.txt", "plain"},
  };
  for (const auto& [url, text] : cases) EXPECT_EQ(SendAndWait({.url = url})->Text(), text) << url;
  // In order: a missing archive, a folder without an entry, a missing file in a folder, a missing
  // entry, a file that is not an archive, and an address that lacks the slash after "!".
  for (const std::string url : {"/none", "", "!/none", "/base.apk!/none", "/a b.txt!/x", "/base.apk!"}) {
    EXPECT_TRUE(SendAndWait({.url = "jar:file://" + folder + url})->IsNetworkError()) << url;
  }
  // A folder is not a file that can be read.
  EXPECT_TRUE(SendAndWait({.url = "file://" + folder})->IsNetworkError());
}

TEST_F(WebRequestTest, MakesAssets) {
  server.responses = {{"/Words.txt?v=1", OkResponse("some words")}};
  // The first round decodes the asset during the download, the second leaves all the work to Make.
  for (const AssetKind* ahead : {AssetKind::Find(typeid(TextAsset)), static_cast<const AssetKind*>(nullptr)}) {
    const auto request = SendAndWait({.url = server.url + "/Words.txt?v=1", .asset = ahead});
    // The second call finds the prepared maker used up and must decode the body again.
    for (int i = 0; i < 2; ++i) {
      const auto* words = request->Make<TextAsset>();
      ASSERT_TRUE(words);
      EXPECT_EQ(words->Text(), "some words");
      // The asset's name comes from the URL without its extension and query.
      EXPECT_EQ(words->Name(), "Words");
    }
  }
  EXPECT_FALSE(SendAndWait({.url = server.url + "/none"})->Make<TextAsset>());
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("/none: HTTP/1.1 404 Not Found\n"));
}

TEST_F(WebRequestTest, CachesBundlesByNameAndVersion) {
  server.responses = {{"/s3/ui.bundle", OkResponse(std::string(AsText(Zip({{"text/a.txt", "a"}}))))}};
  for (int i = 0; i < 2; ++i) {
    // Both rounds ask for the same name and version, "7", so the second one can be answered
    // without the server.
    const auto request = bundle_cache::Load(server.url + "/s3/ui.bundle", "7");
    request->Wait();
    const Ref<AssetBundle> bundle = request->Make<AssetBundle>();
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Load<TextAsset>("a")->Text(), "a");
    bundle->Unload(true);
    server.responses.clear();  // the second load must come from the cache
  }
  EXPECT_THAT(bundle_cache::Versions("ui.bundle"), testing::ElementsAre("7"));
  // ".." is a path to the parent folder and not the name of a bundle, so no versions may be listed
  // for it.
  EXPECT_THAT(bundle_cache::Versions(".."), testing::IsEmpty());
}

TEST_F(WebRequestTest, CanceledRequestsDoNotBlockOthers) {
  // Each returned request is a temporary, destroyed and thereby canceled at the end of its
  // statement.
  for (int i = 0; i < 10; ++i) WebRequest::Send({.url = server.url + "/a"});
  // The server has no response for "/a" here, so its 404 proves that it got past the canceled
  // requests and answered this one.
  EXPECT_TRUE(SendAndWait({.url = server.url + "/a"})->IsHttpError());
}

}  // namespace
}  // namespace engine
