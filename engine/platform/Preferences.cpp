#include "engine/platform/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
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

#include "engine/core/Find.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "engine/platform/Directories.h"

namespace engine::preferences {
namespace {

// The file has a table for each type, because a JSON number does not tell whether it was an integer or a float. Floats
// are stored as strings, which can also be "inf" or "nan".
constexpr const char* kTexts = "texts";
constexpr const char* kIntegers = "integers";
constexpr const char* kNumbers = "numbers";

using Value = std::variant<std::string, int, float>;
using Values = std::map<std::string, Value, std::less<>>;

std::string FileName() { return directories::Persistent() + "/preferences.json"; }

// Returns nothing if the file is missing or damaged.
std::optional<Values> Read(const std::string& name) {
  std::ifstream file(name, std::ios::binary);
  if (!file) return std::nullopt;
  std::stringstream content;
  content << file.rdbuf();
  const auto [json, error] = ReadJson(content.view());
  if (!error.empty()) {
    log::Error("the preferences are damaged; {} is kept as {}.broken: {}", name, name, error);
    std::error_code ignored;
    std::filesystem::rename(name, name + ".broken", ignored);
    return std::nullopt;
  }
  Values values;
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
  return values;
}

// What has changed since the last save. Only this is saved, because another instance of the game may have changed other
// values in the same file.
struct Changes {
  bool areAllDeleted = false;                                           // all values were deleted before these changes
  std::map<std::string, std::optional<Value>, std::less<>> byKey = {};  // without a value: deleted

  bool IsEmpty() const { return !areAllDeleted && byKey.empty(); }
  void Add(Changes newChanges) {
    if (newChanges.areAllDeleted) *this = {.areAllDeleted = true};
    for (auto& [key, value] : newChanges.byKey) byKey.insert_or_assign(key, std::move(value));
  }
  void ApplyTo(Values& values) const {
    for (const auto& [key, value] : byKey) {
      if (value) {
        values.insert_or_assign(key, *value);
      } else {
        values.erase(key);
      }
    }
  }
};

struct Store {
  Values values = Read(FileName()).value_or(Values());
  Changes changes;
};

std::optional<Store> loadedStore;

Store& TheStore() { return loadedStore ? *loadedStore : loadedStore.emplace(); }

template <class T>
T Get(std::string_view key, T defaultValue) {
  const T* value = std::get_if<T>(FindByKey(TheStore().values, key));
  return value ? *value : defaultValue;
}

void Set(std::string_view key, Value value) {
  Store& store = TheStore();
  const auto [entry, isNew] = store.values.try_emplace(std::string(key));
  if (!isNew && entry->second == value) return;
  entry->second = value;
  store.changes.byKey.insert_or_assign(std::string(key), std::move(value));
}

std::string ToText(const Values& values) {
  Json texts = Json::Table();
  Json integers = Json::Table();
  Json numbers = Json::Table();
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
  bool hasSucceeded = true;
  while (hasSucceeded && !text.empty()) {
    const ssize_t written = write(file, text.data(), text.size());
    if (written > 0) text.remove_prefix(static_cast<std::size_t>(written));
    hasSucceeded = written > 0 || errno == EINTR;
  }
  hasSucceeded = hasSucceeded && fsync(file) == 0;
  return close(file) == 0 && hasSucceeded;
}

// Keeps other runs of the game from saving as long as it exists.
class SaveLock {
 public:
  explicit SaveLock(const std::string& name) : file_(open(name.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600)) {
    flock(file_, LOCK_EX);
  }
  ~SaveLock() { close(file_); }
  SaveLock(const SaveLock&) = delete;
  SaveLock& operator=(const SaveLock&) = delete;

 private:
  const int file_;
};

// Saves changes to the disk on a thread of its own. Saves that are requested in the meantime are combined: only the
// latest copy of the values waits, with all changes since.
class Writer {
 public:
  void Write(std::string file, Values values, Changes changes) {
    {
      std::lock_guard lock(mutex_);
      unsaved_.Add(std::move(changes));
      const bool isThreadStarted = waiting_.has_value();  // that thread will write the new copy
      waiting_ = Copy{std::move(file), std::move(values)};
      if (isThreadStarted) return;
    }
    StartThread("preferences", [this] { Finish(); }).detach();  // the workers may be busy for a long time
  }

  void Finish() {  // any thread may call it
    std::lock_guard diskLock(diskMutex_);
    std::optional<Copy> copy;
    Changes changes;
    {
      std::lock_guard lock(mutex_);
      copy.swap(waiting_);
      if (!copy) return;
      changes = std::exchange(unsaved_, {});
    }
    const SaveLock saveLock(copy->file + ".lock");
    std::optional<Values> values = changes.areAllDeleted ? std::nullopt : Read(copy->file);
    if (values) {
      changes.ApplyTo(*values);
    } else {
      values = std::move(copy->values);
    }
    const std::string newFile = copy->file + ".new";
    hasFailed_ = !WriteWhole(newFile, ToText(*values)) || std::rename(newFile.c_str(), copy->file.c_str()) != 0;
    if (!hasFailed_) return;
    log::Error("the preferences cannot be saved as {}: {}", copy->file, std::generic_category().message(errno));
    std::lock_guard lock(mutex_);
    changes.Add(std::exchange(unsaved_, {}));
    unsaved_ = std::move(changes);  // for the next save
  }

  void Forget() {  // drops the changes of a failed save
    std::lock_guard lock(mutex_);
    unsaved_ = {};
  }

  bool HasFailed() const { return hasFailed_; }

 private:
  struct Copy {
    std::string file;
    Values values;
  };
  std::mutex diskMutex_;  // held while the disk is busy
  std::mutex mutex_;      // guards `waiting_` and `unsaved_`
  std::optional<Copy> waiting_;
  Changes unsaved_;  // changes in `waiting_`, and of failed saves
  std::atomic<bool> hasFailed_ = false;
};

Writer& TheWriter() {
  static NeverDestroyed<Writer> writer;
  return *writer;
}

}  // namespace

std::string Text(std::string_view key, std::string_view defaultValue) { return Get(key, std::string(defaultValue)); }
int Integer(std::string_view key, int defaultValue) { return Get(key, defaultValue); }
float Number(std::string_view key, float defaultValue) { return Get(key, defaultValue); }
bool Has(std::string_view key) { return TheStore().values.contains(key); }

void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void SetInteger(std::string_view key, int value) { Set(key, value); }
void SetNumber(std::string_view key, float value) { Set(key, value); }

void Delete(std::string_view key) {
  Store& store = TheStore();
  const auto found = store.values.find(key);
  if (found == store.values.end()) return;
  store.values.erase(found);
  store.changes.byKey.insert_or_assign(std::string(key), std::nullopt);
}

void DeleteAll() {
  TheStore().values.clear();
  TheStore().changes = {.areAllDeleted = true};
}

void Save() {
  Store& store = TheStore();
  if (store.changes.IsEmpty() && !TheWriter().HasFailed()) return;
  TheWriter().Write(FileName(), store.values, std::exchange(store.changes, {}));
}

void SaveNow() {
  Save();
  TheWriter().Finish();
}

void Reload() {
  TheWriter().Finish();
  TheWriter().Forget();
  loadedStore.emplace();
}

}  // namespace engine::preferences
