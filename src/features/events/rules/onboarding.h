// Follows a player's first steps with an event, and reports each once.
#pragma once

#include "features/events/analytics.h"

namespace events {

// As it is stored: one number, with the slide in its upper half.
struct OnboardingSteps {
  std::uint16_t GeneralStep = 0;
  std::uint16_t TutorialStep = 0;  // the furthest slide, from 1

  static OnboardingSteps FromValue(std::uint32_t value) {
    return {static_cast<std::uint16_t>(value), static_cast<std::uint16_t>(value >> 16)};
  }
  std::uint32_t Value() const { return GeneralStep | std::uint32_t{TutorialStep} << 16; }
};

class CommonEventOnboardingController {
 public:
  CommonEventOnboardingController(AnalyticsEventMeta meta, std::uint32_t stored,
                                  std::function<void(std::uint32_t)> store);

  void BannerClick();
  void OpenEventScreen();
  void OpenTutorial();
  void ChangeTutorialSlide(int index);  // from 0
  void LevelStarted();
  void LevelFinished();

 private:
  void Advance(int fromAtLeast, int to);
  void Report(const std::string& step) const;

  AnalyticsEventMeta _meta;
  OnboardingSteps _steps;
  std::function<void(std::uint32_t)> _store;
};

}  // namespace events
