#pragma once

namespace WylGameplay {

// Not used.
class CombatMapContainer {};

}  // namespace WylGameplay
