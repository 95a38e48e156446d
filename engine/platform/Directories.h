#pragma once

#include <string>
#include <string_view>

// Paths of the directories, without a separator at the end. Any thread may read them.
namespace engine::directories {

const std::string& PackageData();     // what ships with the game: an archive beside the program, or a folder
const std::string& RawFiles();        // URL of the package's folder for raw files, such as cinematics and packs
const std::string& Persistent();      // data to be kept
const std::string& TemporaryCache();  // data that can be fetched again

// Creates the folder if it is missing. If nothing can be saved in it, throws an error whose message is for the player,
// and names the command-line switch that selects another folder.
void RequireWritable(const std::string& folder, std::string_view otherFolderSwitch = "--data");

// Redirects standard error, and with it the log, to this file if it can be written. The previous file is kept, with
// "before-" in front of its name.
void SendErrorsTo(const std::string& file);

// Replaces PackageData and RawFiles, for tests. Call it before other threads read the paths.
void SetPackageData(const std::string& folder);
// Moves Persistent and TemporaryCache below `root`, for tests and trial runs. Call it before other threads read the
// paths.
void SetWritable(const std::string& root);

}  // namespace engine::directories
