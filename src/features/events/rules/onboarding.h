// Records a player's first steps in an event, such as the first tap on its banner. Each step is saved and
// reported to analytics once. Some steps count only after an earlier one.
#pragma once

#include "features/events/analytics.h"

namespace events {

class EventOnboarding {
 public:
  using StoreSteps = std::function<void(std::uint32_t)>;
  EventOnboarding(AnalyticsEventMeta meta, int totalSteps, std::uint32_t storedSteps, StoreSteps storeSteps);

  // Records and reports that the player has seen tutorial page `pageIndex` (0-based). Does nothing if the
  // player has already seen this page or a later one, or if the tutorial isn't the player's latest step.
  void ChangeTutorialSlide(int pageIndex);

 protected:
  static constexpr int TutorialStep = 3;
  void AdvanceTo(int requiredStep, int newStep, std::string_view suffix = {});
  void SaveSlide(int pageIndex);

 private:
  void ReportStep(std::string_view step) const;

  AnalyticsEventMeta _meta;
  int _totalSteps;
  // `_step` and `_slide` are saved in one number, with `_slide` in the upper half.
  std::uint16_t _step = 0;
  std::uint16_t _slide = 0;  // furthest tutorial page seen so far, 1-based; 0 if none
  StoreSteps _store;
};

class CommonEventOnboardingController final : public EventOnboarding {
 public:
  CommonEventOnboardingController(AnalyticsEventMeta meta, std::uint32_t storedSteps, StoreSteps storeSteps)
      : EventOnboarding(std::move(meta), 6, storedSteps, std::move(storeSteps)) {}

  void BannerClick() { AdvanceTo(0, 1); }
  void OpenEventScreen() {
    AdvanceTo(1, 2);
    AdvanceTo(FinishedStep, 6);  // the screen is opened again after the first level
  }
  void OpenTutorial() { AdvanceTo(2, TutorialStep); }
  void LevelStarted() { AdvanceTo(0, 4); }
  void LevelFinished() { AdvanceTo(0, FinishedStep); }
  static bool WasLevelFinished(std::uint32_t storedSteps) {
    return static_cast<std::uint16_t>(storedSteps) >= FinishedStep;
  }

 private:
  static constexpr int FinishedStep = 5;
};

class ContestOnboarding : public EventOnboarding {
 public:
  using EventOnboarding::EventOnboarding;

  void BannerClick() { AdvanceTo(0, 1, "a"); }
  void WidgetClick() { AdvanceTo(0, 1, "b"); }
  void OpenEventScreen() { AdvanceTo(1, 2); }
  void OpenTutorial() { AdvanceTo(2, TutorialStep); }
  void ClickPlay() { AdvanceTo(2, 4); }  // the tutorial step may be skipped
};

}  // namespace events
