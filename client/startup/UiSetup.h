#pragma once

namespace Hux {

// Makes what serves all screens: the stores, and an object that lives as long as the game, with the window manager, what
// gives keys and the focus to windows, what knows where the player is, and what knows of textures, atlases, label styles
// and colors. Windows can open from then on. False, and log lines, when the list of their layers is not as it must be.
bool SetUpWindows();

}  // namespace Hux
