#pragma once

#include "engine/core/Math.h"

// The picture that the player looks at. Its size changes only between frames. Points on it are pixels from its bottom
// left corner.
namespace engine::screen {

int Width();
int Height();
float Density();  // dots per inch
Rect SafeArea();  // what no notch or rounded corner covers

// How long the display stays lit when nobody touches it, in seconds.
inline constexpr int kNeverSleep = -1;
inline constexpr int kSystemSleep = -2;
int SleepTimeout();
void SetSleepTimeout(int seconds);

// The side of whoever owns the picture.
void SetSize(int width, int height);
void SetDensity(float dotsPerInch);

}  // namespace engine::screen
