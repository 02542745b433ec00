// A player's first steps with a contest. Each is stored and reported once, and only when the one before it
// was made.
#pragma once

#include "features/events/rules/onboarding.h"

namespace events {

class EventInstance;

class ContestOnboarding {
 public:
  // `stored` is the number in the event's record, which `save` writes.
  ContestOnboarding(const EventInstance& event, int totalSteps, std::uint32_t& stored, Action save)
      : _event(event), _totalSteps(totalSteps), _stored(stored), _save(std::move(save)) {}

  void BannerClick() { Advance(0, 1, "a"); }
  void WidgetClick() { Advance(0, 1, "b"); }
  void OpenEventScreen() { Advance(1, 2); }
  void OpenTutorial() { Advance(2, TutorialStep); }
  void ChangeTutorialSlide(int index);  // from 0; only the furthest so far
  void ClickPlay() { Advance(2, 4); }   // with or without the tutorial

 protected:
  void StoreSlide(int index);

 private:
  static constexpr std::uint16_t TutorialStep = 3;
  void Advance(std::uint16_t fromAtLeast, std::uint16_t to, std::string_view part = {});
  void Store(OnboardingSteps steps, const std::string& reported);

  const EventInstance& _event;
  int _totalSteps;
  std::uint32_t& _stored;
  Action _save;
};

}  // namespace events
