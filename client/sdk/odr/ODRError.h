#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace Hux::Zentro {

enum class ODRError {
  None = 0,
  InsufficientSpace = 1,
  ExceededMaxRetries = 2,
  InvalidUrl = 3,
  InvalidDownloadDirectory = 4,
  FailedToDownload = 5,
};

// An error with on-demand content.
struct ODRErrorDetails {
  virtual ~ODRErrorDetails() = default;
  ODRError _odrError = ODRError::None;

 protected:
  explicit ODRErrorDetails(ODRError error) : _odrError(error) {}
};

// An error that concerns all archives.
struct ODRAllWadsError : ODRErrorDetails {
  ODRAllWadsError(ODRError error, int numWads, std::int64_t allWadsSpace)
      : ODRErrorDetails(error), _numWads(numWads), _allWadsSpace(allWadsSpace) {}
  const int _numWads;
  const std::int64_t _allWadsSpace;  // total size in bytes
};

// An error that concerns one archive.
struct ODRWadError : ODRErrorDetails {
  ODRWadError(ODRError error, std::string url) : ODRErrorDetails(error), _wadFileUrl(std::move(url)) {}
  const std::string _wadFileUrl;
};

}  // namespace Hux::Zentro
