/*
 * Reads and writes options through SecurePrefs and tells listeners after each write. The mutex
 * guards only the list of listeners, not the stored values.
 */
#include "client/core/runtime/Options.h"

#include <mutex>

#include "client/core/data/SecurePrefs.h"
#include "engine/core/NotifyAll.h"

namespace Hux {
namespace {

std::mutex mutex;
Action<> SettingsChanged;

void NotifySettingsChanged() {
  std::unique_lock lock(mutex);
  // Listeners run from a copy, after unlocking, because one that adds or removes a listener would
  // otherwise lock the same mutex twice. A listener removed meanwhile on another thread may still
  // be called once.
  const Action<> listeners = SettingsChanged;
  lock.unlock();
  engine::NotifyAll("Options.SettingsChanged", listeners);
}

}  // namespace

int Options::GetOption(std::string_view name, int def) { return SecurePrefs::GetInt(name, def); }
float Options::GetOption(std::string_view name, float def) { return SecurePrefs::GetFloat(name, def); }

void Options::SetOption(std::string_view name, int value) {
  SecurePrefs::SetInt(name, value);
  // Comes after the write, so that listeners read the new value.
  NotifySettingsChanged();
}

void Options::SetOption(std::string_view name, float value) {
  SecurePrefs::SetFloat(name, value);
  NotifySettingsChanged();
}

void Options::AddSettingsChanged(const Action<>& listener) {
  std::lock_guard lock(mutex);
  SettingsChanged += listener;
}

void Options::RemoveSettingsChanged(const Action<>& listener) {
  std::lock_guard lock(mutex);
  SettingsChanged -= listener;
}

}  // namespace Hux
