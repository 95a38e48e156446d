#pragma once

class CostButton;

// Shows the name of a good below its card. Leave 44 units of free space below the card.
void ShowGoodName(CostButton& good);
