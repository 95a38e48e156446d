/*
 * Stores the picture's size and density and the sleep timeout in plain variables, which start with
 * defaults; the setters only assign, without checks, notifications or locks.
 */
#include "engine/core/Screen.h"

namespace engine::screen {
namespace {

int width = 1334;
int height = 750;
float density = 96;
int sleepTimeout = kSystemSleep;

}  // namespace

int Width() { return width; }
int Height() { return height; }
float Density() { return density; }

int SleepTimeout() { return sleepTimeout; }
void SetSleepTimeout(int seconds) { sleepTimeout = seconds; }

void SetSize(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
}
void SetDensity(float dotsPerInch) { density = dotsPerInch; }

}  // namespace engine::screen
