#pragma once

namespace Hux {

// Makes the object that lives as long as the game and serves all screens: the window manager, what gives the keys and the
// focus to windows, and what knows of textures, atlases, label styles and colors. Windows can open from then on.
void SetUpWindows();

}  // namespace Hux
