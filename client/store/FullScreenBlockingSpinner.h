#pragma once

// Actions: around a purchase nothing can be touched.
struct FullScreenBlockingSpinnerBegin {};
struct FullScreenBlockingSpinnerEnd {};
