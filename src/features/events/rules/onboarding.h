// Records a player's first steps in an event, such as the first tap on its banner. Each step is saved and
// reported to analytics once. Some steps count only after an earlier one.
#pragma once

#include "features/events/analytics.h"

namespace events {

class EventOnboarding {
 public:
  using StoreSteps = std::function<void(std::uint32_t)>;
  EventOnboarding(AnalyticsEventMeta meta, int totalSteps, std::uint32_t stored, StoreSteps store);

  // Records and reports that the player has seen tutorial page `index` (0-based). Does nothing if the player
  // has already seen this page or a later one, or if the tutorial isn't the player's latest step.
  void ChangeTutorialSlide(int index);

 protected:
  static constexpr int TutorialStep = 3;
  void Advance(int fromAtLeast, int to, std::string_view part = {});
  void StoreSlide(int index);

 private:
  void Report(std::string_view step) const;

  AnalyticsEventMeta _meta;
  int _totalSteps;
  // `_step` and `_slide` are saved in one number, with `_slide` in the upper half.
  std::uint16_t _step = 0;
  std::uint16_t _slide = 0;  // furthest tutorial page seen so far, 1-based; 0 if none
  StoreSteps _store;
};

class CommonEventOnboardingController final : public EventOnboarding {
 public:
  CommonEventOnboardingController(AnalyticsEventMeta meta, std::uint32_t stored, StoreSteps store)
      : EventOnboarding(std::move(meta), 6, stored, std::move(store)) {}

  void BannerClick() { Advance(0, 1); }
  void OpenEventScreen() {
    Advance(1, 2);
    Advance(FinishedStep, 6);  // the screen is opened again after the first level
  }
  void OpenTutorial() { Advance(2, TutorialStep); }
  void LevelStarted() { Advance(0, 4); }
  void LevelFinished() { Advance(0, FinishedStep); }
  static bool WasLevelFinished(std::uint32_t stored) {
    return static_cast<std::uint16_t>(stored) >= FinishedStep;
  }

 private:
  static constexpr int FinishedStep = 5;
};

class ContestOnboarding : public EventOnboarding {
 public:
  using EventOnboarding::EventOnboarding;

  void BannerClick() { Advance(0, 1, "a"); }
  void WidgetClick() { Advance(0, 1, "b"); }
  void OpenEventScreen() { Advance(1, 2); }
  void OpenTutorial() { Advance(2, TutorialStep); }
  void ClickPlay() { Advance(2, 4); }  // the tutorial step may be skipped
};

}  // namespace events
