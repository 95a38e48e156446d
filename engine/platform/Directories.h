#pragma once

#include <string>

// Where files are, without a separator at the end. Any thread may ask.
namespace engine::directories {

const std::string& PackageData();     // what ships with the game: an archive beside the program, or a folder
const std::string& RawFiles();        // the address of its part that is read as it is, such as films and packs
const std::string& Persistent();      // what the game keeps
const std::string& TemporaryCache();  // what it can fetch again

// Moves the first two, or the last two, elsewhere: for tests and trial runs, before other threads ask.
void SetPackageData(const std::string& folder);
void SetWritable(const std::string& root);

}  // namespace engine::directories
