/*
 * Two switches for the news, both off unless set.
 */
#pragma once

namespace Hux::Zentro {

struct MOTDConfig {
  bool UseSecureEndpoint = false, TemplatesWithStatus = false;
};

}  // namespace Hux::Zentro
