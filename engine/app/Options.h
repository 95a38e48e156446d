#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/platform/TemporaryFolder.h"

namespace engine {

// How the game is run. People set these with switches, tests by name.
struct Options {
  std::string title = "The game";
  std::string scene = {};  // the first one
  // Without a window the clock moves by a sixtieth of a second each frame, so that runs are repeatable.
  bool headless = false;
  int width = 1334;
  int height = 750;
  std::optional<int> frames = {};  // ends after that many
  std::string script = {};         // a file of what the player does, see Driver::Help
  std::string tests = {};          // a folder of such files, see AutomationRunner
  std::string picture = {};        // a file for the last frame
  std::string sound = {};          // a file for what is heard, without a window
  std::string data = {};           // a folder for what the game keeps, if not the usual one
  std::string backend = {};        // the address of the one to play on, if not the usual one
  std::string developer = {};      // where developers begin; without it there is no menu of theirs

  // Takes the program's arguments, and sees to the folders that the game writes into. With a window the log goes there
  // too. An exit code means that the program should end now: it has shown its help, or said what is wrong.
  std::optional<int> Read(std::span<const char* const> arguments);

  std::shared_ptr<TemporaryFolder> temporaryData = {};  // made by Read for a run without a window that names no `data`
};

}  // namespace engine
