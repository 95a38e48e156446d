#include "engine/platform/Preferences.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <variant>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"

namespace engine::preferences {
namespace {

// The file has a table for each kind, since a number alone does not tell which one it is. Fractions stand as text,
// which can also say "inf" and "nan".
constexpr const char* kTexts = "texts";
constexpr const char* kIntegers = "integers";
constexpr const char* kNumbers = "numbers";

using Value = std::variant<std::string, int, float>;

std::string FileName() { return directories::Persistent() + "/preferences.json"; }

struct Store {
  std::map<std::string, Value, std::less<>> values;
  bool isSaved = true;

  Store() {
    std::ifstream file(FileName(), std::ios::binary);
    if (!file) return;
    std::stringstream content;
    content << file.rdbuf();
    const auto [json, fault] = ReadJson(content.view());
    if (!fault.empty()) {
      log::Error("the preferences are lost, {} is kept as {}.broken: {}", FileName(), FileName(), fault);
      std::error_code ignored;
      std::filesystem::rename(FileName(), FileName() + ".broken", ignored);
    }
    for (const auto& [key, value] : json[kTexts].Members()) values.emplace(key, std::string(value.Text()));
    for (const auto& [key, value] : json[kIntegers].Members()) values.emplace(key, static_cast<int>(value.Integer()));
    for (const auto& [key, value] : json[kNumbers].Members()) {
      values.emplace(key, std::strtof(std::string(value.Text()).c_str(), nullptr));
    }
  }

  std::string ToText() const {
    Json texts = Json::Table(), integers = Json::Table(), numbers = Json::Table();
    for (const auto& [key, value] : values) {
      if (const auto* text = std::get_if<std::string>(&value)) texts.Set(key, *text);
      if (const auto* integer = std::get_if<int>(&value)) integers.Set(key, *integer);
      if (const auto* number = std::get_if<float>(&value)) numbers.Set(key, fmt::to_string(*number));
    }
    return Json::Table({{kTexts, texts}, {kIntegers, integers}, {kNumbers, numbers}}).ToText();
  }
};

std::optional<Store> loaded;

Store& TheStore() { return loaded ? *loaded : loaded.emplace(); }

template <class T>
T Get(std::string_view key, T otherwise) {
  const auto& values = TheStore().values;
  const auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

void Set(std::string_view key, Value value) {
  Store& store = TheStore();
  const auto [place, isNew] = store.values.try_emplace(std::string(key));
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  store.isSaved = false;
}

// True when all of `text` is on the disk.
bool WriteWhole(const std::string& name, std::string_view text) {
  const int file = open(name.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file < 0) return false;
  bool isGood = true;
  while (isGood && !text.empty()) {
    const ssize_t written = write(file, text.data(), text.size());
    if (written > 0) text.remove_prefix(static_cast<std::size_t>(written));
    isGood = written > 0 || errno == EINTR;
  }
  isGood = isGood && fsync(file) == 0;
  return close(file) == 0 && isGood;
}

}  // namespace

std::string Text(std::string_view key, std::string_view otherwise) { return Get(key, std::string(otherwise)); }
int Integer(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Number(std::string_view key, float otherwise) { return Get(key, otherwise); }
bool Has(std::string_view key) { return TheStore().values.contains(key); }

void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void SetInteger(std::string_view key, int value) { Set(key, value); }
void SetNumber(std::string_view key, float value) { Set(key, value); }

void Delete(std::string_view key) {
  Store& store = TheStore();
  const auto found = store.values.find(key);
  if (found == store.values.end()) return;
  store.values.erase(found);
  store.isSaved = false;
}

void DeleteAll() {
  TheStore().values.clear();
  TheStore().isSaved = false;
}

void Save() {
  Store& store = TheStore();
  if (store.isSaved) return;
  const std::string name = FileName(), fresh = name + ".new";
  store.isSaved = WriteWhole(fresh, store.ToText()) && std::rename(fresh.c_str(), name.c_str()) == 0;
  if (!store.isSaved)
    log::Error("the preferences cannot be saved as {}: {}", name, std::generic_category().message(errno));
}

void Reload() { loaded.emplace(); }

}  // namespace engine::preferences
