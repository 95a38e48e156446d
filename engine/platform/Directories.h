#pragma once

#include <string>
#include <string_view>

// Where files are, without a separator at the end. Any thread may ask.
namespace engine::directories {

const std::string& PackageData();     // what ships with the game: an archive beside the program, or a folder
const std::string& RawFiles();        // the address of its part that is read as it is, such as films and packs
const std::string& Persistent();      // what the game keeps
const std::string& TemporaryCache();  // what it can fetch again

// Makes the folder when it is missing. Throws what the player should read when nothing can be kept there; `instead` is
// the switch by which he chooses another one.
void Require(const std::string& folder, std::string_view instead = "--data");

// From now on standard error, and the log with it, goes into that file, when it can be written. The one before it stays as
// "before-" and its name.
void SendErrorsTo(const std::string& file);

// Moves the first two, or the last two, elsewhere: for tests and trial runs, before other threads ask.
void SetPackageData(const std::string& folder);
void SetWritable(const std::string& root);

}  // namespace engine::directories
