#pragma once

#include <string>
#include <string_view>

// Small values that outlive the run, by key. What is absent, or was stored as another kind, reads as the caller's
// default. Main thread only.
namespace engine::preferences {

std::string Text(std::string_view key, std::string_view otherwise = {});
int Integer(std::string_view key, int otherwise = 0);
float Number(std::string_view key, float otherwise = 0);
bool Has(std::string_view key);

void SetText(std::string_view key, std::string_view value);
void SetInteger(std::string_view key, int value);
void SetNumber(std::string_view key, float value);
void Delete(std::string_view key);
void DeleteAll();

// Puts all changes on the disk while the game goes on. A crash at any moment leaves an old file or the new one, whole.
void Save();
// The same, and returns when they are there. The frame loop does so when the game is paused and when it ends.
void SaveNow();
// Forgets what was not saved and reads the file again, as the next run will.
void Reload();

}  // namespace engine::preferences
