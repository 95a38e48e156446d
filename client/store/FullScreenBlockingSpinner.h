#pragma once

// Actions: a purchase begins or ends. In between, all input is blocked.
struct FullScreenBlockingSpinnerBegin {};
struct FullScreenBlockingSpinnerEnd {};
