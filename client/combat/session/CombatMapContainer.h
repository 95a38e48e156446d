#pragma once

namespace WylGameplay {

// An empty marker type.
class CombatMapContainer {};

}  // namespace WylGameplay
