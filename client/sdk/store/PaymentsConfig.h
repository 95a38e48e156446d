#pragma once

namespace Hux::Zentro {

struct PaymentsConfig {};

}  // namespace Hux::Zentro
