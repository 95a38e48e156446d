/*
 * Sends HTTP requests to a scripted peer on the local machine and checks what the caller sees:
 * body, error text, failure kind and number of callbacks. In most tests a function plays the
 * server for a connection, while Asked starts a request and blocks until it is done, so that the
 * results can be compared on the next line. Connections may outlive a request, so some tests count
 * the peer's connections to learn whether one was reused. The read timeout is static and thus
 * shared by the requests of all tests, which is why the fixture sets it again after each one.
 */
#include "client/sdk/hub/net/WebRequest.h"

#include <gmock/gmock.h>

#include "client/core/data/GzipStream.h"
#include "client/sdk/hub/net/PeerForTest.h"
#include "engine/core/Stream.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;
using testing::HasSubstr;
using testing::Not;

std::string Gzip(std::string_view text) { return std::string(engine::AsText(CompressText(text))); }

std::string Ok(std::string_view headers, std::string_view body) {
  // Adds the blank line that ends the head, so `headers` must come without a final line break.
  return "HTTP/1.1 200 OK\r\n" + std::string(headers) + "\r\n\r\n" + std::string(body);
}
std::string Sized(std::string_view body) { return Ok("Content-Length: " + std::to_string(body.size()), body); }

// Sends a request, waits until it is done, and stores its result.
struct Asked {
  std::shared_ptr<WebRequest> request;
  std::string body;
  int calls = 0;

  explicit Asked(const std::string& url, bool reads = true) : Asked(std::make_shared<WebRequest>(url), reads) {}
  explicit Asked(std::shared_ptr<WebRequest> made, bool reads = true) : request(std::move(made)) {
    // The callback writes into this object through `this`. That works because the constructor does
    // not return before the request is done.
    request->OnComplete = [this, reads](WebRequest& answer) {
      ++calls;
      // So small that most bodies need several reads: "plain" comes as 3 and then 2 bytes.
      std::uint8_t block[3];
      // If `reads` is false or there is no stream, the count is 0 and the body stays unread.
      while (const std::size_t count = reads && answer.responseStream() ? answer.responseStream()->Read(block) : 0) {
        // Checked before appending: after a short read the size is no longer a multiple of 3, so
        // one more block with data fails here.
        EXPECT_EQ(body.size() % sizeof block, 0U) << "only the last read may return less than requested";
        body.append(block, block + count);
      }
    };
    request->Start();
    while (!request->isDone()) std::this_thread::sleep_for(100us);
  }
};

struct WebRequestTest : testing::Test {
  // Keeps the short timeout of a single test from reaching the tests after it.
  ~WebRequestTest() override { WebRequest::SetReadTimeout(10); }
};

TEST_F(WebRequestTest, SendsHeadersInExpectedOrder) {
  std::string heard;
  PeerForTest peer([&](PeerForTest::Connection client) {
    heard = client.ReadHead();
    // ReadHead stops after the blank line, so the two bytes of the body are read separately.
    heard += client.Read(2);
    client.Send(Sized(""));
  });
  const WebRequest::Headers headers = {{"Content-Type", "application/json"}};
  Asked post(std::make_shared<WebRequest>("http://" + peer.server + "/a?b=1", engine::Bytes{'{', '}'}, headers));
  // `heard` is complete by now, because the peer fills it before it sends the response that ends
  // the request.
  EXPECT_EQ(heard,
            "POST /a?b=1 HTTP/1.1\r\nContent-Type:application/json\r\nContent-Length:2\r\nHost:127.0.0.1\r\n"
            "Accept-Encoding:gzip\r\nUser-Agent:Zentro/1.0\r\n\r\n{}");
  EXPECT_EQ(post.request->error(), "");
  EXPECT_GE(post.request->responseTime(), 0);
}

TEST_F(WebRequestTest, ReadsEveryFormOfABody) {
  const std::string packed = Gzip("a packed body");
  // A gzip header has 10 bytes, so a cut after 9 falls inside it, and decompression has to
  // continue across two chunks.
  const std::string half = packed.substr(0, 9);
  const std::string rest = packed.substr(9);
  // Chunk sizes are hexadecimal: 1A announces the 26 characters of " and twenty-six letters it".
  // The line "After: all" is a trailer behind the last chunk, which must be consumed without
  // becoming part of the body. Another case has a header name in mixed case and a status line
  // without a reason.
  const std::pair<std::string, std::string> answers[] = {
      {Sized("plain"), "plain"},
      {Sized(""), ""},
      {"HTTP/1.1 200 \r\ncontent-LENGTH:3\r\n\r\nabc", "abc"},
      {Ok("Transfer-Encoding: chunked", "4\r\nfour\r\n1A\r\n and twenty-six letters it\r\n0\r\n\r\n"),
       "four and twenty-six letters it"},
      {Ok("Transfer-Encoding: chunked", "1\r\na\r\n0\r\nAfter: all\r\n\r\n"), "a"},
      {Ok("Content-Encoding: gzip\r\nContent-Length: " + std::to_string(packed.size()), packed), "a packed body"},
      {Ok("Content-Encoding: gzip\r\nTransfer-Encoding: chunked",
          "9\r\n" + half + "\r\n" + fmt::format("{:x}\r\n", rest.size()) + rest + "\r\n0\r\n\r\n"),
       "a packed body"},
  };
  // The peer's thread reads this index when a request arrives. It is advanced here only after that
  // request is done, so both sides use the same case.
  std::size_t next = 0;
  PeerForTest peer([&](PeerForTest::Connection client) {
    while (!client.ReadHead().empty()) client.Send(answers[next].first);
  });
  for (; next < std::size(answers); ++next) {
    const Asked asked("http://" + peer.server);
    EXPECT_EQ(asked.body, answers[next].second) << answers[next].first;
    EXPECT_EQ(asked.request->error(), "");
    EXPECT_EQ(asked.calls, 1);
  }
  EXPECT_EQ(peer.connections, 1);  // reused, because each response was read completely
}

TEST_F(WebRequestTest, ReusesOnlyIntactConnections) {
  // `reads` tells whether the first request consumes its body, `leaves` whether the peer hangs up
  // after its answer, and `isKept` whether the second request should find the same connection.
  // Only the first case keeps it. The others leave the body unread, lose the peer, receive data
  // behind the body, get "Connection: close", or have status 500.
  const struct {
    std::string answer;
    bool reads = false, leaves = false, isKept = false;
  } cases[] = {
      {.answer = Sized("abc"), .reads = true, .isKept = true},
      {.answer = Sized("abc")},
      {.answer = Sized("abc"), .reads = true, .leaves = true},
      {.answer = Sized("abc") + "HTTP/1.1 408 Too late\r\n\r\n", .reads = true},
      {.answer = Ok("Connection: close\r\nContent-Length: 3", "abc"), .reads = true},
      {.answer = "HTTP/1.1 500 No\r\nContent-Length: 3\r\n\r\nabc", .reads = true},
  };
  for (const auto& each : cases) {
    std::atomic<bool> hasLeft = false;
    PeerForTest peer([&](PeerForTest::Connection client) {
      while (!client.ReadHead().empty()) {
        client.Send(each.answer);
        if (each.leaves) break;
      }
      // Set on the peer's thread. The test waits for it in the case with `leaves`, so that the
      // second request starts after the peer has stopped serving the first connection.
      hasLeft = true;
    });
    Asked("http://" + peer.server, each.reads);
    while (each.leaves && !hasLeft) std::this_thread::yield();
    std::this_thread::sleep_for(5ms);  // time for unexpected data to arrive
    const Asked second("http://" + peer.server);
    // A connection that cannot be reused must be replaced without the caller noticing.
    EXPECT_EQ(second.request->failure(), NetworkFailure::None) << each.answer;
    EXPECT_EQ(second.body, "abc");
    EXPECT_EQ(peer.connections, each.isKept ? 1 : 2) << each.answer;
  }
}

TEST_F(WebRequestTest, ReportsInvalidResponsesWithoutTheQuery) {
  // Shortens the cases in which the peer stalls, since they last until the timeout.
  WebRequest::SetReadTimeout(1);
  // Leaves returns right after the answer, which the client sees as a failed read. Stalls holds
  // the connection open, so that missing data ends in a timeout instead.
  enum Then { Leaves, Stalls };
  using enum NetworkFailure;
  // A failure in the head expects one call of OnComplete, a failure in the body two. The length
  // 4294967297 is 2^32 + 1, which would pass as 1 if it were cut to 32 bits. In the chunk case,
  // "3" is followed by six characters, so that "de" stands where the line break belongs.
  const struct {
    std::string answer;
    Then then;
    NetworkFailure failure;
    std::string error;
    int calls;
  } cases[] = {
      {"", Leaves, TimedOut, "Read Failed", 1},
      {"HTTP/1.1 200 OK\r\nContent-", Stalls, TimedOut, "Read Timed out", 1},
      {Ok("Content-Length: 9", "half"), Leaves, TimedOut, "Read Failed", 2},
      {Ok("Content-Length: 9", "half"), Stalls, TimedOut, "Read Timed out", 2},
      {Ok("Content-Encoding: gzip\r\nContent-Length: 99", Gzip("half")), Leaves, TimedOut, "Read Failed", 2},
      {Ok("Content-Encoding: gzip\r\nContent-Length: 9", Gzip("half").substr(0, 9)), Stalls, Unknown, "too early", 2},
      {Ok("Content-Encoding: gzip\r\nContent-Length: 9", "no packet"), Stalls, Unknown, "damaged", 2},
      {Ok("Transfer-Encoding: chunked", "3\r\nabcdef\r\n0\r\n\r\n"), Stalls, Unknown, "longer than its header says", 2},
      {Ok("Transfer-Encoding: chunked", "x\r\n"), Stalls, Unknown, "Failed to decoded chunked response, line:x", 2},
      {Ok("Content-Length: -1", ""), Stalls, BadServerResponse, "content length header is invalid", 1},
      {Ok("Content-Length: 4294967297", ""), Stalls, BadServerResponse, "content length header is invalid", 1},
      {Ok("Server: none", ""), Stalls, BadServerResponse, "content length header is missing", 1},
      {"HTTP/1.1 200\r\n", Stalls, BadServerResponse, "Failed to parse status header: HTTP/1.1 200", 1},
      {Ok("nonsense", ""), Stalls, BadServerResponse, "Failed to parse header: nonsense", 1},
      {std::string(1 << 20, 'a'), Stalls, TimedOut, "a line that is too long", 1},
      {"HTTP/1.1 200 OK\r\n" + EndlessHeaders(), Stalls, TimedOut, "too many lines", 1},
      {Ok("Transfer-Encoding: chunked", "0\r\n" + EndlessHeaders()), Stalls, TimedOut, "too many lines", 2},
  };
  for (const auto& each : cases) {
    PeerForTest peer([&](PeerForTest::Connection client) {
      client.ReadHead();
      client.Send(each.answer);
      if (each.then == Stalls) client.WaitForEnd();
    });
    // The query carries a token, which must not show up in the error text.
    const Asked asked("http://" + peer.server + "/?stoken=secret");
    // Cuts the answer, because some are a megabyte long.
    EXPECT_EQ(asked.request->failure(), each.failure) << each.answer.substr(0, 99);
    EXPECT_THAT(asked.request->error(), HasSubstr(each.error));
    EXPECT_THAT(asked.request->error(), Not(HasSubstr("secret")));
    EXPECT_EQ(asked.calls, each.calls);
  }
}

TEST_F(WebRequestTest, ReleasesCallbackBeforeItIsDone) {
  PeerForTest peer([](PeerForTest::Connection client) {
    client.ReadHead();
    client.Send(Sized("abc"));
  });
  const auto captured = std::make_shared<int>();
  const auto request = std::make_shared<WebRequest>("http://" + peer.server);
  request->OnComplete = [captured](WebRequest&) {};
  request->Start();
  while (!request->isDone()) std::this_thread::yield();
  // The test's own pointer is the one that remains: the callback, and with it the captured copy,
  // must be gone once isDone returns true.
  EXPECT_EQ(captured.use_count(), 1);
}

TEST_F(WebRequestTest, EndsWhenStopped) {
  int answers = 1;
  PeerForTest peer([&](PeerForTest::Connection client) {
    while (!client.ReadHead().empty()) {
      // Only the first request is answered. The later ones would wait for a response, so it is
      // Stop that ends them.
      if (answers-- > 0) client.Send(Sized("abc"));
    }
  });
  // Reads the whole body, which leaves an idle connection for the first pass of the loop.
  Asked("http://" + peer.server);
  for (int connections = 1; connections <= 2; ++connections) {  // on the idle connection, then on a new one
    const auto request = std::make_shared<WebRequest>("http://" + peer.server);
    request->Start();
    // Follows Start at once, so the request may be stopped in any phase, and must still become
    // done.
    request->Stop();
    while (!request->isDone()) std::this_thread::yield();
    EXPECT_EQ(request->error(), "Stopped");
  }
}

TEST_F(WebRequestTest, SlowFilesDoNotDelayOtherRequests) {
  // Never answers, so the requests to this peer stay busy until they are stopped.
  PeerForTest slow([](PeerForTest::Connection client) { client.WaitForEnd(); });
  PeerForTest peer([](PeerForTest::Connection client) {
    client.ReadHead();
    client.Send(Sized("abc"));
  });
  std::vector<std::shared_ptr<WebRequest>> files;
  for (int i = 0; i < 3; ++i) {
    files.push_back(std::make_shared<WebRequest>("http://" + slow.server));
    files.back()->SaveTo(std::make_shared<engine::MemoryStream>());
    files.back()->Start();
  }
  EXPECT_EQ(Asked("http://" + peer.server).body, "abc");
  // Shows that the request above was completed while these were still waiting.
  for (const auto& file : files) EXPECT_FALSE(file->isDone());
  // Stops them all before the first Wait, so that they can end side by side.
  for (const auto& file : files) file->Stop();
  for (const auto& file : files) file->Wait({});
}

TEST_F(WebRequestTest, ReportsUnreachableServers) {
  // The temporary peer is destroyed at the end of this line, while `server` keeps its address as a
  // string of its own.
  const std::string server = PeerForTest([](PeerForTest::Connection) {}).server;  // already shut down
  EXPECT_EQ(Asked("http://" + server).request->failure(), NetworkFailure::CannotConnectToHost);
  // The domain .invalid is reserved and never resolves, so this fails at the name lookup, before
  // there is an address to connect to.
  EXPECT_EQ(Asked("http://nobody.invalid").request->failure(), NetworkFailure::Unknown);
}

TEST_F(WebRequestTest, ReportsFailedUrlWithoutQuery) {
  PeerForTest peer([](PeerForTest::Connection client) {
    client.ReadHead();
    client.Send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone");
  });
  const Asked asked("http://" + peer.server + "/a?stoken=secret");
  // The body of an error response is still delivered.
  EXPECT_EQ(asked.body, "none");
  EXPECT_EQ(asked.request->statusText(), "Not Found");
  EXPECT_EQ(asked.request->error(), "Non-200 error (404). URL:http://" + peer.server + "/a");
}

}  // namespace
}  // namespace Hux::Net
