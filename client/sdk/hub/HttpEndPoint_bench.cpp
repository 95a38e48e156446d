// Compares a signed request, from its creation to the end of its callback, with the same exchange by libcurl. They take
// turns, and both keep their connection. Frames are empty and follow each other without a pause, while in the game a
// reply also waits for the next frame.

#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Key.h"
#include "client/sdk/hub/Response.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Hux::Zentro {
namespace {

struct Backend : standins::HttpServer {
  Backend()
      : HttpServer([](const standins::HttpRequest&, standins::HttpResponse& answer) {
          answer.Send(200, R"({"result":{"5f0c1d7e-2f0a-4c55-9a51-0d6c7f1b2a33":{}},"ts":1767225600,"async":[]})");
        }) {}
};

constexpr const char* kPath = "/world/zindleCommand/Region/StartBuildingUpgrade";
const std::string kCommand =
    R"({"baseId":"b1","entityId":"e2","buyMissingIngredients":false,"builderIndex":0,"uid":1001,)"
    R"("tid":"5f0c1d7e-2f0a-4c55-9a51-0d6c7f1b2a33","nowMS":1767225600123})";

// Sends the same bytes with libcurl.
class Curl {
 public:
  explicit Curl(const std::string& server) {
    const std::string url = server + kPath + "?sver=3&stoken=S-1001&ts=1767225600&sig=vN8PO77l0jZFzExXrLBbVuyn3iA%3D";
    curl_easy_setopt(curl_.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl_.get(), CURLOPT_HTTPHEADER, headers_.get());
    curl_easy_setopt(curl_.get(), CURLOPT_POSTFIELDS, body_.c_str());
    curl_easy_setopt(curl_.get(), CURLOPT_WRITEDATA, &reply_);
    curl_easy_setopt(
        curl_.get(), CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t size, std::size_t count, std::string* into) {
          into->append(data, size * count);
          return size * count;
        });
  }
  bool Exchange() {
    reply_.clear();
    return curl_easy_perform(curl_.get()) == CURLE_OK && !reply_.empty();
  }

 private:
  const std::string body_ =
      JSON::Stringify(engine::Json::Table({{"cmd", kCommand}, {"nonce", "6955b9001a2b3c4d01f40007"}}));
  std::string reply_;
  const std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers_{
      curl_slist_append(nullptr, "Content-Type: application/json"), curl_slist_free_all};
  const std::unique_ptr<CURL, void (*)(CURL*)> curl_{curl_easy_init(), curl_easy_cleanup};
};

template <class Work>
double Seconds(const Work& work) {
  const auto begin = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

// Used instead of the average, because a busy machine delays the slower exchanges.
double TenthPercentile(std::vector<double>& times) {
  const auto tenth = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 10);
  std::ranges::nth_element(times, tenth);
  return *tenth;
}

void SignedRequest(benchmark::State& state) {
  const Backend backend;
  engine::World world;
  HttpEndPoint endPoint(backend.Url(), {.Key = Key(std::string(64, 'k')).Value});
  endPoint.AddData("", HttpEndPoint::SessionKey, "S-1001");
  Curl curl(backend.Url());
  std::vector<double> ours, theirs;
  for (auto _ : state) {
    bool isReplied = false;
    const double time = Seconds([&] {
      const int id =
          endPoint.Post(kPath, {{"cmd", kCommand}}, [&](const std::string& error) { isReplied = error.empty(); });
      while (!endPoint.IsDone(id)) world.RunFrame();
    });
    state.SetIterationTime(time);
    ours.push_back(time);
    theirs.push_back(Seconds([&] { isReplied &= curl.Exchange(); }));
    if (!isReplied) state.SkipWithError("no reply");
  }
  state.counters["timesLibcurl"] = TenthPercentile(ours) / TenthPercentile(theirs);
}
BENCHMARK(SignedRequest)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Hux::Zentro
