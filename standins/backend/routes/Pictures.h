#pragma once

#include <string>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// The large pictures of commanders, offers, chests and letters, which clients download. Clients cache downloads
// permanently, so the version is a part of each picture's address and cache key.
struct Pictures : Service {
  void Load(Call& call) override;

  std::vector<std::string> names;  // "cmdr_tl_sahri.jpg"
  std::string version;             // changes whenever any of the pictures does
};

// Returns the address of the folder in which clients find the pictures, without a slash at its end.
std::string PicturesUrl(Call& call);

}  // namespace standins
