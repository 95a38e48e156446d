#include "engine/platform/Preferences.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>
#include <sstream>
#include <utility>
#include <variant>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "engine/platform/Directories.h"

namespace engine::preferences {
namespace {

// The file has a table for each type, since a number alone does not tell its type. Floats are stored as text, which can
// also be "inf" or "nan".
constexpr const char* kTexts = "texts";
constexpr const char* kIntegers = "integers";
constexpr const char* kNumbers = "numbers";

using Value = std::variant<std::string, int, float>;
using Values = std::map<std::string, Value, std::less<>>;

std::string FileName() { return directories::Persistent() + "/preferences.json"; }

struct Store {
  Values values;
  bool isSaved = true;

  Store() {
    std::ifstream file(FileName(), std::ios::binary);
    if (!file) return;
    std::stringstream content;
    content << file.rdbuf();
    const auto [json, fault] = ReadJson(content.view());
    if (!fault.empty()) {
      log::Error("the preferences are damaged and were reset; {} is kept as {}.broken: {}", FileName(), FileName(),
                 fault);
      std::error_code ignored;
      std::filesystem::rename(FileName(), FileName() + ".broken", ignored);
    }
    // Values of the wrong type or size count as absent.
    for (const auto& [key, value] : json[kTexts].Members()) {
      if (value.IsText()) values.emplace(key, std::string(value.Text()));
    }
    for (const auto& [key, value] : json[kIntegers].Members()) {
      const bool isInteger = value.GetKind() == Json::Kind::Integer && std::in_range<int>(value.Integer());
      if (isInteger) values.emplace(key, static_cast<int>(value.Integer()));
    }
    for (const auto& [key, value] : json[kNumbers].Members()) {
      const std::string text(value.Text());
      char* end = nullptr;
      const float number = std::strtof(text.c_str(), &end);
      if (!text.empty() && *end == '\0') values.emplace(key, number);
    }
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
  const auto [entry, isNew] = store.values.try_emplace(std::string(key));
  if (!isNew && entry->second == value) return;
  entry->second = std::move(value);
  store.isSaved = false;
}

std::string ToText(const Values& values) {
  Json texts = Json::Table(), integers = Json::Table(), numbers = Json::Table();
  for (const auto& [key, value] : values) {
    if (const auto* text = std::get_if<std::string>(&value)) texts.Set(key, *text);
    if (const auto* integer = std::get_if<int>(&value)) integers.Set(key, *integer);
    if (const auto* number = std::get_if<float>(&value)) numbers.Set(key, fmt::to_string(*number));
  }
  return Json::Table({{kTexts, texts}, {kIntegers, integers}, {kNumbers, numbers}}).ToText();
}

// Returns true if all of `text` was written to the disk. Only the user may read the file.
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

// Writes copies of the store to the disk. While it writes one, only the latest of the newer copies waits.
class Writer {
 public:
  void Write(std::string file, Values values) {
    {
      std::lock_guard lock(mutex_);
      if (std::exchange(waiting_, Copy{std::move(file), std::move(values)})) return;  // a started thread will write it
    }
    StartThread("preferences", [this] { Finish(); }).detach();  // the workers may be busy for a long time
  }

  void Finish() {  // any thread may call it
    std::lock_guard inOrder(writing_);
    std::optional<Copy> copy;
    {
      std::lock_guard lock(mutex_);
      copy.swap(waiting_);
    }
    if (!copy) return;
    const std::string fresh = copy->file + ".new";
    hasFailed_ = !WriteWhole(fresh, ToText(copy->values)) || std::rename(fresh.c_str(), copy->file.c_str()) != 0;
    if (hasFailed_)
      log::Error("the preferences cannot be saved as {}: {}", copy->file, std::generic_category().message(errno));
  }

  bool HasFailed() const { return hasFailed_; }

 private:
  struct Copy {
    std::string file;
    Values values;
  };
  std::mutex writing_;  // held while the disk is busy
  std::mutex mutex_;    // protects `waiting_`
  std::optional<Copy> waiting_;
  std::atomic<bool> hasFailed_ = false;
};

Writer& TheWriter() {
  static Writer& writer = *new Writer;  // never destroyed: threads may still use it while the process exits
  return writer;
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
  if (store.isSaved && !TheWriter().HasFailed()) return;
  store.isSaved = true;
  TheWriter().Write(FileName(), store.values);
}

void SaveNow() {
  Save();
  TheWriter().Finish();
}

void Reload() {
  TheWriter().Finish();
  loaded.emplace();
}

}  // namespace engine::preferences
