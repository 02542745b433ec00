/*
 * Keeps one timer of the time since the last restart and compares it with the delay configured for
 * the difficulty. A caller asks IsInterstitialReady, may announce the advertisement with
 * GetInterAnimation, and then calls ShowInter, which reports back through a callback whether or
 * not an advertisement appeared. Pauses, lost focus and the advertisement itself are passed to the
 * timer as separate freeze factors.
 */
#include "features/countdown/game_inter_controller.h"

#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "features/countdown/screens/game_inter_animation.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/services/vard_app_controller.h"

namespace countdown {

using game::TimerFreezeFactors;
using platform::AdsPlacements;

namespace {
constexpr float DelayTimerTickPeriod = 1;  // seconds
}

game::IGameInterAnimation* GameInterAnimConfig::GetAnimation(std::size_t index, engine::Node& parent) const {
  if (index >= AnimationOptions.size() || AnimationOptions[index].empty()) return nullptr;
  engine::Node& overlay = engine::Template(AnimationOptions[index]).Make(parent);
  auto* animation = overlay.Get<game::IGameInterAnimation>();
  // The layout has already been added to the parent here, so without this call a node that can't
  // be used as an overlay would stay in the scene.
  if (!animation) overlay.Destroy();
  return animation;
}

GameInterController::GameInterController(const Services& services, GameInterAnimConfig animations)
    : _services(services), _animations(std::move(animations)), _delayTimer(DelayTimerTickPeriod) {
  // The time counts from construction, so the first advertisement has to wait for the delay as
  // well.
  _delayTimer.Start();
  _scope.Listen(services.Engine.PauseChanged, [this](bool isPaused) {
    SetTimerFreezeFactor(TimerFreezeFactors::ApplicationPaused, isPaused);
  });
  _scope.Listen(services.Engine.FocusChanged, [this](bool hasFocus) {
    // The factor stands for missing focus, hence the negation.
    SetTimerFreezeFactor(TimerFreezeFactors::ApplicationNotFocused, !hasFocus);
  });
  _scope.Listen(services.App.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state == platform::VardSessionState::started) ResetInterDelay();
  });
  _scope.Listen(services.Ads.InterstitialStateChanged, [this](platform::AdState state) {
    if (state == platform::AdState::closed) ResetInterDelay();
  });
}

// --- time between advertisements

void GameInterController::ResetInterDelay() {
  _delayTimer.Reset();
  _delayTimer.Start();
}

// The timer isn't displayed, so it is only updated when its time is needed.
float GameInterController::GetTimeLeftForNextInter(float interDelay) {
  _delayTimer.Update();
  // Zero or less means that the wait is over: with a delay of 180 and 200 seconds on the timer,
  // the result is -20.
  return interDelay - _delayTimer.Time;
}

void GameInterController::SetTimerFreezeFactor(TimerFreezeFactors factor, bool isSet) {
  // Each factor is a separate bit. Only the given one is changed, so regaining focus, for example,
  // doesn't clear the factor of a pause.
  const int otherFactors = static_cast<int>(_delayTimer.FreezeFactors()) & ~static_cast<int>(factor);
  const auto factors = static_cast<TimerFreezeFactors>(otherFactors | (isSet ? static_cast<int>(factor) : 0));
  if (factors != _delayTimer.FreezeFactors()) _delayTimer.SetFreezeFactors(factors);
}

// --- advertisement

bool GameInterController::HasAdvertisement() const {
  return _services.Ads.IsInterstitialReady(AdsPlacements::GameInter);
}

void GameInterController::ReportMissedOpportunity() {
  _services.Ads.ShowInterstitial(AdsPlacements::GameInterNotReady);
}

bool GameInterController::IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                                              int countEmptyCells) {
  if (!_services.Config.IsTriggerEnabled(trigger)) return false;
  // GetConfig returns null only for a trigger that isn't listed, and IsTriggerEnabled has just
  // ruled that out.
  const GameInterConfig& config = *_services.Config.GetConfig(trigger);
  const bool hasFinishedEnoughLevels = _services.Profile.TotalFinishedLevels() >= config.winThreshold;
  if (!hasFinishedEnoughLevels) return false;
  // A missed opportunity is reported before the delay and the empty cells are examined, so the
  // report doesn't depend on them.
  if (!HasAdvertisement()) {
    ReportMissedOpportunity();
    return false;
  }
  const float delay = config.GetDelay(difficulty);
  const int minimumEmptyCells = config.GetCellsLimit(difficulty);
  // A negative limit switches advertisements off for the difficulty. Without the tests for >= 0, a
  // delay of -1 would count as already over, and a limit of -1 would accept any number of cells.
  const bool hasWaitedLongEnough = delay >= 0 && GetTimeLeftForNextInter(delay) <= 0;
  const bool hasEnoughEmptyCells = minimumEmptyCells >= 0 && countEmptyCells >= minimumEmptyCells;
  return hasWaitedLongEnough && hasEnoughEmptyCells;
}

void GameInterController::ShowInter(GameInterTriggerType, base::LevelDifficulty,
                                    std::function<void()> onComplete) {
  _onCompleteInter = std::move(onComplete);
  // Availability is tested again because it may have changed since IsInterstitialReady was called.
  // The callback runs on this path too, so the caller can continue.
  if (!HasAdvertisement()) {
    ReportMissedOpportunity();
    return Finish();
  }
  SetTimerFreezeFactor(TimerFreezeFactors::AdsShown, true);
  _interstitial.Show(_services.Ads, AdsPlacements::GameInter, [this](bool wasShown) {
    // If nothing was shown, the elapsed time is kept, and the next attempt needn't wait for the
    // whole delay again.
    if (wasShown) ResetInterDelay();
    Finish();
  });
}

void GameInterController::Finish() {
  SetTimerFreezeFactor(TimerFreezeFactors::AdsShown, false);
  // The member is emptied before the call. The callback may therefore call ShowInter again without
  // its new callback being lost, and no callback runs twice.
  const auto onComplete = std::exchange(_onCompleteInter, nullptr);
  if (onComplete) onComplete();
}

game::IGameInterAnimation& GameInterController::GetInterAnimation(engine::Node& parent) {
  // The first configured overlay is preferred. If there is none, or its layout doesn't fit, a
  // plain GameInterAnimation on a new child node guarantees a result.
  if (auto* animation = _animations.GetAnimation(0, parent)) return *animation;
  return parent.AddChild("countdown").Add<GameInterAnimation>();
}

}  // namespace countdown
