#include "features/events/rules/onboarding.h"

#include "base/text.h"

namespace events {

namespace {
enum OnboardingStep {
  NoStep,
  BannerClicked,
  ScreenOpened,
  TutorialOpened,
  LevelBegun,
  LevelWon,
  ScreenOpenedAgain
};
}

CommonEventOnboardingController::CommonEventOnboardingController(AnalyticsEventMeta meta,
                                                                 std::uint32_t stored,
                                                                 std::function<void(std::uint32_t)> store)
    : _meta(std::move(meta)), _steps(OnboardingSteps::FromValue(stored)), _store(std::move(store)) {}

void CommonEventOnboardingController::BannerClick() {
  Advance(NoStep, BannerClicked);
}

void CommonEventOnboardingController::OpenEventScreen() {
  Advance(BannerClicked, ScreenOpened);
  Advance(LevelWon, ScreenOpenedAgain);
}

void CommonEventOnboardingController::OpenTutorial() {
  Advance(ScreenOpened, TutorialOpened);
}

void CommonEventOnboardingController::ChangeTutorialSlide(int index) {
  if (_steps.GeneralStep != TutorialOpened || _steps.TutorialStep > index) return;
  _steps.TutorialStep = static_cast<std::uint16_t>(index + 1);
  Report(base::Format("{0}.{1}", _steps.GeneralStep, _steps.TutorialStep));
}

void CommonEventOnboardingController::LevelStarted() {
  Advance(NoStep, LevelBegun);
}

void CommonEventOnboardingController::LevelFinished() {
  Advance(NoStep, LevelWon);
}

void CommonEventOnboardingController::Advance(int fromAtLeast, int to) {
  if (_steps.GeneralStep < fromAtLeast || _steps.GeneralStep >= to) return;
  _steps.GeneralStep = static_cast<std::uint16_t>(to);
  Report(std::to_string(to));
}

void CommonEventOnboardingController::Report(const std::string& step) const {
  _store(_steps.Value());
  analytics::Onboarding(_meta, step, ScreenOpenedAgain);
}

}  // namespace events
