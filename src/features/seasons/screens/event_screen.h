// The base class of the map screen and the postcard screen, with the countdown and the common buttons.
#pragma once

#include <memory>

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/presentation.h"
#include "features/seasons/screens/widgets/level_preview.h"
#include "ui/texts/countdown_text.h"
#include "ui/windows/window_view_controller.h"

namespace seasons {

class LiveOpsEventScreenBase : public ui::AbstractWindowViewController,
                               public ui::IOpen<EventScreenSettings> {
 public:
  // Fields, in addition to those of the base class:
  //
  //   back, info, timer
  //   preview: template of the level preview; optional
  //   hidesPreview: buttons that close the level preview
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "event_screen"; }
  void Open(EventScreenSettings settings) override;
  bool OnBackKey() override {
    OnBackButton();
    return true;
  }
  virtual const LiveOpsLevel* CurrentLevel() const = 0;

  // Closes the popup and returns to the event's screen with new settings.
  static void ReturnFromPopup(ui::WindowsManager& windows, const EventScreenSettings& settings);

 protected:
  void OnInit() override;
  void ShowLogic(ui::Action onComplete) final;
  void HideLogic(ui::Action onComplete) override;
  void OnUnload() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _inputSubscriptions.Clear(); }
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  virtual void OnShow() = 0;  // not called if the event is over and the screen is closing
  virtual int PageForTutorial() const { return 0; }
  virtual void OnPreviewClick() {}

  enum class CloseIf {
    Expired,              // the event ended more than two days ago
    ExpiredOrRewardsSeen  // or the player came from a level or a reward, and has seen all rewards
  };
  // Closes the screen if the event has ended without a win and `condition` is met. Returns true if the screen
  // is closing for this reason.
  bool CheckEventLost(CloseIf condition);
  void StartTimer();
  bool TryShowTutorial();
  // Returns the unseen rewards that the game can show. If there are none, marks all rewards as seen.
  RewardItems SelectRewardsToShow();
  void OpenRewardPopup(RewardItems rewards, ui::Action onClosed);
  void RequestLevelStart(const LiveOpsLevel& level, engine::Node& button);
  void OnPlayButtonMoved() { _playRequest.InvokeTransformUpdated(); }
  void SubscribeIfOnTop();
  void AnalyticsClosePopup(CloseAction action) const;
  void SoundClick() const { _controller->PlaySound(SoundPlacement::ButtonClick); }
  void RunInNextFrame(ui::Action action);
  void HidePreview();

  LiveOpsController& Controller() const { return *_controller; }
  LiveOpsEvent& Event() const { return *_event; }
  const LiveOpsStageBasedProgress& Levels() const { return *_event->Implementation().LevelsProgress(); }
  const EventScreenSettings& ScreenSettings() const { return _screenSettings; }
  bool IsAwaitHide() const { return _closeReason != CloseReason::None; }  // closing, to return to the menu
  // Null if the event has no level previews.
  LiveOpsLevelPreviewController* Preview() const { return _preview.Get(); }

  base::Scope _inputSubscriptions;  // subscriptions that end when the window stops accepting input

 private:
  enum class CloseReason { None, BackButton, EventLost };

  void OnBoardingAnalytics();
  void InitializePreview();
  void OnInfoButtonPressed();
  void OnBackButton();
  void OnAppPopupStateChanged(bool isOpened);
  void OnFinishTimer();
  bool MustCloseAfterLoss(CloseIf condition) const;
  void CloseAndOpenStartScreen();

  base::Ref<engine::Button> _backButton;
  base::Ref<engine::Button> _infoButton;
  base::Ref<ui::Countdown> _timer;
  engine::Template _previewTemplate;
  std::vector<base::Ref<engine::Button>> _hidePreviewButtons;

  base::Ref<LiveOpsController> _controller;
  std::shared_ptr<LiveOpsEvent> _event;
  EventScreenSettings _screenSettings;
  PlayRequestData _playRequest;  // of the level that the player has started last
  base::Ref<LiveOpsLevelPreviewController> _preview;
  base::Subscription _appPopupSubscription;
  CloseReason _closeReason = CloseReason::None;
  bool _wasSubscribed = false;  // whether the screen accepted input before the game opened a popup
};

}  // namespace seasons
