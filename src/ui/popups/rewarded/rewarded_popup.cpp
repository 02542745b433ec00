/*
 * Runs the popup from opening to closing. ShowLogic resets the state, builds the parts from
 * templates and listens for an abort; OnSubscribe connects the buttons, so they must exist by
 * then. The ad and special buttons lock other buttons and ask the manager for the reward, and the
 * results of both reach OnAdCallback, which unlocks the buttons or closes the popup. HideLogic
 * tells the manager that the popup is gone and whether the popup itself caused it.
 */
#include "ui/popups/rewarded/rewarded_popup.h"

#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "ui/windows/windows_manager.h"

namespace ui {

using platform::AdState;
using platform::RewardedItem;
using platform::RewardedManager;

namespace {
constexpr float VideoTimeout = 4;  // in seconds
}

void RewardedPopupVc::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("title", _title);
  fields("configurator", _uiConfigurator);
  fields("contentParent", _contentItemParent);
  fields("noAdsContent", _contentTemplateNoAd);
  fields("textContent", _contentTemplateText);
  fields("spriteContent", _contentTemplateSprite);
  fields("countedContent", _contentTemplateSpriteCounted);
  fields("adSlot", _adButtonParent);
  fields("cancelSlot", _cancelButtonParent);
  fields("specialSlot", _specialButtonParent);
  fields("adButton", _adButtonTemplate);
  fields("cancelButton", _cancelButtonTemplate);
}

// --- opening

void RewardedPopupVc::OnInit() {
  _rewardedManager = core::ProjectContext::GetInstance<RewardedManager>();
}

void RewardedPopupVc::ResetForNewRequest() {
  _isNoAd = _rewardedManager->Reason() == RewardedManager::OpenReason::no_ads;
  _forceAttempt = _rewardedManager->NeedForceAttempt();
  // Opening for lack of a video already counts as one try towards FreeAfter.
  _triesUsed = _isNoAd ? 1 : 0;
  _isCompleted = false;
  _isAborted = false;
  _isClosedByPopup = false;
}

void RewardedPopupVc::ShowLogic(Action onComplete) {
  ResetForNewRequest();
  _rewardedManager->SendAnalyticsPopupOpen();
  // Activate the popup first, because the ad button can't start waiting for a video while its node is
  // inactive.
  node().SetActive(true);
  CreateParts();
  // Subscribed after CreateParts, because OnAborted uses the ad button.
  _abortSubscription = _rewardedManager->OnAborted.Subscribe([this] { OnAborted(); });
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
  _rewardedManager->InvokePopupShown();
}

// A missing video outranks everything, even custom content. Next come the item's custom content,
// then the text, and last the picture with or without a counter.
const engine::Template& RewardedPopupVc::GetContentTemplate(const RewardedItem& item) const {
  if (_isNoAd) return _contentTemplateNoAd;
  if (item.CustomContent.IsSet()) return item.CustomContent;
  if (!item.IsGraphicPopup) return _contentTemplateText;
  return item.WithCounter ? _contentTemplateSpriteCounted : _contentTemplateSprite;
}

namespace {
// An unset custom template falls back to the default. Anchors in opposite corners, with no offset
// or extra size, make the element fill its parent.
template <class T>
T& CreateStretched(const engine::Template& customTemplate, const engine::Template& defaultTemplate,
                   engine::Node& parent) {
  T& element = (customTemplate.IsSet() ? customTemplate : defaultTemplate).Make<T>(parent);
  element.node().SetAnchors({{0, 0}, {1, 1}});
  element.node().SetPosition({});
  element.node().SetSizeDelta({});
  return element;
}
}  // namespace

void RewardedPopupVc::CreateParts() {
  const RewardedItem& item = _rewardedManager->Item();
  DestroyParts();
  // The width comes first, because the height of a text can depend on it, and heights are read
  // further down.
  _uiConfigurator->ConfigureWidth();
  _title->SetKey(_isNoAd ? "noads_title" : item.TitleKey);
  _contentItem = GetContentTemplate(item).Make<RewardedPopupContentBase>(*_contentItemParent);
  _contentItem->Setup(item);

  _adButton =
      CreateStretched<RewardedAdButtonBase>(item.CustomOkAdButton, _adButtonTemplate, *_adButtonParent);
  _adButton->Show(_isNoAd, _forceAttempt, *_rewardedManager);
  _cancelButton = CreateStretched<RewardedCancelButton>(item.CustomCancelButton, _cancelButtonTemplate,
                                                        *_cancelButtonParent);
  _cancelButton->Show(_isNoAd, *_rewardedManager);
  CreateSpecialButton();

  _uiConfigurator->ConfigureHeight(_contentItem->node(), _contentItem->GetHeight(), _specialButton.Get(),
                                   _title->PreferredHeight());
}

void RewardedPopupVc::CreateSpecialButton() {
  const RewardedItem& item = _rewardedManager->Item();
  _specialButtonParent->SetActive(item.SpecialButton.IsSet());
  if (!item.SpecialButton.IsSet()) return;
  _specialButton = CreateStretched<RewardedSpecialButtonBase>(item.SpecialButton, {}, *_specialButtonParent);
  // Listen before Show, so that a signal raised in OnShow isn't lost. The handlers use the ad and
  // cancel buttons, so those are created earlier.
  _specialButtonScope.Listen(_specialButton->RewardedAccepted, [this] { OnAcceptedBySpecial(); });
  _specialButtonScope.Listen(
      _specialButton->RequestFromButton,
      [this](const SpecialButtonStateRequest& request) { SetOtherButtonsLocked(request); });
  _specialButton->Show(_isNoAd, *_rewardedManager);
}

void RewardedPopupVc::DestroyParts() {
  _specialButtonScope.Clear();
  if (_contentItem) _contentItem->node().Destroy();
  if (_adButton) _adButton->node().Destroy();
  if (_cancelButton) _cancelButton->node().Destroy();
  if (_specialButton) _specialButton->node().Destroy();
}

void RewardedPopupVc::OnSubscribe() {
  _adButton->Subscribe([this] { OnAdClicked(); }, [this] { OnTryUsed(); });
  _cancelButton->Subscribe([this] { OnCancelClick(); });
  if (_specialButton) _specialButton->OnSubscribe();
  // This may run the click callback straight away, so the ad button has to be subscribed first.
  if (_isNoAd && _forceAttempt) _adButton->AutomaticClick();
}

void RewardedPopupVc::OnUnsubscribe() {
  if (_adButton) _adButton->Unsubscribe();
  if (_cancelButton) _cancelButton->Unsubscribe();
  if (_specialButton) _specialButton->OnUnsubscribe();
}

void RewardedPopupVc::HideLogic(Action onComplete) {
  AbstractWindowViewController::HideLogic(std::move(onComplete));
  // Otherwise the timeout could unlock the buttons of a popup that's already closed.
  _videoTimeout.Stop();
  _abortSubscription.Dispose();
  _rewardedManager->InvokePopupClosed();
  _rewardedManager->InvokeFinallyDone(_isClosedByPopup);
}

// --- events

void RewardedPopupVc::SetSpecialButtonLocked(bool isLocked) {
  if (_specialButton) _specialButton->SetLockState(isLocked);
}

void RewardedPopupVc::UnlockButtons() {
  _cancelButton->SetInteractable(true);
  _adButton->UnlockAndSetActual();
  SetSpecialButtonLocked(false);
}

void RewardedPopupVc::ClosePopup() {
  // Set before the action runs, because the action may hide the popup at once and HideLogic passes
  // the flag on.
  _isClosedByPopup = true;
  Run(_settings.CloseAction);
}

void RewardedPopupVc::OnAdClicked() {
  SetSpecialButtonLocked(true);
  _cancelButton->SetInteractable(false);
  // If the video doesn't start, unlock the buttons again, or else the player couldn't leave the popup. If it
  // starts later, its result still counts.
  _videoTimeout = core::InvokeAction([this] { UnlockButtons(); }, VideoTimeout, core::RealTime::Yes, this);
  const bool fromPopup = true;
  _rewardedManager->ShowReward(fromPopup, [self = base::Ref(this)](AdState state) {
    if (self) self->OnAdCallback(state);
  });
}

void RewardedPopupVc::OnAdCallback(AdState state) {
  _videoTimeout.Stop();
  if (_isAborted) return;
  switch (state) {
    case AdState::shown:
      return _adButton->LockAndSetStub();
    case AdState::completed:
      // Completion is just noted here; the popup stays open until the video is closed.
      _isCompleted = true;
      return;
    case AdState::closed: {
      // A video closed too early can be tried again, unless the popup was opened for lack of a
      // video. In that case the popup closes, as it does after a completed video.
      const bool canTryAgain = !_isCompleted && !_isNoAd;
      return canTryAgain ? UnlockButtons() : ClosePopup();
    }
    case AdState::noads:
      return UnlockButtons();
    default:
      return;
  }
}

void RewardedPopupVc::OnTryUsed() {
  ++_triesUsed;
  const int freeRewardAfter = _rewardedManager->Item().FreeAfter;
  // With FreeAfter 2, a popup opened for lack of a video starts at 1, so the first wait that runs
  // out makes it 2 and completes the request without a video. A popup opened normally starts at 0
  // and needs two such waits. With -1 this never happens.
  if (freeRewardAfter == -1 || _triesUsed < freeRewardAfter) return _adButton->UnlockAndSetActual();
  _rewardedManager->InvokeCompleted(true);
  ClosePopup();
}

void RewardedPopupVc::OnCancelClick() {
  // Lock also stops a countdown, which could otherwise start a video while the popup closes.
  _adButton->Lock();
  _cancelButton->SetInteractable(false);
  SetSpecialButtonLocked(true);
  ClosePopup();
}

void RewardedPopupVc::OnAcceptedBySpecial() {
  _adButton->Lock();
  _cancelButton->SetInteractable(false);
  // The results go through the same handler as those of a video, so noads unlocks the buttons here
  // too.
  _rewardedManager->ShowBySpecial([self = base::Ref(this)](AdState state) {
    if (self) self->OnAdCallback(state);
  });
}

void RewardedPopupVc::SetOtherButtonsLocked(const SpecialButtonStateRequest& request) {
  request.needLockAdsButton ? _adButton->Lock() : _adButton->UnlockAndSetActual();
  _cancelButton->SetInteractable(!request.needLockCancelButton);
}

void RewardedPopupVc::OnAborted() {
  // From here on OnAdCallback ignores late results, which could otherwise close the popup a second
  // time.
  _isAborted = true;
  _adButton->Abort();
  if (_specialButton) _specialButton->Cancel();
  ClosePopup();
}

// --- RewardedUiAdapter

void RewardedUiAdapter::OpenPopup(const platform::RewardedPopupVcSettings& settings) {
  // The window manager is looked up on each call. If there is none, the request is dropped.
  if (WindowsManager* windows = _windows()) windows->Open<RewardedPopupVc>(settings, AsPopup);
}

// Doesn't set _isClosedByPopup itself; ClosePopup does that before it runs the close action.
void RewardedUiAdapter::PopupClose() {
  if (WindowsManager* windows = _windows()) windows->Close<RewardedPopupVc>();
}

}  // namespace ui
