#include "standins/backend/State.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <system_error>

#include "engine/core/AtomicFile.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

using engine::Json;

// Each change consists of a line for each changed part, with its name and its JSON, and an empty line at the end. A
// change without the empty line is incomplete, and ignored.
constexpr std::string_view kFile = "state.log", kBrokenFile = "state.log.broken";

// The first line of the file names the version of its format. Raise the version if older versions of the game would
// misread the file. Files without this line have version 1.
constexpr std::string_view kFormatPart = "form";
constexpr int kFormatVersion = 1;

// The part that holds the time of the last change, so that the time never goes back, even after a restart.
constexpr std::string_view kTimePart = "time";

// Whether the line is damaged. The state is written without control characters, but a power failure can leave null
// bytes in the file.
bool HasControlCharacters(std::string_view line) {
  return std::ranges::any_of(line, [](char character) { return character >= 0 && character < ' '; });
}

template <class Clock>
std::int64_t Microseconds() {
  return std::chrono::duration_cast<std::chrono::microseconds>(Clock::now().time_since_epoch()).count();
}

int Open(const std::filesystem::path& path, int flags) {
  const int file = open(path.c_str(), flags | O_CLOEXEC, 0644);
  if (file < 0) throw std::system_error(errno, std::generic_category(), path.string());
  return file;
}

// Keeps other users of the computer from reading the file: it contains private chats, and identifiers that are enough
// to sign in.
void MakePrivate(const std::filesystem::path& path) {
  using std::filesystem::perms;
  std::error_code ignored;
  std::filesystem::permissions(path, perms::owner_read | perms::owner_write, ignored);
}

bool IsEmpty(const Json& tree) { return tree.IsNull() || ((tree.IsTable() || tree.IsList()) && tree.Size() == 0); }

}  // namespace

State::State(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (folder_.empty()) return;
  std::filesystem::create_directories(folder_);
  lock_ = Open(folder_ / "state.lock", O_RDWR | O_CREAT);
  if (flock(lock_, LOCK_EX | LOCK_NB) != 0) {
    close(lock_);
    throw std::system_error(std::make_error_code(std::errc::device_or_resource_busy), folder_.string());
  }
  Read();
}

State::~State() {
  if (file_ >= 0) close(file_);
  if (lock_ >= 0) close(lock_);
}

void State::Read() {
  if (std::filesystem::exists(folder_ / kFile)) {
    const engine::Bytes bytes = engine::ReadFile(folder_ / kFile);
    std::vector<std::pair<std::string_view, std::string_view>> change;
    bool hasChange = false, isDamaged = false;
    for (std::string_view rest = engine::AsText(bytes); rest.find('\n') != std::string_view::npos;) {
      std::string_view line = engine::TakeUntil('\n', rest);
      if (HasControlCharacters(line)) {
        isDamaged = true;
        continue;
      }
      if (!line.empty()) {
        const std::string_view name = engine::TakeUntil(' ', line);
        change.emplace_back(name, line);
        continue;
      }
      for (const auto& [name, text] : change) parts_[std::string(name)].text = text;
      change.clear();
      hasChange = true;
    }
    const auto formatPart = parts_.extract(std::string(kFormatPart));
    if (!formatPart.empty() && engine::ReadJson(formatPart.mapped().text).value["version"].Integer() > kFormatVersion) {
      throw std::runtime_error(
          fmt::format("The data in {} was saved by a newer version of the game. Start that version, or choose another "
                      "folder: --data FOLDER",
                      folder_.string()));
    }
    if (isDamaged || !hasChange) BackUpDamaged(bytes);  // a valid file contains at least one change
  }
  for (const auto& file : std::filesystem::directory_iterator(folder_)) {
    if (file.path().extension() != ".json") continue;
    const engine::ParsedJson json = engine::ReadJson(engine::AsText(engine::ReadFile(file.path())));
    if (json.value.IsNull()) throw std::runtime_error(fmt::format("{}: {}", file.path().string(), json.error));
    parts_[file.path().stem()].text = json.value.ToText();
    importedFiles_.push_back(file.path());
  }
  std::erase_if(parts_, [](const auto& part) { return part.second.text.empty(); });
  if (const Part* time = engine::FindByKey(parts_, kTimePart)) {
    lastId_ = engine::TextToInteger<std::int64_t>(time->text).value_or(0);
    ahead_ = lastId_ - Microseconds<std::chrono::steady_clock>();
  }
}

// Copies a damaged file, because the first change will replace it. A file without any text is not worth a copy, and
// must not replace an earlier one.
void State::BackUpDamaged(engine::BytesView bytes) const {
  const bool hasText = std::ranges::any_of(bytes, [](std::uint8_t character) { return character > ' '; });
  if (hasText) {
    engine::AtomicFile copy(folder_ / kBrokenFile);
    copy.Write(bytes);
    copy.Sync();
    copy.Close();
    MakePrivate(folder_ / kBrokenFile);
  }
  engine::log::Error("{} is damaged. The game continues with what could be read{}", (folder_ / kFile).string(),
                     hasText ? fmt::format("; the damaged file is kept as {}", kBrokenFile) : "");
}

Json& State::operator[](std::string_view name) {
  auto found = parts_.find(name);
  if (found == parts_.end()) {
    const bool isValid =
        !name.empty() && std::ranges::all_of(name, [](char character) { return character < 0 || character > ' '; });
    if (!isValid) throw std::invalid_argument(fmt::format("\"{}\" is not a valid name for a part of the state", name));
    found = parts_.emplace(name, Part()).first;
  }
  Part& part = found->second;
  if (!part.isOpen) {
    Parse(*found);
    part.isOpen = true;
    open_.push_back(&*found);
  }
  // Also replaces the null of an emptied part: callers change parts through copies, and changes to a copy of null are
  // lost.
  if (part.tree.IsNull()) part.tree = Json::Table();
  return part.tree;
}

void State::Parse(Parts::value_type& entry) {
  auto& [name, part] = entry;
  if (part.isOpen || part.isDamaged || part.text.empty() || !part.tree.IsNull()) return;
  engine::ParsedJson json = engine::ReadJson(part.text);
  part.tree = std::move(json.value);
  part.isDamaged = part.tree.IsNull();
  if (part.isDamaged) engine::log::Error("\"{}\" in {} is damaged, and ignored: {}", name, kFile, json.error);
}

bool State::Exists(Parts::value_type& entry) {
  Parse(entry);
  return !IsEmpty(entry.second.tree);
}

bool State::Has(std::string_view name) {
  const auto found = parts_.find(name);
  return found != parts_.end() && Exists(*found);
}

std::vector<std::string> State::Names(std::string_view start, std::size_t maxCount) {
  std::vector<std::string> names;
  for (auto at = parts_.lower_bound(start); at != parts_.end() && at->first.starts_with(start); ++at) {
    if (names.size() == maxCount) break;
    if (Exists(*at)) names.push_back(at->first);
  }
  return names;
}

bool State::IsDamaged(std::string_view name) const {
  const Part* part = engine::FindByKey(parts_, name);
  return part && part->isDamaged;
}

std::int64_t State::Time() const {
  // Reads the system clock first, so that a pause between the two calls cannot increase `ahead_`.
  const std::int64_t machine = Microseconds<std::chrono::system_clock>();
  const std::int64_t steady = Microseconds<std::chrono::steady_clock>();
  const std::lock_guard lock(timeMutex_);
  ahead_ = std::max(ahead_, machine - steady);
  return steady + ahead_;
}

std::int64_t State::NewId() {
  lastId_ = std::max(lastId_ + 1, Time());
  return lastId_;
}

bool State::Commit(std::string_view extraName, const Json& extraPart) {
  std::vector<std::pair<Parts::value_type*, std::string>> changes;
  std::string lines;
  const auto compare = [&](Parts::value_type& part) {
    const Json& tree = part.second.tree;
    std::string text = IsEmpty(tree) ? std::string() : tree.ToText();
    if (text == part.second.text || (text.empty() && part.second.isDamaged)) return;
    lines += fmt::format("{} {}\n", part.first, text);
    changes.emplace_back(&part, std::move(text));
  };
  const auto add = [&](std::string_view name, const Json& tree) {
    (*this)[name] = tree;
    compare(*parts_.find(name));
  };
  for (Parts::value_type* part : open_) compare(*part);
  if (!changes.empty()) {
    if (!extraName.empty()) add(extraName, extraPart);
    add(kTimePart, NewId());
    Write(lines + "\n");
  }
  for (auto& [part, text] : changes) {
    part->second.text = std::move(text);
    part->second.isDamaged = false;
    part->second.tree = part->second.tree.DeepCopy();  // the tree may share branches with other parts
  }
  CloseParts();
  return !changes.empty();
}

void State::Rollback() {
  for (auto* part : open_) part->second.tree = {};
  CloseParts();
}

void State::CloseParts() {
  for (auto* part : std::exchange(open_, {})) {
    part->second.isOpen = false;
    if (part->second.text.empty()) parts_.erase(parts_.find(part->first));
  }
}

void State::Write(std::string_view lines) {
  if (folder_.empty()) return;
  if (file_ < 0) {
    Compact();
  } else if (size_ > maxSize_) {
    if (!engine::Guarded("rewriting the state file", [&] { Compact(); })) maxSize_ = 2 * size_;
  }
  for (std::size_t written = 0; written < lines.size();) {
    const ssize_t count =
        pwrite(file_, lines.data() + written, lines.size() - written, static_cast<off_t>(size_ + written));
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) {
      const int error = errno;
      // Removes the incomplete change, which would otherwise be read as a part of the next one.
      if (ftruncate(file_, static_cast<off_t>(size_)) != 0) close(std::exchange(file_, -1));
      throw std::system_error(error, std::generic_category(), "the state could not be saved");
    }
    written += static_cast<std::size_t>(count);
  }
  size_ += lines.size();
}

// Rewrites the file without outdated values.
void State::Compact() {
  constexpr std::size_t kMaxOutdated = 4 << 20;  // bytes by which even a small file may grow before the next rewrite
  const std::filesystem::path path = folder_ / kFile;
  engine::AtomicFile file(path);
  std::size_t size = 0;
  const auto write = [&](const std::string& line) {
    file.Write(engine::AsBytes(line));
    size += line.size();
  };
  write(fmt::format("{} {{\"version\":{}}}\n", kFormatPart, kFormatVersion));
  for (const auto& [name, part] : parts_) {
    if (!part.text.empty()) write(fmt::format("{} {}\n", name, part.text));
  }
  write("\n");
  file.Sync();
  file.Close();
  MakePrivate(path);
  for (const auto& imported : importedFiles_) std::filesystem::remove(imported);
  importedFiles_.clear();
  const int newFile = Open(path, O_WRONLY);
  if (file_ >= 0) close(file_);
  file_ = newFile;
  size_ = size;
  maxSize_ = 2 * size + kMaxOutdated;
}

}  // namespace standins
