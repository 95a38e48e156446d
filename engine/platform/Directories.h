#pragma once

#include <string>

// Where files are, without a separator at the end. Any thread may ask.
namespace engine::directories {

const std::string& PackageData();     // content/, beside the program: what ships with the game, read only
const std::string& RawFiles();        // its part of plain files, such as films: what jar:file://CONTENT!/assets/ names
const std::string& BuiltData();       // content.built/ beside it: more of the same, which the build made
const std::string& Persistent();      // what the game keeps
const std::string& TemporaryCache();  // what it can fetch again

// Moves the first three, or the last two, elsewhere: for tests and trial runs, before other threads ask.
void SetPackageData(const std::string& folder);
void SetWritable(const std::string& root);

}  // namespace engine::directories
