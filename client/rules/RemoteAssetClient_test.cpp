/*
 * Runs a RemoteAssetClient against a local HTTP server and checks what it requests, stores and
 * reports. A test fills `files`, lets List() describe them and passes that list to Fetch(), which
 * blocks until the load ends and returns the paths that the server was asked for. The server
 * answers on a thread of its own, so `asked` is shared under `mutex`; the tests change the other
 * inputs only while no load is active. Begin() must come first, because it creates the client.
 */
#include "client/rules/RemoteAssetClient.h"

#include <gmock/gmock.h>

#include <chrono>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace {

using engine::Json;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Lower case, because that is the form of RemoteAssetClientEntry::hash.
std::string HashOfText(std::string_view text) {
  return engine::ToLower(Hux::Encoding::ToHexString(Hux::Digest::MD5().Hash(engine::AsBytes(text))));
}

struct RemoteAssetClientTest : testing::Test {
  // Files and index left by an earlier test would count as stored, and the expected downloads
  // would not happen.
  RemoteAssetClientTest() { std::filesystem::remove_all(RulesFileLoader::GetRootConfigPath()); }

  // Starts a new client, like a new run of the game.
  RemoteAssetClient& Begin(Hux::Zentro::HttpEndPoint* other = nullptr) {
    // Destroying the old client ends its worker, so two workers never use the same folder and
    // index.
    if (client) engine::DestroyNow(client);
    client = engine::SceneObject::Create("client")->Add<RemoteAssetClient>();
    // The three retries of an unanswered request then wait 1, 2 and 4 ms instead of 500, 1000 and
    // 2000.
    client->firstRetryDelay = std::chrono::milliseconds(1);
    client->Init(other ? *other : endPoint, RemoteAssetClient::AssetType::rules);
    return *client;
  }
  // Updates the files and returns the paths that were requested.
  std::vector<std::string> Fetch(const Json& list) {
    // The worker owns `load->files` while the load is Active, so they are read only after the
    // loop.
    const RemoteAssetClient::LoadPtr load = client->LoadLatest(list);
    while (load->Active) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    status.clear();
    for (const RemoteAssetClientEntry& file : load->files) status.push_back(file.id + " " + file.status);
    const std::lock_guard lock(mutex);
    // Emptying `asked` makes the next call return its own requests only.
    return std::exchange(asked, {});
  }
  // The map sorts by bytes, so upper case comes first: "Old.json", "Units.csv", "maps/...". Tests
  // rely on this order for the expected requests and for access by index.
  Json List() const {
    Json list = Json::List();
    for (const auto& [name, text] : files) {
      list.Append(Json::Table({{"name", name}, {"path", name}, {"hash", HashOfText(text)}}));
    }
    return list;
  }
  static std::string ReadStoredFile(const std::string& name) {
    const std::filesystem::path path = std::filesystem::path(RulesFileLoader::GetRootConfigPath()) / name;
    return std::filesystem::exists(path) ? std::string(engine::AsText(engine::ReadFile(path))) : "none";
  }

  // These fields must stay above `backend`, whose handler uses them: members are destroyed in
  // reverse order, so the server goes first.
  std::mutex mutex;
  std::vector<std::string> asked, status;
  std::map<std::string, std::string> files;  // contents of the files on the backend, by path
  std::string broken;                        // a path that gets an error
  std::string silent;                        // a path that gets no response at all
  standins::HttpServer backend{[this](const standins::HttpRequest& request, standins::HttpResponse& answer) {
    std::string text;
    {
      // The lock ends with this block. A silent request would otherwise hold the mutex while it
      // waits, and a test could not read `asked`.
      const std::lock_guard lock(mutex);
      asked.push_back(request.rawPath);
      // sizeof counts the terminating zero, which stands in for the slash after "dist": 12
      // characters are cut, and "/rules/dist/Units.csv" becomes "Units.csv". `path` is the decoded
      // form of `rawPath`.
      if (const auto file = files.find(request.path.substr(sizeof "/rules/dist")); file != files.end()) {
        text = file->second;
      }
    }
    if (request.path == silent) return answer.WaitForEnd();
    answer.Send(request.path == broken ? 500 : 200, text);
  }};
  engine::World world;
  Hux::Zentro::HttpEndPoint endPoint{backend.Url(), {}};
  engine::Ref<RemoteAssetClient> client;
  engine::LogForTest log;
  engine::log::Subscription listening = engine::ExpectNoExceptions();
};

TEST_F(RemoteAssetClientTest, FetchesOnlyWhatHasChanged) {
  Begin();
  files = {{"Units.csv", "id\na"}, {"maps/Plains é.json", "{}"}, {"Old.json", "{}"}};
  // A name is sent as a single path segment: its slash becomes %2F, the space %20 and é its two
  // UTF-8 bytes.
  EXPECT_THAT(Fetch(List()),
              ElementsAre("/rules/dist/Old.json", "/rules/dist/Units.csv", "/rules/dist/maps%2FPlains%20%C3%A9.json"));
  EXPECT_EQ(ReadStoredFile("maps/Plains é.json"), "{}");
  EXPECT_THAT(Fetch(List()), IsEmpty());
  EXPECT_THAT(Fetch(Json::List()), IsEmpty());
  EXPECT_EQ(ReadStoredFile("Old.json"), "{}") << "an empty list must change nothing";

  // The new client has no earlier list in memory, so only the index on disk can tell it that
  // nothing changed.
  Begin();
  EXPECT_THAT(Fetch(List()), IsEmpty());
  files["Units.csv"] = "id\nb";
  files.erase("Old.json");
  EXPECT_THAT(Fetch(List()), ElementsAre("/rules/dist/Units.csv"));
  EXPECT_EQ(ReadStoredFile("Units.csv"), "id\nb");
  EXPECT_EQ(ReadStoredFile("Old.json"), "none");

  const std::filesystem::path folder = RulesFileLoader::GetRootConfigPath();
  // The text has the same length as the stored one, 4 bytes, so the size alone does not reveal the
  // change.
  engine::WriteFile(folder / "Units.csv", engine::AsBytes("id\n?"));  // as after a bad sector
  EXPECT_THAT(Fetch(List()), ElementsAre("/rules/dist/Units.csv"));
  // The worker uses the index, so it must have ended before the file is overwritten.
  client->Done();
  engine::WriteFile(folder / "rules.db", engine::AsBytes("no index at all, but long enough to be taken for one"));
  Begin();
  // Without a usable index, both remaining files are downloaded again; the next call shows that
  // the new index works.
  EXPECT_EQ(Fetch(List()).size(), 2u);
  EXPECT_THAT(Fetch(List()), IsEmpty());
}

TEST_F(RemoteAssetClientTest, FailedDownloadKeepsOldFileAndOthersContinue) {
  Begin();
  files = {{"A.json", "1"}, {"B.json", "1"}};
  Fetch(List());
  files = {{"A.json", "2"}, {"B.json", "2"}};
  broken = "/rules/dist/A.json";
  // A.json takes the first attempt and three retries, B.json a single request.
  EXPECT_EQ(Fetch(List()).size(), 4u + 1u);
  EXPECT_THAT(status, ElementsAre("A.json remote", "B.json local"));
  EXPECT_EQ(ReadStoredFile("A.json") + ReadStoredFile("B.json"), "12");
  EXPECT_THAT(log.Take(engine::log::Level::Warning),
              testing::AllOf(testing::SizeIs(4), testing::Each(HasSubstr("Failed to download item=A.json"))));
  EXPECT_EQ(client->CurrentActivity().errorState, RemoteAssetClientActivity::ErrorState::NetworkError);
  EXPECT_THAT(client->CurrentActivity().errorDetails, HasSubstr("500"));
  EXPECT_EQ(client->QueuedFiles().front().id, "A.json");
  EXPECT_EQ(client->DBStats().numFilesLocal, 1);
  // Nothing is requested although A.json is still outdated, so the next uncanceled load has to
  // fetch it.
  client->Cancel = true;
  EXPECT_THAT(Fetch(List()), IsEmpty());
  client->Cancel = false;

  broken.clear();
  EXPECT_THAT(Fetch(List()), ElementsAre("/rules/dist/A.json"));
  Json wrong = List();
  // The temporary Json refers to the same table as the item in `wrong`, so Set changes the list
  // itself.
  Json(wrong.Items()[0]).Set("hash", HashOfText("3"));
  files["A.json"] = R"({"err":"Not now"})";
  EXPECT_EQ(Fetch(wrong).size(), 4u);  // a wrong hash is retried like a failed transfer
  EXPECT_THAT(status, ElementsAre("A.json remote", "B.json local"));
  // The answer had status 200 but the wrong hash, so it must not replace the stored text.
  EXPECT_EQ(ReadStoredFile("A.json"), "2");
}

TEST_F(RemoteAssetClientTest, UnreachableAddressAffectsOnlyItsFile) {
  Begin();
  files = {{"A.json", "1"}, {"B.json", "1"}, {"C.json", "1"}};
  Json list = List();
  // Both addresses fail, but they belong to single files. Unlike a silent backend, they must not
  // abort the load, so C.json still arrives.
  Json(list.Items()[0]).Set("url", "http://127.0.0.1:1/A.json");
  Json(list.Items()[1]).Set("url", "no address");
  Fetch(list);
  EXPECT_THAT(status, ElementsAre("A.json remote", "B.json remote", "C.json local"));
}

TEST_F(RemoteAssetClientTest, ReportsSilentBackend) {
  Hux::Zentro::HttpEndPoint nowhere{"http://127.0.0.1:1", {}};
  Begin(&nowhere);
  files = {{"A.json", "1"}, {"B.json", "1"}};
  const RemoteAssetClient::LoadPtr load = client->LoadLatest(List());
  while (load->Active) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_TRUE(load->isAborted);
  EXPECT_EQ(client->FetchCount(), 4) << "a silent backend must not be asked for the other file";
  // `nowhere` is local and is destroyed before the fixture's client, whose worker would still use
  // it.
  client->Done();  // must end before the endpoint does
}

TEST_F(RemoteAssetClientTest, FilesAndFoldersCanSwapNames) {
  Begin();
  // Each list drops the previous name, so "maps" turns from a folder with a subfolder into a file
  // and back. The old entry has to be gone before the new one can be stored.
  for (const char* name : {"maps/all/Plains.json", "maps", "maps/Plains.json"}) {
    files = {{name, "1"}};
    Fetch(List());
    EXPECT_EQ(ReadStoredFile(name), "1");
  }
  files = {{"maps", "1"}, {"maps/Plains.json", "1"}, {"units", "1"}};  // a file and a folder cannot share a name
  Fetch(List());
  EXPECT_THAT(status, ElementsAre("maps remote", "maps/Plains.json local", "units local"));
}

TEST_F(RemoteAssetClientTest, RefusesReservedNamesAndThoseOutsideFolder) {
  Begin();
  files = {{"../out", ""}, {"/etc/out", ""}, {"World.DB", ""}, {"rules.db-journal", ""}, {"A.tmp", ""}, {"A", "1"}};
  Json twice = List();
  // The second "A" is dropped, so path "B" is never requested. With the five refused names this
  // makes six warnings.
  twice.Append(Json::Table({{"name", "A"}, {"path", "B"}}));
  EXPECT_THAT(Fetch(twice), ElementsAre("/rules/dist/A"));
  EXPECT_EQ(log.Take(engine::log::Level::Warning).size(), 6u);
}

TEST_F(RemoteAssetClientTest, EndsAtOnceWhileServerIsSilent) {
  Begin();
  files = {{"A.json", "1"}};
  silent = "/rules/dist/A.json";
  const RemoteAssetClient::LoadPtr load = client->LoadLatest(List());
  // The worker is busy with the first load, so this one is still queued when Done() is called.
  const RemoteAssetClient::LoadPtr next = client->LoadLatest(List());
  const auto isAsked = [&] {
    const std::lock_guard lock(mutex);
    return !asked.empty();
  };
  while (!isAsked()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  const auto begin = std::chrono::steady_clock::now();
  client->Done();
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(8)) << "ending must not wait for an answer";
  // A load requested after Done() must be inactive from the start, or a caller waiting for it
  // would never continue.
  EXPECT_FALSE(load->Active || next->Active || client->LoadLatest(List())->Active);
}

}  // namespace
