#pragma once

// The picture that the player sees. Its size changes only between frames. Points are in pixels from its bottom left
// corner.
namespace engine::screen {

int Width();
int Height();
float Density();  // dots per inch

inline constexpr int kNeverSleep = -1;
inline constexpr int kSystemSleep = -2;  // the system decides
int SleepTimeout();                      // seconds without a touch until the display turns off; or a constant above
void SetSleepTimeout(int seconds);

// ---- For the code that provides the picture, such as the window
void SetSize(int width, int height);
void SetDensity(float dotsPerInch);

}  // namespace engine::screen
