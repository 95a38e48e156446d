#pragma once

#include <string>

struct SacredSiteEnded {  // nobody can fight for it any more
  std::string eid;
};
