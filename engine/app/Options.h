#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/platform/TemporaryFolder.h"

namespace engine {

// How to run the game. Read from the command line, or set directly in tests.
struct Options {
  std::string title = "The game";
  std::string scene = {};  // name of the first scene
  // Without a window the clock moves by a sixtieth of a second each frame, so that runs are repeatable.
  bool headless = false;
  int width = 1334;
  int height = 750;
  std::optional<int> frames = {};  // number of frames to run
  std::string script = {};         // script of player actions, see Driver::Help
  std::string tests = {};          // folder of scripts to run, see AutomationRunner
  std::string picture = {};        // PNG file for the last frame
  std::string sound = {};          // WAV file for the sound, only without a window
  std::string data = {};           // folder for settings and downloads; empty: the default
  std::string backend = {};        // address of the backend; empty: the default
  std::string developer = {};      // what to open first, see --developer; empty: no developer menu

  // Parses the program's arguments and creates the folders that the game writes to. With a window, the log goes to a
  // file in one of these folders instead of the terminal. If this returns an exit code, the program should end now: it
  // has shown its help or an error.
  std::optional<int> Read(std::span<const char* const> arguments);

  std::shared_ptr<TemporaryFolder> temporaryData = {};  // created by Read for runs without a window or `data`
};

}  // namespace engine
