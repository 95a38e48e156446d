#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace engine {
class WebRequest;
}

namespace Hux::FileSystem {

enum class Error { None, NotInitialized, PathFailed, NoSpace, DataDownloadFailed, Missing, Unknown };

// Finds the files that the client loads, by path, such as "packs.txt", or by URL, such as "odr://maps/toc.txt". Asks
// the driver for the URL's scheme first, then the drivers in the search list: packs, plain files, archives, on-demand
// content. Main thread.
class Manager {
 public:
  static Manager& Instance();
  Manager();
  ~Manager();
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  void AddDriver(std::unique_ptr<Driver> driver);                // ignored if the name is taken
  void AddSearchPath(std::string_view name, SearchOrder order);  // adds a driver to the search list
  Driver* GetDriver(std::string_view name) const;                // null if there is none
  template <class T>
  T* GetDriver() const {
    for (const auto& driver : _drivers) {
      if (T* found = dynamic_cast<T*>(driver.get())) return found;
    }
    return nullptr;
  }

  // Returns the driver that has the file, and the URL to load it from; null and an empty URL if there is none.
  Driver* Find(const std::string& filename, std::string& url, FindOptions options = FindOptions::None);
  // Returns the driver that has the file. For each driver that was asked, calls back with whether it has the file.
  Driver* PrepFind(const std::string& filename, FindOptions options, const Action<bool>& callback);
  std::string GetUrl(const std::string& filename, FindOptions options = FindOptions::None);  // uses forward slashes
  void PrepUrl(const std::string& filename, FindOptions options, const Action<bool>& callback);
  std::shared_ptr<engine::WebRequest> GetWWW(const std::string& filename, FindOptions options = FindOptions::None);

  static std::string StripScheme(const std::string& filename);  // returns the path of a URL; plain paths stay the same

  Action<Error> OnFatalError;  // called when the game can't start or continue
  static void FatalError(Error err) { Instance().Fail(err); }
  template <class... Args>
  static void Log(std::string_view /*fmt*/, const Args&...) {}  // does nothing in the client

 private:
  Driver* FindFirst(const std::string& filename, FindOptions options, const auto& hasFile);
  void Fail(Error err) const;

  std::vector<std::unique_ptr<Driver>> _drivers;
  std::vector<Driver*> _search;
};

}  // namespace Hux::FileSystem
