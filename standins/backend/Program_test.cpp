/*
 * Runs the built backend, client and play script through a shell, and checks what they print and
 * which files they leave. Small system programs such as /bin/echo take the place of the game after
 * "--", so the output shows the arguments that a game would get. Temporary folders hold all saved
 * data. Some tests also run a Backend inside the test process, which the started program then
 * meets at its URL.
 */
#include <gmock/gmock.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <sstream>

#include "engine/assets/WebStream.h"
#include "engine/core/Await.h"
#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/Backend.h"

namespace standins {
namespace {

using testing::AllOf, testing::HasSubstr;

// The shell applies the added redirection to the last command of a pipeline, so error messages
// arrive together with normal output. The loop reads until the program and its children have
// closed the pipe, and pclose then waits for the shell.
std::string OutputOf(const std::string& command) {
  const std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen((command + " 2>&1").c_str(), "r"), pclose);
  std::string output;
  // The character must be an int, because a char could not tell EOF from a byte 0xFF.
  for (int character = 0; (character = std::fgetc(pipe.get())) != EOF;) output += static_cast<char>(character);
  return output;
}

// The path must not contain a single quote, which would end the quoting early.
std::string Quoted(const std::string& path) { return "'" + path + "'"; }  // for the shell

std::string Program(const std::string& name) {  // returns the quoted path of a program built beside the package
  return Quoted(std::filesystem::path(engine::directories::PackageData()).parent_path() / name);
}

TEST(BackendProgram, RemovesItsOwnSwitchesFromTheCommand) {
  const engine::TemporaryFolder folder;
  const std::string start = Program("backend") + " --port 0 --news -- /bin/echo --data " + Quoted(folder.Path());
  // The switches of the backend are taken out on both sides of "--": --town with its value and
  // --terms vanish although they follow the game's command. The rest reaches /bin/echo, with
  // --data moved before --headless.
  EXPECT_EQ(OutputOf(start + " --town city --headless --terms"), "--data " + folder.Path() + " --headless\n");
  EXPECT_TRUE(std::filesystem::exists(folder.Path() + "/backend"));
  EXPECT_THAT(OutputOf(start + " --town"), HasSubstr("Unknown switch or value: --town;"));
  EXPECT_THAT(OutputOf(start + " --town nowhere"), HasSubstr("Unknown switch or value: --town nowhere;"));
}

TEST(BackendProgram, TellsWhereTheLogOfAFailedGameIs) {
  const engine::TemporaryFolder folder;
  // The assignment before the command sets the data folder for this one process. Without --data
  // the log is expected in "hux-client" below it; with --data it is in "data" below the given
  // folder.
  const std::string start = "XDG_DATA_HOME=" + Quoted(folder.Path()) + " " + Program("backend") + " --port 0 -- ";
  EXPECT_THAT(OutputOf(start + "/bin/false"), HasSubstr(folder.Path() + "/hux-client/log.txt"));
  EXPECT_THAT(OutputOf(start + "/bin/false --data " + Quoted(folder.Path())),
              HasSubstr(folder.Path() + "/data/log.txt"));
  // The single quotes leave $PPID to the inner shell, whose parent is the process that started it.
  // With exec, sleep takes over the process id of that shell, so a signal to the child reaches
  // sleep itself.
  EXPECT_EQ(OutputOf(start + "/bin/sh -c 'kill $PPID; exec sleep 9'"), "") << "a game that was stopped has not failed";
}

TEST(BackendProgram, TrialsWithoutAWindowStayApartAndLeaveNothingBehind) {
  const engine::TemporaryFolder folder, other;
  const std::string start = "XDG_DATA_HOME=" + Quoted(folder.Path()) + " " + Program("backend");
  EXPECT_THAT(OutputOf(start + " --port 0 -- /bin/echo --headless"), HasSubstr("--headless\n"));
  // Nothing may remain even in the default data folder, which a game without --data would
  // otherwise use.
  EXPECT_TRUE(std::filesystem::is_empty(folder.Path()));

  const Backend runningBackend({.state = other.Path()});
  EXPECT_THAT(OutputOf(start + " -- /bin/echo --headless --backend " + runningBackend.Url()), HasSubstr("is taken"))
      << "a trial must not join somebody's world";
}

TEST(BackendProgram, OnlyPlayersWithoutASavedTownJoinARunningBackend) {
  const engine::TemporaryFolder first, second;
  const Backend backend({.state = first.Path()});
  const std::string start =
      Program("backend") + " -- /bin/echo --backend " + backend.Url() + " --data " + Quoted(second.Path());
  // The second folder has no saved town yet, so the game starts and echo prints its arguments.
  EXPECT_THAT(OutputOf(start), HasSubstr("--data " + second.Path()));
  // The stream creates no folders, so this relies on the run above having made "backend". The
  // temporary stream closes at the end of the statement, so the file is complete before the next
  // run. Its content is no real state, since its existence is enough to refuse the start.
  std::ofstream(second.Path() + "/backend/state.log") << "a saved town";
  EXPECT_THAT(OutputOf(start),
              AllOf(HasSubstr("is taken"), HasSubstr("rename " + second.Path() + "/backend/state.log")));
}

TEST(BackendProgram, SecondGameGoesOnWhenTheFirstOneEnds) {
  const engine::TemporaryFolder folder;
  const std::string sign = folder.Path() + "/has-begun";
  // The optional allows the test to end this backend early. Its state lies where the second
  // program looks too, in "backend" below the --data folder.
  std::optional<Backend> first(std::in_place, Backend::Options{.state = folder.Path() + "/backend"});
  const std::string url = first->Url();
  // The shell takes the first argument after its script as $0, so touch creates the sign file. The
  // switches after it become further arguments, which the script ignores.
  const std::string command = "/bin/sh -c 'touch \"$0\"; cat' " + Quoted(sign);  // runs until its input ends
  const std::string start =
      Program("backend") + " -- " + command + " --backend " + url + " --data " + Quoted(folder.Path());
  // Opened for writing, so that cat waits for input from the test. This variable is declared after
  // the folder and therefore destroyed before it: pclose ends the input, cat stops, and only then
  // the files are removed.
  const std::unique_ptr<FILE, int (*)(FILE*)> second(popen(start.c_str(), "w"), pclose);
  ASSERT_TRUE(engine::Await([&] { return std::filesystem::exists(sign); }, [] {}));
  first.reset();
  const auto isServed = [&] {
    try {
      // The first backend is gone by now, so an answer at its old URL must come from the second
      // program.
      return engine::WebStream({.url = url + "/_s/folder"}).Code() == 200;
    } catch (const engine::WebStream::Interrupted&) {
      // A refused or broken connection counts as not yet served, so that Await tries again.
      return false;
    }
  };
  EXPECT_TRUE(engine::Await(isServed, [] {}));
}

// The script reads its help from the source files, so that it works without a build.
TEST(PlayScript, HelpListsEverySwitch) {
  // The path is relative, so the tests must run in the folder that contains the script.
  const std::string help = OutputOf("./play --help");
  // The sed command drops the backend's help up to the line that starts with "What", so that only
  // the part after it is compared.
  std::istringstream helpText(OutputOf(Program("client") + " --help") +
                              OutputOf(Program("backend") + " --help | sed '1,/^What/d'"));
  for (std::string line; std::getline(helpText, line);) {
    // The search starts behind the indentation: "  --port 0" gives "  --port".
    const std::string name = line.substr(0, line.find(' ', 2));
    if (!name.starts_with("  ") || name == "  --help") continue;
    // The added space keeps a switch from matching a longer one that starts with the same letters.
    EXPECT_THAT(help, HasSubstr(name + " "));
  }
}

}  // namespace
}  // namespace standins
