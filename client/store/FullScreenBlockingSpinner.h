#pragma once

// Actions: block all input during a purchase.
struct FullScreenBlockingSpinnerBegin {};
struct FullScreenBlockingSpinnerEnd {};
