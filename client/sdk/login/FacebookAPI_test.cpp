/*
 * Runs FacebookAPI against a local HTTP server and compares the exact requests, and what the
 * callback receives, for success, retries and giving up. A second test feeds FacebookUser two
 * records and checks which fields survive. FacebookAPI::Address is shared static state: the first
 * test swaps in the server's URL and must put the old one back, because the second expects the
 * public address.
 */
#include "client/sdk/login/FacebookAPI.h"

#include <gtest/gtest.h>

#include <mutex>

#include "client/sdk/login/FacebookUser.h"
#include "engine/core/Await.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Hux::Zentro {
namespace {

TEST(FacebookAPI, RetriesOnlyServerErrors) {
  engine::World world;
  const engine::time::FixedStep step{0.25f};
  // Guards `statuses` and `calls`, which both the server's handler and the test's body use.
  std::mutex mutex;
  std::vector<int> statuses;
  std::vector<std::string> calls;
  standins::HttpServer server([&](const standins::HttpRequest& request, standins::HttpResponse& answer) {
    const std::lock_guard lock(mutex);
    calls.push_back(request.method + request.path + "?" + request.query + " " +
                    std::string(engine::AsText(request.body)));
    // Statuses are used up from the back, and an empty list means 200. Four 500s therefore give
    // four failures and then a success on the fifth attempt.
    const int status = statuses.empty() ? 200 : statuses.back();
    if (!statuses.empty()) statuses.pop_back();
    answer.Send(status, R"({"id":5})");
  });
  const std::string address = std::exchange(FacebookAPI::Address, server.Url());

  const FacebookAPI api("to&ken");
  // The caller's own access_token must be dropped, "é=" must be escaped as UTF-8 bytes
  // (%C3%A9%3D), and the list must arrive as JSON.
  const engine::Json parameters =
      engine::Json::Table({{"access_token", "other"}, {"a", "é="}, {"b", engine::Json::List({1})}});
  const struct {
    bool isPost;
    std::vector<int> statuses;
    std::size_t calls;
    // `call` is the method, path, "?", query, a space and the body, so the GET rows end in a
    // space.
    const char *call, *result;
  } cases[] = {
      {false, {}, 1, "GET/me?access_token=to%26ken&a=%C3%A9%3D&b=%5B1%5D ", R"({"id":5})"},
      {true, {500, 500, 500, 500}, 5, "POST/me?access_token=to%26ken a=%C3%A9%3D&b=%5B1%5D", R"({"id":5})"},
      {false, {404}, 1, "GET/me?access_token=to%26ken&a=%C3%A9%3D&b=%5B1%5D ", "failed"},
      {false, {500, 500, 500, 500, 500}, 5, "GET/me?access_token=to%26ken&a=%C3%A9%3D&b=%5B1%5D ", "failed"},
  };
  for (const auto& c : cases) {
    {
      const std::lock_guard lock(mutex);
      calls.clear();
      statuses = c.statuses;
    }
    std::string result;
    const FacebookAPI::Callback callback = [&](const std::string& error, const engine::Json& reply) {
      // Appending, not assigning, makes a second call of the callback show up as a wrong result.
      result += error.empty() ? reply.ToText() : "failed";
    };
    const auto routine = c.isPost ? api.Post("/me", parameters, callback) : api.Get("/me", parameters, callback);
    // The callback refers to `result`, so the routine has to end before this iteration does.
    EXPECT_TRUE(Until(world, [&] { return !routine.IsRunning(); }));
    EXPECT_EQ(result, c.result);
    const std::lock_guard lock(mutex);
    // Every attempt must repeat the same request, so the expected list is `call` repeated `calls`
    // times.
    EXPECT_EQ(calls, std::vector<std::string>(c.calls, c.call));
  }
  FacebookAPI::Address = address;
}

TEST(FacebookUser, KeepsNameOnUpdateAndHasPictureUrl) {
  FacebookUser user("5");
  user.Update(engine::Json::Table({{"uid", 7}, {"first_name", "Ada"}, {"email", "a@b.c"}}));
  // This record has neither name nor email: the name is kept, but the email is emptied.
  user.Update(engine::Json::Table({{"uid", 7}, {"is_app_user", true}}));
  EXPECT_EQ(user.FirstName + user.Email, "Ada");
  EXPECT_TRUE(user.IsAppUser);
  EXPECT_EQ(user.GetImageUrl(FacebookUser::ImageType::large),
            "https://graph.facebook.com/5/picture?return_ssl_resources=1&type=large");
}

}  // namespace
}  // namespace Hux::Zentro
