// A loading screen that only flashes looks like a fault, and one that is still coming in can't be left.
#pragma once

#include <algorithm>

#include "core/scene/frames.h"
#include "core/schedule/moments.h"
#include "features/events/terms.h"

namespace events {

inline void AfterLeastLoadingTime(core::UtcTime shownAt, Action then) {
  constexpr double LeastSeconds = 1;
  const double left = std::clamp(LeastSeconds - (core::UtcNow() - shownAt).TotalSeconds(), 0.0, LeastSeconds);
  core::InvokeAction(std::move(then), static_cast<float>(left));
}

}  // namespace events
