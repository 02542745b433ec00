#include "features/events/rules/onboarding.h"

#include "base/text.h"

namespace events {

EventOnboarding::EventOnboarding(AnalyticsEventMeta meta, int totalSteps, std::uint32_t stored,
                                 StoreSteps store)
    : _meta(std::move(meta)),
      _totalSteps(totalSteps),
      _step(static_cast<std::uint16_t>(stored)),
      _slide(static_cast<std::uint16_t>(stored >> 16)),
      _store(std::move(store)) {}

void EventOnboarding::ChangeTutorialSlide(int index) {
  if (_step == TutorialStep && index >= _slide) StoreSlide(index);
}

void EventOnboarding::StoreSlide(int index) {
  _slide = static_cast<std::uint16_t>(index + 1);
  Report(base::Format("{0}.{1}", TutorialStep, _slide));
}

void EventOnboarding::Advance(int fromAtLeast, int to, std::string_view part) {
  if (_step < fromAtLeast || _step >= to) return;
  _step = static_cast<std::uint16_t>(to);
  Report(std::to_string(to).append(part));
}

void EventOnboarding::Report(std::string_view step) const {
  _store(_step | std::uint32_t{_slide} << 16);
  analytics::Onboarding(_meta, step, _totalSteps);
}

}  // namespace events
