#pragma once

#include <string>
#include <string_view>

// Small values that are kept between runs, by key. If a value is absent or was stored as another type, the caller's
// default is returned. Main thread only.
namespace engine::preferences {

std::string Text(std::string_view key, std::string_view defaultValue = {});
int Integer(std::string_view key, int defaultValue = 0);
float Number(std::string_view key, float defaultValue = 0);
bool Has(std::string_view key);

void SetText(std::string_view key, std::string_view value);
void SetInteger(std::string_view key, int value);
void SetNumber(std::string_view key, float value);
void Delete(std::string_view key);
void DeleteAll();

// Saves all changes in the background. The frame loop calls it every five seconds. If the game crashes while saving,
// the old file or the new one remains, never an incomplete one. If two instances of the game are running, each keeps
// what the other has saved, but does not see it before Reload.
void Save();
// Saves all changes, and returns once they are on the disk. The frame loop calls it when the game is paused and when it
// ends.
void SaveNow();
// Drops unsaved changes and reads the file again, as after a restart.
void Reload();

}  // namespace engine::preferences
