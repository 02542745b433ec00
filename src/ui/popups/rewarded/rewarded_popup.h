// Offers the player a reward for watching a video. If no video is available, the player can wait for one.
#pragma once

#include "base/scope.h"
#include "ui/popups/rewarded/rewarded_ad_button.h"
#include "ui/popups/rewarded/rewarded_cancel_button.h"
#include "ui/popups/rewarded/rewarded_content.h"
#include "ui/popups/rewarded/rewarded_special_button.h"
#include "ui/popups/rewarded/rewarded_ui_configurator.h"
#include "ui/windows/window_view_controller.h"

namespace ui {

class RewardedPopupVc final : public AbstractWindowViewController,
                              public IOpen<platform::RewardedPopupVcSettings> {
 public:
  // Fields, plus those of AbstractWindowViewController:
  //   title, configurator, contentParent
  //   noAdsContent, textContent, spriteContent, countedContent: templates for the content
  //   adSlot, cancelSlot, specialSlot: the parents of the buttons
  //   adButton, cancelButton: templates for the buttons
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "rewarded_popup"; }
  void Open(platform::RewardedPopupVcSettings settings) override { _settings = std::move(settings); }
  bool OnBackKey() override {
    Run(_settings.BackAction);
    return true;
  }

 protected:
  void OnInit() override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;

 private:
  void ResetForNewRequest();
  void CreateParts();
  const engine::Template& GetContentTemplate(const platform::RewardedItem& item) const;
  void CreateSpecialButton();
  void DestroyParts();

  void OnAdClicked();
  void OnAdCallback(platform::AdState state);
  void OnTryUsed();
  void OnCancelClick();
  void OnAcceptedBySpecial();
  void SetOtherButtonsLocked(const SpecialButtonStateRequest& request);
  void OnAborted();
  void SetSpecialButtonLocked(bool isLocked);
  void UnlockButtons();
  void ClosePopup();

  base::Ref<LocalizedText> _title;
  base::Ref<RewardedUiConfigurator> _uiConfigurator;
  base::Ref<engine::Node> _contentItemParent;
  engine::Template _contentTemplateNoAd;
  engine::Template _contentTemplateText;
  engine::Template _contentTemplateSprite;
  engine::Template _contentTemplateSpriteCounted;
  base::Ref<engine::Node> _adButtonParent;
  base::Ref<engine::Node> _cancelButtonParent;
  base::Ref<engine::Node> _specialButtonParent;
  engine::Template _adButtonTemplate;
  engine::Template _cancelButtonTemplate;

  // The fields below are reset each time the popup opens.
  platform::RewardedPopupVcSettings _settings;
  platform::RewardedManager* _rewardedManager = nullptr;
  base::Ref<RewardedPopupContentBase> _contentItem;
  base::Ref<RewardedAdButtonBase> _adButton;
  base::Ref<RewardedCancelButton> _cancelButton;
  base::Ref<RewardedSpecialButtonBase> _specialButton;
  int _triesUsed = 0;
  bool _forceAttempt = false;
  bool _isCompleted = false;
  // Whether the popup opened because no video was available. This is a copy, because another request can
  // change the manager's reason while the popup is open.
  bool _isNoAd = false;
  bool _isAborted = false;
  // False if something else has closed the popup, for example a scene change.
  bool _isClosedByPopup = false;
  engine::RoutineHandle _videoTimeout;  // unlocks the buttons if the video doesn't start
  base::Subscription _abortSubscription;
  base::Scope _specialButtonScope;
};

// Opens and closes the popup for the RewardedManager, which must not depend on the user interface.
class RewardedUiAdapter final : public platform::IRewardedUiAdapter {
 public:
  // `windows` returns the window manager that opens and closes the popup.
  explicit RewardedUiAdapter(std::function<WindowsManager*()> windows) : _windows(std::move(windows)) {}
  void OpenPopup(const platform::RewardedPopupVcSettings& settings) override;
  void PopupClose() override;
  void PopupBack() override {}

 private:
  std::function<WindowsManager*()> _windows;
};

}  // namespace ui
