/*
 * Runs whole games, headless or in an offscreen window, and checks how they handle scripts,
 * signals, preferences, window events and frame pacing. Components placed in the world do the
 * observing: Witness writes what reaches the game to a static string, and Terminal sends the
 * signal that quits it. Tests compare that string, the log and the frame number with what they
 * expect. Time, input and preferences are global, so tests measure differences or clear old state
 * first.
 */
#include "engine/app/App.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include <atomic>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/app/Driver.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Thread.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/TemporaryFolder.h"

namespace engine {
namespace {

// Records the input, pauses and screen sizes that reach the game.
struct Witness : Component {
  // Static, so that tests can read it without holding the component. It outlives each world, so
  // tests clear it before they compare it.
  static inline std::string events;

  // The order of these checks decides the order of events within one frame: touches, text, Escape,
  // then width.
  void OnUpdate() override {
    for (const input::Touch& touch : input::Touches()) {
      if (touch.phase == input::Touch::Phase::Began)
        events += fmt::format("down {},{}\n", touch.position.x, touch.position.y);
      if (touch.IsOver()) events += fmt::format("up {},{}\n", touch.position.x, touch.position.y);
    }
    if (!input::TypedText().empty()) events += fmt::format("typed {}\n", input::TypedText());
    if (input::WentDown(Key::Escape)) events += "escape\n";
    if (SetIfChanged(width, screen::Width())) events += fmt::format("width {}\n", screen::Width());
  }
  void OnPause(bool paused) override { events += paused ? "paused\n" : "resumed\n"; }
  void OnQuit() override { preferences::SetInteger("quits", preferences::Integer("quits") + 1); }

  // Starts with the current width, so that only later changes are recorded.
  int width = screen::Width();
};

// Run installs the signal handler, so this may only be updated within Run; otherwise the signal
// would end the test program. Quitting after that one frame keeps it from being raised a second
// time, when the handler is gone.
struct Terminal : Component {  // ends the program as a terminal would
  void OnUpdate() override { std::raise(SIGTERM); }
};

std::string WriteScript(const TemporaryFolder& folder, std::string_view text) {
  const std::string name = folder.Path() + "/script";
  // The temporary stream is closed at the end of this statement, so the text is in the file before
  // its name is returned. A second script in the same folder replaces the first.
  std::ofstream(name) << text;
  return name;
}

TEST(App, BackendsCanBeNamedWithoutTheirProtocolAndPort) {
  constexpr std::pair<const char*, const char*> kAddresses[] = {{"127.0.0.1:8091", "http://127.0.0.1:8091"},
                                                                {"http://127.0.0.1:8091", "http://127.0.0.1:8091"},
                                                                {"https://example.org", "https://example.org"},
                                                                {"127.0.0.1", "http://127.0.0.1:8090"}};
  for (const auto& [address, url] : kAddresses) {
    Options options;
    // The unknown switch makes Read return 2, but only after it has stored the backend that
    // precedes it.
    const char* const words[] = {"--backend", address, "--nonsense"};  // ends Read before it creates any folder
    EXPECT_EQ(options.Read(words), 2);
    EXPECT_EQ(options.backend, url);
  }
}

TEST(App, ScriptsSendPlayerInput) {
  Headless game({.width = 800, .height = 600});
  SceneObject::Create("Witness")->Add<Witness>();
  Witness::events.clear();
  const TemporaryFolder folder;
  const std::int64_t before = time::FrameNumber();
  EXPECT_TRUE(game.Play(WriteScript(folder,
                                    "# a comment\n"
                                    "tap 10 20\n\n"
                                    "press 5 5\nframes 3\nslide 9 9 2\nlift\n"
                                    "  pinch 400 300 100 200 2\n"
                                    "type What now?\n"
                                    "key Escape\n"
                                    "size 640 480\n"
                                    "frames 5\n")));
  // The finger is lifted where the slide ended. The pinch puts its fingers half the distance to
  // either side of x = 400: at 350 and 450 for 100, and at 300 and 500 for 200.
  EXPECT_EQ(Witness::events,
            "down 10,20\nup 10,20\n"
            "down 5,5\nup 9,9\n"
            "down 350,300\ndown 450,300\nup 300,300\nup 500,300\n"
            "typed What now?\nescape\nwidth 640\n");
  // One term for each group of steps: tap 2, press to lift 1 + 3 + 2 + 1 = 7, pinch 1 + 2 + 1 = 4,
  // type 1, key 2, size 1 and frames 5.
  EXPECT_EQ(time::FrameNumber() - before, 2 + 7 + 4 + 1 + 2 + 1 + 5);
}

TEST(App, PreferencesAreSavedWhileTheGameRuns) {
  Headless game;
  preferences::SetInteger("seen", 1);
  // At 1/60 s per headless frame, 310 frames take about 5.17 s, just over the save interval of 5
  // s.
  game.RunFrames(310);
  // Reads the saved file while the game still exists, so the save in the destructor of App cannot
  // be what makes this pass.
  preferences::Reload();
  EXPECT_EQ(preferences::Integer("seen"), 1);
}

TEST(App, ScriptWithErrorsIsNotPlayed) {
  Headless game;
  LogForTest log;
  const TemporaryFolder folder;
  const std::int64_t before = time::FrameNumber();
  // Only the first line is valid. It must not run either, because a script is checked as a whole
  // before it is played, and each faulty line gets its own message.
  const std::string script = WriteScript(folder, "frames 5\ntap 10\nfly 3\nkey Escpae\nframes 2 3\ntype\n");
  EXPECT_FALSE(game.Play(script));
  EXPECT_FALSE(game.Play("no such file"));
  EXPECT_EQ(time::FrameNumber(), before);
  EXPECT_EQ(log.Take(), (std::vector<std::string>{script + ":2: tap needs a number for Y",
                                                  script + ":3: unknown action fly", script + ":4: unknown key Escpae",
                                                  script + ":5: frames takes no such argument: 3",
                                                  script + ":6: type needs TEXT", "script no such file not found"}));
}

TEST(App, ScriptsWaitForTheLogInRealTime) {
  const TemporaryFolder folder;
  // A match uses up its line of the log, so the second wait needs another arrival of the ship.
  const std::string script = WriteScript(folder, "until the ship\nuntil the ship\nframes 2\n");
  App app({.headless = true, .frames = 0, .script = script});
  const std::int64_t before = time::FrameNumber();
  std::atomic<bool> isOver = false;
  std::thread harbour = StartThread("harbour", [&isOver] {
    while (!isOver) {
      std::this_thread::sleep_for(std::chrono::milliseconds(150));
      log::Info("Now the ship arrives");
    }
  });
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(app.Run(), 0);
  const auto waited = std::chrono::steady_clock::now() - start;
  // Has to be set before join, since the thread loops until then.
  isOver = true;
  harbour.join();
  // The last step takes two frames, so at least one more must have passed while waiting.
  EXPECT_GT(time::FrameNumber() - before, 2);
  // Without waiting in real time, there would be hundreds of frames.
  EXPECT_LT(time::FrameNumber() - before, waited / std::chrono::milliseconds(16) + 20);
}

TEST(App, ScriptsRepeatACommandUntilItSucceeds) {
  Headless game;
  const TemporaryFolder folder;
  const std::string file = folder.Path() + "/lines";
  // Each attempt appends a line, and the test in brackets fails until there are three, so the
  // command runs three times.
  EXPECT_TRUE(game.Play(WriteScript(folder, "run echo >>" + file + "; [ $(wc -l <" + file + ") = 3 ]\n")));
  // The shell appends a fourth line and then kills itself. With one newline per line, the file
  // ends up with 4 bytes.
  EXPECT_FALSE(game.Play(WriteScript(folder, "run echo >>" + file + "; kill $$\n")));
  EXPECT_EQ(std::filesystem::file_size(file), 4) << "a command that was ended by a signal must not be repeated";
}

TEST(App, ScriptThatWaitsInVainFailsTheRun) {
  const TemporaryFolder folder;
  const std::string script = WriteScript(folder, "frames 1\nuntil the ship\nframes 5\n");
  App app({.headless = true, .script = script});
  SceneObject::Create("Terminal")->Add<Terminal>();
  LogForTest log;
  EXPECT_EQ(app.Run(), 1);
  EXPECT_EQ(log.TakeText(), script + ":2: the game ended before the log said: the ship\n");
}

TEST(App, QuittingEndsTheRunAndSavesPreferences) {
  preferences::DeleteAll();
  // Also empties the saved file, because the first App reloads it and would go on counting from an
  // earlier run.
  preferences::SaveNow();
  for (int run = 1; run <= 2; ++run) {  // the second run reads the preferences of the first
    {
      App app({.headless = true, .frames = 1000});
      SceneObject::Create("Witness")->Add<Witness>();
      SceneObject::Create("Terminal")->Add<Terminal>();
      const std::int64_t before = time::FrameNumber();
      EXPECT_EQ(app.Run(), 0);
      // Of the 1000 frames allowed, only the one that raised the signal is run.
      EXPECT_EQ(time::FrameNumber(), before + 1);
    }
    EXPECT_EQ(preferences::Integer("quits"), run);
  }
}

// An invisible window that still receives the window system's events.
struct WindowTest : testing::Test {
  WindowTest() {
    // Handles the events that opening the window causes before there is a witness to record them.
    app.RunFrame();
    SceneObject::Create("Witness")->Add<Witness>();
    Witness::events.clear();
  }

  static void Push(SDL_Event event) { SDL_PushEvent(&event); }
  static void PushWindowEvent(SDL_WindowEventID event) {
    SDL_Event pushed{};
    pushed.type = SDL_WINDOWEVENT;
    pushed.window.event = event;
    Push(pushed);
  }
  static void PushButton(bool isDown, int x, int y) {
    SDL_Event event{};
    event.type = isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    Push(event);
  }

  // Members are initialized in the order of their declaration, so the variable is set before app
  // opens its window. The result is stored only to have an initializer that runs at that point.
  const int isHidden = setenv("SDL_VIDEODRIVER", "offscreen", 1);
  App app{{.width = 320, .height = 200}};
};

TEST_F(WindowTest, PassesOnPlayerInput) {
  SDL_Event key{};
  key.type = SDL_KEYDOWN;
  key.key.keysym.sym = SDLK_ESCAPE;
  Push(key);
  SDL_Event text{};
  text.type = SDL_TEXTINPUT;
  strcpy(text.text.text, "ö");
  Push(text);
  PushButton(/*isDown=*/true, 10, 0);
  PushButton(/*isDown=*/false, 12, 20);
  app.RunFrame();
  app.RunFrame();
  // SDL counts y from the top and the game from the bottom, so in a window 200 pixels high 0
  // becomes 199 and 20 becomes 179. Although both button events were queued together, the release
  // arrives one frame after the press, behind the text and the key.
  EXPECT_EQ(Witness::events, "down 10,199\ntyped ö\nescape\nup 12,179\n");
}

TEST_F(WindowTest, CancelsTouchesWhenMinimized) {
  PushButton(/*isDown=*/true, 10, 20);
  app.RunFrame();
  ASSERT_EQ(input::Touches().size(), 1u);
  PushWindowEvent(SDL_WINDOWEVENT_MINIMIZED);
  app.RunFrame();
  PushWindowEvent(SDL_WINDOWEVENT_RESTORED);
  app.RunFrame();
  ASSERT_EQ(input::Touches().size(), 1u);
  // No button was released, so the touch has to end by being cancelled; otherwise the game would
  // go on seeing a finger.
  EXPECT_EQ(input::Touches()[0].phase, input::Touch::Phase::Cancelled);
}

TEST_F(WindowTest, LimitsFrameRateIfTheDisplayDoesNot) {
  const auto before = std::chrono::steady_clock::now();
  for (int i = 0; i < 12; ++i) app.RunFrame();
  // At 60 frames per second, a wait is at least 15.8 ms. Even if the first frame counts for
  // nothing, the other eleven take about 174 ms.
  EXPECT_GT(std::chrono::steady_clock::now() - before, std::chrono::milliseconds(160));
}

TEST_F(WindowTest, PausesWhileMinimized) {
  PushWindowEvent(SDL_WINDOWEVENT_MINIMIZED);
  const std::int64_t before = time::FrameNumber();
  app.RunFrame();
  app.RunFrame();
  EXPECT_EQ(time::FrameNumber(), before);
  PushWindowEvent(SDL_WINDOWEVENT_RESTORED);
  app.RunFrame();
  EXPECT_EQ(time::FrameNumber(), before + 1);
  // Two frames were attempted while minimized, but the game is told only once.
  EXPECT_EQ(Witness::events, "paused\nresumed\n");
}

}  // namespace
}  // namespace engine
