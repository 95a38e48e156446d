#pragma once

namespace toolkit {
class Panel;
}

// Moves a panel of the HUD behind the buttons and the description of what is selected or moved on the map, because they
// may cover the same area. Moves it back when nothing is selected. Call it whenever SelectionStore or BaseMoveStore has
// changed.
void PutBehindSelection(toolkit::Panel& panel);
