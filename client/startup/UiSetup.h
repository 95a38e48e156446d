#pragma once

namespace Hux {

// Makes the object that lives as long as the game and serves all screens: the window manager, what gives keys and the
// focus to windows, what knows where the player is, and what knows of textures, atlases, label styles and colors.
// Windows can open from then on.
void SetUpWindows();

}  // namespace Hux
