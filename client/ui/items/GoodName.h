#pragma once

class CostButton;

// Writes the name of a good below its card, which needs 44 units of free space there.
void ShowGoodName(CostButton& good);
