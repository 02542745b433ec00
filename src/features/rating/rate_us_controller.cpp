#include "features/rating/rate_us_controller.h"

namespace rating {

using Analytics = RateUsAnalytics;

namespace {
Analytics::Type GetAnalyticsType(const RateUsConfig& config) {
  return config.CustomUiForAndroid ? Analytics::Type::custom : Analytics::Type::standart;
}
}  // namespace

bool RateUsController::ShowRateDialog(Placement placement) {
  RateUsLogicController& logic = _services.Logic;
  const auto [config, isDue] = logic.NeedShowRateUs();
  const RateUsLogicController::Reasons& obstacles = logic.LastFailedReasons();
  if (!obstacles.empty())
    Analytics::SendFailed(logic.SuccessCounter(), obstacles, GetAnalyticsType(config), placement);
  if (!isDue || !ShowPrompt(config, placement, Analytics::Reason::planned)) return false;
  logic.RegisterEvent(RateEventType::ShowingRateUs);
  return true;
}

bool RateUsController::ShowRateDialogForced(Placement placement) {
  const RateUsConfig config = _services.Logic.GetConfigFromNative();
  return config.IsEnabled && !_services.Logic.AlreadyRated() &&
         ShowPrompt(config, placement, Analytics::Reason::extended);
}

bool RateUsController::ShowSystemDialog(const RateUsConfig& config, Placement placement) {
  constexpr int NoDelay = 0;
  if (_services.Native.ShowRateDialog(NoDelay)) return true;
  Analytics::SendFailed(_services.Logic.SuccessCounter(), {_services.Native.DialogFailureReason()},
                        GetAnalyticsType(config), placement);
  return false;
}

// Shows either our own window or the system's dialog, and reports it to analytics. `ownWindowReason` is only
// used for our own window.
bool RateUsController::ShowPrompt(const RateUsConfig& config, Placement placement,
                                  Analytics::Reason ownWindowReason) {
  const int wins = _services.Logic.SuccessCounter();
  const bool usesOwnWindow = config.CustomUiForAndroid;
  if (usesOwnWindow)
    OpenOwnWindow(config, placement);
  else if (!ShowSystemDialog(config, placement))
    return false;
  const Analytics::Reason reason = usesOwnWindow ? ownWindowReason : Analytics::Reason::extended;
  Analytics::SendDisplay(wins, GetAnalyticsType(config), placement, reason);
  return true;
}

void RateUsController::OpenOwnWindow(const RateUsConfig& config, Placement placement) {
  _services.Ui.OpenPopup(
      {.OnYes = [this](Placement answerPlacement) { OnAnswer(Analytics::PopupAction::yes, answerPlacement); },
       .OnNo = [this](Placement answerPlacement) { OnAnswer(Analytics::PopupAction::no, answerPlacement); },
       .Placement = placement,
       .LocalizationFacade = &_services.Localization,
       .SortingOrder = config.CustomSortingOrder});
}

void RateUsController::OnAnswer(Analytics::PopupAction action, Placement placement) {
  if (action == Analytics::PopupAction::yes) {
    _services.Native.OpenAppInPlayStore();
    _services.Logic.SetAlreadyRated(true);
  }
  Analytics::SendAction(_services.Logic.SuccessCounter(), action, placement);
  _services.Ui.ClosePopup();
}

bool RateUsWinScreenPopup::TryShow() {
  using Placement = Analytics::Placement;
  if (GameType == base::GameType::DailyChallenge) return _rating.ShowRateDialog(Placement::dc);
  return _rating.ShowRateDialog(GameType == base::GameType::LiveOps ? Placement::liveops : Placement::core);
}

}  // namespace rating
