#pragma once

namespace WylGameplay {

class CombatMapContainer {};

}  // namespace WylGameplay
