/*
 * Answers lookups by asking drivers in turn until one has the file. Find and PrepFind share this
 * walk in FindFirst and differ only in the question they put to each driver; GetUrl, GetWWW and
 * PrepUrl build on them. The manager owns its drivers, and the search list points to them in the
 * order in which they are asked.
 */
#include "client/assets/vfs/Manager.h"

#include <algorithm>

#include "client/assets/vfs/FileDriver.h"
#include "client/assets/vfs/HttpDriver.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Flag.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

namespace Hux::FileSystem {
namespace {

// Returns an empty string if the name is not a URL.
std::string_view SchemeOf(std::string_view filename) {
  const std::size_t colon = filename.find(':');
  return colon != filename.npos && filename.substr(colon).starts_with("://") ? filename.substr(0, colon) : "";
}

}  // namespace

Manager& Manager::Instance() {
  static engine::NeverDestroyed<Manager> instance;
  return *instance;
}

Manager::Manager() {
  AddDriver(std::make_unique<HttpDriver>());
  AddDriver(std::make_unique<PackDriver>(*this));
  AddDriver(std::make_unique<FileDriver>());
  AddDriver(std::make_unique<ZipDriver>());
  AddDriver(std::make_unique<OdrDriver>());
  for (const char* name : {"pack", "file", "zip", "odr"}) AddSearchPath(name, SearchOrder::Last);
}

Manager::~Manager() = default;

void Manager::AddDriver(std::unique_ptr<Driver> driver) {
  // If the name is taken, the new driver is destroyed on return, so callers must not keep a
  // pointer to it.
  if (!GetDriver(driver->Name())) _drivers.push_back(std::move(driver));
}

void Manager::AddSearchPath(std::string_view name, SearchOrder order) {
  if (Driver* driver = GetDriver(name)) {
    // Doesn't look for duplicates: a driver that is added twice is asked twice.
    _search.insert(order == SearchOrder::First ? _search.begin() : _search.end(), driver);
  }
}

Driver* Manager::GetDriver(std::string_view name) const {
  return engine::FindIf(_drivers, [&](const auto& driver) { return driver->Name() == name; });
}

// A driver that is asked first for its scheme and doesn't have the file is asked again when its
// turn in the search list comes. A scheme without a driver isn't an error; the search list
// decides.
Driver* Manager::FindFirst(const std::string& filename, FindOptions options, const auto& hasFile) {
  const std::string_view scheme = SchemeOf(filename);
  Driver* driverOfScheme = scheme.empty() ? nullptr : GetDriver(scheme);
  if (driverOfScheme && hasFile(*driverOfScheme)) return driverOfScheme;
  for (Driver* driver : _search) {
    if (hasFile(*driver)) return driver;
  }
  // Reports the missing file only after every candidate has said no. The caller still gets null
  // afterwards.
  if (Flag::IsSet(options, FindOptions::Required)) Fail(Error::Missing);
  return nullptr;
}

Driver* Manager::Find(const std::string& filename, std::string& url, FindOptions options) {
  url.clear();
  return FindFirst(filename, options, [&](Driver& driver) { return driver.Exists(filename, url, options); });
}

// The callback can run several times: if the third driver has the file, it receives false, false,
// true.
Driver* Manager::PrepFind(const std::string& filename, FindOptions options, const Action<bool>& callback) {
  return FindFirst(filename, options, [&](Driver& driver) { return driver.PrepExists(filename, options, callback); });
}

std::string Manager::GetUrl(const std::string& filename, FindOptions options) {
  std::string url;
  Find(filename, url, options);
  std::ranges::replace(url, '\\', '/');
  return url;
}

void Manager::PrepUrl(const std::string& filename, FindOptions options, const Action<bool>& callback) {
  PrepFind(filename, options, callback);
}

std::shared_ptr<engine::WebRequest> Manager::GetWWW(const std::string& filename, FindOptions options) {
  const std::string url = GetUrl(filename, options);
  return url.empty() ? nullptr : engine::WebRequest::Send({.url = url});
}

std::string Manager::StripScheme(const std::string& filename) {
  return SchemeOf(filename).empty() ? filename : Uri(filename).Path();
}

void Manager::Fail(Error err) const {
  // Without a handler, the error has no effect here.
  if (OnFatalError) OnFatalError(err);
}

}  // namespace Hux::FileSystem
