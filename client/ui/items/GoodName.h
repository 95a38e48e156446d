#pragma once

class CostButton;

// Writes below a good how it is called, where there is room for 44 units more.
void ShowGoodName(CostButton& good);
