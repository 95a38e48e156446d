#pragma once

#include <string>

struct SacredSiteEnded {  // nobody can fight for the site anymore
  std::string eid;
};
