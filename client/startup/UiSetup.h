#pragma once

namespace Hux {

// Creates what all screens need: the stores, and an object that lives as long as the game and has the window manager,
// the input focus, the tracking of views, and the managers of textures, atlases, label styles and colors. Windows can
// be opened afterwards. Returns false, and logs errors, if the window layers aren't configured correctly.
bool SetUpWindows();

}  // namespace Hux
