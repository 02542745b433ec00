/*
 * Moves a player forward through numbered steps, and saves and reports each advance. The
 * constructor unpacks the saved number and SaveAndReport packs it again: step 3 with slide 2 is
 * stored as 2 * 65536 + 3 = 131075.
 */
#include "features/events/rules/onboarding.h"

#include "base/text.h"

namespace events {

EventOnboarding::EventOnboarding(AnalyticsEventMeta meta, int totalSteps, std::uint32_t storedSteps,
                                 StoreSteps storeSteps)
    : _meta(std::move(meta)),
      _totalSteps(totalSteps),
      _step(static_cast<std::uint16_t>(storedSteps)),
      _slide(static_cast<std::uint16_t>(storedSteps >> 16)),
      _store(std::move(storeSteps)) {}

void EventOnboarding::ChangeTutorialSlide(int pageIndex) {
  // `_slide` is 1-based and `pageIndex` is 0-based. After page 0, `_slide` is 1, so page 1 passes
  // and page 0 doesn't.
  if (_step == TutorialStep && pageIndex >= _slide) SaveSlide(pageIndex);
}

void EventOnboarding::SaveSlide(int pageIndex) {
  _slide = static_cast<std::uint16_t>(pageIndex + 1);
  SaveAndReport(base::Format("{0}.{1}", TutorialStep, _slide));
}

void EventOnboarding::AdvanceTo(int requiredStep, int newStep, std::string_view suffix) {
  // Steps can be skipped: going to step 4 with required step 2 works from step 2 or 3.
  if (_step < requiredStep || _step >= newStep) return;
  _step = static_cast<std::uint16_t>(newStep);
  SaveAndReport(std::to_string(newStep).append(suffix));
}

void EventOnboarding::SaveAndReport(std::string_view step) const {
  _store(_step | std::uint32_t{_slide} << 16);
  analytics::Onboarding(_meta, step, _totalSteps);
}

}  // namespace events
