#pragma once

namespace toolkit {
class Panel;
}

// While something is selected on the map, or the base is being moved, its buttons and its description may cover the
// same area as a part of the HUD. They belong to a lower layer of windows, so this moves the panel of that part behind
// the layer, and back afterwards. Call it whenever SelectionStore or BaseMoveStore has changed.
void PutBehindSelection(toolkit::Panel& panel);
