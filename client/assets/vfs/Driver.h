#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::FileSystem {

enum class FindOptions : std::uint32_t {
  None = 0,
  IgnoreCase = 1,  // applies only to packs
  IgnoreExt = 2,   // the name is given without its extension; applies only to packs
  Required = 4,    // the game cannot go on without the file
  NoExtract = 8,
};
constexpr FindOptions operator|(FindOptions a, FindOptions b) {
  return static_cast<FindOptions>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}

enum class SearchOrder { First, Last };  // before or after the existing entries

// One kind of storage, such as mounted packs or archives. The Manager asks it for files by name. Main thread.
class Driver {
 public:
  virtual ~Driver() = default;

  virtual std::string Name() const = 0;          // also the URL scheme for which this driver is asked first
  virtual bool Remote() const { return false; }  // whether files come over the network, where a retry may succeed

  // Returns whether the file exists. Sets `url` to the URL for an engine::WebRequest, or clears it.
  virtual bool Exists(const std::string& filename, std::string& url, FindOptions options) = 0;
  // Returns whether the file exists, after passing the result to the callback.
  virtual bool PrepExists(const std::string& filename, FindOptions options, const Action<bool>& callback);
};

}  // namespace Hux::FileSystem
