// Tracks a player's first steps in an event, such as the first tap on its banner. Each step is saved and
// reported to analytics once.
#pragma once

#include <functional>

#include "features/events/analytics.h"

namespace events {

class EventOnboarding {
 public:
  using StoreSteps = std::function<void(std::uint32_t)>;
  EventOnboarding(AnalyticsEventMeta meta, int totalSteps, std::uint32_t storedSteps, StoreSteps storeSteps);

  // Records and reports that the player has seen tutorial page `pageIndex` (0-based). Does nothing if the
  // player has already seen this page or a later one, or if the player's current step isn't TutorialStep.
  void ChangeTutorialSlide(int pageIndex);

 protected:
  // These numbers are saved and sent to analytics.
  static constexpr int AnyStep = 0, BannerStep = 1, ScreenStep = 2, TutorialStep = 3, PlayStep = 4,
                       LevelWonStep = 5, ReturnStep = 6;
  // Does nothing before `requiredStep`, or if `newStep` was already reached.
  void AdvanceTo(int requiredStep, int newStep, std::string_view suffix = {});
  void SaveSlide(int pageIndex);

 private:
  void SaveAndReport(std::string_view step) const;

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
      : EventOnboarding(std::move(meta), ReturnStep, storedSteps, std::move(storeSteps)) {}

  void BannerClick() { AdvanceTo(AnyStep, BannerStep); }
  void OpenEventScreen() {
    AdvanceTo(BannerStep, ScreenStep);
    AdvanceTo(LevelWonStep, ReturnStep);
  }
  void OpenTutorial() { AdvanceTo(ScreenStep, TutorialStep); }
  void LevelStarted() { AdvanceTo(AnyStep, PlayStep); }
  void LevelFinished() { AdvanceTo(AnyStep, LevelWonStep); }
  static bool WasLevelFinished(std::uint32_t storedSteps) {
    return static_cast<std::uint16_t>(storedSteps) >= LevelWonStep;
  }
};

class ContestOnboarding : public EventOnboarding {
 public:
  using EventOnboarding::EventOnboarding;

  void BannerClick() { AdvanceTo(AnyStep, BannerStep, "a"); }
  void WidgetClick() { AdvanceTo(AnyStep, BannerStep, "b"); }
  void OpenEventScreen() { AdvanceTo(BannerStep, ScreenStep); }
  void OpenTutorial() { AdvanceTo(ScreenStep, TutorialStep); }
  void ClickPlay() { AdvanceTo(ScreenStep, PlayStep); }  // the tutorial step may be skipped
};

}  // namespace events
