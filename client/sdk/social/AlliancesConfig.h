#pragma once

namespace Hux::Zentro {

struct AlliancesConfig {};

}  // namespace Hux::Zentro
